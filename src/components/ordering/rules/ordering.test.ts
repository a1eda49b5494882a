/*
 * Checks the order rules as plain functions: table rows feed in lines, discounts or a server
 * verdict and compare the exact number, list or message that comes back. The lines mix numbers
 * with numeric strings and cart field names with those of earlier orders, since the rules accept
 * both. Expected messages are Chinese texts, so they depend on the locale being loaded before the
 * first test runs.
 */
import { beforeAll, describe, expect, it, test } from 'vitest'
import {
  activityItems,
  batteryProblem,
  cartTotal,
  deliveryProblem,
  maxRebate,
  orderTotal,
  phoneOk,
  rebateItems,
  savedTotal,
  shortfall,
  submitErrors,
  vinChecks,
} from './ordering'
import type { ProductLine } from '@/api/aftersaleLine'
import type { SubmitVerdict } from '@/api/aftersaleOrder'
import { loadTexts } from '@/locale'

beforeAll(() => loadTexts('zh-CN'))

/**
 * Builds one discount list per call. The code is the same throughout because totals only add up
 * `discountAmount`.
 */
const off = (...amounts: (number | string)[]) =>
  amounts.map(discountAmount => ({ pctCode: 'P1', discountAmount }))

test.each<[string, ProductLine[], number]>([
  [
    'cents',
    [
      { pctPrice: 0.1, pctQty: 1 },
      { pctPrice: '0.2', pctQty: '1' },
    ],
    0.3,
  ],
  [
    'pieces',
    [
      { pctPrice: 0.1, pctQty: 3 },
      { pctPrice: 12.5, pctQty: 20 },
    ],
    250.3,
  ],
  ['an empty quantity', [{ pctPrice: 5, pctQty: '' }], 0],
  ['nothing', [], 0],
])('counts a cart of %s', (_, lines, total) => expect(cartTotal(lines)).toBe(total))

// A line counts with `pctAmount`, and with `pctFee` only if that is missing, so an amount of 0
// wins over a fee of 8. Amounts are subtracted in whole thousandths: 30.3 − 0.3 becomes 30300 −
// 300, which gives exactly 30.
test.each<[string, ProductLine[], ReturnType<typeof off>[], number]>([
  ['of a cart', [{ pctAmount: 10.1 }, { pctAmount: '20.20' }], [off(5.05)], 25.25],
  ['of an earlier order', [{ pctFee: 10.1 }, { pctFee: 20.2 }], [off(0.2), off('0.1')], 30],
  ['with an amount of 0', [{ pctAmount: 0, pctFee: 8 }], [], 0],
  ['with discounts above the amount', [{ pctAmount: 10 }], [off(8, 4)], 0],
  ['with a discount that is no number', [{ pctAmount: 10 }], [off('')], 10],
])('adds up lines %s', (_, lines, discounts, total) => expect(orderTotal(lines, ...discounts)).toBe(total))

test('tells what is saved against the list prices, wherever they stand', () => {
  const lines = [
    { originalPrice: 12, pctQty: 2 },
    { productDto: { originalPrice: '6.5' }, orderQty: 2 },
  ]
  // List prices come to 12 × 2 + 6.5 × 2 = 37, and 37 − 30.5 leaves 6.5.
  expect(savedTotal(lines, 30.5)).toBe(6.5)
  // Without a list price the sum is 0, and the result stops there instead of becoming −30.5.
  expect(savedTotal([{ pctQty: 2 }], 30.5)).toBe(0)
})

test.each([
  [123.45, '100.00', 23.45],
  [19.98, 19.98, 0],
  // in floating point, 3 × 6.66 is slightly more than 19.98
  [cartTotal([{ pctPrice: 6.66, pctQty: 3 }]), 19.98, 0],
  [19.99, 19.98, 0.01],
  [80, 100, 0],
  [80, undefined, 80],
])('asks for what %d exceeds a balance of %s by', (total, balance, missing) =>
  expect(shortfall(total, balance)).toBe(missing),
)

