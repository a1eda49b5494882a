import type { RetailLine, RetailOutboundRecord } from '@/api/stockRetail'
import { codeOf, mergeIntoLines, type Collected, type UnitLine } from '@/components/stock/collected'
import { sumBy } from '@/utils/decimal'

/** A product that is sold or taken back. It has both sets of field names that the service uses. */
export type RetailEntry = RetailLine & Collected
export type EntryLine = UnitLine<RetailEntry>

/** Fills in missing fields from the other set of names. Keeps all fields, since a sale sends them back. */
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

/** A stored line may have only the name of its model, or neither. */
const isForGoods =
  ({ isByList, pctCode, pctModelCode, pctModelName }: RetailEntry) =>
  (line: EntryLine) =>
    isByList &&
    line.isByList &&
    line.pctCode === pctCode &&
    (line.pctModelCode
      ? line.pctModelCode === pctModelCode
      : !line.pctModelName || !pctModelName || line.pctModelName === pctModelName)

/** Each unit gets its own line. A new quantity of goods without a code replaces that of their first line. */
export function addToSale(lines: EntryLine[], entries: RetailEntry[]) {
  const counts = new Map(entries.map(entry => [lines.find(isForGoods(entry)), entry.count]))
  return mergeIntoLines(
    lines.map(line => (counts.has(line) ? { ...line, count: counts.get(line) } : line)),
    entries.filter(entry => !lines.some(isForGoods(entry))),
    codeOf,
  )
}

/**
 * In a stored order, goods without a serial number can only be recognised by the missing `vin`. Several lines may have
 * the same goods.
 */
export const linesOfSale = ({ detailList }: RetailOutboundRecord) =>
  (detailList ?? []).map(completed).reduce<EntryLine[]>((lines, line) => {
    if (line.vin) return addToSale(lines, [line])
    const goods = { ...line, isByList: true, count: Number(line.totalQty) || 0 }
    return [...lines, { ...goods, key: `stored ${lines.length}`, products: [goods] }]
  }, [])

/** Identifies the goods of a sale. The text is the same for the sent and the stored sale. */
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
        vin,
        productCode,
        productName,
        applicableModel,
        applicableModelName,
        color,
        totalQty: isByList ? count : totalQty,
      }),
    ),
  ),
})

/** A stored line without a quantity counts as one piece. */
export const piecesRefunded = (lines?: RetailLine[] | null) =>
  sumBy(lines ?? [], ({ totalQty }) => Number(totalQty) || 1)
