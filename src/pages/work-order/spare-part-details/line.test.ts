import { describe, expect, it } from 'vitest'
import * as events from './line'
import { allowed, bodyOf, partList, uncheckedSide } from './rules'
import type { PartChangeLine } from '@/api/aftersalePartChange'

const part = (productCode: string) => ({
  productCode,
  productName: `Part ${productCode}`,
  productModelCode: `M${productCode}`,
  isSerialControl: '1',
  componentType: '1',
})
const unit = (code: string) => ({ ...part(code), isChecked: true })
const fresh = events.newDraft()
const newFirst = events.takeNewPart(fresh, part('A'))
const oldFirst = events.takeOldPart(fresh, part('B'))

function judged(status: number | null, draft = newFirst) {
  const measured = events.takeMeasure(draft, { code: 'WX1', name: '更换' })
  return events.takeVerdict(events.change(measured, { standardPartFee: '100' }), {
    status,
    warrantyPolicy: 'null',
  })
}
const withRight = (amount: number | null, draft = judged(2)) =>
  events.takeRight(draft, { benefitsCode: 'Q1', benefitsName: '代金券', amount })

describe('the two parts', () => {
  it('follow the new one where that came first, which a substitute does not undo', () => {
    expect(newFirst.line).toMatchObject({ oldPartCode: 'A', newPartQuantity: 1, oldPartSnMatch: '-1' })
    expect(events.takeOldPart(withRight(30), part('B')).line).toMatchObject({
      newPartCode: 'A',
      oldPartCode: 'B',
      equityId: 'Q1',
      repairActionCode: '',
      warrantyStatus: '',
      standardPartFee: '',
      userCost: 0,
    })
  })

  it('lose the new one when the old one, which came first, is changed', () => {
    const both = events.change(events.takeNewPart(oldFirst, part('A')), { newPartSn: 'N', oldPartSn: 'O' })
    expect(both.line.oldPartCode).toBe('B')
    expect(events.takeOldPart(both, part('C')).line).toMatchObject({
      newPartCode: '',
      newPartSn: '',
      oldPartSn: 'O',
    })
  })

  it.each([
    ['new', fresh, false, { hasStock: true }],
    ['new', newFirst, false, { hasStock: true, isNewPart: '0', partCode: 'A', productModel: 'MA' }],
    ['new', oldFirst, true, { hasStock: true, isNewPart: '0', partCode: 'B', productModel: 'MB' }],
    ['old', fresh, false, { hasStock: false, productModel: '' }],
    [
      'old',
      events.takeNewPart(oldFirst, part('A')),
      false,
      { hasStock: false, isNewPart: '1', partCode: 'A', productModel: 'MA' },
    ],
    ['old', newFirst, true, { hasStock: false, isNewPart: '1', partCode: 'A', productModel: 'MA' }],
  ] as const)('are chosen from the right list (%#)', (side, draft, substitutes, query) => {
    const asked = { keyword: '灯', hasStock: true, productModelCode: 'L7', storeCode: 'S' }
    expect(partList(draft, side, asked)).toEqual({ substitutes, query: { ...asked, ...query } })
  })
})

describe('a serial number', () => {
  it('brings one of its part for both sides, and leaves the other number to be checked', () => {
    const { line, firstValueField } = events.takeSerial(fresh, 'new', unit('A'))
    expect(line).toMatchObject({
      newPartCode: 'A',
      oldPartCode: 'A',
      newPartQuantity: 1,
      newPartSnMatch: '1',
    })
    expect([firstValueField, uncheckedSide(line)]).toEqual(['newPartCode', 'old'])
    expect(uncheckedSide({ ...line, oldPartSnMatch: '0' })).toBeUndefined()
  })

  it('keeps measure and verdict for the part that was judged, also after a typing error, and for no other', () => {
    const mistyped = events.takeSerial(judged(1), 'old', null)
    expect(mistyped.line).toMatchObject({ oldPartCode: '', standardPartFee: '', oldPartSnMatch: '-1' })
    expect(events.takeSerial(mistyped, 'old', unit('A')).line).toMatchObject({
      newPartCode: 'A',
      warrantyStatus: '1',
    })
    const cleared = { repairActionCode: '', warrantyStatus: '', standardPartFee: '' }
    expect(events.takeSerial(mistyped, 'old', unit('B')).line).toMatchObject({ ...cleared, newPartCode: '' })
    expect(events.takeSerial(judged(1), 'new', unit('B')).line).toMatchObject({
      ...cleared,
      oldPartCode: 'B',
    })
  })
})

