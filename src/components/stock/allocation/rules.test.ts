/*
 * Pins down the order rules as plain function calls, using the real `flows` table and no server.
 * Two sample lines and two parties make up the order that `order()` builds, and each test
 * overrides only what it is about. Lines and totals come first, then the request bodies of the
 * flows, the offered buttons and the comparison of parties. The last tests pass `renewed` three
 * versions of an order: reloaded, on screen, and before the user's changes. Bodies are mostly
 * compared with `toStrictEqual`, so a surplus key fails even if its value is undefined.
 */
import { expect, test } from 'vitest'
import { flows, type Action, type FlowName } from './flows'
import {
  actionsOf,
  allocationOf,
  amountOf,
  firstIncomplete,
  isSameParty,
  mergeItemsByPctCode,
  newAllocation,
  orderBody,
  partialShipItems,
  party,
  renewed,
  shipItems,
  signItems,
  updateBody,
  type Allocation,
  type Tab,
} from './rules'
import type { OrderRecord } from '@/api/aftersaleOrder'

/**
 * 3 × 0.1 is 0.30000000000000004 in floating point, so this line shows whether fees are rounded to
 * cents.
 */
const pad = { pctCode: 'BR', pctName: '刹车片', orderQty: 3, originalPrice: 0.1 }
/**
 * The price is a string here and a number in `pad`, because the sums have to accept both.
 */
const battery = {
  pctCode: 'BT',
  pctName: '电池',
  orderQty: 2,
  originalPrice: '998.75',
  productDto: { snControl: 1 },
}
const [from, to] = [party('1', '甲', 'A'), party('2', '乙', 'B')]
/**
 * `more` is spread last, so it can also replace the lines. The line objects are shared by all
 * tests and must not be changed in place.
 */
const order = (more: Partial<Allocation> = {}): Allocation => ({
  ...newAllocation(flows.stocking, from, to),
  lines: [pad, battery],
  ...more,
})

test('a part that is picked again adds to its line, and new ones come last', () => {
  const lines = [{ ...pad, id: 'stored' }]
  // The fee uses the price of the newly picked part, (3 + 4) × 2 = 14, while the line keeps its
  // own id and `originalPrice`. The battery had no line, so its quantity starts from 0: 2 × 998.75
  // = 1997.5.
  expect(mergeItemsByPctCode(lines, [battery, { ...pad, orderQty: 4, originalPrice: 2 }])).toEqual([
    { ...pad, id: 'stored', orderQty: 7, originalFee: 14 },
    { ...battery, originalFee: 1997.5 },
  ])
  // Merging builds new line objects, so the caller's line still has its old quantity.
  expect(lines[0]!.orderQty).toBe(3)
})

test('the total has two decimals, whatever the lines lack', () => {
  // 0.30 + 1997.50, and the line without a price adds nothing. No lines at all still give two
  // decimals.
  expect([[], [pad, battery, { orderQty: 2, originalPrice: null }]].map(amountOf)).toEqual([
    '0.00',
    '1997.80',
  ])
})

// The count has to equal the quantity of 2. A blank entry does not count, so `['a', ' ']` is one
// short, and three numbers are as wrong as one.
test.each([
  [undefined, true],
  [['a', ' '], true],
  [['a', 'b', 'c'], true],
  [['a', 'b'], false],
])('serial numbers %j of two batteries are incomplete: %s', (snInfoList, incomplete) => {
  // `pad` comes first and has no serial numbers to enter, so it must be passed over.
  expect(firstIncomplete([pad, { ...battery, snInfoList }])?.pctCode).toBe(incomplete ? 'BT' : undefined)
})

const merchants = { outMerchantId: '1', outMerchantName: '甲', inMerchantId: '2', inMerchantName: '乙' }
const stores = { orderType: 'X002', outStoreId: '1', outStoreName: '甲', inStoreId: '2', inStoreName: '乙' }
/**
 * Only flows with roles send an amount, here 3 × 0.1 for the one line.
 */
const priced = { outCode: 'A', inCode: 'B', orderAmount: '0.30' }
/**
 * For a transfer between merchants, `partCode` and `partName` are moved into the `pct` fields and
 * dropped, which turns this line back into `pad`. The other flows send it as it is.
 */
const picked = { ...pad, partCode: 'BR', partName: '刹车片' }

