/*
 * Pins down when a coupon can be verified, which code is then sent, and which totals an order
 * shows. Each order is built from one template, so a case states only the status or item field
 * that makes it differ.
 */
import { expect, test } from 'vitest'
import { totalsOf, verificationOf } from './coupon'
import type { O2oOrderItem } from '@/api/coupons'

/**
 * The first item is open but has no flag, so it has to be skipped. If it were picked, its category
 * would turn the plain coupon's button into the vehicle one.
 */
const order = (verifyStatus: number, item: Partial<O2oOrderItem> = {}) => ({
  orderNo: 'O1',
  verifyStatus,
  orderDetailVoList: [
    { detailId: '1', verifyStatus: 1, categoryType: '1', couponCode: 'OTHER' },
    { detailId: '2', verifyStatus: 1, flag: true, couponCode: 'QM2', ...item },
  ],
})

test.each([
  ['an open coupon', order(0), 'QM', 'orderDetail.confirmVerify'],
  [
    'a vehicle of an order verified in part',
    order(15, { categoryType: '1' }),
    'QM',
    'orderDetail.addCarDetails',
  ],
  ['an order that was not scanned', order(0), '', undefined],
  ['a verified order', order(10), 'QM', undefined],
  ['a cancelled order', order(20), 'QM', undefined],
  ['an expired coupon', order(0, { verifyStatus: 31 }), 'QM', undefined],
  ['no flagged item', order(0, { flag: false }), 'QM', undefined],
])('the verify button of %s', (_, shown, code, button) => {
  expect(verificationOf(shown, code)?.button).toBe(button)
})

test("the item's code is verified, and the scanned one where the item has none", () => {
  // A code on the item wins over the scanned one, which only stands in when the item's code is
  // empty.
  expect(verificationOf(order(0), 'scanned')?.couponCode).toBe('QM2')
  expect(verificationOf(order(0, { couponCode: '' }), 'scanned')?.couponCode).toBe('scanned')
})

test('from the verified tab, only what was verified counts', () => {
  const part = {
    orderNo: 'O1',
    payAmount: 9,
    totalQuantity: 3,
    pageActualTotalAmount: 4,
    pageTotalQuantity: 1,
  }
  // Tab "10" reads the page totals, 4 and 1, while "15" reads the order's own, 9 and 3.
  expect([totalsOf(part, '10'), totalsOf(part, '15')]).toEqual([
    { amount: 4, quantity: 1 },
    { amount: 9, quantity: 3 },
  ])
})
