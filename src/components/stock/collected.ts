import type { ScannedUnit } from '@/api/saleShipment'
import type { PageReply } from '@/utils/usePagedList'

/** One unit with its code, or a count of pieces that have none. It keeps all other fields that it was loaded with. */
export interface Collected extends Partial<Omit<ScannedUnit, 'price'>> {
  /** The code, as the stock service calls it. */
  vin?: string
  /** Of a unit that is for sale. */
  retailPrice?: number | string | null
  /** It was picked from a list, and has a `count` in place of a code. */
  isByList?: boolean
  count?: number
}

/** All that tells one use of `UnitCollectSheet` from another. */
export interface Collecting<Entry extends Collected> {
  /** The unit of a code. Without `data` the code is refused, for the reason in `msg`. */
  find(code: string): Promise<{ data?: Entry | null; msg?: string }>
  /** Typed codes always count in upper case; with this, those of the camera too. */
  upperCaseScans?: boolean
  /** Gives the sheet its tab for goods without a code. */
  goods?: {
    load(page: { current: number; size: number }, keyword: string): Promise<PageReply<Entry>>
    /**
     * The goods come out of the user's stock: the stock is shown and is the limit, and quantities start at 1 instead of
     * 0.
     */
    fromStock?: boolean
  }
  /** What a collected unit is, as far as its code does not tell; else `describeUnit`. */
  describe?(unit: Entry): string
  /** The key of the text that refuses an empty sheet. Without it, an empty list is handed over too. */
  emptyText?: string
}

export const codeOf = (entry: Collected) => entry.vinOrSn ?? entry.vin ?? ''

export const productOf = ({ pctCode, pctModelCode }: Collected) => `${pctCode ?? ''}|${pctModelCode ?? ''}`

/** A battery goes by its capacity and brand, a vehicle by its model and colour. */
export function describeUnit(unit: Collected) {
  const battery =
    unit.categoryCode === 'A03' && [unit.sellVoltageCapacity, unit.batteryBrand].filter(Boolean).join(' ')
  return battery || [unit.pctModelName, unit.color].filter(Boolean).join(' ')
}

/** A line of a form: the fields of its first entry, and all its entries. One without codes has only that one. */
export type UnitLine<Entry extends Collected> = Entry & { key: string; products: Entry[] }

export const countOf = (line: UnitLine<Collected>) =>
  line.isByList ? (line.count ?? 0) : line.products.length

export const codesIn = (lines: UnitLine<Collected>[]) =>
  lines.flatMap(line => (line.isByList ? [] : line.products.map(codeOf)))

/**
 * The lines with these entries among them. Units join the line of their `lineOf`, once each; a new count of goods
 * without a code replaces the old one. The two never share a line, since a line is sent as one or the other.
 */
export function mergeIntoLines<Entry extends Collected>(
  lines: UnitLine<Entry>[],
  entries: Entry[],
  lineOf: (unit: Entry) => string = productOf,
): UnitLine<Entry>[] {
  const merged = new Map(lines.map(line => [line.key, line]))
  for (const entry of entries) {
    const key = entry.isByList ? `goods ${productOf(entry)}` : `units ${lineOf(entry)}`
    const line = merged.get(key)
    if (!line) merged.set(key, { ...entry, key, products: [entry] })
    else if (entry.isByList) merged.set(key, { ...line, count: entry.count })
    else if (!codesIn([line]).includes(codeOf(entry)))
      merged.set(key, { ...line, products: [...line.products, entry] })
  }
  return [...merged.values()]
}

/** A line goes with its last unit. */
export const withoutUnit = <Entry extends Collected>(lines: UnitLine<Entry>[], code: string) =>
  lines
    .map(line => ({ ...line, products: line.products.filter(one => one.isByList || codeOf(one) !== code) }))
    .filter(({ products }) => products.length)
