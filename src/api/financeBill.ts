import type { BusinessType } from './financeSettlement'
import type { PageQuery } from './query'
import { get, post, type PageResult } from '@/signin/request'

/** A reward or a fine for a store. It becomes part of the store's monthly settlement. */
export interface RewardPunishmentBill {
  id?: string
  billId?: string
  billType?: string
  /** 1 a reward, 2 a fine. */
  direction?: string
  storeCode?: string
  storeName?: string
  /** The store's service provider. */
  customerCode?: string
  customerName?: string
  batchBillId?: string
  evaluationId?: string
  /** The task order that caused it. */
  taskId?: string
  workOrderId?: string
  businessCategory?: string
  rewardType?: string
  reason?: string
  reasonLevel1?: string
  reasonLevel2?: string
  reasonLevel3?: string
  reasonLevel4?: string
  amount?: number | string
  description?: string
  settlementYear?: string
  /** With two digits. */
  settlementMonth?: string
  /** The three settlement statuses of a bill count in tens; the statuses of settlements do not. */
  settlementStatus?: string
  storeSettlementId?: string
  storeSettlementDate?: string
  storeSettlementStatus?: string
  providerSettlementId?: string
  providerSettlementDate?: string
  providerSettlementStatus?: string
  approvalStatus?: string
  approvalDate?: string
  applyUser?: string
  applyUserName?: string
  applyCode?: string
  createTime?: string
}

const bills = '/zentrik-finance/reward-punishment-bill'

/** The bills of one settlement. */
export const fetchRewardPunishmentBillPage = (query: PageQuery) =>
  post<PageResult<RewardPunishmentBill>>(`${bills}/page`, query)

/** The user's own bills. */
export const fetchOwnBills = (query: PageQuery, type: BusinessType) =>
  post<PageResult<RewardPunishmentBill>>(`${bills}/pageForApp/${type}`, query)

export interface BillStatistics {
  rewardAmount?: number | string
  /** May be negative. */
  fineAmount?: number | string
  rewardCount?: number
  fineCount?: number
}

export const fetchBillStatistics = (month: { year: string; month: string }, type: BusinessType) =>
  post<BillStatistics | null>(`${bills}/statistics/${type}`, month)

export const getBillByApplyCode = (applyCode: string) =>
  get<RewardPunishmentBill | null>(`${bills}/get-by-apply-code`, { applyCode })

export const fetchRewardPunishmentBillById = (params: { billId: string }) =>
  get<RewardPunishmentBill | null>(`${bills}/get-by-bill-id`, params)
