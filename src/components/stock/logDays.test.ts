/*
 * Checks that `byDay` compares days, not times: entry 0 at 09:00 stays before entry 2 at 17:00.
 */
import { expect, it } from 'vitest'
import { byDay } from './logDays'

it('brings the entries of a day together, the newest day first, and leaves their order within it', () => {
  const times = ['2025-05-01 09:00:00', '2025-05-03 08:00:00', '2025-05-01 17:00:00', '2025-05-03 07:00:00']
  const entries = times.map((createTime, id) => ({ id, createTime }))
  expect(byDay(entries).map(({ id }) => id)).toEqual([1, 3, 0, 2])
})
