/*
 * Runs orders through their whole life with five signed-in users: cart, submission, approval,
 * payment, shipment, signing, refund and transfer. The clock is faked, and moving it forward a
 * minute lets the steps happen that nobody triggers by a call. The users and the data are shared
 * by the tests, so stock, balance and counts are read before an action and compared with the value
 * after it.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { ProductLine } from '@/api/aftersaleLine'
import type { OrderParams, OrderRecord, SubmitVerdict } from '@/api/aftersaleOrder'
import type { DispatchOrder, PendingShipStoreOrder, PendingSignBox } from '@/api/aftersaleShipment'
import type { StockLine } from '@/api/stockQuery'
import type { ApiResult, PageResult } from '@/signin/request'
import { handle, tasks } from '../../world/approvals'
import { signIn } from '../../testing'

type Someone = Awaited<ReturnType<typeof signIn>>

/**
 * Signing in happens once, while the file loads and before the clock is faked. The order of the
 * names must match the order of the calls.
 */
const [maker, provider, store, direct, newcomer] = await Promise.all([
  signIn('maker'),
  signIn('provider'),
  signIn('store'),
  signIn('direct'),
  signIn('newcomer'),
])

// Only Date is replaced. Real timers keep running, so a reply that waits for one still arrives.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => void vi.useRealTimers())

/**
 * Adds to the faked time, so several waits in one test add up.
 */
const wait = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000)

const call = {
  // The order is spread after the address, so a test can override a part of it, as the one without
  // a warehouse does with its empty code.
  submit: (who: Someone, order: object) =>
    who.post<SubmitVerdict>('/zentrik-aftersale/order/submit', { ...address, ...order }),
  detail: async (who: Someone, orderNo: string) =>
    (await who.get<OrderRecord>(`/zentrik-aftersale/order/detail?orderNo=${orderNo}`)).data,
  // Sends back the items exactly as the detail listed them. Calling it twice with the same record
  // therefore repeats the same signing.
  sign: (who: Someone, { orderNo, pendSignItemList }: OrderRecord) =>
    who.post('/zentrik-aftersale/order/sign', { orderNo, signItems: pendSignItemList }),
}
const address = { warehouseCode: 'W1', linkMan: '何春梅', linkPhone: '13800000002', orderAmount: 0 }
/**
 * Builds lines from pairs of part code and quantity, for accessory type 1. A test that needs
 * another type has to set it after spreading this.
 */
const parts = (...lines: [pctCode: string, orderQty: number][]): Partial<OrderParams> => ({
  accessoryType: 1,
  orderItemSubmitDtoList: lines.map(([pctCode, orderQty]) => ({ pctCode, orderQty })),
})

/**
 * Reads the quantity from the first record found, so the code should be specific enough to put the
 * wanted part first. A part without a stock record counts as 0.
 */
async function stockOf(who: Someone, code: string, isStore = false) {
  const items = [
    { field: 'wareHouseType', fieldQueryType: 10, fieldValue: isStore ? 2 : 1 },
    { field: 'partNameAndCode', fieldQueryType: 3, fieldValue: code },
  ]
  const query = { current: 1, size: 10, items }
  const { data } = await who.post<PageResult<StockLine>>('/zentrik-stock/zentrik/stock/list/page', query)
  return data.records[0]?.totalQty ?? 0
}

