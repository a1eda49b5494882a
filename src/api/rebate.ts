import type { PageQuery } from './query'
import { post, type PageResult } from '@/signin/request'

/** A rebate from the maker for several customers at once. */
export interface RebateApplication {
  rebateApplicationCode: string
  calYear?: number | string
  calMonth?: number | string
  rebateTotalAmount?: number | string
  /** The activity behind the rebate. */
  memo?: string
  /** 1 channels, 2 e-commerce, 3 after-sales. */
  rebateApplicationBelong?: number | string
  rebateType?: number | string
  /** 1 customers, 2 stores. */
  rebateApplicationTarget?: number | string
  approvalMemo?: string
}

export const fetchRebateApplication = (applyCode: string) =>
  post<RebateApplication | null>('/zentrik-rebate/rebate/apply/flow-data', { applyCode })

/** One customer's share of the rebate. */
export interface CustomerRebate {
  rebateApplicationCode: string
  /** The customer's billing header. */
  rebateAccountName?: string
  rebateAccountCode?: string
  rebateAmount?: number | string
  companyCode?: string
  /** The business segment of the credit. */
  segment?: string
}

export const fetchCustomerRebatePage = (query: PageQuery) =>
  post<PageResult<CustomerRebate>>(
    '/zentrik-rebate/customer-rebate/apply-customer/apply-customer-page',
    query,
  )
