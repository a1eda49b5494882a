import { expect, test } from 'vitest'
import { formatAmount, formatMoney } from './money'

test.each([
  [1234.5, 2, '1,234.50'],
  [2.999, 2, '3.00'],
  [1.005, 2, '1.01'],
  [-1.005, 2, '-1.01'],
  [-0.5, 2, '-0.50'],
  ['128999.9', 1, '128,999.9'],
  [0.4, 0, '0'],
  [undefined, 2, '0.00'],
  ['面议', 2, '0.00'],
])('%s with %i decimals reads %s', (amount, decimals, text) => {
  expect(formatAmount(amount, decimals)).toBe(text)
})

test.each([
  [1234567.8, '¥1,234,567.80'],
  [-1234.5, '¥-1,234.50'],
  [999.995, '¥1,000.00'],
  [0, '¥0.00'],
  [' 12.5元', '¥12.50'],
  ['', '-'],
  [null, '-'],
  ['abc', '-'],
])('as money, %j reads %s', (amount, text) => expect(formatMoney(amount)).toBe(text))
