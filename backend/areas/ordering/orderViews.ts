/*
 * Turns a stored order into the records sent to the client, and decides what a user may see and do
 * with it. visibleTo selects the orders, pageOfOrders cuts a page from them and maps its rows,
 * summaryOf builds the short row, and detailOf widens that row with delivery, header and shipment
 * lines. The actions offered in a detail come from dispatchOf, and may answers from the same list,
 * so what is offered and what is accepted cannot drift apart.
 */
import type { AllocateOrder } from '@/api/aftersaleAllocate'
import type { OrderRecord, ShippedLine } from '@/api/aftersaleOrder'
import { warehouseOf } from '../../world/buyers'
import type { Collection } from '../../kit/collection'
import {
  amountOf,
  isTransfer,
  orderedIn,
  orders,
  shippedIn,
  signedIn,
  type Order,
  type Shipped,
} from './orders'
import type { Department, User } from '../../world/people'
import { stockOf } from '../../world/stock'
import type { PageQuery } from '../../kit/query'

/** The views of an order for both sides, and their possible actions. */

const cents = (amount: number) => Math.round(amount * 100) / 100

/**
 * A store fills both keys, its merchant being one of them. A department without a merchant counts
 * as the merchant itself and leaves store undefined.
 */
type Party = Record<'merchant' | 'store', Department | undefined>
/** One side of an order, as a merchant or as a store with its merchant. */
const partyOf = (one: Department): Party =>
  one.merchant ? { merchant: one.merchant, store: one } : { merchant: one, store: undefined }

/**
 * The sender is resolved for transfers alone, so the two out names stay undefined on other orders.
 * A warehouse code from the delivery wins over the one looked up for the receiver.
 */
export function summaryOf(order: Order): AllocateOrder {
  const to = partyOf(order.receiver)
  const from = isTransfer(order) ? partyOf(order.sender) : undefined
  return {
    orderNo: order.orderNo,
    orderType: order.orderType,
    accessoryType: order.accessoryType,
    orderStatus: order.orderStatus,
    createTime: order.createTime,
    submitTime: order.submitTime,
    billNo: order.billNo,
    orderAmount: cents(amountOf(order)),
    orderTotalQty: orderedIn(order),
    shipTotalQty: shippedIn(order),
    signTotalQty: signedIn(order),
    warehouseCode: order.delivery.warehouseCode ?? warehouseOf(order.receiver),
    merchantId: to.merchant?.id,
    merchantCode: to.merchant?.code,
    merchantName: to.merchant?.name,
    storeId: to.store?.id,
    storeCode: to.store?.code,
    storeName: to.store?.name,
    inMerchantName: to.merchant?.name,
    inStoreName: to.store?.name,
    outMerchantName: from?.merchant?.name,
    outStoreName: from?.store?.name,
  }
}

/** A page of orders, newest first. */
export function pageOfOrders<Row>(orders: Collection<Order>, query: PageQuery, shown: (order: Order) => Row) {
  // The query is spread last, so a sort order sent by the client replaces the default. Rows are
  // converted after paging, which keeps the conversion to the orders of this page.
  const page = orders.page({ sortField: 'submitTime', sortOrder: 'desc', ...query })
  return { ...page, records: page.records.map(shown) }
}

/**
 * Here orderQty is the quantity of this shipped item, not of the whole ordered line. The fields of
 * the line are spread first so that the shipment's own values replace them.
 */
export function shippedLine(order: Order, { line, ...item }: Shipped): ShippedLine {
  const { goods: _goods, ...facts } = line
  return {
    ...facts,
    shipItemId: item.id,
    itemId: line.id,
    orderNo: order.orderNo,
    orderQty: item.quantity,
    vin: item.serial,
    deliveryNo: item.deliveryNo,
    logisticsNo: item.logisticsNo,
    logisticsCompany: item.logisticsCompany,
    signDate: item.signDate,
    warehouseId: order.receiver.id,
    warehouseCode: order.delivery.warehouseCode ?? warehouseOf(order.receiver),
    warehouseName: order.delivery.warehouseName ?? `${order.receiver.name}仓库`,
  }
}

