import type { ProductLine } from './aftersaleLine'
import type { OrderSummary, ShippedLine } from './aftersaleOrder'
import type { PageQuery } from './query'
import { get, patient, post, type PageResult } from '@/signin/request'

// ---- shipping: from merchants to their stores

export const fetchStoreOfMerchantPage = (query: PageQuery) =>
  post<PageResult<OrderSummary>>('/zentrik-aftersale/order/merchant/storeOfMerchantPage', query)

/** A line that has not been shipped completely. */
export interface PendingShipLine extends Omit<ProductLine, 'snInfoList' | 'vehicleInfoList'> {
  itemNo: string
  orderQty: number
  /** The serial numbers of the units in this shipment. */
  snInfoList?: string[]
  /** Serial numbers on record, although the part has no serial numbers. */
  snList?: unknown[]
}

export interface PendingShipStoreOrder {
  orderNo: string
  sapOrderNo?: string
  /** The store's name. */
  orgName: string
  submitTime?: string
  orderItemVOS?: PendingShipLine[] | null
}

export const fetchStoreOfMerchantPendShipPage = (query: PageQuery) =>
  post<PageResult<PendingShipStoreOrder>>(
    '/zentrik-aftersale/order/merchant/storeOfMerchantPendShipPage',
    query,
  )

export const shipOrder = (shipment: {
  orderNo: string
  sapOrderNo?: string
  shipItems: {
    pctCode: string
    pctName?: string
    itemNo?: string
    shipQty: number
    snInfoList?: string[] | null
    /** Only sent by agents: the vehicle models that the part fits. */
    vehicleInfoList?: object[]
  }[]
}) => post('/zentrik-aftersale/order/shipOrder', shipment, patient)

// ---- signing for deliveries

export const signOrder = (signed: { orderNo: string; signItems: Partial<ShippedLine>[] }) =>
  post('/zentrik-aftersale/order/sign', signed, patient)

/** Signs for all shipped goods of these orders. */
export const batchSignOrders = (orderNos: string[]) =>
  post('/zentrik-aftersale/order/batchSign', orderNos, patient)

export interface PendingSignBox {
  boxNo: string
  logisticsNo: string
  orderSignBoxItemVOList?: Partial<ShippedLine>[] | null
}

export const getPendSignBox = (params: { boxNo: string }) =>
  get<PendingSignBox | null>('/zentrik-aftersale/order/pendSignBox', params)

export const signBox = (params: { boxNo: string }) =>
  post('/zentrik-aftersale/order/signBox', undefined, { ...patient, params })

// ---- shipments from the maker

export interface DispatchOrder {
  deliveryNo: string
  orderNo: string
  /** A code of the dictionary "order_waybill_status". */
  shipStatus: string
  shipDate: string
  logisticsNo?: string
  logisticsCompany?: string
  /** The number of pieces. */
  orderQty: number
}

export const fetchShipPage = (query: PageQuery) =>
  post<PageResult<DispatchOrder>>('/zentrik-aftersale/order/shipPage', query)

export interface DispatchOrderDetail extends DispatchOrder {
  /** A code of the dictionary "ship_source". */
  shipSource?: string
  merchantName?: string
  warehouseName?: string
  shipDetailItemList?:
    { pctCode: string; pctName: string; orderQty?: number; snList?: { snNumber: string }[] | null }[] | null
}

export const getShipDetail = (params: { orderNo: string; deliveryNo?: string }) =>
  get<DispatchOrderDetail | null>('/zentrik-aftersale/order/shipDetail', params)
