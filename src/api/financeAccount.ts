import type { PageQuery } from './query'
import { get, post, type PageResult } from '@/signin/request'

const financeAccountApi = '/zentrik-finance'

/**
 * The tabs of the account overviews: the billing headers of agents and of service providers, then all stores, retail
 * stores and service stores. The value is the last part of the path.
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
  /** The codes of billing headers; for the tabs with stores, the codes of merchants. */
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

/** One month of an account that belongs to a billing header or a store. Expenses and blocked amounts are negative. */
export interface AccountRow {
  /** The codes have different meanings for headers and stores. */
  accountType?: string
  customerCode?: string
  year?: number
  month?: number
  openingBalance?: Amount
  income?: Amount
  expense?: Amount
  accountBalance?: Amount

  // only for billing headers
  customerName?: string
  paymentType?: string
  salesCompanyId?: string
  bookValue?: Amount
  blockedAmount?: Amount
  creditLine?: Amount

  // only for stores
  store?: string
  storeCode?: string
  /** "1" retail, "2" service. */
  storeType?: string
  /** The name of the store's merchant. */
  customer?: string
}

export const fetchAccountOverviewList = (query: PageQuery, kind: AccountKind) =>
  post<PageResult<AccountRow>>(`${financeAccountApi}/account/overview/list/${kind}`, query)

/** The accounts of both types of store. */
export const fetchStoreAccountOverview = (query: PageQuery) =>
  post<PageResult<AccountRow>>(`${financeAccountApi}/store-account-sum/overview`, query)

/** An entry of an account. */
export interface AccountDocument {
  documentType?: string
  documentNumber?: string
  income?: Amount
  expense?: Amount
  blockedAmount?: Amount
  /** The date of the entry: `postingDate` for headers, `occurTime` for stores. */
  postingDate?: string
  occurTime?: string
  storeCode?: string
  memo?: string
  paymentType?: string
  subsidyType?: string

  // only for rewards and fines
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
