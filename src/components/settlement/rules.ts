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

/** A status of the filter takes the place of the tab's. Only a provider's list has an SAP code. */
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

/** What belongs to the settlement or the application with this number. */
export const numberItems = (field: string, number: string) => queryItems([contains(field, number)], 'text')

// ---- months

export const stepMonth = (key: string, by: number) => monthKey(dayjs(monthDays(key)[0]).add(by, 'month'))

// ---- records

/** The row that a list put into the address; nothing, if that is missing or no record. */
export function recordIn<Row extends object>(json?: unknown): Row | undefined {
  try {
    const record: unknown = JSON.parse(String(json))
    return record && typeof record === 'object' && !Array.isArray(record) ? (record as Row) : undefined
  } catch {
    return undefined
  }
}

export const approvalStatusOf = (expense: AfterSaleExpense) => String(expense.approvalStatus || '10')

/** A draft, or one that was returned. */
export const isEditable = (expense: AfterSaleExpense) => ['10', '40'].includes(approvalStatusOf(expense))

// ---- submitting several applications

/** The applications of these settlements: each once, however many of its settlements are among the rows. */
export const applicationsOf = (rows: ProviderSettlement[]) => [
  ...new Set(rows.flatMap(row => row.expensePaymentCode || [])),
]

/** `refused`: the backend said no. `failed`: the call itself went wrong. */
export type Submission = 'done' | 'refused' | 'failed'

export function batchOutcome(results: Submission[]) {
  const success = results.filter(result => result === 'done').length
  const fail = results.length - success
  const kind = !fail ? 'done' : results.every(result => result === 'failed') ? 'failed' : 'counted'
  return { kind, success, fail } as const
}
