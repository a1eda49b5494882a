import { userKind } from '@/signin/currentUser'
import dayjs from 'dayjs'
import type { AfterSaleExpense } from '@/api/financeExpense'
import type { BusinessType, ProviderSettlement } from '@/api/financeSettlement'
import { monthDays, monthKey } from '@/utils/month'
import { contains, oneOf, periodItem, queryItems, type Period } from '@/utils/query'

export const businessTypeOf = (zentrikType: string): BusinessType =>
  zentrikType === userKind.store ? '3' : '2'

// ---- conditions

export interface SettlementFilter {
  settlementStatus?: string
  period?: Period
  expenseType?: string
}

/** The status in the filter replaces the one of the tab. Only providers' lists have an SAP code. */
export function settlementItems(tabStatus: string, filter: SettlementFilter, sapCode?: string) {
  const { settlementStatus, period, expenseType } = filter
  const isWhole = period && (period.months || (period.from && period.to))
  return queryItems(
    [
      contains('customerSapCode', sapCode),
      contains('settlementStatus', settlementStatus || tabStatus),
      isWhole ? periodItem('settlementTime', period) : undefined,
      contains('expenseType', expenseType),
    ],
    'text',
  )
}

export const billItems = (direction: string, { year, month }: { year?: string; month?: string }) =>
  queryItems(
    [oneOf('direction', direction), oneOf('settlementYear', year), oneOf('settlementMonth', month)],
    'text',
  )

/** The conditions for the rows of the settlement or application with this number. */
export const numberItems = (field: string, number: string) => queryItems([contains(field, number)], 'text')

// ---- months

export const stepMonth = (key: string, by: number) => monthKey(dayjs(monthDays(key)[0]).add(by, 'month'))

// ---- records

/** The record that a list has put into the page's address. Undefined if it is missing or invalid. */
export function recordIn<Row extends object>(json?: unknown): Row | undefined {
  try {
    const record: unknown = JSON.parse(String(json))
    return record && typeof record === 'object' && !Array.isArray(record) ? (record as Row) : undefined
  } catch {
    return undefined
  }
}

export const approvalStatusOf = (expense: AfterSaleExpense) => String(expense.approvalStatus || '10')

/** Only drafts and returned applications can be edited. */
export const isEditable = (expense: AfterSaleExpense) => ['10', '40'].includes(approvalStatusOf(expense))

/** In approval, or approved. */
export const isSubmitted = (expense: AfterSaleExpense) => ['20', '30'].includes(approvalStatusOf(expense))

// ---- submitting several applications

/** The applications of these settlements, without duplicates. */
export const applicationsOf = (rows: ProviderSettlement[]) => [
  ...new Set(rows.flatMap(row => row.expensePaymentCode || [])),
]

/** The application that has all of these settlements. One with only some of them is a colleague's. */
export function commonApplication(rows: ProviderSettlement[]) {
  const [number, another] = new Set(rows.map(row => row.expensePaymentCode || ''))
  return another === undefined ? number : undefined
}

/** `refused`: by the backend. `failed`: the call itself. */
export type Submission = 'done' | 'refused' | 'failed'

export function batchOutcome(results: Submission[]) {
  const success = results.filter(result => result === 'done').length
  const fail = results.length - success
  const kind = !fail ? 'done' : results.every(result => result === 'failed') ? 'failed' : 'counted'
  return { kind, success, fail } as const
}