// The route is cart, order, two partial shipments by the provider, then signing by the store.
// Stock is compared at the end, once both shipments are signed for.
it('brings a store’s order from the cart over its provider into the store’s stock', async () => {
  const cart = { cartType: '01', sapCustomerCode: '10200101' }
  const lines = async () =>
    (await store.get<ProductLine[]>(`/zentrik-aftersale/cart/store/cartList?${new URLSearchParams(cart)}`))
      .data
  // The cart may already hold other lines, so the test expects a return to this number rather than
  // to an empty cart.
  const before = (await lines()).length
  await store.post('/zentrik-aftersale/cart/store/addItem', { ...cart, pctCode: 'BT6020-L1', pctQty: 2 })
  const [line] = await lines()
  // The added part is expected at the top of the list. Two pieces at 1402.92 make 2805.84.
  expect(line).toMatchObject({ pctCode: 'BT6020-L1', pctQty: 2, pctPrice: 1402.92, pctAmount: 2805.84 })

  const { data } = await call.submit(store, {
    accessoryType: 1,
    orderItemSubmitDtoList: [{ ...line, cartId: line!.id, orderQty: 2, batteryWithCar: 0 }],
  })
  // The cart line is gone as soon as the order is submitted, before anything is shipped.
  const orderNo = data.orderVO!.orderNo
  expect(await lines()).toHaveLength(before)

  const pending = await provider.post<PageResult<PendingShipStoreOrder>>(
    '/zentrik-aftersale/order/merchant/storeOfMerchantPendShipPage',
    { current: 1, size: 10 },
  )
  // The provider's list is expected to start with the newest order, which is the one just
  // submitted.
  expect(pending.data.records[0]).toMatchObject({ orderNo, orderItemVOS: [{ itemNo: '10', pendShipQty: 2 }] })

  const had = [await stockOf(provider, 'BT6020-L1'), await stockOf(store, 'BT6020-L1', true)]
  // The serial numbers follow the quantity as separate arguments, so a call can give too few of
  // them on purpose.
  const ship = (shipQty: number, ...snInfoList: string[]) =>
    provider.post('/zentrik-aftersale/order/shipOrder', {
      orderNo,
      shipItems: [{ itemNo: '10', pctCode: 'BT6020-L1', shipQty, snInfoList }],
    })
  // This part needs one serial number for each piece: 1 piece with 0 numbers is refused, and
  // nothing is shipped by it.
  expect(await ship(1)).toMatchObject({ success: false, msg: '锂电池 60V20Ah的 SN 码数量与发货数量不一致' })
  expect((await ship(1, 'BT01')).success).toBe(true)
  // One of the 2 pieces has left, so shipping 2 more exceeds the 1 still pending, although the
  // serial numbers match the quantity.
  expect((await ship(2, 'BT02', 'BT03')).success).toBe(false)
  // A partly shipped order can already be signed for. Status 03 turns into 04 once the second
  // piece is shipped.
  expect(await call.detail(store, orderNo)).toMatchObject({ orderStatus: '03', dispatch: ['sign'] })
  await ship(1, 'BT02')

  const shipped = await call.detail(store, orderNo)
  expect(shipped).toMatchObject({ orderStatus: '04', pendSignItemList: [{ vin: 'BT01' }, { vin: 'BT02' }] })
  await call.sign(store, shipped)
  // The record still lists both items as pending, but they have been signed for, so signing again
  // must fail and not add to the stock twice.
  expect((await call.sign(store, shipped)).success).toBe(false)
  expect(await call.detail(store, orderNo)).toMatchObject({ orderStatus: '06', pendSignItemList: [] })
  expect([await stockOf(provider, 'BT6020-L1'), await stockOf(store, 'BT6020-L1', true)]).toEqual([
    had[0]! - 2,
    had[1]! + 2,
  ])
})

// The cart holds 2, then 3 more are added, which makes 5. Submitting the draft of 2 must leave 3.
it('takes the goods of a draft from the cart once it is submitted, and none that were added since', async () => {
  const cart = { cartType: '01', sapCustomerCode: '10200101' }
  const add = (pctQty: number) =>
    store.post('/zentrik-aftersale/cart/store/addItem', { ...cart, pctCode: 'BT6020-L1', pctQty })
  async function inCart() {
    const path = `/zentrik-aftersale/cart/store/cartList?${new URLSearchParams(cart)}`
    return (await store.get<ProductLine[]>(path)).data.find(({ pctCode }) => pctCode === 'BT6020-L1')
  }
  await add(2)
  const line = { pctCode: 'BT6020-L1', orderQty: 2, batteryWithCar: 0 }
  // The draft is the one request that names the cart line. The later submission leaves cartId out,
  // so the link has to survive from here.
  const { data } = await store.post<OrderRecord>('/zentrik-aftersale/order/draft', {
    ...address,
    accessoryType: 1,
    orderItemSubmitDtoList: [{ ...line, cartId: (await inCart())!.id }],
  })
  // Added to the same cart line after the draft was saved, so taking away the whole line would
  // lose these 3 pieces.
  await add(3)
  expect((await inCart())!.pctQty).toBe(5)

  // a stored order no longer tells where its lines come from
  const { orderNo } = data
  const submit = () => call.submit(store, { accessoryType: 1, orderNo, orderItemSubmitDtoList: [line] })
  expect((await submit()).data.submitResult).toBe(true)
  expect((await inCart())!.pctQty).toBe(3)
  // Withdrawing does not put goods back into the cart, and submitting again must not take them a
  // second time, so the cart stays at 3.
  await store.post(`/zentrik-aftersale/order/withdrawOrder?orderNo=${orderNo}`)
  expect((await submit()).data.submitResult).toBe(true)
  expect((await inCart())!.pctQty).toBe(3)
})

