import type { ProviderSettlement } from './financeSettlement'
import type { PageQuery } from './query'
import { get, patient, post, type PageResult } from '@/signin/request'

/** A service provider's application to be paid for its settlements. */
export interface AfterSaleExpense {
  id?: string
  expenseNumber?: string
  /** "1" in cash, "2" as credit for spare parts. */
  settlementMethod?: string
  reimbursementDescription?: string
  approvalStatus?: number | string
  /** The name of the maker's sales company. */
  companyId?: string
  serviceFee?: number | string
  cloudBoxFee?: number | string
  submissionTime?: string
  hasPaperInvoice?: boolean
  settlementList?: ProviderSettlement[]
}

/** `ids` are the numbers of provider settlements. Returns the new application or only its number. */
export const generateAfterSaleExpense = (body: { ids: string[] }) =>
  post<AfterSaleExpense | string | number | null>(
    '/zentrik-finance/after-sale-expense/generate-from-provider-settlement',
    body,
    patient,
  )

export const getAfterSaleExpense = (expenseNumber: string) =>
  get<AfterSaleExpense | null>(
    `/zentrik-finance/after-sale-expense/query/${encodeURIComponent(expenseNumber)}`,
  )

export const updateAfterSaleExpense = (expense: AfterSaleExpense) =>
  post('/zentrik-finance/after-sale-expense/update', expense)

/** Send the record exactly as it was loaded. */
export const submitAfterSaleExpenseApproval = (expense: AfterSaleExpense) =>
  post('/zentrik-finance/afterSaleExpenseFlow/submit-approval', expense, patient)

/** The data that the invoice service has read from an uploaded invoice. */
export interface SettlementInvoice {
  id?: string
  invoiceDetailNumber?: string
  fileType?: string
  afterSaleExpenseNumber?: string
  invoiceType?: string
  invoiceNumber?: string
  invoiceCode?: string
  buyerUnifiedSocialCode?: string
  totalTaxAmount?: number | string
  isDeductible?: boolean
  nationalImageKey?: string
  sellerInfo?: string
  invoiceDate?: string
  invoiceOwner?: string
  recognitionTime?: string
  isUsed?: boolean
  taxRate?: string
  marketingExpenseNumber?: string
  buyerInfo?: string
  fileName?: string
  fileSize?: string
  documentType?: string
  totalAmountWithoutTax?: number | string
  sellerUnifiedSocialCode?: string
  verificationDate?: string
  isVerificationPassed?: boolean
  verificationStatus?: string
  isCertifiedDeductible?: boolean
  totalTax?: number | string
  createUser?: string
  createTime?: string
}

const invoices = '/zentrik-finance/settlement-invoice-detail'

export const fetchInvoiceList = (query: PageQuery) =>
  post<PageResult<SettlementInvoice>>(`${invoices}/page`, query)

/** Whether the invoices have changed. The backend reports each change only once. */
export const pollInvoiceStatus = (expenseNumber: string) =>
  get<{ hasUpdate?: boolean } | null>(`${invoices}/${encodeURIComponent(expenseNumber)}/status`, undefined, {
    background: true,
  })

/** The address of the external page for uploading and viewing invoices. */
export const fetchTicketPageUrl = (expenseNumber: string) =>
  post<{ data?: string } | null>(`${invoices}/gx/get-ticket-page-url`, {
    // "apporpc" is the backend's spelling
    apporpc: 'app',
    barcode: expenseNumber,
  })
