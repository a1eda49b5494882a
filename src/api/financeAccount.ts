import type { PageQuery } from './query'
import { get, post, type PageResult } from '@/signin/request'

const financeAccountApi = '/zentrik-finance'

/**
 * The tabs of the account overviews: billing headers by their business, then all stores, retail stores and service
 * stores. The value is the last part of a call's path.
 */
export type AccountKind = 'agent' | 'service' | 'stores' | 'experience_store' | 'service_store'

type Amount = number | string | null
export type Amounts = Partial<Record<string, Amount>>

export const fetchMerchantAccountTypeCounts = () =>
  get<{ LOAN_ACCOUNT?: number; SPARE_PARTS_ACCOUNT?: number } | null>(
    `${financeAccountApi}/account/count/account-types/merchant`,
  )

export const fetchStoreAccountTypeCounts = () =>
  get<{ LOAN_QUOTA?: number; SPARE_PARTS_QUOTA?: number } | null>(
    `${financeAccountApi}/account/count/account-types/store`,
  )

export interface StatisticsQuery {
  /** Of billing headers; for the stores' kinds, of merchants. */
  customerCodes: string[]
  salesCompanies?: string[]
  year?: number
  month?: number
  storeCodes?: string[]
  storeTypes?: string[]
}

export interface AccountStatistics {
  agentMerchantStatistics?: Amounts | null
  serviceMerchantStatistics?: Amounts | null
  storeSalesPaymentSum?: Amount
  storeMarginAccountSum?: Amount
  storeRebateAccountSum?: Amount
  storeRewardAccountSum?: Amount
  experienceStoreStatistics?: Amounts | null
  serviceStoreStatistics?: Amounts | null
}

export const fetchAccountStatistics = (body: StatisticsQuery, kind: AccountKind) =>
  post<AccountStatistics | null>(`${financeAccountApi}/account/statistics/${kind}`, body)

/** One month of an account, of a billing header or of a store. Expenses and what is blocked are negative. */
export interface AccountRow {
  /** The same codes mean other things for headers than for stores. */
  accountType?: string
  customerCode?: string
  year?: number
  month?: number
  openingBalance?: Amount
  income?: Amount
  expense?: Amount
  accountBalance?: Amount

  // of a billing header
  customerName?: string
  paymentType?: string
  salesCompanyId?: string
  bookValue?: Amount
  blockedAmount?: Amount
  creditLine?: Amount

  // of a store
  store?: string
  storeCode?: string
  /** "1" retail, "2" service. */
  storeType?: string
  /** The name of its merchant. */
  customer?: string
}

export const fetchAccountOverviewList = (query: PageQuery, kind: AccountKind) =>
  post<PageResult<AccountRow>>(`${financeAccountApi}/account/overview/list/${kind}`, query)

/** The accounts of both kinds of store. */
export const fetchStoreAccountOverview = (query: PageQuery) =>
  post<PageResult<AccountRow>>(`${financeAccountApi}/store-account-sum/overview`, query)

/** What was booked on an account. */
export interface AccountDocument {
  documentType?: string
  documentNumber?: string
  income?: Amount
  expense?: Amount
  blockedAmount?: Amount
  /** A header's documents have this, a store's `occurTime`. */
  postingDate?: string
  occurTime?: string
  storeCode?: string
  memo?: string
  paymentType?: string
  subsidyType?: string

  // of a reward or a fine
  settlementDate?: string
  createDate?: string
  rpType?: string
  rpReason?: string
  rpNumber?: string
  /** The number of the store's settlement. */
  sapDocumentNumber?: string
}

export const fetchAccountDetailList = (query: PageQuery, kind: AccountKind) =>
  post<PageResult<AccountDocument>>(`${financeAccountApi}/account/detail/list/${kind}`, query)
