/*
 * Filters engineers by name and sorts them by the field and direction that `toggleSort` works out.
 */
import type { StoreEngineerRecord } from '@/api/aftersaleWorkOrderSupport'

export interface Sorting {
  by: 'grade' | 'uncompletedWorkOrder'
  descending: boolean
}

/** The sorting after a tap: ascending, descending, then none. */
export function toggleSort(now: Sorting | undefined, by: Sorting['by']): Sorting | undefined {
  if (now?.by !== by) return { by, descending: false }
  return now.descending ? undefined : { by, descending: true }
}

export function searchAndSort(engineers: StoreEngineerRecord[], keyword: string, sorting?: Sorting) {
  const wanted = keyword.trim().toLowerCase()
  // An empty keyword matches everyone, even engineers without a name.
  const found = engineers.filter(({ engineerName }) => (engineerName ?? '').toLowerCase().includes(wanted))
  if (!sorting) return found
  // Compares as numbers, so '10' ranks above '2'. Missing values count as 0.
  const rank = (engineer: StoreEngineerRecord) => Number(engineer[sorting.by]) || 0
  // `filter` has made a new array, so the caller's list keeps its order.
  return found.sort((a, b) => (sorting.descending ? rank(b) - rank(a) : rank(a) - rank(b)))
}
