import type { ProductLine } from './aftersaleLine'
import type { OrderRecord, OrderSummary, SubmitVerdict } from './aftersaleOrder'
import type { PageQuery } from './query'
import { post, type PageResult } from '@/signin/request'

/**
 * Goods that change places: "X002" between stores, "X003" between merchants, "X004" from a merchant to its store and
 * "X005" back. Of each side, the order names a merchant or a store.
 */
export interface AllocateOrder extends OrderSummary {
  outMerchantName?: string
  outStoreName?: string
  inMerchantName?: string
  inStoreName?: string
}

/** The sides by their ids. */
export interface AllocateParams {
  /** Empty until it was saved. */
  orderNo?: string
  orderType: string
  accessoryType: 1
  outMerchantId?: string
  outStoreId?: string
  inMerchantId?: string
  inStoreId?: string
  orderAmount?: number | string
  orderItemSubmitDtoList: Omit<ProductLine, 'snInfoList' | 'vehicleInfoList'>[]
}

export const saveAllocateDraft = (order: AllocateParams) =>
  post<Pick<OrderRecord, 'orderNo' | 'orderStatus' | 'orderType'>>('/zentrik-aftersale/allocate/draft', order)

export const submitAllocate = (order: AllocateParams) =>
  post<SubmitVerdict>('/zentrik-aftersale/allocate/submit', order)

/** Changes the lines of an order that waits to be shipped. */
export const updateAllocate = (order: AllocateParams) => post('/zentrik-aftersale/allocate/update', order)

export const deleteAllocates = (orderNos: string[]) =>
  post('/zentrik-aftersale/allocate/delete', undefined, { params: { orderNos: orderNos.join() } })

const page = (url: string) => (query: PageQuery) =>
  post<PageResult<AllocateOrder>>(`/zentrik-aftersale/allocate/${url}/page`, query)

export const fetchMerchantAllocateInPage = page('merchant/in')
export const fetchMerchantAllocateOutPage = page('merchant/out')
export const fetchStoreAllocateInPage = page('store/in')
export const fetchStoreAllocateOutPage = page('store/out')
/** What merchants send to their stores, and what comes back. */
export const fetchStockingPage = page('merchant/store')
export const fetchStoreReturnPage = page('store/merchant')
