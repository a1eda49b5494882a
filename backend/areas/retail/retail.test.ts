/*
 * Exercises retail sales, refunds, stock pages and activations through signed-in requests, and
 * checks the effect on the shared `stock` and `units`. The tests run against the same state in
 * order and do not reset it, so they compare with a value read just before and pick their vehicles
 * afresh.
 */
import { expect, it } from 'vitest'
import type { Activation } from '@/api/productRecord'
import type { RetailLine, RetailOutboundRecord, RetailRow } from '@/api/stockRetail'
import type { CategoryCount, VehicleStockRow } from '@/api/stockVehicles'
import type { PageResult } from '@/signin/request'
import { signIn } from '../../testing'
import { stock } from '../../world/stock'
import { units } from '../vehicles/units'

const K = '/zentrik-stock/zentrik'
/**
 * Three users: the store whose goods are sold, an agent with its own stock, and an outsider who
 * must see neither.
 */
const [store, agent, other] = await Promise.all([signIn('agentstore'), signIn('agent'), signIn('provider')])
const own = 'MD320571'
const charger = 'E348V12AhT'

/**
 * Looks for a unit that is still on a shelf, so after a sale the next call finds another one. The
 * `!` makes a test fail here if the owner has none left.
 */
const unitAt = (owner: string, model = 'M5-1') =>
  [...units.values()].findLast(
    ({ holder, place, article }) =>
      holder.code === owner &&
      ['store', 'agent'].includes(place) &&
      article.model?.productModelCode === model,
  )!.code
const unit = (vin: string): RetailLine => ({ vin, totalQty: 1 })
const chargers = (totalQty: number): RetailLine => ({ productCode: charger, totalQty })
/**
 * Counts all pieces of the store, vehicles and parts together, so one number shows whether
 * anything moved.
 */
const held = () => stock.rows.reduce((sum, line) => sum + (line.owner.code === own ? line.totalQty : 0), 0)

/**
 * `saveType` 1 saves a draft and 2 completes the sale. With an `outInBoundCode`, it continues that
 * draft.
 */
const save = (saveType: number, detailList: RetailLine[], outInBoundCode?: string, who = store) =>
  who.post<{ outInBoundCode: string }>(`${K}/stockOutIn/retailOutSave`, {
    saveType,
    detailList,
    outInBoundCode,
  })
const refund = (detailList: RetailLine[]) => store.post(`${K}/stockOutIn/retailRefundSave`, { detailList })
const detail = (number: string, who = store) =>
  who.post<RetailOutboundRecord>(`${K}/stockOutIn/retailOutDetail?outInBoundCode=${number}`)
const equals = (field: string, fieldValue: string) => ({ field, fieldQueryType: 1, fieldValue })

it('moves nothing for a draft, all of it when it is completed, and nothing a second time', async () => {
  const [before, lines] = [held(), [unit(unitAt(own)), chargers(2)]]
  const number = (await save(1, [chargers(9)])).data.outInBoundCode
  expect(held()).toBe(before)
  // The agent can view this sale, as the detail request below shows, but may not complete the
  // store's draft.
  expect((await save(2, lines, number, agent)).success).toBe(false)

  await save(2, lines, number)
  expect((await save(2, [chargers(1)], number)).msg).toContain('已完成')
  // One vehicle and 2 chargers have left. The 9 chargers of the draft were replaced, not added,
  // and the refused repeat took nothing.
  expect(held()).toBe(before - 3)
  expect((await detail(number, agent)).data).toMatchObject({
    stockAdjustStatus: '2',
    vehicleCount: 1,
    partsCount: 2,
  })
  expect((await detail(number, other)).success).toBe(false)
})

// Each row gives lines as a function, so that units are picked when the test runs and not when the
// table is built. Two lines of 20 chargers are refused for their sum of 40, and the repeated unit
// clashes with the valid first line of the sale.
it.each([
  ['more than is left, over two lines', () => [chargers(20), chargers(20)], '库存不足'],
  ["another store's unit", () => [unit(unitAt('MD320508'))], '不属于当前门店'],
  ['a unit twice', () => [unit(unitAt(own))], '重复'],
  [
    'a vehicle without its code',
    () => [{ productCode: units.get(unitAt(own))!.article.code, totalQty: 1 }],
    '库存不足',
  ],
  ['half a charger', () => [chargers(0.5)], '数量有误'],
])('refuses a whole sale with %s', async (_what, wrong, reason) => {
  const before = held()
  // The valid vehicle comes first on purpose: if lines were booked one by one, it would be gone
  // before the wrong line was met.
  expect((await save(2, [unit(unitAt(own)), ...wrong()])).msg).toContain(reason)
  expect(held()).toBe(before)
})