test.each<[FlowName, object, object]>([
  [
    'stocking',
    {
      orderType: 'X004',
      outMerchantId: '1',
      outMerchantName: '甲',
      inStoreId: '2',
      inStoreName: '乙',
      ...priced,
    },
    picked,
  ],
  [
    'storeReturn',
    {
      orderType: 'X005',
      outStoreId: '1',
      outStoreName: '甲',
      inMerchantId: '2',
      inMerchantName: '乙',
      ...priced,
    },
    picked,
  ],
  ['providerTransfer', { orderType: 'X003', ...merchants, outMerchantCode: 'A', inMerchantCode: 'B' }, pad],
  ['agentTransfer', { orderType: 'X003', ...merchants }, pad],
  ['storeTransfer', stores, picked],
  ['agentStoreTransfer', stores, picked],
])('%s is sent with its own head', (name, head, line) => {
  expect(orderBody(flows[name], order({ lines: [picked] }))).toStrictEqual({
    ...head,
    accessoryType: 1,
    orderNo: '',
    orderItemSubmitDtoList: [line],
  })
  // the same line from a saved draft
  expect(orderBody(flows[name], order({ lines: [pad] })).orderItemSubmitDtoList).toEqual([pad])
})

test('an update leaves the parties out', () => {
  const stored = { orderNo: 'DB1', orderStatus: '02', createTime: '2025-01-02 03:04:05', dispatch: ['ship'] }
  // Without lines the amount is still sent, as '0.00'. The order type comes from the stocking flow
  // in `order()`.
  expect(updateBody(order({ ...stored, lines: [] }))).toStrictEqual({
    ...stored,
    orderType: 'X004',
    orderAmount: '0.00',
    accessoryType: 1,
    orderItemSubmitDtoList: [],
  })
})

test('each side ships and signs with its own fields', () => {
  // Ordered and pending quantities differ, as do the two lists, so the results show which fields
  // each flow reads.
  const lines = [{ ...battery, pendShipQty: 1, snInfoList: ['a', 'b'], vehicleInfoList: ['v'] }]
  const whole = { pctCode: 'BT', shipQty: 2, snInfoList: ['a', 'b'] }
  expect(shipItems(flows.stocking, lines)).toStrictEqual([{ ...whole, pctName: '电池' }])
  expect(shipItems(flows.agentStoreTransfer, lines)).toStrictEqual([whole])
  // `agentTransfer` ships the pending 1, not the ordered 2, and takes its serial numbers from
  // `vehicleInfoList`.
  expect(shipItems(flows.agentTransfer, lines)).toStrictEqual([
    { pctCode: 'BT', shipQty: 1, snInfoList: ['v'] },
  ])

  const common = { shipItemId: 's', vin: 'v', warehouseName: '仓' }
  const others = { itemId: 'i', warehouseCode: 'W', orderQty: 2 }
  // The battery's own fields, such as its price, must not reach the body, because each flow picks
  // its fields by name.
  const pending = [{ ...battery, ...common, ...others, warehouseId: '9' }]
  expect(signItems(flows.agentTransfer, pending)).toStrictEqual([{ ...common, warehouseId: '9' }])
  expect(signItems(flows.storeTransfer, pending)).toStrictEqual([{ ...common, ...others }])
})

test('a partial shipment does not send again what went before', () => {
  const models = [{ modelName: 'L7' }]
  // The 2 pads that were shipped earlier are no default for this shipment: a part missing from the
  // quantities is sent with 0.
  const lines = [
    { ...pad, shipQty: 2 },
    { ...battery, productDto: { applyCarVOList: models } },
  ]
  expect(partialShipItems(lines, { BT: 1 })).toEqual([
    { pctCode: 'BR', shipQty: 0, vehicleInfoList: [] },
    { pctCode: 'BT', shipQty: 1, vehicleInfoList: models },
  ])
})

/**
 * With everything allowed by `dispatch`, an action missing from a result was held back by the
 * role, status, tab or unsent changes.
 */
