import { expect, it, vi } from 'vitest'
import { allRows } from './allRows'

const rows = Array.from({ length: 7 }, (_, i) => i)

it.each([
  ['in one piece', { most: 10 }, 1],
  ['fewer at a time than asked for', { most: 3 }, 3],
  ['with the total as text', { most: 7, total: '7' }, 1],
  ['without a total', { most: 7, total: undefined }, 2],
])('collects all rows that come %s', async (_, { most, ...more }, calls) => {
  const load = vi.fn(async ({ current, size: asked }: { current: number; size: number }) => {
    const size = Math.min(asked, most)
    const records = rows.slice((current - 1) * size, current * size)
    const data = { records, size, total: rows.length, ...(more as object) }
    return { code: 200, success: true, msg: '', data }
  })
  expect(await allRows(load)).toEqual(rows)
  expect(load).toHaveBeenCalledTimes(calls)
})

it('takes a page without its rows for a failure, unless it says that there are none', async () => {
  const reply = (data: object | null) => async () => ({ code: 200, success: true, msg: '', data }) as never
  await expect(allRows(reply(null))).rejects.toThrow()
  await expect(allRows(reply({ records: null, total: null }))).rejects.toThrow()
  expect(await allRows(reply({ records: null, total: '0' }))).toEqual([])
})
