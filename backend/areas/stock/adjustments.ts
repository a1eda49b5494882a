import type { StockOutInLine, StockOutInOrder } from '@/api/stockOutIn'
import { fail } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { now } from '../../kit/sample'
import { warehouseOf } from '../../world/buyers'
import { derivatives, spareParts } from '../../world/goods'
import type { Department } from '../../world/people'
import { move, stock } from '../../world/stock'
import { openStockOrder, stockOrderLine, stockOrders, type StockOrder } from '../../world/stockOrders'

/** Adjustments: goods that were sold at the counter or are missing, and are booked out of the stock by hand. */

const parts = [...spareParts, ...derivatives]

/** The parts in a warehouse. Vehicles are not included, because they can only be sold. */
export const partsIn = (owner: Department, wareHouseCode: unknown) =>
  stock.where(
    line => line.owner === owner && wareHouseCode === warehouseOf(owner) && parts.includes(line.goods),
  )

/**
 * The in/out orders of a department. Drafts of retail sales (types from 12) are not included, because they have their
 * own pages.
 */
export const ordersOf = (department: Department) =>
  stockOrders.where(
    order => order.owner === department && (order.outInBoundType < 12 || order.stockAdjustStatus === 2),
  )

const unlessCompleted = (order: StockOrder) =>
  order.stockAdjustStatus === 2 ? failAsRepeat(500, '该单据已完成，不能重复提交或修改', order) : order

function lineOf({ goodsCode, totalQty, serialNumber }: StockOutInLine) {
  const goods = parts.find(({ code }) => code === goodsCode) ?? fail(500, `没有商品 ${goodsCode}`)
  if (!Number.isInteger(totalQty) || totalQty < 1 || (serialNumber && totalQty > 1))
    fail(500, `${goods.name}的数量有误`)
  return stockOrderLine(goods, totalQty, serialNumber ?? '')
}

/** Saves an order. It belongs to the user's department, whatever owner it contains. */
export function save(owner: Department, order: StockOutInOrder, time = now()): StockOrder {
  const { wareHouseCode, wareHouseName, shopAssistantId, shopAssistantName, outBoundDate } = order
  const written = {
    wareHouseCode,
    shopAssistantId,
    shopAssistantName,
    outBoundDate,
    ...(wareHouseName && { wareHouseName }),
    outInBoundType: Number(order.outInBoundType) || 0,
    stockAdjustStatus: 1,
    updateTime: time,
    details: (order.details ?? []).map(lineOf),
  }
  return order.id
    ? Object.assign(unlessCompleted(ordersOf(owner).get(order.id)), written)
    : openStockOrder(owner, { ...written, outInBoundFlag: 1, createTime: time })
}

/** Books all goods of the order out of the stock, or none. */
export function submit(order: StockOrder, time = now()) {
  const { owner, outInBoundType, outInBoundCode, details } = unlessCompleted(order)
  if (outInBoundType !== 6 && outInBoundType !== 7) fail(500, '请选择调整类型')
  if (!details.length) fail(500, '请添加明细')

  const held = partsIn(owner, order.wareHouseCode).rows
  const taken = details.map(({ goodsCode, goodsName, totalQty, serialNumber }) => {
    const line = held.find(one => one.goodsCode === goodsCode)
    const same = details.filter(one => one.goodsCode === goodsCode)
    if (!line || same.reduce((sum, one) => sum + one.totalQty, 0) > line.totalQty)
      fail(500, `${goodsName}库存不足，现有 ${line?.totalQty ?? 0} 件`)
    const isTwice = same.filter(one => one.serialNumber === serialNumber).length > 1
    if (serialNumber && (isTwice || !line.serials.includes(serialNumber)))
      fail(500, `序列号 ${serialNumber} 重复或不在库存中`)
    return { goods: line.goods, totalQty, serials: serialNumber ? [serialNumber] : [] }
  })

  // units with a serial number first, because a line without numbers takes the oldest units, which may be among them
  for (const { goods, totalQty, serials } of taken.sort((a, b) => b.serials.length - a.serials.length))
    move(owner, goods, -totalQty, outInBoundType, { relatedDocumentCode: outInBoundCode, serials, time })
  Object.assign(order, { stockAdjustStatus: 2, updateTime: time })
}
