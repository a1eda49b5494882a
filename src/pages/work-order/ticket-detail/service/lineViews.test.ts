/*
 * Checks the notes on part cards, the summary of a card and the customer's payment.
 */
import { beforeAll, expect, it } from 'vitest'
import { partView, paymentSummary, userPayment } from './lineViews'
import { loadTexts } from '@/locale'

// The expected values are Chinese texts, so these have to be loaded first.
beforeAll(() => loadTexts('zh-CN'))

it('lets one line decide the warranty of its card, and adds up without a rounding error', () => {
  // In floating point, 0.1 + 0.2 is not exactly 0.3. The 'x' adds nothing to the total, but its
  // line still counts as a record.
  const lines = [
    { warrantyStatus: '1', userPay: '0.1' },
    { warrantyStatus: 2, userPay: 0.2 },
    { userPay: 'x' },
  ]
  expect(paymentSummary(lines, 2)).toBe('3条记录 | 保外 | 用户实付合计：¥0.30')
  expect(paymentSummary(lines, 1)).toContain('保内')
  expect(paymentSummary([], 1)).toBe('0条记录 | 用户实付合计：¥0.00')
})

it.each([
  [{ newPartStock: '0', partOrderStatus: 'ordered' }, '缺货 | ordered'],
  [{ newPartStock: '0', warrantyStatus: 'in' }, 'in | 缺货'],
  [{ newPartStock: '1', warrantyStatus: 'in', isNeedInnerDetermine: '1' }, 'in | 需内部判定'],
])('says of %j: %s', (line, note) => {
  // The stub returns the code itself as its name.
  expect(partView(line, (_dictionary, code) => code as string).note).toBe(note)
})

// The stored 99 stays if there is no discount or no payable total.
it.each([
  [100, 30, 70],
  ['100', '120', 0],
  ['80.3', 0.1, 80.2],
  [100, 0, 99],
  [100, null, 99],
  [null, 30, 99],
])('has the customer pay, of %j less %j, %j', (userPayableTotalFee, storeDiscountFee, payment) => {
  expect(userPayment({ userPayableTotalFee, storeDiscountFee, userPayment: 99 })).toBe(payment)
})
