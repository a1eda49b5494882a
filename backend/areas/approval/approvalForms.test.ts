// @vitest-environment node
import { expect, test } from 'vitest'
import type { PriceApproval, PriceLine } from '@/api/goodsPrice'
import type { BpmPage, BpmTaskRow } from '@/api/workflow'
import type { PageResult } from '@/signin/request'
import { signIn } from '../../testing'

test('a price approval that waits leads to its record and to the lines of its kind', async () => {
  const { get, post } = await signIn('maker')
  // The rows of this reply lie at its top level and not under `data`, hence the cast. The limit of
  // 20 leaves room for all price samples.
  const tasks = (await post('/vexor-vexorbpm/qxr/bpm/my/todoTaskList?offset=0&limit=20&bizKey=JG')) as unknown
  const { rows } = tasks as BpmPage<BpmTaskRow>
  const kinds = new Set<string>()
  for (const { bizKey, creator } of rows) {
    const { data } = await get<PriceApproval>(`/zentrik-goods-price/priceapproval/detail?flowNo=${bizKey}`)
    expect(data).toMatchObject({ flowNo: bizKey, applicantName: creator })
    kinds.add(String(data.applyType))
    // The type goes out as a number and is expected back as text, because `lines` turns it into a
    // string.
    const items = [
      { field: 'applyType', fieldQueryType: '3', fieldValue: Number(data.applyType) },
      { field: 'flowNo', fieldQueryType: '3', fieldValue: bizKey },
    ]
    // Type 3 has lines of another shape and a path of its own.
    const path = String(data.applyType) === '3' ? 'maintainpricedetail' : 'pricedetail'
    const lines = await post<PageResult<PriceLine>>(`/zentrik-goods-price/${path}/page`, { size: 999, items })
    expect(lines.data.records[0]).toMatchObject({ flowNo: bizKey, applyType: String(data.applyType) })
  }
  // Two of the four price samples are of type 1, so the set ends up with three kinds.
  expect([...kinds].sort()).toEqual(['1', '2', '3'])
})

// Each case names the field in which its record carries the approval's number.
test.each([
  ['JG', '/zentrik-goods-price/priceapproval/detail?flowNo=', 'flowNo'],
  ['HT', '/zentrik-beforesale/contract/detail-by-flowno?flowNo=', 'flowNo'],
  ['SO', '/zentrik-aftersale/order/detailByApplyCode?applyCode=', 'orderNo'],
])('a made-up approval %s shows a sample record, and not to strangers', async (prefix, path, field) => {
  const { get, post } = await signIn('store')
  const applied = await post(
    `/vexor-vexorbpm/bpm/my/applyTaskListV2?offset=0&limit=1&bizKey=${prefix}2025001`,
  )
  const { bizKey } = (applied as unknown as BpmPage<BpmTaskRow>).rows[0]!
  // The record must carry a number of its own kind, whichever sample lent the facts.
  expect((await get(path + bizKey)).data).toHaveProperty(field, expect.stringMatching(`^${prefix}`))
  // The agent has no part in this approval and is refused, even with the right number.
  expect(await (await signIn('agent')).get(path + bizKey)).toMatchObject({ success: false })
})