it('takes back only what the store has sold, and that once', async () => {
  const vin = unitAt(own)
  const lookUp = async () => (await store.post(`${K}/stockOutIn/getRetailRefundItemBySn`, { sn: vin })).data
  // Before the sale the unit is still in the store, so there is nothing to take back.
  expect(await lookUp()).toBeNull()
  const number = (await save(2, [unit(vin)])).data.outInBoundCode
  expect(await lookUp()).toMatchObject({ vin, applicableModel: 'M5-1' })

  const before = held()
  // The vehicle alone could be returned; the 500 chargers must stop the whole refund, or the next
  // one would fail.
  expect((await refund([unit(vin), chargers(500)])).msg).toContain('最多可退')
  // The charger relies on earlier sales, such as the 2 chargers that the first test books out.
  await refund([unit(vin), chargers(1)])
  expect((await refund([unit(vin)])).success).toBe(false)
  // One vehicle and one charger are back; the two refused refunds added nothing.
  expect(held()).toBe(before + 2)
  const { records } = (await store.post<PageResult<RetailRow>>(`${K}/stockOutIn/retailRefundPage`)).data
  // The list puts the newest refund first, and its first line is the vehicle, which must point to
  // the sale made above.
  expect((await detail(records[0]!.outInBoundCode)).data.detailList![0]).toMatchObject({
    relatedOriginalNo: number,
  })
})

it('lets an agent sell from its own stock', async () => {
  const vin = unitAt('D320501')
  // The store may not sell a unit that sits in the agent's own stock, though the agent may.
  expect((await save(2, [unit(vin)])).msg).toContain('不在本店库存中')
  expect((await save(2, [unit(vin)], undefined, agent)).success).toBe(true)
})

it("counts every category whichever is asked for, and shows nobody another's units", async () => {
  type Reply = PageResult<VehicleStockRow> & { categoryCountList: CategoryCount[] }
  const ask = async (...items: unknown[]) =>
    (
      await agent.post<Reply>(`${K}/stock/app/page`, {
        size: 100,
        items: [equals('warehouseType', '1'), ...items],
      })
    ).data
  const [all, one] = [await ask(), await ask(equals('productCategoryCode', 'A02'))]
  expect(all.total).toBeGreaterThan(30)
  expect(one.categoryCountList).toEqual(all.categoryCountList)
  // Compares the rows of category A02 with the second entry of the counts. This needs all rows of
  // the category on one page, hence the size of 100.
  expect(one.records.reduce((sum, row) => sum + row.totalQty!, 0)).toBe(all.categoryCountList[1]!.totalQty)

  const foreign = { goodsCode: charger, warehouseType: 2, ownerCode: 'MD310115' }
  expect((await agent.post(`${K}/stock/app/detail`, foreign)).success).toBe(false)
})

it('knows an activated vehicle in its archive, and books it out once', async () => {
  const P = '/zentrik-product-record/zentrik/vehicleActivationInfo'
  const waiting = async () =>
    (
      await store.post<PageResult<Activation>>(`${P}/store/pageActivationInfoWithColor`, {
        items: [equals('retailOutboundStatus', '0')],
      })
    ).data.records.map(({ vin }) => vin)
  // Needs at least one activated vehicle that has not been booked out; the others must stay in the
  // list to the end.
  const [vin, ...rest] = await waiting()
  expect((await store.get(`${P}/getAppVehicleActivationInfo?vinSn=${vin}`)).data).toMatchObject({
    info: { vin },
  })
  const bookOut = async () =>
    (await store.post(`${K}/stockOutIn/supplementRetailOut?serialNumber=${vin}`)).success
  // The array's calls run one after the other, so the first books the vehicle out and the second
  // finds it gone from the shelf.
  expect([await bookOut(), await bookOut()]).toEqual([true, false])
  expect(await waiting()).toEqual(rest)
})
