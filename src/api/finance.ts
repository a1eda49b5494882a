/*
 * Looks up banks, the total of pending settlements and a single credit limit application. Both
 * bank searches return the loosely typed `Banks`, so pass their replies through `banksIn` to get a
 * plain list.
 */
import { get, post, type PageResult } from '@/signin/request'

export interface Bank {
  id?: string | number
  bankName?: string
  name?: string
  bankCode?: string
  unionPayNumber?: string
  code?: string
}
type Banks = Bank[] | (Partial<PageResult<Bank>> & { data?: Banks })

export const searchBankInfo = (params: { bankName: string }) =>
  get<Banks>('/zentrik-finance/bank-info/search', params)

export const searchBankByName = (params: { bankName: string; pageSize: number; currentPage: number }) =>
  get<Banks>('/zentrik-finance/bank-info/client/search-bank-by-name', params)

/** The list's place in the reply differs between installations. */
export function banksIn(data: Banks | undefined): Bank[] {
  if (Array.isArray(data)) return data
  // Unwraps `data` until it meets a list: `{ data: { records: [b] } }` gives `[b]` after one more
  // call. Empty `records` are returned as they are, without a look into `data`, and a missing
  // reply gives an empty list.
  return data?.records ?? (data?.data ? banksIn(data.data) : [])
}

export const fetchPendingSettlementSummary = () =>
  get<{ totalInvoiceAmount?: number | string } | null>(
    '/zentrik-finance/provider-settlement/pending-settlement-summary',
  )

export interface CreditLimitApplication {
  creditLimitCode?: string
  sapCustomerCode?: string
  customerName?: string
  /** The business segment of the credit. */
  creditCode?: string
  creditName?: string
  currency?: string
  paymentTerm?: number | string
  applyLimit?: number | string
  creditEnd?: string
  memo?: string
}

export const fetchCreditLimitApplication = (flowNo: string) =>
  // "deta" is the backend's spelling
  post<CreditLimitApplication | null>('/zentrik-finance/credit-limit/flow-deta', { flowNo })
