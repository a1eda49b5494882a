import { expect, it } from 'vitest'
import * as rules from './serviceLine'

const item = (userLaborCost: number | string) => ({
  id: '1',
  nonRepairCode: 'N1',
  itemName: '保养',
  userLaborCost,
})
const right = (amount: number | null) => ({ benefitsCode: 'Q1', benefitsName: '代金券', amount })
const service = (status: number) =>
  rules.takeVerdict(rules.takeItem('service', rules.newServiceLine(), item('80')), { status })
const paidBy = (amount: number | null) => rules.takeRight(service(2), right(amount), {})

const trip = { id: '1', homeRepairFeeTotal: 100, warrantyStatus: '2', approvalWarrantyStatus: '2' }
const towed = (equityDiscount: number, line: rules.ServiceLine = trip) =>
  rules.takeRight(line, right(null), { equityDiscount })

it.each([
  ['a service in warranty', service(1), 80, 0],
  ['another item, not judged yet', rules.takeItem('service', service(1), item(30)), 0, 30],
  ['a right below the fee', paidBy(50), 50, 30],
  ['a right above it', paidBy(120), 80, 0],
  ['a right without an amount', paidBy(null), 80, 0],
  ['a right turned off', rules.toggleRight(paidBy(50)), 0, 80],
  ['another item, which drops the right', rules.takeItem('service', paidBy(50), item(60)), 0, 60],
  ['a mileage', towed(35.456), 35.46, 64.54],
  ['a mileage above the fee', towed(150), 100, 0],
  ['a right without mileage after one with', towed(0, towed(40)), 0, 100],
  ['a mileage turned off', rules.toggleRight(towed(40)), 0, 100],
  ['a cheaper trip, which keeps the right', rules.takeItem('trip', towed(40), item(30)), 30, 0],
  [
    'a cheaper trip, and back',
    rules.takeItem('trip', rules.takeItem('trip', towed(40), item(30)), item(100)),
    40,
    60,
  ],
  ['a trip that was approved', towed(40, { ...trip, approvalWarrantyStatus: '1' }), 100, 0],
])('works out discount and payment of %s', (_case, line, discount, userPay) => {
  const kind = 'homeRepairFeeTotal' in line ? 'trip' : 'service'
  expect(rules.withAmounts(kind, line)).toMatchObject({ discount, userPay })
})

it('sends no face value for a right that has none', () => {
  const body = rules.serviceBody({
    ...rules.withAmounts('service', paidBy(null)),
    warrantyStatusName: '保外',
  })
  expect(body).toMatchObject({ equityFaceValue: null, equityDiscount: 80 })
  expect(Object.keys(body).filter(name => /WasNull|StatusName/.test(name))).toEqual([])
})

it('lets a saved trip be changed until its order is closed, and a saved service never', () => {
  const can = (kind: rules.Kind, line: rules.ServiceLine, isClosed = false) => {
    const { chooseRight, submit } = rules.allowed(kind, line, isClosed)
    return [chooseRight, submit]
  }
  expect(can('trip', trip)).toEqual([true, true])
  expect(can('trip', { ...trip, approvalWarrantyStatus: '1' })).toEqual([false, true])
  expect(can('trip', trip, true)).toEqual([false, false])
  expect(can('service', service(1))).toEqual([false, true])
  expect(can('service', { ...service(2), id: '1' })).toEqual([false, false])
})

it.each(['', '{"id":"1"', 'null', '7', '{}'])('reads no line from %j', text => {
  expect(rules.readItem(text)).toBeUndefined()
})
