/*
 * Drives the vehicle calls from end to end as a signed-in agent and one of its stores, against the
 * sample data. The sessions and the data are shared by all tests and not reset in between, so
 * orders, carts and stock carry over from one test to the next. Only the clock is restored after
 * each test. Many expected values, such as shipment numbers and unit codes, depend on the order in
 * which the seeds create their records.
 */
import { afterEach, expect, it, vi } from 'vitest'
import type { CartModel, OrderSettleRecord } from '@/api/saleCart'
import type { AgentOrder, DistributionDetail, PayResult, StoreOrderDetail } from '@/api/saleOrder'
import type { Shipment, ShipmentDetail } from '@/api/saleShipment'
import type { PageResult } from '@/signin/request'
import { articleOf } from './agentGoods'
import { uncodedStock, units } from './units'
import { signIn } from '../../testing'
import { departments } from '../../world/people'
import { stockOf } from '../../world/stock'

const S = '/zentrik-sale'
const sapCustomerCode = '10210101'
const warehouseCode = 'W210104'
const agent = await signIn('agent')
const store = await signIn('agentstore')
const department = (code: string) => departments.find(one => one.code === code)!
/**
 * Asks for up to 100 records on one page. A query can override this, as the last test does with
 * 1000.
 */
const rows = async <Row>(who: typeof agent, path: string, query = {}) =>
  (await who.post<PageResult<Row>>(path, { current: 1, size: 100, ...query })).data.records
/**
 * Only Date is faked. Real timers keep running, so awaited requests can still finish.
 */
const later = (seconds: number) => vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + seconds * 1000 })
afterEach(() => void vi.useRealTimers())

const cart = async () =>
  (
    await agent.get<{ finishedAutomobileDetailList: CartModel[] }[]>(
      `${S}/cart/merchant/finishedAutomobile/cartList?sapCustomerCode=${sapCustomerCode}`,
    )
  ).data[0]?.finishedAutomobileDetailList ?? []

/** Checks out `pctQty` of a variant with 37 in stock and 60 planned. Returns the body to order all of them. */
async function settle(pctQty: number) {
  const pctCode = 'ZTL7-1102A1'
  await agent.post(`${S}/cart/merchant/addItem`, {
    cartItemProductList: [{ cartType: '01', sapCustomerCode, pctCode, pctQty }],
    cartItemPackageList: [],
  })
  // Takes the first product in the cart, so the variant just added has to be there. The quantity
  // is the one passed in, even if the line holds more from an earlier call.
  const settleDetailDtoList = [{ cartId: (await cart())[0]!.products![0]!.cartId, pctCode, pctQty }]
  const { data } = await agent.post<OrderSettleRecord>(`${S}/order/orderSettle`, {
    sapCustomerCode,
    settleDetailDtoList,
  })
  const windows = data.pctBaseVOList![0]!.dateRangeVOList!
  // Reshapes the reply into a request. The list of colours has another name there, while the
  // bundles keep theirs and pass through with the rest of the model.
  const dateRangeDtoList = windows.map(one => ({
    dateFlag: one.dateFlag,
    itemModelDtoList: one.itemModelQueryVOList!.map(({ pctModelColorList, ...model }) => ({
      ...model,
      pctModelColorDtoList: pctModelColorList,
    })),
  }))
  // The base has to equal the one in the settlement, or submitting finds no match. The empty list
  // of accounts means that no rebate is used.
  const baseDtoList = [{ pctBaseCode: '1', dateRangeDtoList }]
  return { windows, body: { sapCustomerCode, warehouseCode, baseDtoList, modelAccountSumDtoList: [] } }
}

