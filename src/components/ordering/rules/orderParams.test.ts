import { expect, it, test } from 'vitest'
import {
  buildOrderParams,
  orderedAgain,
  refundParams,
  storedOrderParams,
  type Checkout,
  type CheckoutOrder,
} from './orderParams'
import type { SnInfo } from '@/api/aftersaleLine'
import type { OrderParams, OrderRecord } from '@/api/aftersaleOrder'

const address = {
  id: '7',
  warehouseCode: 'W2',
  province: '330000',
  county: '330106',
  countyName: '西湖区',
  detailedAddress: '文三路12号',
  contactPerson: '陈志强',
  contactName: '王海涛',
  contactPhone: '13800000002',
}
const rebate = { accountType: '60', accountBalance: 300 }
const order: CheckoutOrder = {
  accessoryType: 1,
  orderType: 'Z003',
  orderNo: '',
  orderMemo: '加急',
  createTime: '',
  header: { id: '1', sapCustomerCode: '1001', accountDtoList: [rebate] },
  deliveryInfo: address,
  activityInfo: [{ pctCode: 'P1', discountAmount: 5.05 }],
  rebateInfo: [],
  detailList: [
    { id: '31', pctCode: 'P1', pctQty: 2, pctAmount: 10.1 },
    { pctCode: 'P2', orderQty: 1, pctFee: 20.2 },
  ],
}

test.each<[Checkout, object, string[]]>([
  ['providerParts', { linkMan: '陈志强', header: order.header, rebateInfo: [] }, []],
  ['storeParts', { linkMan: '王海涛', header: order.header }, ['rebateInfo']],
  ['providerDerivatives', { linkMan: '陈志强', header: { accountDto: rebate } }, []],
  ['storeDerivatives', { linkMan: '王海涛' }, ['header', 'activityInfo', 'createTime']],
])('%s sends the whole order in its own way', (checkout, own, missing) => {
  const params = JSON.parse(JSON.stringify(buildOrderParams(checkout, order)))
  expect(params).toMatchObject({
    ...own,
    orderMemo: '加急',
    warehouseCode: 'W2',
    district: '330106',
    districtName: '西湖区',
    detailAddr: '文三路12号',
    linkPhone: '13800000002',
    orderAmount: '25.25',
    orderItemSubmitDtoList: [
      { cartId: '31', orderQty: 2, pctFee: 10.1 },
      { orderQty: 1, pctFee: 20.2 },
    ],
  })
  for (const field of [...missing, 'id', 'deliveryInfo', 'detailList'])
    expect(params).not.toHaveProperty(field)
  expect(params.orderItemSubmitDtoList[1]).not.toHaveProperty('cartId')
})

const stored = {
  orderNo: 'SO1',
  orderType: 'Z003',
  accessoryType: '2',
  rebateAmount: 20,
  headerDto: { id: '1', accountDto: rebate },
  warehouseCode: 'W1',
  province: '320000',
  district: '320104',
  linkMan: '何春梅',
  orderItemList: [{ id: '51', pctCode: 'P1', orderQty: 2, pctFee: 100, rebateDiscountFee: 20 }],
} as unknown as OrderRecord

it('finds the rebate account behind an empty entry, and by a type that is a number', () => {
  const account = { accountType: 60, accountBalance: 5 }
  const header = { accountDtoList: [null, account] as never }
  expect(buildOrderParams('providerDerivatives', { ...order, header }).header?.accountDto).toBe(account)
})

it('sends an empty address with a delivery type only while there is none', () => {
  expect(buildOrderParams('providerParts', order)).not.toHaveProperty('deliveryType')
  const draft = { ...order, deliveryInfo: { contactPhone: '13800000002' } }
  expect(buildOrderParams('providerParts', draft)).toMatchObject({
    deliveryType: '1',
    deliveryTime: '',
    provinceName: '',
    detailAddr: '',
    linkMan: '',
    contactPhone: '13800000002',
  })
})

it('sends as many vehicles as the quantity of a traced part', () => {
  const [first, second] = ['V1', 'V2'].map(vin => ({ vin })) as [SnInfo, SnInfo]
  const line = { orderQty: 1, snInfoList: [first, second], partPictureMaterial: { isVin: '1' } }
  const vehiclesIn = ({ orderItemSubmitDtoList: [sent] }: OrderParams) => sent!.vehicleInfoList
  expect(vehiclesIn(buildOrderParams('storeParts', { ...order, detailList: [line] }))).toEqual([first])
  expect(vehiclesIn(storedOrderParams('store', { ...stored, orderItemList: [line] }))).toEqual([first])
})

it('saves a stored order at the address it came with, until another one is chosen', () => {
  expect(storedOrderParams('provider', stored)).toMatchObject({
    province: '320000',
    district: '320104',
    linkMan: '何春梅',
    contactPerson: '何春梅',
    header: stored.headerDto,
    orderAmount: 80,
  })
  expect(storedOrderParams('store', stored, { address, rebateInfo: [] })).toMatchObject({
    warehouseCode: 'W2',
    province: '330000',
    district: '330106',
    linkMan: '陈志强',
    orderAmount: 100,
  })
})

it('orders again without the ids and the vehicles of the old lines', () => {
  const snInfoList = [{ vin: 'V1' }] as SnInfo[]
  const orderItemList = stored.orderItemList.map(line => ({
    ...line,
    snInfoList,
    vehicleInfoList: snInfoList,
  }))
  expect(orderedAgain({ ...stored, orderItemList })).toEqual({
    accessoryType: '2',
    orderType: 'Z003',
    header: { id: '1', accountDto: rebate, accountDtoList: [rebate] },
    detailList: [{ pctCode: 'P1', orderQty: 2, pctFee: 100, rebateDiscountFee: 20 }],
  })
})

test.each([
  ['Z003', 'Z011'],
  ['Z001', 'Z010'],
  ['Z005', undefined],
])('takes back an order of type %s with one of type %s', (orderType, refund) => {
  const params = refundParams({ ...stored, orderType }, 80)
  expect(params).toMatchObject({ srcOrderNo: 'SO1', orderAmount: 80, header: stored.headerDto })
  expect(params).not.toHaveProperty('orderNo')
  expect(params.orderType).toBe(refund)
})
