/*
 * Books retail sales and refunds as stock orders and keeps three records in step: the order, the
 * place of each coded unit and the stock counts. `saveSale` and `saveRefund` follow the same path:
 * convert the lines, check all of them, then open the order, relocate the units and move the
 * stock. The checks throw, so they must stay ahead of the first change. Completed orders are also
 * what later refunds are measured against.
 */
import type { RetailLine, RetailOutboundRecord } from '@/api/stockRetail'
import { fail } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { now } from '../../kit/sample'
import type { Department } from '../../world/people'
import { move } from '../../world/stock'
import { openStockOrder, stockOrderLine, stockOrders, type StockOrder } from '../../world/stockOrders'
import { modelOf, newlyActivated } from '../../world/vehicles'
import { articleOf } from '../vehicles/agentGoods'
import { relocate, total, uncodedStock, units, unitsAt } from '../vehicles/units'

/** Sales and refunds in stores. Each is an in/out order. */

export const sales = stockOrders.where(({ outInBoundType }) => outInBoundType === 12 || outInBoundType === 13)
export const refunds = stockOrders.where(({ outInBoundType }) => outInBoundType === 14)

/**
 * A draft has status 1 and becomes 2 when `saveSale` has moved its goods.
 */
export const isCompleted = ({ stockAdjustStatus }: StockOrder) => stockAdjustStatus === 2

/** The place of a seller's goods. An agent sells from its own stock. */
export const shelfOf = (seller: Department) => (seller.merchant ? 'store' : 'agent')

type Line = StockOrder['details'][number]
export const piecesIn = (lines: Line[]) => total(lines, line => line.totalQty)
/**
 * Every category other than A03 counts as a vehicle here.
 */
export const isVehicle = ({ goodsCode }: Line) => articleOf(goodsCode).categoryCode !== 'A03'

/**
 * Lines without a serial number, stored as '', drop out, so the result holds coded units only.
 */
export const codesIn = (lines: Line[]) => lines.flatMap(({ serialNumber }) => serialNumber || [])
const uncoded = (lines: Line[], code: string) =>
  lines.filter(({ goodsCode, serialNumber }) => !serialNumber && goodsCode === code)

/** Converts sent lines. The code of a unit determines its product, whatever the line contains. */
function linesOf(sent?: RetailLine[] | null): Line[] {
  if (!sent?.length) fail(500, '请添加产品')
  return sent.map(({ vin, productCode, totalQty }) => {
    // A known `vin` decides the article and a sent `productCode` is then ignored; an unknown one
    // is refused.
    const article = vin ? (units.get(vin)?.article ?? fail(500, `${vin} 不存在`)) : articleOf(productCode)
    const count = Number(totalQty)
    // Quantities may arrive as text. 0, 0.5 and text that is no number are refused, and a line
    // with a `vin` stands for exactly one unit.
    if (!Number.isInteger(count) || count < 1 || (vin && count > 1)) fail(500, `${article.name}的数量有误`)
    return stockOrderLine(article, count, vin ?? '')
  })
}

/**
 * Sales book negative quantities and refunds positive ones. The order's number and one common time
 * tie the movements to it.
 */
function moveAll({ owner, details, outInBoundCode }: StockOrder, type: 12 | 13 | 14, time: string) {
  for (const line of details)
    move(owner, articleOf(line.goodsCode), type === 14 ? line.totalQty : -line.totalQty, type, {
      relatedDocumentCode: outInBoundCode,
      serials: codesIn([line]),
      time,
    })
}

/** Activates a vehicle, as its buyer does before the first ride. Does nothing for an activated vehicle or a battery. */
export function activate(vin: string, activateTime = now()) {
  const [model, number] = [modelOf(vin), vin.slice(-6)]
  // `modelOf` finds no model for codes that are not vehicles. The second test keeps one entry per
  // vehicle, so a vehicle sold again after a refund keeps its first activation.
  if (!model || newlyActivated.some(vehicle => vehicle.vin === vin)) return
  // Made from the last six characters of the code: one ending in 000123 gets battery BAT25000123
  // and motor MOT12000123.
  const serials = { batterySn: `BAT25${number}`, motorSn: `MOT12${number}` }
  newlyActivated.push({ vin, vehicleSn: `ZT${vin.slice(3, 5)}${number}`, model, ...serials, activateTime })
}

