import type { ScannedUnit } from '@/api/saleShipment'
import type { PageReply } from '@/utils/usePagedList'

/** A unit with its code, or a quantity of goods without a code. All other fields stay as they were loaded. */
export interface Collected extends Partial<Omit<ScannedUnit, 'price'>> {
  /** The code, under the name that the stock service uses. */
  vin?: string
  /** The price of a unit for sale. */
  retailPrice?: number | string | null
  /** Chosen from a list; has a `count` instead of a code. */
  isByList?: boolean
  count?: number
}

/** The settings of `UnitCollectSheet` for one use. */
export interface Collecting<Entry extends Collected> {
  /** Looks up the unit with this code. Without `data`, the code is refused, and `msg` has the reason. */
  find(code: string): Promise<{ data?: Entry | null; msg?: string }>
  /** Converts scanned codes to upper case. Typed codes are always converted. */
  upperCaseScans?: boolean
  /** Adds the tab for goods without a code. */
  goods?: {
    load(page: { current: number; size: number }, keyword: string): Promise<PageReply<Entry>>
    /**
     * The goods come from the user's stock: the sheet shows it and limits the quantities, which start at 1 instead of
     * 0.
     */
    fromStock?: boolean
  }
  /** Describes a collected unit; by default `describeUnit`. */
  describe?(unit: Entry): string
  /** The message if nothing has been collected, as a text's key. Without it, an empty list is accepted. */
  emptyText?: string
}

export const codeOf = (entry: Collected) => entry.vinOrSn ?? entry.vin ?? ''

export const productOf = ({ pctCode, pctModelCode }: Collected) => `${pctCode ?? ''}|${pctModelCode ?? ''}`

/** The capacity and brand of a battery, or the model and colour of a vehicle. */
export function describeUnit(unit: Collected) {
  const battery =
    unit.categoryCode === 'A03' && [unit.sellVoltageCapacity, unit.batteryBrand].filter(Boolean).join(' ')
  return battery || [unit.pctModelName, unit.color].filter(Boolean).join(' ')
}

/**
 * A line of a form, with the fields of its first entry. `products` has all entries; for goods without a code there is
 * only one.
 */
export type UnitLine<Entry extends Collected> = Entry & { key: string; products: Entry[] }

export const countOf = (line: UnitLine<Collected>) =>
  line.isByList ? (line.count ?? 0) : line.products.length

export const codesIn = (lines: UnitLine<Collected>[]) =>
  lines.flatMap(line => (line.isByList ? [] : line.products.map(codeOf)))

/** The entries that `mergeIntoLines` makes the same lines of. */
export const entriesIn = <Entry extends Collected>(lines: UnitLine<Entry>[]): Entry[] =>
  lines.flatMap(({ isByList, count, products }) =>
    isByList ? products.map(entry => ({ ...entry, count })) : products,
  )

/**
 * Adds entries to the lines. Units join the line with the same `lineOf`, without duplicates. For goods without a code,
 * the new quantity replaces the old one. Both kinds never share a line, because they are sent differently.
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

/** Removes a unit. A line without units is removed too. */
export const withoutUnit = <Entry extends Collected>(lines: UnitLine<Entry>[], code: string) =>
  lines
    .map(line => ({ ...line, products: line.products.filter(one => one.isByList || codeOf(one) !== code) }))
    .filter(({ products }) => products.length)