it('splits an order by what is there, takes it once, gives the money back, and ships what stays paid', async () => {
  const { windows, body } = await settle(100)
  // 37 in stock, 60 planned and the 3 that are left.
  expect(windows.map(({ pctTotalNum }) => pctTotalNum)).toEqual([37, 60, 3])
  expect((await agent.post(`${S}/order/submitSettle`, body)).success).toBe(true)
  // The first submission used up the settlement, so sending the same body again must not create a
  // second pair of orders.
  expect((await agent.post(`${S}/order/submitSettle`, body)).success).toBe(false)
  expect(await cart()).toEqual([])

  // The order for goods in stock is listed before the one for later goods.
  const [standard, planned] = await rows<AgentOrder>(agent, `${S}/order/merchant/page`)
  const act = <Data>(action: string, { orderNo }: AgentOrder) =>
    agent.post<Data>(`${S}/order/${action}?orderNo=${orderNo}`)
  // The order for later goods has 63 vehicles at 2879, which is 181377. The amount expected here
  // is 30 percent of that.
  expect((await act<PayResult>('app/pay', planned!)).data).toMatchObject({
    payStatus: '1',
    curOccupyAmount: 54413.1,
  })
  expect((await act('cancelOrder', planned!)).data).toMatchObject({ code: 200 })
  // Paying for 37 vehicles takes 106523 from the two balances together. The sum only works out if
  // cancelling the other order gave back its 54413.1 in full.
  expect((await act<PayResult>('app/pay', standard!)).data.availableAmount).toBe(586400.5 + 68200 - 37 * 2879)
  expect((await act('app/pay', standard!)).success).toBe(false)

  // After 21 seconds the paid order can no longer be cancelled, and its 37 vehicles appear as a
  // new shipment ahead of the newest sample one.
  later(21)
  expect((await act('cancelOrder', standard!)).data).toMatchObject({ code: 500 })
  const [shipment, before] = await rows<Shipment>(agent, `${S}/tmsShip/page`)
  expect([shipment, before]).toMatchObject([{ signStatus: 1, deliveryAmount: 37 }, { tmsShipNo: 'YD880044' }])
})

it('refuses a settlement whose time is up', async () => {
  const { body } = await settle(1)
  // One second more than the 300 for which a settlement is valid.
  later(301)
  expect((await agent.post(`${S}/order/submitSettle`, body)).msg).toContain('已失效')
})

it('orders what was sent, although a colleague has settled more of it, and not for both', async () => {
  // Both settlements use the same cart line, with 2 and 5 pieces. Submitting the first must find
  // the one with 2. It also ends the other, although that one has not run out of time.
  const [own, other] = [await settle(2), await settle(5)]
  expect((await agent.post(`${S}/order/submitSettle`, own.body)).success).toBe(true)
  const [order] = await rows<AgentOrder>(agent, `${S}/order/merchant/page`)
  const { data } = await agent.get(`${S}/order/orderPageDetail?orderNo=${order!.orderNo}`)
  expect(data).toMatchObject({ totalPctNum: 2 })
  expect((await agent.post(`${S}/order/submitSettle`, other.body)).msg).toContain('商品已下单')
})

it('keeps an item that two bundles share apart', async () => {
  // Both bundles contain PJ101, once with quantity 1 and once with 2. The third bundle of the
  // model was not added and therefore shows zeros.
  const item = { cartType: '02', sapCustomerCode, pctModelCode: 'M5-1', partCode: 'PJ101' }
  await agent.post(`${S}/cart/merchant/addItem`, {
    cartItemProductList: [],
    cartItemPackageList: [1, 2].map(n => ({ ...item, packageCode: `PK0${n}`, packageQty: n, pctQty: n })),
  })
  const { bundles } = (await cart()).find(({ modelCode }) => modelCode === 'M5-1')!
  expect(bundles!.map(one => [one.packageQty, one.productPackage.items[0]!.pctQty])).toEqual([
    [1, 1],
    [2, 2],
    [0, 0],
  ])
})

