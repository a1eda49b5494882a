import type { PageQuery } from './query'
import { get, post, type PageResult } from '@/signin/request'

type Amount = number | string

/** "3" for users of a store, "2" for all others. */
export type BusinessType = '2' | '3'

/** Fees for work. The equity fees are paid by a customer's extended cover. */
export interface Fees {
  warrantyServiceFee?: Amount
  onSiteFee?: Amount
  equityOnSiteFee?: Amount
  equityServiceFee?: Amount
}

export interface Settlement extends Fees {
  id?: string
  year?: number | string
  month?: number | string
  /** 1 for cloud boxes, 2 for service. */
  expenseType?: string
  customerName?: string
  /** Rewards minus fines. */
  rewardAmount?: Amount
  /** The codes differ between providers and stores. */
  settlementStatus?: string
  createUserName?: string
  createTime?: string
}

/** The monthly payment to a service provider. */
export interface ProviderSettlement extends Settlement {
  providerSettlementNumber?: string
  /** The number of its expense application. */
  expensePaymentCode?: string
  customerSapCode?: string
  companyId?: string
  invoiceAmount?: Amount
  /** 1 no, 2 yes; the same in the next field. */
  hasAttachment?: number | string | boolean
  signedWaiver?: number | string | boolean
  isWaiveSettlement?: boolean
  remarks?: string
}

export const fetchProviderSettlements = (query: PageQuery) =>
  post<PageResult<ProviderSettlement>>('/zentrik-finance/provider-settlement/list', query)

export interface FeeStatistics {
  /** The amount still to be settled. */
  totalPaymentAmount?: Amount
  totalSettlementAmount?: Amount
  paidCount?: number
  pendingSettlementCount?: number
  /** Some installations may not send these two. */
  processingCount?: number
  createdCount?: number
}

export const fetchFeeStatistics = (params: { sapCustomerCode: string; year: number; month: number }) =>
  get<FeeStatistics | null>('/zentrik-finance/after-sale-expense/statistics', params)

/** A store's share of a provider settlement. The two lists use different names for its numbers. */
interface StoreShare extends Settlement {
  storeCode?: string
  storeName?: string
  customerCode?: string
  settlementAmount?: Amount
  paymentStatus?: string
  paymentDate?: string
  remark?: string
}

export interface StoreSettlement extends StoreShare {
  settlementCode?: string
  providerSettlementNumber?: string
  afterSaleExpenseOrder?: string
}

export interface OwnStoreSettlement extends StoreShare {
  storeSettlementNumber?: string
  providerSettlementId?: string
  expensePaymentId?: string
}

/** The store settlements that belong to a provider settlement. */
export const fetchStoreSettlements = (query: PageQuery) =>
  post<PageResult<StoreSettlement>>('/zentrik-finance/store-settlement/list', query)

/** The user's own store settlements. */
export const fetchOwnStoreSettlements = (query: PageQuery, type: BusinessType) =>
  post<PageResult<OwnStoreSettlement>>(`/zentrik-finance/store-settlement/listApp/${type}`, query)

export interface StoreSettlementStatistics {
  pendingAmount?: Amount
  settledAmount?: Amount
  pendingCount?: number
  settledCount?: number
  processingCount?: number
}

export const fetchStoreSettlementStatistics = (type: BusinessType) =>
  get<StoreSettlementStatistics | null>(`/zentrik-finance/store-settlement/statistics/${type}`)

/** The fees for a work order. */
export interface WorkOrderLine extends Fees {
  detailId?: string
  businessCategory?: string
  expenseType?: string
  settlementCode?: string
  settlementDate?: string
  settlementStatus?: string
  workOrderId?: string
  engineer?: string
  remarks?: string
  logisticsFee?: Amount
  importNotes?: string
  settlementAmount?: Amount
  createUser?: string
  createTime?: string
}

export const fetchStoreExpenseSettlementDetailPage = (query: PageQuery) =>
  post<PageResult<WorkOrderLine>>('/zentrik-finance/store-expense-settlement-detail/page', query)

/** A replaced part, a service or a towing, with its fees. */
export interface CostLine {
  id?: string
  storeName?: string
  storeType?: string
  documentType?: string
  detailCode?: string
  storeSettlementDetailId?: string
  relatedPartReplacementId?: string
  relatedNonRepairServiceId?: string
  relatedTowingServiceId?: string
  workOrderId?: string
  warrantyStatus?: string
  serviceType?: string
  settlementAmountType?: string
  benefitType?: boolean
  treatmentMethod?: string
  storeSettlementWithoutFactor?: Amount
  storeMonthlyAssessmentFactor?: Amount
  storeActualSettlementFactor?: Amount
  storeActualSettlementAmount?: Amount
  createUser?: string
  createTime?: string
}

export const fetchStoreSettlementCostDetailPage = (query: PageQuery) =>
  post<PageResult<CostLine>>('/zentrik-finance/store-settlement-cost-detail/page', query)
