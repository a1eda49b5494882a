import { expect, test } from 'vitest'
import { formatAmount, formatMoney } from './money'

test.each([
  [1234.5, 2, '1,234.50'],
  ['1234567.8', 2, '1,234,567.80'],
  [2.999, 2, '3.00'],
  [1.005, 2, '1.01'],
  [-1.005, 2, '-1.01'],
  [-0.5, 2, '-0.50'],
  ['128999.9', 1, '128,999.9'],
  [0.4, 0, '0'],
  [null, 2, '0.00'],
  ['面议', 2, '0.00'],

  [1234.5, 'short', '1,234.5'],
  ['20000.00', 'short', '20,000'],
  [0, 'short', '0'],
  [1234.5, 'cents', '1,234.50'],
  [20000, 'cents', '20,000'],

  [9876543210.98765, 'given', '9,876,543,210.98765'],
  ['¥-24215.290', 'given', '¥-24,215.290'],
  ['100–1999', 'given', '100–1,999'],
  ['1,234.50', 'given', '1,234.50'],
  ['16.4%', 'given', '16.4%'],
  ['-', 'given', '-'],
  [null, 'given', '0'],
] as const)('%j with decimals "%s" reads %s', (amount, decimals, text) => {
  expect(formatAmount(amount, decimals)).toBe(text)
})

test.each([
  [-1234.5, '¥-1,234.50'],
  [0, '¥0.00'],
  [' 12.5元', '¥12.50'],
  ['', '-'],
  [null, '-'],
  ['abc', '-'],
])('as money, %j reads %s', (amount, text) => expect(formatMoney(amount)).toBe(text))