const all = ['delete', 'withdraw', 'ship', 'sign']
// The first case gets no delete button although `dispatch` has it, because flows with roles never
// offer it. Unsent changes replace `ship` with `update`, so an order cannot be shipped before its
// changed lines are sent.
test.each<[FlowName, user: string, Partial<Allocation>, Tab, Action[]]>([
  ['stocking', '2', { orderStatus: '01', dispatch: ['delete'] }, 'lines', ['draft', 'submit']],
  ['stocking', '3', {}, 'lines', []],
  ['storeReturn', '2', {}, 'lines', []],
  ['stocking', '2', { orderStatus: '02', dispatch: all }, 'signs', ['ship']],
  ['stocking', '2', { orderStatus: '02', dispatch: all, hasUnsentChanges: true }, 'lines', ['update']],
  ['stocking', '3', { orderStatus: '04', dispatch: all }, 'lines', []],
  ['storeReturn', '2', { orderStatus: '04', dispatch: all }, 'signs', ['sign']],
  [
    'providerTransfer',
    '1',
    { orderStatus: '01', dispatch: ['delete'] },
    'lines',
    ['draft', 'delete', 'submit'],
  ],
  ['storeTransfer', '3', { orderStatus: '02', dispatch: all }, 'lines', ['ship']],
  ['agentStoreTransfer', '3', { orderStatus: '02', dispatch: all }, 'lines', ['withdraw', 'ship']],
  ['agentTransfer', '2', { orderStatus: '03', dispatch: all }, 'signs', ['ship', 'sign']],
])('%s, user type %s, %j on %s', (name, user, state, tab, actions) => {
  // The order counts too: it is that of the keys in `offered`, and so of the buttons.
  expect(actionsOf(flows[name], order(state), user, tab)).toEqual(actions)
})

test('a store is the receiver by its own id, not its merchant’s', () => {
  const stored = { merchantId: '9', storeId: '2', storeName: '乙', storeCode: 'old' } as OrderRecord
  expect(allocationOf(flows.agentStoreTransfer, stored).to).toEqual(party('2', '乙', 'old'))
  // `inStoreCode` wins over `storeCode`, which is only used when the first is empty.
  expect(allocationOf(flows.agentStoreTransfer, { ...stored, inStoreCode: 'B' }).to.code).toBe('B')
})

// A different id decides, even if code and name agree. Without an id the code decides, so a
// renamed party is still the same. Two empty names are no match.
test.each([
  [party('7', '甲', 'A'), false],
  [party('', '改名', 'A'), true],
  [party('', '甲'), true],
  [party(), false],
])('the sender %j is the user: %s', (named, same) => {
  expect(isSameParty(named, from)).toBe(same)
})

test('loading an order again keeps what can still be sent, and only that', () => {
  const typed = { ...battery, snInfoList: ['a', 'b'] }
  const edited = order({ orderStatus: '02', lines: [typed], hasUnsentChanges: true })
  // Both versions are submitted, so the user's removal of the pad survives the reload.
  expect(renewed(order({ orderStatus: '02' }), edited, order())).toMatchObject({
    lines: [typed],
    hasUnsentChanges: true,
  })
  const partly = { orderStatus: '03', dispatch: ['ship'] }
  // Once part of the order has been shipped, lines can no longer be removed. The pad comes back,
  // and only the typed serial numbers are carried over.
  expect(renewed(order(partly), edited, order())).toEqual(order({ ...partly, lines: [pad, typed] }))
  expect(renewed(order({ orderStatus: '04' }), edited, order())).toEqual(order({ orderStatus: '04' }))

  // The receiver and the lines differ from `order()`, so both count as the user's changes and are
  // kept while the order is a draft.
  const draft = order({ orderStatus: '01', to: from, lines: [] })
  expect(renewed(order({ orderStatus: '01' }), draft, order())).toEqual(draft)
  // If the order has been submitted in the meantime, the draft's changes can no longer be sent and
  // are dropped.
  expect(renewed(order({ orderStatus: '02' }), draft, order())).toEqual(order({ orderStatus: '02' }))
})

test('a line that a colleague took out stays out, beside what the user changed', () => {
  const [changed, added] = [
    { ...battery, orderQty: 5 },
    { ...pad, pctCode: 'NEW' },
  ]
  const mine = order({ orderStatus: '01', lines: [{ ...pad, orderQty: 9 }, changed, added] })
  const theirs = order({ orderStatus: '01', lines: [battery] })
  // The pad is gone although the user had set it to 9, since the colleague's removal wins. The
  // battery keeps the user's 5, and the new part stays because it was in neither other version.
  expect(renewed(theirs, mine, order()).lines).toEqual([changed, added])
})
