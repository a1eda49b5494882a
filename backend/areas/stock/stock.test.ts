import { expect, test } from 'vitest'
import type { OrderRecord, SubmitVerdict } from '@/api/aftersaleOrder'
import type { StockOutInOrder, StockOutRow } from '@/api/stockOutIn'
import type { PageResult } from '@/signin/request'
import { signIn } from '../../testing'
import { defaultHeader, warehouseOf } from '../../world/buyers'
import { goodsOf } from '../../world/goods'
import { departments } from '../../world/people'
import { stockOf, transactions } from '../../world/stock'
import { stockOrders } from '../../world/stockOrders'
import { onTheRoad } from '../../world/vehicles'
import { isTransfer, orders } from '../ordering/orders'
import { archiveOf } from '../ordering/vehicles.calls'

const department = (id: string) => departments.find(one => one.id === id)!
const battery = goodsOf('BT4812-L2')!
const K = '/zentrik-stock/zentrik'

test('no seeded transfer holds a part twice, and its sender has what is left to ship', () => {
  for (const { lines, sender, orderStatus } of orders().rows.filter(isTransfer)) {
    expect(new Set(lines.map(({ goods }) => goods)).size).toBe(lines.length)
    for (const { goods, pendShipQty } of orderStatus === '01' ? [] : lines)
      expect(stockOf(sender, goods)?.totalQty ?? 0).toBeGreaterThanOrEqual(pendShipQty)
  }
})

test.each([
  ['agent', '', '2101', '请选择调出方和调入方'],
  ['agent', '2101', '2101', '调出方和调入方不能相同'],
  ['agent', '2101', '2102', '没有权限'],
  ['agent', '2001', '2101', '没有权限'],
  ['provider', '2002', '2001', '没有权限'],
])('%s cannot transfer from "%s" to %s', async (account, outMerchantId, inMerchantId, reason) => {
  const user = await signIn(account)
  const { data, msg } = await user.post<SubmitVerdict | null>('/zentrik-aftersale/allocate/submit', {
    orderType: 'X003',
    outMerchantId,
    inMerchantId,
    orderItemSubmitDtoList: [{ pctCode: battery.code, orderQty: 1 }],
  })
  expect(data?.mainErrorMessages?.[0] ?? msg).toContain(reason)
})

test('a withdrawn transfer pays nothing back, and does not tell the sender’s stock', async () => {
  const agent = await signIn('agent')
  const order = orders().rows.find(
    one => one.orderType === 'X003' && one.owner.id === '2101' && one.orderStatus === '02',
  )!
  order.header = defaultHeader(order.owner.code)
  const accounts = structuredClone(order.header!.accountDtoList)
  const { data } = await agent.get<OrderRecord>(`/zentrik-aftersale/order/detail?orderNo=${order.orderNo}`)
  expect(data.orderItemList[0]).not.toHaveProperty('curQty')

  await agent.post('/zentrik-aftersale/order/withdrawOrder', { orderNo: order.orderNo })
  expect([order.orderStatus, order.header!.accountDtoList]).toEqual(['01', accounts])
})

async function adjusting() {
  const provider = await signIn('provider')
  const wareHouseCode = warehouseOf(department('2001'))
  return {
    provider,
    wareHouseCode,
    line: stockOf(department('2001'), battery)!,
    save: async (order: StockOutInOrder) =>
      (
        await provider.post<string>(`${K}/stockOutIn/createOrUpdate`, {
          wareHouseCode,
          outInBoundType: 7,
          ...order,
        })
      ).data,
    submit: (number: string) => provider.post(`${K}/stockOutIn/submit?outInBoundCode=${number}`),
  }
}
const unit = (serialNumber?: string, totalQty = 1) => ({ goodsCode: battery.code, serialNumber, totalQty })

test('an adjustment takes out the unit that it names, once, and is its own order', async () => {
  const { provider, wareHouseCode, line, save, submit } = await adjusting()
  const [oldest, , ...rest] = line.serials
  const found = await provider.post<PageResult<StockOutRow>>(`${K}/stock/outDetail`, {
    page: 1,
    wareHouseCode,
    serialNumber: oldest,
  })
  expect(found.data.records).toMatchObject([unit(oldest)])

  const count = async () => (await provider.post<PageResult<unknown>>(`${K}/stockOutIn/page`)).data.total
  const before = await count()
  const number = await save({ details: [unit(), unit(oldest)] })
  expect((await submit(number)).success).toBe(true)
  expect((await submit(number)).success).toBe(false)
  expect([line.serials, line.totalQty, await count()]).toEqual([rest, rest.length, before! + 1])

  const store = await signIn('store')
  expect((await store.post(`${K}/stockOutIn/detail?outInBoundCode=${number}`)).success).toBe(false)
})

test('an adjustment that cannot be met takes out nothing', async () => {
  const { line, save, submit } = await adjusting()
  const { totalQty, serials } = line
  const refused: [StockOutInOrder, string][] = [
    [{ outInBoundType: 0, details: [unit()] }, '请选择调整类型'],
    [{ details: [unit(), unit(undefined, totalQty)] }, '库存不足'],
    [{ wareHouseCode: warehouseOf(department('3001')), details: [unit()] }, '库存不足'],
    [{ details: [unit(serials[0]), unit(serials[0])] }, '序列号'],
  ]
  for (const [order, reason] of refused) expect((await submit(await save(order))).msg).toContain(reason)
  expect(line.totalQty).toBe(totalQty)
})

test('the adjustments that stock logs name, and the sales that archives name, are in/out orders of those goods', () => {
  const linesOf = (number?: string) =>
    stockOrders.rows.find(({ outInBoundCode }) => outInBoundCode === number)?.details ?? []
  const adjusted = transactions.rows.filter(({ transactionType: type }) => type === 6 || type === 7)
  const sold = onTheRoad().flatMap(vehicle =>
    archiveOf(vehicle).retailList!.map(({ orderNo }) => ({ orderNo, vin: vehicle.vin })),
  )
  expect(Math.min(adjusted.length, sold.length)).toBeGreaterThan(0)
  for (const { relatedDocumentCode, goodsCode } of adjusted)
    expect(linesOf(relatedDocumentCode).map(line => line.goodsCode)).toContain(goodsCode)
  for (const { orderNo, vin } of sold) expect(linesOf(orderNo).map(line => line.serialNumber)).toContain(vin)
})
