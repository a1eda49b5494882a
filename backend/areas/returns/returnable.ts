/*
 * Builds the rows from which a return order can be made, out of two sources. Old parts become
 * items priced at a share of a new one. Order lines are not stored here: they are worked out from
 * the orders at each call, by adding up what was shipped and signed for, and then turned into rows
 * with a remaining quantity that the caller supplies. Amounts pass through one rounding helper.
 */
import type { ReturnableItem, ReturnableOrderLine } from '@/api/aftersaleReturn'
import { Collection } from '../../kit/collection'
import { priceFor } from '../../world/goods'
import type { OldPart } from '../../world/oldParts'
import { isTransfer, orders, type Order, type OrderLine } from '../ordering/orders'

/** Parts from repairs out of warranty. The factory buys any quantity, so they are never used up. */
export const reverseItems = new Collection<Omit<OldPart, 'returnStatus'>>([])

/**
 * Rounds to two decimals: 19.99 * 0.3 is 5.997 and becomes 6.
 */
export const cents = (amount: number) => Math.round(amount * 100) / 100

/** A part that can be returned. The factory pays a share of the price of a new one. */
export function asItem(part: Omit<OldPart, 'returnStatus'>): ReturnableItem {
  const { id, detailRowCode, workOrderCode, snCode, createTime, quantity, goods, header, owner } = part
  // The unit prices are rounded before they are multiplied, so an amount agrees with the unit
  // price beside it. A price of 9.99 gives 3 and 2.5, and three pieces then give 9 and 7.5.
  const [priceMerchant, priceStore] = [cents(goods.price * 0.3), cents(goods.price * 0.25)]
  return {
    id,
    detailRowCode,
    workOrderCode,
    snCode,
    createTime,
    quantity,
    priceMerchant,
    priceStore,
    sparePartsCode: goods.code,
    sparePartsName: goods.name,
    sparePartsPrice: priceMerchant,
    depreciationPrice: priceMerchant,
    amountStore: cents(quantity * priceStore),
    returnAmount: cents(quantity * priceMerchant),
    storeName: owner.name,
    keyPartsType: goods.isBattery ? '1' : '0',
    invoiceHeadCode: header.sapCustomerCode,
    invoiceHeadName: header.customerName,
    invoiceAddress: header.registeredAddress,
    invoiceLinkPhone: header.registeredPhone,
    taxpayerId: `91330100MA${header.sapCustomerCode}`,
  }
}

/** A line of an order for spare parts, with the quantity that has been signed for. */
export interface Bought {
  order: Order
  line: OrderLine
  signed: number
  serials: string[]
}

export const boughtLines = (): Bought[] =>
  orders()
    .rows.filter(order => order.accessoryType === 1 && !isTransfer(order))
    .flatMap(order =>
      order.lines.map(line => {
        // Shipped items are matched to their line by object identity, so a copied line would find
        // none. Items without a sign date do not count, and a line with nothing signed for is
        // dropped below.
        const units = order.shipped.filter(item => item.line === line && item.signDate)
        const signed = units.reduce((total, { quantity }) => total + quantity, 0)
        return { order, line, signed, serials: units.flatMap(({ serial }) => serial ?? []) }
      }),
    )
    .filter(({ signed }) => signed)

/**
 * `left` sets both the quantity and the amount, so the two cannot disagree. A row with 0 left is
 * still built, with an amount of 0.
 */
export const asOrderLine = ({ order, line, serials }: Bought, left: number): ReturnableOrderLine => ({
  orderNo: order.orderNo,
  orderDate: order.submitTime,
  itemNo: line.itemNo,
  detailRowCode: `${order.orderNo}-${line.itemNo}`,
  workOrderCode: order.billNo,
  pctCode: line.goods.code,
  pctName: line.goods.name,
  pctPrice: line.pctPrice,
  priceMerchant: line.goods.price,
  priceStore: priceFor({ kind: 'store' }, line.goods),
  amountStore: cents(left * priceFor({ kind: 'store' }, line.goods)),
  snControl: line.goods.isSerial ? '1' : '0',
  snCode: serials.join(),
  availableReturnQty: left,
})
