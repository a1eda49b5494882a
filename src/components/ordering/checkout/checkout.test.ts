import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { inComponent } from '../../../../tests/inComponent'
import { purchases } from './purchases'
import { useCheckout } from './useCheckout'
import type { OrderParams, OrderRecord, OrderSummary } from '@/api/aftersaleOrder'
import { dropQuestions, question } from '@/shell/message'
import { writeStorage } from '@/shell/storage'
import { RequestError } from '@/signin/request'

/**
 * `glitch`: the reply to the next order is lost. `lost`: so are all replies after it. `dropped`: the next order does not
 * reach the backend. `dead`: nothing does.
 */
type Line = 'fine' | 'glitch' | 'lost' | 'dropped' | 'dead'
let line: Line
const orders: OrderSummary[] = []

/** Calls the backend over this line. */
async function over<Reply>(answer: () => Reply) {
  if (line === 'dead') throw new RequestError(0, 'no network')
  return { code: 200, success: true, data: answer() }
}
async function send<Reply>(answer: () => Reply) {
  if (line === 'fine') return over(answer)
  if (line === 'glitch' || line === 'lost') answer()
  line = line === 'lost' || line === 'dead' ? 'dead' : 'fine'
  throw new RequestError(0, 'no network')
}
function store({ orderNo = '', orderType, orderAmount, ...order }: OrderParams, orderStatus: string) {
  const row = {
    orderType,
    orderStatus,
    accessoryType: 2,
    createTime: '',
    orderAmount: Number(orderAmount),
    orderItemList: order.orderItemSubmitDtoList,
  }
  const existing = orders.find(order => order.orderNo === orderNo)
  if (!existing) return orders[orders.unshift({ ...row, orderNo: `SO${orders.length}` }) && 0]!
  if (existing.orderStatus !== '01') throw new RequestError(500, 'submitted already', {})
  return Object.assign(existing, row)
}
vi.mock('@/api/aftersaleOrder', async original => ({
  ...(await original<object>()),
  fetchSpareStoreOrderPage: () => over(() => ({ records: orders.map(order => ({ ...order })) })),
  getOrderDetail: ({ orderNo }: OrderSummary) =>
    over(() => {
      const order = orders.find(order => order.orderNo === orderNo)!
      return { ...order, dispatch: order.orderStatus === '01' ? ['submit'] : [] }
    }),
  fetchActivityDiscountList: () => over(() => []),
  saveOrderDraft: (order: OrderParams) => send(() => store(order, '01')),
  submitOrder: (order: OrderParams) => send(() => ({ submitResult: true, orderVO: store(order, '12') })),
}))

const purchase = purchases.derivatives.store
const open = () => inComponent(() => useCheckout(purchase, 'store')).result

const handOver = (pctCode: string) =>
  writeStorage(purchase.storedAs, {
    accessoryType: '2',
    orderType: 'Z001',
    detailList: [{ id: '1', pctCode, pctQty: 2, pctPrice: 25, pctAmount: 50 }],
  })

beforeEach(() => {
  vi.useFakeTimers()
  dropQuestions()
  setActivePinia(createPinia())
  line = 'fine'
  orders.length = 0
  // somebody else has ordered the same before
  store({ orderType: 'Z001', accessoryType: 2, orderAmount: 50, orderItemSubmitDtoList: [] }, '12')
  handOver('YT1001')
})
afterEach(() => void vi.useRealTimers())

/** Lets time pass, and closes the messages. */
async function read(answer = 0) {
  await vi.runAllTimersAsync()
  while (question.value) {
    question.value.answer(answer)
    await vi.runAllTimersAsync()
  }
}

type Step = [action: 'save' | 'submit' | 'reopen', line?: Line]

it.each<[what: string, steps: Step[], state: string, orders: string[]]>([
  ['is placed', [['submit']], '02', ['12']],
  ['is found at once when only its answer was lost', [['submit', 'glitch']], '02', ['12']],
  ['is not known while the network is gone', [['submit', 'lost']], '00', ['12']],
  ['is found when it is submitted again', [['submit', 'lost'], ['submit']], '02', ['12']],
  ['did not arrive, and is sent again', [['submit', 'dead'], ['submit']], '02', ['12']],
  ['is found after the app was closed', [['submit', 'lost'], ['reopen'], ['submit']], '02', ['12']],
  ['stays placed when the app comes back', [['submit'], ['reopen']], '02', ['12']],
  ['is saved although its answer was lost', [['save', 'glitch']], '01', ['01']],
  ['is saved once', [['save', 'lost'], ['save'], ['reopen'], ['save']], '01', ['01']],
  ['is the saved one', [['save', 'lost'], ['submit', 'dead'], ['submit']], '02', ['12']],
])('an order %s', async (_what, steps, state, placed) => {
  let checkout = open()
  await vi.runAllTimersAsync()
  for (const [action, over = 'fine'] of steps) {
    line = over
    if (action === 'reopen') checkout = open()
    else checkout[action]().catch(() => undefined)
    // also "it is the same one"
    await read()
  }
  expect(checkout.state).toBe(state)
  expect(orders.slice(0, -1).map(({ orderStatus }) => orderStatus)).toEqual(placed)
  if (state !== '00') expect(checkout.order.orderNo).toBe('SO1')
})

it('asks for the full price if the discounts of an earlier order cannot be renewed', async () => {
  const detailList = [{ pctCode: 'YT1001', activityCode: 'A1', pctQty: 2, pctAmount: 50 }]
  writeStorage(purchase.storedAs, { detailList, activityInfo: [{ discountAmount: 5 }] })
  line = 'dead'
  const checkout = open()
  await vi.runAllTimersAsync()
  expect([checkout.total, checkout.order.activityInfo]).toEqual([50, []])
})

it('shows the order as it was stored, not as it was changed afterwards', async () => {
  const checkout = open()
  await vi.runAllTimersAsync()
  line = 'lost'
  checkout.submit().catch(() => undefined)
  await read()
  line = 'fine'
  const [stored] = orders as [OrderRecord]
  stored.linkMan = '王海涛'
  stored.orderItemList[0]!.rebateDiscountFee = 5
  checkout.order.detailList[0]!.pctQty = 9
  void checkout.submit()
  await vi.runAllTimersAsync()
  question.value!.answer(0)
  await vi.runAllTimersAsync()
  const { detailList, deliveryInfo } = checkout.order
  expect([checkout.state, detailList[0]!.pctQty, deliveryInfo.contactName]).toEqual(['02', 2, '王海涛'])
  expect(checkout.total).toBe(45)
  expect(orders).toHaveLength(2)
})

it('does not take the order that a colleague has placed since the page was opened for its own', async () => {
  const [checkout, colleague] = [open(), open()]
  await colleague.submit()
  line = 'dropped'
  checkout.submit().catch(() => undefined)
  await vi.runAllTimersAsync()
  expect([checkout.state, checkout.order.orderNo, orders.length]).toEqual(['00', '', 2])
})

it('asks about an order without an answer before the next one, of other goods', async () => {
  let checkout = open()
  await vi.runAllTimersAsync()
  line = 'lost'
  checkout.submit().catch(() => undefined)
  await read()
  line = 'fine'
  handOver('SO2002')
  checkout = open()
  void checkout.submit()
  await vi.runAllTimersAsync()
  expect(question.value?.title).toContain('YT1001')
  question.value!.answer(1)
  await vi.runAllTimersAsync()
  expect([checkout.order.orderNo, orders.length]).toEqual(['SO2', 3])
})
