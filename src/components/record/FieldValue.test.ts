/*
 * Mounts the component as an amount: plain and currency-prefixed numbers get grouping and two
 * decimals, while already grouped, ranged or percentage texts get no decimals.
 */
import { expect, test } from 'vitest'
import { createApp } from 'vue'
import FieldValue from './FieldValue.vue'

test.each([
  ['60148', '60,148.00'],
  ['-12.5', '-12.50'],
  ['¥1234.5', '¥1,234.50'],
  ['2,000', '2,000'],
  ['100–1999', '100–1,999'],
  ['16.4%', '16.4%'],
])('shows the amount %s as %s', (text, shown) => {
  const root = document.createElement('div')
  createApp(FieldValue, { as: 'amount', value: text, text }).mount(root)
  expect(root.textContent).toBe(shown)
})
