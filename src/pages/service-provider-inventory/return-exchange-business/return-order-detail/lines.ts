/** Turns chosen parts into lines of a return order, for each of the three categories. */
import type { ReturnableItem, ReturnableOrderLine, ReturnOrderLine } from '@/api/aftersaleReturn'
import type { BillingHeader } from '@/api/beforesaleHeader'
import { t } from '@/locale'
import type { Notice } from '@/shell/message'
import { roundToCents, times } from '@/utils/decimal'
import { sameCode } from '@/utils/sameCode'

/** A row with the quantity from the picker. */
export type Counted<Row> = Row & { sendQuantity?: number }

/** The lines after a choice, and a message for the user. */
export interface Merged {
  lines: ReturnOrderLine[]
  notice: Pick<Notice, 'text' | 'kind'>
  /** The new billing header of the order. */
  header?: Partial<BillingHeader>
}

const key = (name: string) => `returnOrders.returnExchangeDetail.${name}`
const warning = (text: string) => ({ text, kind: 'fail' as const })
const added = (count: number) => ({
  text: t(key('addSuccess')) + count + t(key('items')),
  kind: 'success' as const,
})

export const moreThanLeft = (left: number) => `${t(key('maxQuantity'))} ${left}`

/** A line's amount as a text, such as "37.50". */
const amountOf = (quantity: number, price: unknown) => roundToCents(times(quantity, price)).toFixed(2)

export const withQuantity = (line: ReturnOrderLine, sendQuantity: number, price: unknown) => ({
  ...line,
  sendQuantity,
  returnAmount: amountOf(sendQuantity, price),
})

// ---- old parts

function oldPartLine({ id, ...record }: ReturnableItem): ReturnOrderLine {
  const quantity = Number(record.quantity) || 0
  const amountAt = (price: unknown) => (quantity && Number(price) ? amountOf(quantity, price) : '')
  return {
    ...record,
    detailRowId: id,
    quantity,
    orderQty: 1,
    sendQuantity: quantity,
    pctPrice: record.depreciationPrice,
    amountStore: amountAt(record.priceStore),
    amountMerchant: amountAt(record.priceMerchant),
  }
}

const isBattery = ({ keyPartsType }: ReturnOrderLine) => sameCode(keyPartsType, 1)
const isOther = (line: ReturnOrderLine) => !isBattery(line)

/**
 * Why these rows cannot be in one order: batteries are shipped separately, and an order has only one billing header.
 */
export function whyNotTogether(lines: ReturnOrderLine[], rows: ReturnOrderLine[]) {
  if (lines.some(isBattery) && rows.some(isOther)) return t(key('batteryOnly'))
  if (lines.some(isOther) && rows.some(isBattery)) return t(key('nonBatteryOnly'))
  if (rows.some(isBattery) && rows.some(isOther)) return t(key('mixedItemTypes'))
  if (new Set(rows.map(row => row.invoiceHeadCode)).size > 1) return t(key('differentHeaderCodes'))
}

export function addOldParts(lines: ReturnOrderLine[], rows: ReturnableItem[]): Merged {
  const kept = rows.filter(({ id }) => !lines.some(line => sameCode(line.detailRowId, id))).map(oldPartLine)
  const [first] = kept
  if (!first) return { lines, notice: warning(t(key('allItemsExist'))) }
  const dropped = rows.length - kept.length
  return {
    lines: [...lines, ...kept],
    notice: dropped
      ? warning(t(key('has')) + dropped + t(key('duplicateItemsFiltered')) + kept.length + t(key('items')))
      : added(kept.length),
    header: {
      customerCode: first.invoiceHeadCode,
      sapCustomerCode: first.invoiceHeadCode,
      customerName: first.invoiceHeadName,
      registeredAddress: first.invoiceAddress,
      registeredPhone: first.invoiceLinkPhone,
    },
  }
}

// ---- parts with a quantity

interface Counting {
  isSame(line: ReturnOrderLine, picked: ReturnOrderLine): boolean
  most(picked: ReturnOrderLine): number
  /** `line` is the chosen line itself if the order did not have it yet. */
  counted(line: ReturnOrderLine, quantity: number, picked: ReturnOrderLine): ReturnOrderLine
}

/**
 * Adds chosen lines to the order. A quantity is only added to lines that were there before, not to other chosen ones.
 */
function addUp(before: ReturnOrderLine[], picked: ReturnOrderLine[], how: Counting): Merged {
  const lines = [...before]
  const cuts: string[] = []
  for (const one of picked) {
    const place = before.findIndex(line => how.isSame(line, one))
    const wanted = Number(one.sendQuantity) + (Number(lines[place]?.sendQuantity) || 0)
    const most = how.most(one)
    if (wanted > most) cuts.push(`${one.sparePartsName ?? ''} ${moreThanLeft(most)}`)
    lines[place < 0 ? lines.length : place] = how.counted(lines[place] ?? one, Math.min(wanted, most), one)
  }
  if (cuts.length) return { lines, notice: warning(cuts.join('; ')) }
  const updated = before.length + picked.length - lines.length
  const notice = { text: updated + t(key('itemsQuantityUpdated')), kind: 'text' as const }
  return { lines, notice: updated ? notice : added(picked.length) }
}

const countedLine = (row: Counted<ReturnableItem | ReturnableOrderLine>): ReturnOrderLine => ({
  detailRowCode: row.detailRowCode,
  workOrderCode: row.workOrderCode,
  priceMerchant: row.priceMerchant,
  priceStore: row.priceStore,
  // these two amounts do not depend on the quantity
  amountMerchant: row.priceMerchant,
  amountStore: row.amountStore,
  sendQuantity: row.sendQuantity || 1,
})

export const sparePartLine = (row: Counted<ReturnableOrderLine>): ReturnOrderLine => ({
  ...countedLine(row),
  itemNo: '',
  snCode: row.snCode,
  afterSaleOrderItemNo: row.itemNo,
  afterSaleOrderCode: row.orderNo,
  sparePartsCode: row.pctCode,
  sparePartsName: row.pctName,
  snControl: row.snControl,
  availableReturnQty: row.availableReturnQty,
  pctPrice: row.pctPrice,
  createTime: row.orderDate,
})

export const leftOf = (row: Pick<ReturnOrderLine, 'availableReturnQty'>) =>
  Number(row.availableReturnQty) || 0

export const addSpareParts = (lines: ReturnOrderLine[], rows: Counted<ReturnableOrderLine>[]) =>
  addUp(lines, rows.map(sparePartLine), {
    isSame: (a, b) => a.afterSaleOrderCode === b.afterSaleOrderCode && a.sparePartsCode === b.sparePartsCode,
    most: leftOf,
    counted: (line, quantity, picked) => withQuantity(line, quantity, picked.pctPrice),
  })

const reversePurchaseLine = (row: Counted<ReturnableItem>): ReturnOrderLine => ({
  ...countedLine(row),
  sparePartsCode: row.sparePartsCode,
  sparePartsName: row.sparePartsName,
  sparePartsPrice: row.sparePartsPrice,
  quantity: Number(row.quantity) || 1,
})

export const addReversePurchases = (lines: ReturnOrderLine[], rows: Counted<ReturnableItem>[]) =>
  addUp(lines, rows.map(reversePurchaseLine), {
    isSame: (a, b) => a.sparePartsCode === b.sparePartsCode,
    most: () => Infinity,
    counted: (line, quantity, picked) =>
      withQuantity({ ...line, quantity: picked.quantity }, quantity, line.sparePartsPrice),
  })