// No call ships this order: it leaves by itself once the clock has moved, and is then signed for
// in two boxes.
it('ships a merchant’s order by itself, to be signed for box by box', async () => {
  const balance = '/zentrik-aftersale/order/availableBalance?sapCustomerCode=10200102'
  // Read before submitting, because the amount is taken off at once. The four lines cost 237.5,
  // 640, 378 and 680, together 1935.5.
  const had = (await provider.get<number>(balance)).data
  const { data } = await call.submit(provider, {
    ...parts(['BR2201-A', 20], ['LG1101-F', 5], ['MR0901-L', 20], ['TY3010-14', 10]),
    header: { sapCustomerCode: '10200102' },
  })
  const orderNo = data.orderVO!.orderNo
  // 250 with a discount of 5 %
  expect((await provider.get<number>(balance)).data).toBeCloseTo(had - (250 * 0.95 + 640 + 378 + 680))
  expect(await call.detail(provider, orderNo)).toMatchObject({ orderStatus: '02', dispatch: ['withdraw'] })

  // One minute is enough for the order to go from 02, where it could still be withdrawn, to 04.
  wait(1)
  expect((await call.detail(provider, orderNo)).orderStatus).toBe('04')
  const deliveries = await provider.post<PageResult<DispatchOrder>>('/zentrik-aftersale/order/shipPage', {
    current: 1,
    size: 10,
  })
  // The quantity of the delivery is the sum of the lines: 20 + 5 + 20 + 10 = 55.
  expect(deliveries.data.records[0]).toMatchObject({ orderNo, shipStatus: '2', orderQty: 55 })

  // A box number is XT, the delivery number without its first two characters, and then the number
  // of the box, here 1 or 2.
  const boxes = [1, 2].map(n => `XT${deliveries.data.records[0]!.deliveryNo.slice(2)}${n}`)
  const open = (boxNo = '') =>
    provider.get<PendingSignBox>(`/zentrik-aftersale/order/pendSignBox?boxNo=${boxNo}`)
  // The order has four lines and the first box holds three of them, so the goods are really spread
  // over the boxes.
  expect((await open(boxes[0])).data.orderSignBoxItemVOList).toHaveLength(3)
  // Read after shipping and before signing, so the 10 pieces found at the end come from signing
  // for the boxes.
  const tyres = await stockOf(provider, 'TY3010-14')
  // The first box brings the order to 05, and the second one, with nothing left to sign for, to
  // 06. The order of the pairs matters.
  for (const [boxNo, status] of [
    [boxes[0], '05'],
    [boxes[1], '06'],
  ]) {
    // The store tries each box before the provider does, so the failure is about who signs and not
    // about a box already signed for.
    expect((await store.post(`/zentrik-aftersale/order/signBox?boxNo=${boxNo}`)).success).toBe(false)
    await provider.post(`/zentrik-aftersale/order/signBox?boxNo=${boxNo}`)
    expect((await call.detail(provider, orderNo)).orderStatus).toBe(status)
  }
  expect((await open(boxes[0])).success).toBe(false)
  expect(await stockOf(provider, 'TY3010-14')).toBe(tyres + 10)
})

