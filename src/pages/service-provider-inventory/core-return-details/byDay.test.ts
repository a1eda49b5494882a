import { expect, it } from 'vitest'
import { byDay } from './byDay'

it('keeps the same day of two years apart, and files an entry without a time under New Year 2025', () => {
  const times = [null, '2025-06-05 10:00:00', '2024-06-05 09:00:00', '2025-06-05 08:00:00']
  const { rows, firstOfDay } = byDay(times.map((createTime, i) => ({ id: String(i), createTime })))
  expect(rows.map(row => [row.id, firstOfDay(row)?.id])).toEqual([
    ['1', '1'],
    ['3', '1'],
    ['0', '0'],
    ['2', '2'],
  ])
})
