/*
 * Checks `formatDate` with the service's 12-hour format, ISO-like times, free text and null,
 * including noon, midnight and seconds that come from the creation time.
 */
import { expect, test } from 'vitest'
import { formatDate } from './reports'

test.each([
  ['5/7/24, 3:05 PM', undefined, '2024-05-07 15:05:00'],
  ['5/1/24, 3:07 pm', '2024-05-01T15:07:42', '2024-05-01 15:07:42'],
  ['12/31/2024,12:05AM', null, '2024-12-31 00:05:00'],
  ['1/2/24, 12:30 PM', null, '2024-01-02 12:30:00'],
  ['2024-05-01 15:07', '2024-05-02 08:00:01', '2024-05-02 08:00:01'],
  ['2024-05-01 15:07', null, '2024-05-01 15:07:00'],
  [' 昨天 ', null, '昨天'],
  [null, null, ''],
])('the report date %s, created %s', (reported, created, shown) => {
  expect(formatDate(reported, created)).toBe(shown)
})
