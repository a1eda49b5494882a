import type { PageQuery } from './query'
import type { Region } from './system'
import { post, type PageResult } from '@/signin/request'

/** Where goods go: a merchant's delivery address, or a store's warehouse. */
export interface DeliveryAddress extends Region {
  id?: string
  warehouseCode?: string
  warehouseName?: string
  country?: string
  countryName?: string
  detailedAddress?: string
  /** The whole address in one text. */
  addressFullName?: string
  /** The contact is `contactPerson` in a merchant's address, and `contactName` in a store's. */
  contactPerson?: string
  contactName?: string
  contactPhone?: string
  isDefaultDeliveryAddress?: number | string | boolean
  defaultAddress?: number | string | boolean
  /** Stores only: the kinds of business that the warehouse serves, "1,2". */
  addrServiceRange?: string | string[]
}

export const fetchCustomerDeliveryAddressPage = (query: PageQuery) =>
  post<PageResult<DeliveryAddress>>('/zentrik-beforesale/customerdeliveryaddress/page', query)

export const fetchStoreWarehouseAddressList = (query: { current: number; size: number; storeCode: string }) =>
  post<PageResult<DeliveryAddress> | DeliveryAddress[]>(
    '/zentrik-beforesale/client/store/warehouse/address/info/list',
    query,
  )
