import type { BillingHeader } from './beforesaleHeader'
import { get, post } from '@/signin/request'

/** The billing headers for orders of this type. */
export const fetchOrderHeaderList = (params: { orderType: string }) =>
  get<BillingHeader[]>('/zentrik-aftersale/order/headerList', params)

export const setDefaultHeader = (headerId: string) =>
  post('/zentrik-aftersale/order/defaultHeaderSet', undefined, { params: { headerId } })
