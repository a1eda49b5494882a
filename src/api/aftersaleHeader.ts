import type { BillingHeader } from './beforesaleHeader'
import { get, post } from '@/signin/request'

/** The headers that an order of this type can be billed to. */
export const fetchOrderHeaderList = (params: { orderType: string }) =>
  get<BillingHeader[]>('/zentrik-aftersale/order/headerList', params)

export const setDefaultHeader = (headerId: string) =>
  post('/zentrik-aftersale/order/defaultHeaderSet', undefined, { params: { headerId } })