it.each([
  ['an unknown unit', 'NOTHING', '不存在'],
  ["another agent's unit", 'LZTM52AB5RA200521', '不属于当前代理商'],
  ['a unit that is signed for', 'LZTK32AB5RA200229', '已签收'],
  ["another shipment's unit", 'LZTS92AB5RA200276', '不在该运单中'],
])('signs for nothing beside %s, and names it', async (_what, sn, reason) => {
  // The first code is valid and could be signed for alone. The status checked at the end shows
  // that the bad code beside it stopped that too.
  const details = [{ sn: 'LZTM52AB5RA200281' }, { sn }]
  const { msg } = await agent.post(`${S}/tmsShip/scanCodeSign`, {
    tmsShipNo: 'YD880044',
    warehouseCode,
    details,
  })
  expect(msg).toBe(`${sn} ${reason}`)
  const { data } = await agent.post<ShipmentDetail>(`${S}/tmsShip/detail?tmsShipNo=YD880044`)
  expect(data.baseInfo!.signStatus).toBe(1)
})

it('moves goods from the agent to its store, all or nothing, and books them on the order that waits', async () => {
  const [from, to] = [department('D320501'), department('MD320571')]
  const orderNo = 'MO3101510069'
  const order = async () => (await agent.get<StoreOrderDetail>(`${S}/order/detail?orderNo=${orderNo}`)).data
  const vehicle = articleOf((await order()).orderItemList![0]!.pctCode)
  // Takes all units of this vehicle that the agent has, which is why its stock must be 0 after
  // shipping.
  const waiting = [...units.values()].filter(
    one => one.article === vehicle && one.holder === from && one.place === 'agent',
  )
  const vinList = waiting.map(({ code }) => code)
  const battery = articleOf('E160V20AhT')
  const ship = (pctNum: number) =>
    agent.post(`${S}/order/distributionOrder`, {
      storeCode: to.code,
      items: [
        { pctCode: vehicle.code, pctNum: vinList.length, vinList },
        { pctCode: battery.code, pctNum, vinList: [] },
      ],
    })
  // Copied before shipping, to show later that the batteries sent were the ones without codes and
  // that the coded ones stayed.
  const coded = [...stockOf(from, battery)!.serials]

  // The sample data gives the agent 12 batteries without a code. Coded ones do not make up for the
  // 13th. The vehicles come first in the request, so the next check proves that they were not
  // moved before the batteries failed.
  expect((await ship(13)).msg).toContain('现有 12 件')
  expect(waiting[0]!.place).toBe('agent')
  expect((await ship(12)).success).toBe(true)
  expect([stockOf(from, battery)!.serials, stockOf(from, vehicle)!.totalQty]).toEqual([coded, 0])
  expect((await order()).orderItemList![0]!.snList).not.toEqual([])

  const sign = (pctNum: number) =>
    store.post(`${S}/order/app/storeSignCreateOrder`, {
      serialNumberList: vinList,
      noCodeSignList: [{ pctCode: battery.code, pctNum }],
    })
  // Only 12 batteries are on their way, so the store cannot sign for 13. Signing for 5 leaves 7
  // open, hence the status 05 for partly signed.
  expect((await sign(13)).success).toBe(false)
  expect((await sign(5)).success).toBe(true)
  expect(uncodedStock(to, battery)).toBe(5)
  expect((await rows<DistributionDetail>(store, `${S}/order/app/storeSignPage`))[0]!.orderStatus).toBe('05')
  // Scanning a unit that the store has already signed for succeeds as a request, but returns no
  // data and a message with the reason.
  expect(await store.post(`${S}/order/app/storeScanPct`, { vinOrSn: vinList[0] })).toMatchObject({
    code: 200,
    data: null,
    msg: `${vinList[0]} 已签收`,
  })
})

it("shows nobody another's records, and the service side no vehicles", async () => {
  expect((await agent.post(`${S}/tmsShip/detail?tmsShipNo=YD880088`)).success).toBe(false)
  expect((await store.get(`${S}/order/detail?orderNo=MO3102510068`)).success).toBe(false)
  const parts = await rows<{ goodsCode: string }>(agent, '/zentrik-stock/zentrik/stock/list/page', {
    size: 1000,
  })
  // Without this check, an empty list would pass the next one.
  expect(parts.length).toBeGreaterThan(0)
  expect(parts.filter(({ goodsCode }) => /^(ZT|PJ)/.test(goodsCode))).toEqual([])
})
