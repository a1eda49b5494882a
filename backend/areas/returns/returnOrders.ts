import type { ReturnOrderLine, StoredReturnOrder } from '@/api/aftersaleReturn'
import { fail } from '../../kit/calls'
import { Collection } from '../../kit/collection'
import { goodsOf } from '../../world/goods'
import { oldParts } from '../../world/oldParts'
import type { Department, User } from '../../world/people'
import { isVisible, move, needStock } from '../../world/stock'
import { boughtLines, type Bought } from './returnable'

export interface Return extends StoredReturnOrder {
  /** The department that wrote it. */
  owner: Department
  returnOrderCode: string
  orderStatus: number
  returnCategory: number
  detailList: ReturnOrderLine[]
  /** The time when the factory will have received it, in milliseconds. */
  due?: number
}

const table = new Collection<Return>([])

/** All return orders, after the factory has received what is due. */
export function returnOrders() {
  for (const order of table.rows)
    if (order.due && order.due <= Date.now())
      advance(order, { due: undefined, orderStatus: 4, signDetailList: order.detailList })
  return table
}

export const sendToFactory = (order: Return) => (order.due = Date.now() + 30_000)

const partOf = ({ detailRowId }: ReturnOrderLine) => oldParts.rows.find(({ id }) => id === detailRowId)

export const isOfBatteries = ({ returnCategory, detailList }: Return) =>
  returnCategory === 1 && detailList.every(line => partOf(line)?.goods.isBattery)

/** Changes an order and its old parts. */
export function advance(order: Return, changes: Partial<Return>) {
  for (const part of oldParts.rows)
    if (part.returnOrderCode === order.returnOrderCode) part.returnOrderCode = undefined
  Object.assign(order, changes)
  for (const line of order.returnCategory === 1 ? order.detailList : []) {
    const isIn = (lines?: ReturnOrderLine[] | null) =>
      lines?.some(one => one.detailRowId === line.detailRowId)
    const returnStatus = isIn(order.rejectDetailList)
      ? 4
      : isIn(order.signDetailList)
        ? 3
        : Math.min(order.orderStatus, 2)
    Object.assign(partOf(line)!, { returnOrderCode: order.returnOrderCode, returnStatus })
  }
  return order
}

// ---- spare parts

const isFrom =
  ({ order, line }: Bought) =>
  (one: ReturnOrderLine) =>
    one.afterSaleOrderCode === order.orderNo && one.sparePartsCode === line.goods.code

const quantityIn = (lines: ReturnOrderLine[]) =>
  lines.reduce((total, line) => total + Number(line.sendQuantity), 0)

/** The returned quantity of a line. Orders that were not submitted or were rejected do not count. */
export const returnedOf = (bought: Bought) =>
  table.rows
    .filter(({ returnCategory, orderStatus }) => returnCategory === 2 && orderStatus > 1 && orderStatus < 6)
    .flatMap(({ detailList }) => detailList.filter(isFrom(bought)))

export const leftOf = (bought: Bought) => bought.signed - quantityIn(returnedOf(bought))

const serialsIn = ({ snInfoList }: ReturnOrderLine) => snInfoList?.filter(serial => serial.trim()) ?? []

function checkSpareParts(user: User, lines: ReturnOrderLine[]) {
  const own = boughtLines().filter(({ order }) => order.receiver === user.department)
  for (const one of lines) {
    const bought =
      own.find(bought => isFrom(bought)(one)) ??
      fail(500, `订单 ${one.afterSaleOrderCode} 中没有可退的 ${one.sparePartsCode}`)
    const { goods } = bought.line
    const left = leftOf(bought)
    if (quantityIn(lines.filter(isFrom(bought))) > left)
      fail(500, `${goods.name}的退货数量不能超过剩余可退数量 ${left}`)
    needStock(user.department, goods, quantityIn(lines.filter(line => line.sparePartsCode === goods.code)))
    if (goods.isSerial && new Set(serialsIn(one)).size !== Number(one.sendQuantity))
      fail(500, `${goods.name}的 SN 码不完整或有重复`)
  }
}

function checkOldParts(user: User, lines: ReturnOrderLine[], returnOrderCode?: string) {
  for (const line of lines) {
    const part = oldParts.where(isVisible(user)).get(line.detailRowId)
    if (part.returnOrderCode && part.returnOrderCode !== returnOrderCode)
      fail(500, `旧件 ${part.goods.name}（${part.workOrderCode}）已在退货单 ${part.returnOrderCode} 中`)
  }
}

/** Refuses an incomplete or impossible return order. */
export function check(user: User, order: Omit<StoredReturnOrder, 'id'>) {
  const lines = order.detailList?.length ? order.detailList : fail(500, '请添加明细')
  if (!order.warehouseCode || !order.receiveAddress) fail(500, '收货地址不能为空')
  if (!order.sapCustomerCode) fail(500, '抬头不能为空')
  for (const { sparePartsCode, sendQuantity } of lines) {
    if (!goodsOf(sparePartsCode)) fail(500, `物料 ${sparePartsCode} 不存在`)
    if (!Number.isInteger(Number(sendQuantity)) || Number(sendQuantity) < 1)
      fail(500, `${sparePartsCode} 的数量不正确`)
  }
  if (order.returnCategory === 1) checkOldParts(user, lines, order.returnOrderCode)
  else if (order.returnCategory === 2) checkSpareParts(user, lines)
  else if (order.returnCategory !== 3) fail(500, '退货订单类型不正确')
}

export function submit(user: User, order: Return) {
  check(user, order)
  for (const line of order.returnCategory === 2 ? order.detailList : [])
    move(order.owner, goodsOf(line.sparePartsCode)!, -Number(line.sendQuantity), 8, {
      relatedDocumentCode: order.returnOrderCode,
      serials: serialsIn(line),
      business: '退货单',
    })
  advance(order, { orderStatus: 2 })
  // batteries are only collected after the approval of a battery return
  if (!isOfBatteries(order)) sendToFactory(order)
}
