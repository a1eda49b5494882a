import type { PageQuery } from './query'
import { get, post, type PageResult } from '@/signin/request'

export interface Bank {
  id?: string | number
  bankName?: string
  name?: string
  bankCode?: string
  unionPayNumber?: string
}
type Banks = Bank[] | { records?: Bank[]; data?: Banks }

export const searchBankInfo = (params: { bankName: string }) =>
  get<Banks>('/zentrik-finance/bank-info/search', params)

/** The list stands at one of several depths, as the installation has it. */
export function banksIn(data: Banks | undefined): Bank[] {
  if (Array.isArray(data)) return data
  return data?.records ?? (data?.data ? banksIn(data.data) : [])
}

export const fetchPendingSettlementSummary = () =>
  get<{ totalInvoiceAmount?: number | string } | null>(
    '/zentrik-finance/provider-settlement/pending-settlement-summary',
  )

/** What a service provider is paid for a month's work. */
export interface ProviderSettlement {
  providerSettlementNumber: string
  expensePaymentCode?: string
  expenseType?: string
  settlementStatus?: string
  invoiceAmount?: number | string
}

export const fetchProviderSettlements = (query: PageQuery) =>
  post<PageResult<ProviderSettlement>>('/zentrik-finance/provider-settlement/list', query)

/** The work orders of a settlement. */
export const fetchStoreExpenseSettlementDetailPage = <Row extends object>(query: PageQuery) =>
  post<PageResult<Row>>('/zentrik-finance/store-expense-settlement-detail/page', query)

/** The parts that were replaced, and what they cost. */
export const fetchStoreSettlementCostDetailPage = <Row extends object>(query: PageQuery) =>
  post<PageResult<Row>>('/zentrik-finance/store-settlement-cost-detail/page', query)

export const fetchRewardPunishmentBillPage = <Row extends object>(query: PageQuery) =>
  post<PageResult<Row>>('/zentrik-finance/reward-punishment-bill/page', query)

/** With it a service provider asks to be paid for its settlements. */
export interface AfterSaleExpense {
  id: string
  expenseNumber: string
  /** "1" in cash, "2" into the funds for spare parts. */
  settlementMethod?: string
  reimbursementDescription?: string
  approvalStatus?: number | string
}

export const getAfterSaleExpense = (expenseNumber: string) =>
  get<AfterSaleExpense>(`/zentrik-finance/after-sale-expense/query/${encodeURIComponent(expenseNumber)}`)

export const updateAfterSaleExpense = (expense: AfterSaleExpense) =>
  post('/zentrik-finance/after-sale-expense/update', expense)

/** Takes the record exactly as it was read. */
export const submitAfterSaleExpenseApproval = (expense: AfterSaleExpense) =>
  post('/zentrik-finance/afterSaleExpenseFlow/submit-approval', expense)

export interface CreditLimitApplication {
  creditLimitCode?: string
  sapCustomerCode?: string
  customerName?: string
  /** The part of the business that the credit is for. */
  creditCode?: string
  creditName?: string
  currency?: string
  paymentTerm?: number | string
  applyLimit?: number | string
  creditEnd?: string
  memo?: string
}

export const fetchCreditLimitApplication = (flowNo: string) =>
  // the service spells it so
  post<CreditLimitApplication | null>('/zentrik-finance/credit-limit/flow-deta', { flowNo })