interface Occasion {
  seller: Department
  /** The name of the shop assistant. */
  by: string
  time?: string
  /** The customer's order, which makes the sale a write-off. */
  relatedOrderNo?: string
}

/**
 * Looks only among the seller's own sales, so the number of another store's draft is refused like
 * an unknown one. A completed sale cannot be changed.
 */
function draftOf(seller: Department, number: string) {
  const order =
    sales.rows.find(({ owner, outInBoundCode }) => owner === seller && outInBoundCode === number) ??
    fail(500, '出库单不存在或不属于本店')
  return isCompleted(order) ? failAsRepeat(500, '该出库单已完成，不能重复提交或修改', order) : order
}

/** Saves a draft, or books all goods out of the stock. If it refuses, nothing changes. */
export function saveSale(
  { outInBoundCode, detailList, remark, saveType }: RetailOutboundRecord & { saveType: 1 | 2 },
  { seller, by, time = now(), relatedOrderNo }: Occasion,
) {
  const draft = outInBoundCode ? draftOf(seller, outInBoundCode) : undefined
  const details = linesOf(detailList)
  // Fetches the units while they are still on the shelf, and before any change, because a wrong
  // code has to stop the whole sale.
  const leaving = unitsAt(shelfOf(seller), seller, codesIn(details))
  for (const { goodsCode, goodsName } of details) {
    const held = uncodedStock(seller, articleOf(goodsCode))
    // Compares the sum of all uncoded lines of a product: two lines of 20 with 30 in stock are
    // refused. For a coded line this sum leaves the line itself out, as `unitsAt` has dealt with
    // it.
    if (piecesIn(uncoded(details, goodsCode)) > held) fail(500, `${goodsName}库存不足，现有 ${held} 件`)
  }

  const type = relatedOrderNo ? 13 : 12
  const order =
    draft ??
    openStockOrder(seller, {
      outInBoundType: type,
      outInBoundFlag: 1,
      stockAdjustStatus: 1,
      createTime: time,
      shopAssistantName: by,
      relatedOrderNo,
    })
  // Replaces the draft's lines as a whole, so lines missing from this request are gone.
  Object.assign(order, { details, remark, updateTime: time })
  if (saveType === 2) {
    // Only completion touches the stock. The same `time` goes to units, movements and order.
    relocate(leaving, 'sold', seller, time)
    moveAll(order, type, time)
    Object.assign(order, { stockAdjustStatus: 2, outBoundDate: time })
  }
  return order
}

/** Takes back all goods or none. They must have been sold by this store. */
export function saveRefund(sent: RetailLine[] | undefined, { seller, by, time = now() }: Occasion) {
  const lines = linesOf(sent)
  const returning = unitsAt('sold', seller, codesIn(lines))
  // Drafts are excluded, as their goods never left the store.
  const own = (orders: typeof sales) => orders.rows.filter(one => one.owner === seller && isCompleted(one))
  const [sold, takenBack] = [sales, refunds].map(orders => own(orders).flatMap(({ details }) => details))
  for (const { goodsCode, goodsName } of lines) {
    // Parts have no code, so they are checked by count: with 5 sold and 3 taken back, 2 can be
    // returned and asking for 3 is refused. Coded units count as 0 here and are covered by
    // `unitsAt`.
    const [out = 0, back = 0, asked = 0] = [sold!, takenBack!, lines].map(some =>
      piecesIn(uncoded(some, goodsCode)),
    )
    if (asked > out - back) fail(500, `${goodsName}最多可退 ${out - back} 件`)
  }

  // Finds a completed sale with the same product and serial number. For parts the serial is empty
  // on both sides, so the first sale of that product found is the one referred to.
  const saleOf = ({ goodsCode, serialNumber }: Line) =>
    own(sales).find(({ details }) =>
      details.some(one => one.goodsCode === goodsCode && one.serialNumber === serialNumber),
    )
  const order = openStockOrder(seller, {
    outInBoundType: 14,
    outInBoundFlag: 2,
    createTime: time,
    outBoundDate: time,
    shopAssistantName: by,
    details: lines.map(line => ({ ...line, relatedOriginalNo: saleOf(line)?.outInBoundCode })),
  })
  // Returned units go back to the shelf they are sold from, so they can be sold again.
  relocate(returning, shelfOf(seller), seller, time)
  moveAll(order, 14, time)
  return order
}
