import type { PageQuery } from './query'
import { get, post, type PageResult } from '@/signin/request'

export interface HeaderNode {
  code: string
  name: string
  /** Set on billing headers; the other nodes group them. */
  isHeader?: boolean
  childList?: HeaderNode[]
}

export const queryCustomerHeaderByAccount = (account: string) =>
  get<HeaderNode>('/zentrik-beforesale/headerinfo/queryCustomerHeaderByAccount', { account })

/** Whom the maker invoices. */
export interface BillingHeader {
  id: string
  sapCustomerCode?: string
  customerCode?: string
  customerName?: string
  registeredAddress?: string
  registeredPhone?: string
  /** Types: "40" pays for spare parts, "50" is a store's quota, "60" holds rebates. */
  accountDtoList?: HeaderAccount[] | null
  accountDto?: HeaderAccount | null
  /** 1 for the merchant's default. */
  isDefaultHeader?: number | string
}

interface HeaderAccount {
  accountType: string
  accountBalance: number | string
}

export const fetchHeaderInfoPage = (query: PageQuery) =>
  post<PageResult<BillingHeader>>('/zentrik-beforesale/headerinfo/page', query)
