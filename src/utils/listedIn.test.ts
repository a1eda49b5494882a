import { expect, it } from 'vitest'
import { listedIn } from './listedIn'
import { equals } from './query'
import type { PageQuery } from '@/api/query'

it('finds what was created for one store, though another is chosen by then', async () => {
  const rows = [{ id: '1', store: 'A' }]
  const fetch = async ({ items }: PageQuery) => {
    const records = rows.filter(({ store }) => store === items?.[0]?.fieldValue)
    return { code: 200, success: true, msg: '', data: { records, total: records.length } }
  }
  const forStore = (store: string) => listedIn(fetch, equals('store', store))
  const before = await forStore('A').before()
  rows.push({ id: '2', store: 'B' })
  expect(await forStore('B').arrived(before)).toBeUndefined()
  rows.push({ id: '3', store: 'A' })
  expect(await forStore('B').arrived(before)).toMatchObject({ id: '3' })
})