// The accessory type is set after parts, which would otherwise leave it at 1. The goods cost 1443,
// and a rebate of 43 brings the amount to 1400.
it('has derivatives paid, and takes back what was not shipped yet', async () => {
  const order = { ...parts(['YR1002-R', 20], ['YL1003-T', 5]), accessoryType: 2, rebateAmount: 43 }
  const { data } = await call.submit(provider, order)
  const orderNo = data.orderVO!.orderNo
  expect(await call.detail(provider, orderNo)).toMatchObject({
    orderStatus: '12',
    dispatch: ['pay', 'delete'],
    orderAmount: 1400,
  })

  const { payUrl } = (
    await provider.get<{ payUrl: string }>(
      `/zentrik-aftersale/order/appPayRequest?orderNo=${orderNo}&payType=02`,
    )
  ).data
  expect((await provider.post(payUrl)).success).toBe(true)
  // The same payment address works once. A second payment is refused because the order has already
  // been paid.
  expect((await provider.post(payUrl)).success).toBe(false)
  const paid = await call.detail(provider, orderNo)
  expect(paid).toMatchObject({ orderStatus: '16', dispatch: ['refund'] })

  // Quantities belong to the order's lines by position, so the first is for YR1002-R and the
  // second for YL1003-T.
  const refund = (...quantities: number[]) => {
    const itemList = paid.orderItemList.map((line, i) => ({ ...line, orderQty: quantities[i] }))
    return {
      amount: () =>
        provider.post<number>('/zentrik-aftersale/order/orderRefundAmount', { orderNo, itemList }),
      send: async () =>
        (
          await provider.post<SubmitVerdict>('/zentrik-aftersale/order/refundOrder', {
            srcOrderNo: orderNo,
            orderItemSubmitDtoList: itemList,
          })
        ).data,
    }
  }
  // The rebate is shared out by the fee of the lines: 43 * 645 / 1443 is about 19.22, which leaves
  // 625.78. One decimal of precision leaves room for the rounding of that share.
  expect((await refund(0, 5).amount()).data).toBeCloseTo(645 - (43 * 645) / 1443, 1)
  // One piece more than the 20 ordered is refused. The full refund that follows succeeds, which
  // shows that the refusal has deducted nothing.
  expect(await refund(21, 0).send()).toMatchObject({ mainErrorMessages: ['商品YR1002-R超出可退数量'] })
  // Returning everything gives back 1400, the amount paid, and not the 1443 before the rebate.
  const { orderVO } = await refund(20, 5).send()
  expect(await call.detail(provider, orderVO!.orderNo)).toMatchObject({
    orderType: 'Z011',
    srcOrderNo: orderNo,
    orderAmount: 1400,
  })
  expect((await call.detail(provider, orderNo)).orderStatus).toBe('13')
  // The original order waits in 13 and reaches 14 after a minute, without a further call.
  wait(1)
  expect((await call.detail(provider, orderNo)).orderStatus).toBe('14')
})

describe('a submitted order', () => {
  // A row holds the name of the case, the order to submit and the part of the verdict that must
  // match. Reasons about the whole order and reasons about single items come in separate lists.
  it.each<[string, object, object]>([
    ['without goods', parts(), { mainErrorMessages: ['订单没有商品'] }],
    [
      'without a warehouse',
      { ...parts(['BR2201-A', 20]), warehouseCode: '' },
      { mainErrorMessages: ['收货地址无仓库编码'] },
    ],
    [
      'above the balance',
      parts(['BT7245-G3', 60]),
      { mainErrorMessages: [expect.stringContaining('账户余额不足')] },
    ],
    ['with too little of a part', parts(['BR2201-A', 19]), { itemErrorMessages: [{ pctCode: 'BR2201-A' }] }],
    [
      'with a part that is no longer sold',
      parts(['CT5502-X', 5]),
      { itemErrorMessages: [{ pctCode: 'CT5502-X' }] },
    ],
  ])('%s is refused with the reasons, and not kept', async (_, order, reasons) => {
    // One record a page is enough, since only the total is read.
    const count = async () => {
      const query = { current: 1, size: 1 }
      return (await provider.post<PageResult<unknown>>('/zentrik-aftersale/order/merchant/page', query)).data
        .total
    }
    const before = await count()
    const { data } = await call.submit(provider, order)
    expect(data).toMatchObject({ submitResult: false, ...reasons })
    // The reply alone would not show a leftover draft, so the number of orders is compared as
    // well.
    expect(await count()).toBe(before)
  })

  // Status 10 holds the order until the approval is given. After that it goes the usual way, from
  // 02 to 04 within a minute.
  it('is looked at by the maker when it is a large one', async () => {
    const { data } = await call.submit(provider, parts(['BT7245-G3', 12]))
    const orderNo = data.orderVO!.orderNo
    expect((await call.detail(provider, orderNo)).orderStatus).toBe('10')
    // The code of the application is SP followed by the order number without its first two
    // characters.
    const applyCode = `SP${orderNo.slice(2)}`
    const byCode = (who: Someone) =>
      who.get<OrderRecord>(`/zentrik-aftersale/order/detailByApplyCode?applyCode=${applyCode}`)
    // The maker can read the order through its application but has no actions on it. The store
    // that has no part in it cannot read it by this way either.
    expect((await byCode(maker)).data).toMatchObject({ orderNo, dispatch: [] })
    expect((await byCode(store)).success).toBe(false)

    // The decision is made directly on the task, found by the code of the application, and not
    // through a call.
    const task = tasks.rows.find(({ instance }) => instance.bizKey === applyCode)!
    handle(task, { action: 'agree' }, { id: '101', name: '周明远' })
    expect((await call.detail(provider, orderNo)).orderStatus).toBe('02')
    wait(1)
    expect((await call.detail(provider, orderNo)).orderStatus).toBe('04')
  })
})

