import { beforeAll, expect, test } from 'vitest'
import { adjustmentBody, adjustmentOf, newAdjustment, statusOf } from './adjustment'
import { loadTexts } from '@/locale'

const own = {
  merchantDeptId: '1',
  merchantDeptCode: 'F',
  merchantDeptName: '商',
  storeDeptId: '2',
  storeDeptCode: 'MD',
  storeDeptName: '店',
}
const user = (zentrikType: string) => ({ user_id: '7', user_name: '王', extraInfo: { ...own, zentrikType } })

beforeAll(() => loadTexts('zh-CN'))

test('a new adjustment names a store only where the user is one', () => {
  const common = {
    locCode: '1',
    workNo: 24,
    outInBoundType: 0,
    serviceStore: 0,
    wareHouseCode: '',
    details: [],
    merchantId: '1',
    merchantCode: 'F',
    merchantName: '商',
    shopAssistantId: '7',
    shopAssistantName: '王',
    outBoundDate: expect.stringMatching(/^\d{4}-\d\d-\d\d$/),
  }
  const bodyOf = (type: string) => adjustmentBody(newAdjustment(user(type)), user(type))
  expect(bodyOf('2')).toStrictEqual({ ...common, wareHouseType: 1 })
  expect(bodyOf('3')).toStrictEqual({
    ...common,
    wareHouseType: 2,
    storeId: '2',
    storeCode: 'MD',
    storeName: '店',
  })
})

test('a stored order goes back with its ids, and a picked line with what was chosen, not its stock', () => {
  const stored = { id: 'l', goodsCode: 'A', totalQty: 3 }
  const order = adjustmentOf({ id: 'o', locCode: '5', updateTime: '2025-06-01 10:00:00', details: [stored] })
  order.details.push({ goodsCode: 'B', totalQty: 40, pctQty: 2 })
  expect(adjustmentBody(order, user('2'))).toMatchObject({
    id: 'o',
    locCode: '5',
    outBoundDate: '2025-06-01 10:00:00',
    details: [stored, { goodsCode: 'B', totalQty: 2 }],
  })
  expect(adjustmentOf({ id: 'o', details: null }).details).toEqual([])
})

test.each([
  [undefined, undefined],
  [0, undefined],
  ['1', '待提交'],
  [2, '已完成'],
  [3, '待处理'],
])('status %s reads %s', (stockAdjustStatus, words) => {
  expect(statusOf({ stockAdjustStatus })[0]?.text).toBe(words)
})
