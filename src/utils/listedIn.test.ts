import { expect, it } from 'vitest'
import { listedIn } from './listedIn'
import type { PageQuery } from '@/api/query'

it('finds the record that was created, and neither another of the same name nor that of a colleague', async () => {
  const rows = [{ id: '1', store: 'A', reason: 'old' }]
  const fetch = async ({ items }: PageQuery) => {
    const records = rows.filter(({ store }) => store === items?.[0]?.fieldValue)
    return { code: 200, success: true, msg: '', data: { records, total: records.length } }
  }
  const about = (store: string, reason: string) => listedIn(fetch, { store, reason }, 'store', 'reason')
  const before = await about('A', 'mine').before()
  rows.push({ id: '2', store: 'B', reason: 'mine' }, { id: '3', store: 'A', reason: 'theirs' })
  expect(await about('B', 'next').arrived(before)).toBeUndefined()
  rows.push({ id: '4', store: 'A', reason: 'mine' })
  expect(await about('B', 'next').arrived(before)).toMatchObject({ id: '4' })
})
