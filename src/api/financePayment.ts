import type { PageQuery } from './query'
import { post, type PageResult } from '@/signin/request'

export interface PaymentLine {
  /** The type of payment. */
  itemName?: string
  creditCode?: string
  amount?: number | string
  remark?: string
}

/** A payment to the maker, and its purposes. Agents call it a pledge slip. */
export interface Payment {
  paymentCode?: string
  /** 0 being revised, 1 to be recognised, 2 recognised, 3 posted, 4 needs no recognition. */
  status?: number | string
  amount?: number | string
  customerName?: string
  sapCustomerCode?: string
  /** The sales company. */
  unitName?: string
  summary?: string
  postScript?: string
  items?: PaymentLine[] | null

  // the bank's data; `op…` is the payer
  recordId?: string
  recordDate?: string
  opAccountName?: string
  opBranchBankName?: string
  opAccountNo?: string
  accountName?: string
  bankName?: string
  accountNo?: string
  /** "1" a company's account, "2" a person's. */
  bankCardType?: number | string
  lastUpdateTimeBank?: string

  sapDocumentNumber?: string
  sapFailReason?: string
  adjustmentCode?: string
  adjustAmountTotal?: number | string

  // for a payment by bill; its number contains "PJ"
  stockId?: string
  billKind?: string
  billKindName?: string
  billNo?: string
  cdRange?: string
  circulationMark?: string
}

const payments = '/zentrik-finance/payment-recognition'

export const fetchPaymentPage = (query: PageQuery) => post<PageResult<Payment>>(`${payments}/page`, query)

export const fetchPledgeSlipPage = (query: PageQuery) =>
  post<PageResult<Payment>>(`${payments}/agent-app`, query)

export const fetchPledgeSlipCounts = (body: { opAccountNo: string }) =>
  post<{ pendingCount?: number; recognizedCount?: number; postedCount?: number } | null>(
    `${payments}/agent-app-count`,
    body,
  )

export const getPayment = (paymentCode: string) =>
  post<Payment | null>(`${payments}/detail`, undefined, { params: { paymentCode } })
