import { expect, it } from 'vitest'
import { draftParams } from './draftParams'

it('saves an order with the region that it came with, and its amount less the discounts that are numbers', () => {
  const region = { province: '32', city: '3205', district: '320571' }
  const discount = (discountAmount: string | number) => ({ pctCode: 'P', discountAmount })
  const order = {
    orderNo: 'N',
    orderType: 'Z001',
    accessoryType: 2,
    orderStatus: '01',
    createTime: '',
    orderAmount: 15.3,
    ...region,
    dispatch: [],
    pendSignItemList: [],
    signedItemList: [],
    orderItemList: [{ pctCode: 'P', pctAmount: 9, pctPrice: 8, orderQty: 2 }],
    rebateInfo: [discount('10'), discount('none')],
    activityInfo: [discount(5)],
  }
  expect(draftParams(order, true)).toMatchObject({
    ...region,
    orderAmount: 0.3,
    header: { rebateAmount: 0 },
    orderItemSubmitDtoList: [{ pctCode: 'P', originalPrice: 9, pctPrice: 8, orderQty: 2 }],
  })
})
