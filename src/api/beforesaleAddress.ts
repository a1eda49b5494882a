import type { PageQuery } from './query'
import type { Region } from './system'
import { post, type PageResult } from '@/signin/request'

/** A delivery address of a merchant, or the warehouse of a store. */
export interface DeliveryAddress extends Region {
  id?: string
  warehouseCode?: string
  warehouseName?: string
  country?: string
  countryName?: string
  detailedAddress?: string
  /** The full address in one text. */
  addressFullName?: string
  /** Merchants' addresses use `contactPerson`, stores' addresses use `contactName`. */
  contactPerson?: string
  contactName?: string
  contactPhone?: string
  isDefaultDeliveryAddress?: number | string | boolean
  defaultAddress?: number | string | boolean
  /** Only for stores: the types of business that the warehouse serves, such as "1,2". */
  addrServiceRange?: string | string[]
}

export const fetchCustomerDeliveryAddressPage = (query: PageQuery) =>
  post<PageResult<DeliveryAddress>>('/zentrik-beforesale/customerdeliveryaddress/page', query)

export const fetchStoreWarehouseAddressList = (query: { current: number; size: number; storeCode: string }) =>
  post<PageResult<DeliveryAddress> | DeliveryAddress[]>(
    '/zentrik-beforesale/client/store/warehouse/address/info/list',
    query,
  )
