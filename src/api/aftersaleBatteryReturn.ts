import type { ReturnAddress } from './aftersaleReturn'
import type { PageQuery } from './query'
import { patient, post, type PageResult } from '@/signin/request'

/** A return order of old batteries. */
export interface BundledOrder {
  id: string
  returnOrderCode: string
  /** A description of the returned goods. */
  returnFactoryContent?: string
  snCode?: string
  orderTotal?: number | string | null
  orderAmount?: number | string | null
}

export interface BatteryReturnLine {
  detailRowCode?: string
  returnOrderCode?: string
  sparePartsCode?: string
  sparePartsName?: string
  snCode?: string
  sendQuantity?: number | string
  signQuantity?: number | string
}

/** Asks the factory to fetch the batteries of several return orders in one shipment. */
export interface BatteryReturnOrder extends ReturnAddress {
  /** Empty in a new battery return. */
  id: string
  batteryReturnFactoryCode?: string
  /** See `batteryReturnStatusOptions`. */
  approvalStatus?: number | string
  type?: string
  merchantCode?: string
  merchantName?: string
  planPickUpSupplier?: string
  createTime?: string
  orderAmount?: number | string | null
  district?: string
  /** Only in requests, never in replies. */
  returnOrderIdList?: string[]
  returnOrderList?: BundledOrder[] | null
  returnOrderDetailList?: BatteryReturnLine[] | null
}

const base = '/zentrik-aftersale/batteryReturnFactory'

export const fetchBatteryReturnPage = (query: PageQuery) =>
  post<PageResult<BatteryReturnOrder>>(`${base}/page`, query)

/** An approval loads the record by its number, in `taskId`. */
export const fetchBatteryReturnDetail = (by: { id?: string; taskId?: string }) =>
  post<BatteryReturnOrder>(`${base}/detail`, by)

/** Returns the id. */
export const saveBatteryReturn = (demand: BatteryReturnOrder) =>
  post<string>(`${base}/createOrUpdate`, demand, patient)

export const submitBatteryReturns = (ids: string) =>
  post(`${base}/batchSubmit`, undefined, { ...patient, params: { ids } })

export const fetchPlanPickUpSupplier = (provinceCode?: string) =>
  post<{ planPickUpSupplier?: string } | null>(`${base}/getPlanPickUpSupplier`, undefined, {
    params: { provinceCode },
  })

export const fetchReturnableOldPartsOrders = (query: {
  /** The provider's code. */
  customerId: string
  current: number
  size: number
  returnOrderCode?: string
}) => post<PageResult<BundledOrder>>(`${base}/queryOldPartsReturnFactory`, query)
