import { beforeAll, expect, it } from 'vitest'
import {
  billedTo,
  bodyOf,
  deliveredTo,
  loadedOrder,
  newOrder,
  whatIsMissing,
  withTotals,
  type Draft,
} from './order'
import { loadTexts } from '@/locale'

beforeAll(() => loadTexts('zh-CN'))

const provider = { zentrikType: '2', isDirect: false }
const region = { province: '33', provinceName: '浙江省', city: '3301', cityName: '杭州市', county: '330106' }
const complete: Draft = {
  ...newOrder('F1', '远途'),
  ...deliveredTo({
    id: '9',
    warehouseCode: 'W1',
    ...region,
    countyName: '西湖区',
    detailedAddress: '文三路1号',
    contactName: '王海涛',
    contactPhone: '137',
  }),
  ...billedTo({
    customerCode: 'F1',
    sapCustomerCode: 'H1',
    customerName: '远途',
    registeredAddress: '人民路',
    registeredPhone: '0571',
  }),
  detailList: [
    { sendQuantity: 1, returnAmount: '0.10' },
    { sendQuantity: '2', returnAmount: 0.2 },
    { sendQuantity: 1 },
  ],
}
const withSerials = (...snInfoList: string[]) => ({
  detailList: [{ sparePartsCode: 'BT1', snControl: '1', sendQuantity: 2, snInfoList }],
})

it.each([
  [{ warehouseCode: '', sapCustomerCode: '', detailList: [] }, '所属仓库不能为空'],
  [{ sapCustomerCode: '', detailList: [] }, '抬头不能为空'],
  [{ detailList: [] }, '请添加明细！'],
  [withSerials('A', ' '), 'BT1SN录入不完整'],
  [withSerials('A', 'B', 'C'), 'BT1SN录入不完整'],
  [withSerials('A', 'B'), undefined],
])('names the first thing that is missing (%#)', (change, message) => {
  expect(whatIsMissing({ ...complete, ...change })).toBe(message)
})

it('sends a new order with its totals, address and header', () => {
  const body = bodyOf(withTotals(complete), undefined, provider)
  expect(body).toMatchObject({
    orderAmount: 0.3,
    orderTotal: 4,
    returnCategory: 2,
    returnWay: 1,
    merchantCode: 'F1',
    ...region,
    warehouseId: '9',
    receiveAddress: '浙江省杭州市西湖区文三路1号',
    linkMan: '王海涛',
    linkPhone: '137',
    invoiceTitleId: 'F1',
    invoiceHeadCode: 'H1',
    invoiceHead: '远途',
    invoiceAddress: '人民路',
    invoiceLinkPhone: '0571',
  })
  expect(Object.keys(body)).not.toContain('id')
})

it('sends a loaded order back as it came, without what only the backend writes', () => {
  const { countyName, ...sent } = withTotals(complete)
  const record = {
    ...sent,
    id: '5',
    orderStatus: '1',
    districtName: countyName,
    orderSourceType: '01',
    signDetailList: [],
  }
  expect(bodyOf(withTotals(loadedOrder(record)), '5', provider)).toEqual({
    ...sent,
    countyName,
    id: '5',
    orderStatus: '1',
  })
})

it.each([
  ['3', true, '04'],
  ['2', false, '01'],
  ['3', false, '02'],
  ['1', false, '03'],
  ['', false, ''],
])('tells that a user of type "%s" (direct: %s) wrote it', (zentrikType, isDirect, source) => {
  expect(bodyOf({}, undefined, { zentrikType, isDirect }).orderSourceType).toBe(source)
})