describe('discounts', () => {
  // A has a discount already. B has an activity code but no discount amount, so it still qualifies
  // for a rebate. C costs less than 1.
  const lines: ProductLine[] = [
    { pctCode: 'A', pctPrice: 10, pctAmount: 50, pctQty: 5, activityCode: 'S1', activityDiscountFee: 5 },
    { pctCode: 'B', pctPrice: 20, pctFee: 20, orderQty: 1, activityCode: 'S1' },
    { pctCode: 'C', pctPrice: 0.5, pctAmount: 0.5, pctQty: 1 },
    { pctCode: 'D', pctPrice: 40, pctAmount: 40, pctQty: 1 },
  ]

  it('are asked for with the amount of every line, also of one bought again', () =>
    expect(activityItems(lines)).toEqual([
      { pctCode: 'A', pctPrice: 10, pctFee: 50, orderQty: 5 },
      { pctCode: 'B', pctPrice: 20, pctFee: 20, orderQty: 1 },
    ]))

  it('do not add up: a rebate is for the other lines', () => {
    expect(rebateItems(lines).map(({ pctCode }) => pctCode)).toEqual(['B', 'C', 'D'])
    // A minimum of 1 drops C with its 0.5.
    expect(rebateItems(lines, 1)).toEqual([
      { pctCode: 'B', pctFee: 20 },
      { pctCode: 'D', pctFee: 40 },
    ])
  })

  // B and D make 60. Taking off the activity discount of 5 and 1 for each of the two lines leaves
  // 53, which a balance of 30 lowers to 30. A alone offers no line for a rebate, so the result is
  // 0.
  it.each([
    ['the balance', lines, 30, 30],
    ['1 of every line to be paid', lines, 500, 53],
    ['nothing without a balance', lines, undefined, 0],
    ['nothing without a line', lines.slice(0, 1), 500, 0],
  ])('leave %s', (_, of, balance, most) => expect(maxRebate(of, off(5), balance)).toBe(most))
})

test.each([
  ['13800000001', true],
  [' 13800000001 ', true],
  ['1380000000', false],
  ['12800000001', false],
  [undefined, false],
])('phone %s: %s', (phone, ok) => expect(phoneOk(phone)).toBe(ok))

// Only the first problem is reported: `{}` lacks everything but names the warehouse. The second
// case fails although `contactName` is filled, because the name is read from the field the caller
// picks.
test('says what a delivery lacks, the warehouse first', () => {
  const full = { warehouseCode: 'W1', contactName: '王海涛', contactPhone: '13800000004' }
  expect(deliveryProblem({}, 'contactName')).toBe('该地址无仓库编码，请选择其他地址')
  expect(deliveryProblem(full, 'contactPerson')).toBe('请填写联系人')
  expect(deliveryProblem({ ...full, contactPhone: '0571' }, 'contactName')).toBe('请填写正确的联系电话')
  expect(deliveryProblem(full, 'contactName')).toBeUndefined()
})

// A choice of 0 is an answer, not a gap, so B3 passes. Type and choice are looked up on the line
// first, then in `productDto`.
test.each<[ProductLine, string | undefined]>([
  [{ pctCode: 'B1', componentType: '1' }, '请选择商品B1的电池随车信息！'],
  [{ pctCode: 'B2', productDto: { componentType: '1' } }, '请选择商品B2的电池随车信息！'],
  [{ pctCode: 'B3', componentType: '1', batteryWithCar: 0 }, undefined],
  [{ pctCode: 'B4', componentType: '1', productDto: { batteryWithCar: '1' } }, undefined],
  [{ pctCode: 'P1', componentType: '0' }, undefined],
])('battery %o', (line, problem) => expect(batteryProblem([line])).toBe(problem))

test('checks the vehicle of the first unit, where units are recorded', () => {
  const unit = { vin: 'LZT1', motorCode: '', vinPic: '', motorPic: '', confCertPic: '' }
  const applicableCarList = [{ modelCode: 'L7', modelName: 'L7 Pro' }, { modelName: '其他' }]
  // Lines without a recorded unit produce no query, and a model without a code is left out of the
  // list.
  expect(vinChecks([{ snInfoList: [unit], applicableCarList }, { snInfoList: [] }, {}])).toEqual([
    { vin: 'LZT1', modelCodeList: ['L7'] },
  ])
})

const itemErrorMessages = [
  { pctCode: 'P1', itemFieldErrorList: [{ errorMsgList: [{ errMsg: '库存不足' }, { errMsg: '已下架' }] }] },
  { pctCode: 'P2', itemFieldErrorList: null },
]
// Acceptance outweighs any message. The general text appears only for an explicit `false` without
// reasons; `{}` has neither and yields nothing.
test.each<[SubmitVerdict | null, string[]]>([
  [{ submitResult: true, mainErrorMessages: ['仅提示'] }, []],
  [null, []],
  [{}, []],
  [{ submitResult: false }, ['订单提交失败']],
  [{ mainErrorMessages: ['超出可退金额'] }, ['超出可退金额']],
  [{ submitResult: false, itemErrorMessages }, ['P1 库存不足', 'P1 已下架']],
  [
    { submitResult: false, mainErrorMessages: ['余额不足'], itemErrorMessages },
    ['余额不足', 'P1 库存不足', 'P1 已下架'],
  ],
])('reads the reasons of %o', (verdict, errors) => expect(submitErrors(verdict)).toEqual(errors))