// Only the sending side may draft and ship this transfer, and the store's stock grows once it has
// signed.
it('moves goods between a provider and its store', async () => {
  const transfer = {
    orderType: 'X004',
    outMerchantId: '2001',
    inStoreId: '3001',
    ...parts(['BR2201-A', 4]),
  }
  const draft = (who: Someone) =>
    who.post<{ orderNo: string; orderStatus: string }>('/zentrik-aftersale/allocate/draft', transfer)
  // The same body is sent by both users, so the refusal depends on who asks.
  expect((await draft(store)).success).toBe(false)
  const { orderNo, orderStatus } = (await draft(provider)).data
  expect(orderStatus).toBe('01')
  await provider.post('/zentrik-aftersale/allocate/submit', { ...transfer, orderNo })
  const had = await stockOf(store, 'BR2201-A', true)
  const ship = (who: Someone) =>
    who.post('/zentrik-aftersale/order/shipOrder', {
      orderNo,
      shipItems: [{ pctCode: 'BR2201-A', shipQty: 4 }],
    })
  expect((await ship(store)).success).toBe(false)
  expect((await ship(provider)).success).toBe(true)
  // All 4 pieces have left, so nothing remains for the provider to ship, and signing is up to the
  // store.
  expect((await call.detail(provider, orderNo)).dispatch).toEqual([])
  // The store reads the order itself and signs for the items that it was shown.
  await call.sign(store, await call.detail(store, orderNo))
  expect(await stockOf(store, 'BR2201-A', true)).toBe(had + 4)
})

it('lets nobody do what is another’s', async () => {
  const { data } = await call.submit(store, parts(['MR0901-L', 1]))
  const orderNo = data.orderVO!.orderNo
  const path = '/zentrik-aftersale/order'
  const ship = { orderNo, shipItems: [{ pctCode: 'MR0901-L', shipQty: 1 }] }
  // The requests start as soon as the list is built and are awaited one by one below. Since each
  // must be refused, they do not depend on the order in which they are answered.
  const attempts: [string, Promise<ApiResult>][] = [
    ['another merchant’s store reads it', newcomer.get(`${path}/detail?orderNo=${orderNo}`)],
    ['a directly supplied one ships it', direct.post(`${path}/shipOrder`, ship)],
    ['the store ships it to itself', store.post(`${path}/shipOrder`, ship)],
    ['the provider changes it', provider.post(`${path}/draft`, { ...parts(['MR0901-L', 1]), orderNo })],
    ['the provider deletes it', provider.post(`${path}/delete`, { orderNos: orderNo })],
    ['the provider withdraws it', provider.post(`${path}/withdrawOrder`, { orderNo })],
    ['the provider signs for it', provider.post(`${path}/batchSign`, [orderNo])],
    ['the store changes it now', store.post(`${path}/draft`, { ...parts(['MR0901-L', 1]), orderNo })],
  ]
  // The name of the attempt is given to expect as its message, so a failure tells which one got
  // through.
  for (const [attempt, reply] of attempts) expect((await reply).success, attempt).toBe(false)
  // This also shows that none of the attempts has moved the order on, because it can still be
  // withdrawn.
  expect((await store.post(`${path}/withdrawOrder?orderNo=${orderNo}`)).success).toBe(true)
  expect((await call.detail(store, orderNo)).dispatch).toEqual(['draft', 'delete', 'submit'])
  // a draft can only be read by its owner
  expect((await provider.get(`${path}/detail?orderNo=${orderNo}`)).success).toBe(false)
  // The store deletes the draft, which ends the test without leaving its order behind.
  expect((await store.post(`${path}/delete?orderNos=${orderNo}`)).success).toBe(true)
})