it.each([
  ['a right below the quote', withRight(30.1), 30.1, 69.9],
  ['a right above it', withRight(150), 100, 0],
  [
    'a right without an amount, after a new price',
    events.change(withRight(null), { standardPartFee: 120 }),
    120,
    0,
  ],
  ['a right that was dropped', events.dropRight(withRight(30)), 0, 100],
  ['warranty, which drops the right', judged(1, withRight(30)), 100, 0],
  ['no verdict', judged(null), 0, 100],
  ['man-made damage', withRight(30, events.change(judged(1), { approvalWarrantyStatus: '2' })), 30, 70],
  [
    'an approval, after another measure',
    judged(2, events.change(judged(2), { approvalWarrantyStatus: '1', warrantyChangeType: '1' })),
    100,
    0,
  ],
])('works out discount and payment with %s', (_case, { line }, discount, userPay) => {
  expect([events.discountOf(line), line.userPay, line.warrantyPolicy]).toEqual([discount, userPay, ''])
})

it.each([
  [{ warrantyStatus: '1', approvalWarrantyStatus: '1' }, 'save manMadeDamage submit', false],
  [{ warrantyStatus: '2', approvalWarrantyStatus: '2' }, 'save specialApproval submit', true],
  [{ warrantyStatus: '1', approvalWarrantyStatus: '2', warrantyChangeType: '2' }, 'save submit', true],
  [{ warrantyStatus: '2', approvalStatus: '0', warrantyChangeType: '1' }, 'processSpecialApproval', true],
  [
    { warrantyStatus: '2', approvalStatus: '1', approvalWarrantyStatus: '1', warrantyChangeType: '1' },
    'save submit',
    false,
  ],
  [{ warrantyStatus: '2', detailLineStatus: '1' }, '', false],
] satisfies [PartChangeLine, string, boolean][])('offers for %j: %s', (line, actions, chooseRight) => {
  const usable = (closed: boolean) =>
    allowed(line, closed).buttons.flatMap(one => (one.disabled ? [] : one.action))
  expect([usable(false).join(' '), allowed(line, false).chooseRight]).toEqual([actions, chooseRight])
  expect([usable(true), allowed(line, true).chooseRight]).toEqual([[], false])
})

it('sends a loaded line back with its unknown fields, and its right as each call wants it', () => {
  const loaded = {
    id: '7',
    orderNo: 'own',
    unknown: 'kept',
    newPartComponentType: '1',
    usedEquity: '1',
    standardPartFee: 80,
    userCost: 80,
    warrantyStatus: '2',
    equityUsageDetailVO: { id: '9', equityId: 'Q1', equityFaceValue: null },
  }
  const { line } = events.storedDraft(loaded)
  expect(line).toMatchObject({ id: '7', equityFaceValue: 80, userPay: 0 })
  const order = { orderNo: 'GD1', richOrderNo: 'GD12026', storeCode: 'S' }
  const right = { equityId: 'Q1', equityFaceValue: null, equityDiscount: 80 }
  for (const [action, type, usageId] of [['save'], ['specialApproval', '1'], ['submit', '1', '9']] as const) {
    const body = bodyOf(action, line, order)
    expect(body).toMatchObject({ ...order, orderNo: 'own', unknown: 'kept' })
    expect([body.newPartComponentType, body.equityId, body.hasNoAmount]).toEqual([type, undefined, undefined])
    expect(body.equityUsageDTO).toEqual({ ...right, id: usageId })
  }
  expect(bodyOf('manMadeDamage', line, order)).toEqual({ ...line, ...order })
})
