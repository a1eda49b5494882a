import { expect, it } from 'vitest'
import { formatDate } from './formatDate'

it.each([
  ['2024-03-05 08:09:10', 'yyyy-MM-dd HH:mm:ss', '2024-03-05 08:09:10'],
  ['2024-03-05T08:09:10', 'yyyy-MM-dd HH:mm', '2024-03-05 08:09'],
  ['2024-03-05', 'yy/M/d HH', '24/3/5 00'],
  ['2024-03-05', undefined, '2024-03-05'],
  [new Date(2024, 10, 5, 0, 0, 0, 7), 'q S', '4 7'],
  ['soon', undefined, 'soon'],
  ['', undefined, null],
  [0, undefined, null],
  [undefined, undefined, null],
])('writes %s as %s', (value, pattern, text) => {
  expect(formatDate(value, pattern)).toBe(text)
})
