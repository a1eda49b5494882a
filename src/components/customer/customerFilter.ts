/*
 * Turns the choices of a customer filter into the query items of a list request. Each choice gives
 * one item or undefined, and the undefined ones are dropped at the end, so the order of the items
 * is fixed by the code and not by the filter.
 */
import { dateRange, lastMonths, queryItem } from '@/utils/query'
import type { QueryItem } from '@/api/query'

type Value = string | number | null

export interface CustomerFilter {
  resourceType?: Value
  cooperationStatus?: Value
  province?: Value
  city?: Value
  county?: Value
  /** "0", "1" or "2": the last one, three or six months. */
  createTime?: Value
  startDate?: string | null
  endDate?: string | null
  approvalStatus?: Value
  customerCategory?: Value
  customerStatus?: Value
}

/**
 * Looked up by text, so 0 and "0" both give one month. Other values, and a missing one, find
 * nothing and add no condition.
 */
const monthsOf: Record<string, number> = { 0: 1, 1: 3, 2: 6 }

/** The conditions of the customer lists. An empty text is a condition; only undefined and null are not. */
export function buildCustomerFilterItems(filter: CustomerFilter): QueryItem[] {
  const item = (key: keyof CustomerFilter, field: string = key) => {
    const value = filter[key]
    return value === undefined || value === null ? undefined : queryItem(field, 10, value)
  }
  const months = monthsOf[String(filter.createTime)]
  const { startDate, endDate } = filter
  // Both ranges may apply at once, as two conditions on `createTime`. Own dates need a start and
  // an end.
  return [
    item('resourceType'),
    item('cooperationStatus', 'coopStatus'),
    item('province'),
    item('city'),
    item('county'),
    months ? dateRange('createTime', ...lastMonths(months)) : undefined,
    startDate && endDate ? dateRange('createTime', startDate, endDate) : undefined,
    item('approvalStatus'),
    item('customerCategory'),
    item('customerStatus'),
  ].filter(one => one !== undefined)
}
