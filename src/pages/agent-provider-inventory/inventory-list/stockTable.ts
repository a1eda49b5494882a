import type { CategoryCount } from '@/api/stockVehicles'
import { sumBy } from '@/utils/decimal'

type Counts = Record<string, number>

/** The counts of the category tabs after a reply. A reply without counts changes nothing. */
export function countsAfter(before: Counts, counted?: CategoryCount[] | null): Counts {
  if (!counted?.length) return before
  return {
    ...Object.fromEntries(counted.map(one => [one.productCategoryCode, Number(one.totalQty) || 0])),
    all: sumBy(counted, 'totalQty'),
  }
}

/** Nearly every series begins with the name of its product line. The table has no room for that. */
export const shortSeriesName = (name?: string) => name?.replace('岚拓电动', '').replace('岚拓电自', '')
