import { expect, test } from 'vitest'
import { sumBy } from './decimal'

test.each([
  [[0.1, 0.2], 0.3],
  [['12.50', 10], 22.5],
  [[0.3, -0.1, -0.2], 0],
  [[98765432.1, '0.2'], 98765432.3],
  [[null, undefined, 'none', 4], 4],
])('the figures %j add up to %d', (figures, sum) => {
  expect(sumBy<unknown>(figures, figure => figure)).toBe(sum)
})