export function detailOf(order: Order, user: User): OrderRecord {
  const { delivery, header, lines, shipped } = order
  const from = isTransfer(order) ? partyOf(order.sender) : undefined
  // Selects which account of the header's list is shown as accountDto. It stays undefined when the
  // list has no account of that type.
  const accountType = order.accessoryType === 2 ? '60' : '40'
  // Splits the shipped items by whether they have a sign date, so an item appears in exactly one
  // of the two lists.
  const linesOf = (isSigned: boolean) =>
    shipped.filter(({ signDate }) => !!signDate === isSigned).map(item => shippedLine(order, item))
  return {
    ...summaryOf(order),
    ...delivery,
    customerCode: header?.sapCustomerCode,
    dispatch: dispatchOf(order, user),
    requestedDeliveryDate: shipped[0]?.shipDate,
    orderMemo: order.orderMemo,
    rebateAmount: order.rebateAmount,
    srcOrderNo: order.srcOrderNo,
    headerDto: header && {
      ...header,
      accountDto: header.accountDtoList?.find(account => account.accountType === accountType),
    },
    outMerchantId: from?.merchant?.id,
    outMerchantCode: from?.merchant?.code,
    outMerchantName: from?.merchant?.name,
    outStoreId: from?.store?.id,
    outStoreCode: from?.store?.code,
    outStoreName: from?.store?.name,
    inStoreCode: from && partyOf(order.receiver).store?.code,
    orderItemList: lines.map(({ goods, ...line }) =>
      from && order.sender === user.department
        ? { ...line, curQty: stockOf(order.sender, goods)?.totalQty ?? 0 }
        : line,
    ),
    pendSignItemList: linesOf(false),
    signedItemList: linesOf(true),
  }
}

/** The possible actions of an order's owner, by the status of the order. */
const ownActions: Record<string, string[]> = {
  '01': ['draft', 'delete', 'submit'],
  '11': ['draft', 'delete', 'submit'],
  '12': ['pay', 'delete'],
}

/**
 * These come on top of what the owner may do. Withdrawing is open to both sides of an agent's
 * transfer, but only in status 02, while shipping belongs to the sender.
 */
function transferActions({ orderType, orderStatus, sender, receiver, lines }: Order, department: Department) {
  const isOfAgents = ['X002', 'X003'].includes(orderType) && (receiver.merchant ?? receiver).kind === 'agent'
  // Status 02 counts as left to ship without looking at the lines. In later statuses a line with a
  // pending quantity is needed, so a sender who has shipped 4 of 4 is no longer offered the
  // action.
  const isLeft =
    orderStatus === '02' || (orderStatus !== '01' && lines.some(({ pendShipQty }) => pendShipQty))
  return [
    ...(isOfAgents && orderStatus === '02' && [sender, receiver].includes(department) ? ['withdraw'] : []),
    ...(sender === department && isLeft ? ['ship'] : []),
  ]
}

function dispatchOf(order: Order, { department }: User): string[] {
  const { orderStatus, owner, receiver, shipped, accessoryType } = order
  // The list is copied because the following lines push to it. Pushing to the entry of ownActions
  // itself would add those actions to later orders of the same status.
  const may = owner === department ? [...(ownActions[orderStatus] ?? [])] : []
  if (owner === department && orderStatus === '02' && !isTransfer(order)) may.push('withdraw')
  if (owner === department && orderStatus === '16' && accessoryType === 2) may.push('refund')
  if (isTransfer(order)) may.push(...transferActions(order, department))
  if (receiver === department && shipped.some(({ signDate }) => !signDate)) may.push('sign')
  return may
}

export const may = (order: Order, user: User, action: string) => dispatchOf(order, user).includes(action)

/**
 * The orders that the user can see: those of both sides, and of their stores. Drafts are only visible to their owner.
 */
export const visibleTo = (user: User) =>
  orders().where(({ owner, sender, receiver, orderStatus }) => {
    // The maker sees the orders of others whoever their sides are, as soon as they have left
    // status 01.
    if (user.kind === 'maker') return owner === user.department || orderStatus !== '01'
    if (owner === user.department) return true
    // A merchant matches as a side itself or through the merchant of a store on either side. A
    // store matches only as a side, so it does not see the other stores of its merchant.
    return (
      orderStatus !== '01' &&
      [sender, receiver].some(one => one === user.department || one.merchant === user.department)
    )
  })
