import type { RetailLine, RetailOutboundRecord } from '@/api/stockRetail'
import { codeOf, mergeIntoLines, type Collected, type UnitLine } from '@/components/stock/collected'
import { sumBy } from '@/utils/decimal'

/** A product that is sold or taken back, with both sets of field names that the service uses. */
export type RetailEntry = RetailLine & Collected
export type EntryLine = UnitLine<RetailEntry>

/**
 * Fills each missing field from its counterpart in the other set of names. No field is removed: all are sent back with
 * a sale.
 */
export const completed = (entry: RetailEntry): RetailEntry => ({
  ...entry,
  pctCode: entry.pctCode || entry.productCode,
  pctName: entry.pctName || entry.productName,
  pctModelCode: entry.pctModelCode || entry.applicableModel,
  pctModelName: entry.pctModelName || entry.applicableModelName,
  productCode: entry.productCode || entry.pctCode,
  productName: entry.productName || entry.pctName,
  applicableModel: entry.applicableModel || entry.pctModelCode,
  applicableModelName: entry.applicableModelName || entry.pctModelName,
})

/** A sale has a line for each unit. */
export const addToSale = (lines: EntryLine[], entries: RetailEntry[]) =>
  mergeIntoLines(lines, entries, codeOf)

/** In a stored order, goods that are counted can be told only by their missing code. */
export const linesOfSale = ({ detailList }: RetailOutboundRecord) =>
  addToSale(
    [],
    (detailList ?? [])
      .map(completed)
      .map(line => (line.vin ? line : { ...line, isByList: true, count: Number(line.totalQty) || 0 })),
  )

/** What is sold, the same in a sale as it is sent and as it is stored. */
export const goodsOfSale = ({ detailList }: RetailOutboundRecord) =>
  (detailList ?? [])
    .map(({ vin, productCode, totalQty }) => vin || `${productCode} ${totalQty}`)
    .sort()
    .join()

export const saleBody = (record: RetailOutboundRecord, lines: EntryLine[], saveType: 1 | 2) => ({
  ...record,
  saveType,
  detailList: lines.map(({ products: [entry], isByList, count }, place) => ({
    key: entry!.vin || entry!.productCode,
    ...entry,
    ...(isByList && { count: 1, totalQty: count }),
    qty: entry!.qty || 1,
    index: place + 1,
  })),
})

export const refundBody = (lines: EntryLine[]) => ({
  detailList: lines.flatMap(({ products, isByList, count }) =>
    products.map(
      ({ vin, productCode, productName, applicableModel, applicableModelName, color, totalQty }) => ({
        ...{ vin, productCode, productName, applicableModel, applicableModelName, color },
        totalQty: isByList ? count : totalQty,
      }),
    ),
  ),
})

/** A stored line that tells no quantity is one piece. */
export const piecesRefunded = (lines?: RetailLine[] | null) =>
  sumBy(lines ?? [], ({ totalQty }) => Number(totalQty) || 1)
