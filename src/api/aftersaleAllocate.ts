import type { ProductLine } from './aftersaleLine'
import type { OrderRecord, OrderSummary, SubmitVerdict } from './aftersaleOrder'
import type { PageQuery } from './query'
import { patient, post, type PageResult } from '@/signin/request'

/**
 * An order that moves goods: "X002" between stores, "X003" between merchants, "X004" from a merchant to its store,
 * "X005" from a store to its merchant. Each side is either a merchant or a store.
 */
export interface AllocateOrder extends OrderSummary {
  outMerchantName?: string
  outStoreName?: string
  inMerchantName?: string
  inStoreName?: string
}

/** The sender and the receiver, in the fields for a merchant or for a store. */
export type AllocateHead = Partial<
  Record<
    `${'in' | 'out'}${'MerchantId' | 'MerchantName' | 'MerchantCode' | 'StoreId' | 'StoreName' | 'Code'}`,
    string
  >
>

/** A line. If it was chosen in the picker, it also has the part's own fields. */
export interface AllocateOrderLine extends Omit<ProductLine, 'snInfoList' | 'vehicleInfoList'> {
  goodsDec?: string
  /** `originalPrice` times the quantity. */
  originalFee?: number
  /** The same serial numbers: `snInfoList` as entered here, `vehicleInfoList` as stored with the order. */
  snInfoList?: string[] | null
  vehicleInfoList?: string[] | null
}

export interface AllocateParams extends AllocateHead {
  /** Empty until the order has been saved. */
  orderNo?: string
  orderType: string
  accessoryType: 1
  orderAmount?: number | string
  orderItemSubmitDtoList: AllocateOrderLine[]
  /** An update sends these fields back unchanged, instead of the sender and receiver. */
  orderStatus?: string
  createTime?: string
  dispatch?: string[]
}

export const saveAllocateDraft = (order: AllocateParams) =>
  post<Pick<OrderRecord, 'orderNo' | 'orderStatus' | 'orderType'>>(
    '/zentrik-aftersale/allocate/draft',
    order,
    patient,
  )

export const submitAllocate = (order: AllocateParams) =>
  post<SubmitVerdict>('/zentrik-aftersale/allocate/submit', order, patient)

/** Changes the lines of an order that has not been shipped yet. */
export const updateAllocate = (order: AllocateParams) => post('/zentrik-aftersale/allocate/update', order)

export const deleteAllocates = (orderNos: string[]) =>
  post('/zentrik-aftersale/allocate/delete', undefined, { params: { orderNos: orderNos.join() } })

const page = (url: string) => (query: PageQuery) =>
  post<PageResult<AllocateOrder>>(`/zentrik-aftersale/allocate/${url}/page`, query)

export const fetchMerchantAllocateInPage = page('merchant/in')
export const fetchMerchantAllocateOutPage = page('merchant/out')
export const fetchStoreAllocateInPage = page('store/in')
export const fetchStoreAllocateOutPage = page('store/out')
/** Orders from merchants to their stores, and returns from the stores. */
export const fetchStockingPage = page('merchant/store')
export const fetchStoreReturnPage = page('store/merchant')
