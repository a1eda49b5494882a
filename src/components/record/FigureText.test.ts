/*
 * Checks that splitting a figure into nested spans leaves its text intact: the groups hold the
 * digits of the first integer, without sign, currency or decimals, and "-" gives one empty group.
 */
import { expect, it } from 'vitest'
import { createApp, h } from 'vue'
import FigureText from './FigureText.vue'

it.each([
  ['¥1234567.8901', ['1', '234', '567']],
  ['-200000', ['200', '000']],
  ['12.5', ['12']],
  ['100–1999', ['100']],
  ['16.4%', ['16']],
  ['-', ['']],
])('shows %s in groups and changes nothing about it', (text, groups) => {
  const root = document.createElement('div')
  createApp(() => h(FigureText, { text })).mount(root)
  expect(root.textContent).toBe(text)
  expect([...root.querySelectorAll('span span')].map(group => group.textContent)).toEqual(groups)
})
