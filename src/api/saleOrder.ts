import type { ProductPicture } from './goodsPrice'
import type { PageQuery } from './query'
import type { Figure } from './saleCart'
import type { ScannedUnit } from './saleShipment'
import { get, patient, post, type PageResult } from '@/signin/request'

// ---- orders from agents to the maker

export interface AgentOrder {
  orderNo: string
  orderStatus: string
}

export const fetchAgentOrderPage = (query: PageQuery) =>
  post<PageResult<AgentOrder>>('/zentrik-sale/order/merchant/page', query)

/** The statuses to filter by; "-1" means all. */
export const fetchAgentOrderQuickQuery = (query: PageQuery) =>
  post<{ quickQueryItems?: { itemCode: string; itemName: string }[] | null } | null>(
    '/zentrik-sale/order/merchant/page/quickQuery',
    query,
    { background: true },
  )

interface Ordered {
  pctName?: string
  originalPrice?: Figure
  orderQty?: Figure
}

export interface AgentOrderLine extends Ordered {
  pctCode: string
  pctColor?: string
  pctPics?: ProductPicture[] | null
  /** "1" hides the price. */
  priceHidden?: string
  /** The accessories ordered with it. */
  spareItems?: Ordered[] | null
}

interface AgentOrderDetail {
  orderItemDetailQueryVOList?: AgentOrderLine[] | null
  createTime?: string | null
  totalPctNum?: Figure
  orderPriceHidden?: string
  orderAmount?: Figure
  /** The user's possible actions at the moment: "cancel", "pay", "sign". */
  dispatch?: string[] | null
}

export const fetchAgentOrderPageDetail = (params: { orderNo: string }) =>
  get<AgentOrderDetail | null>('/zentrik-sale/order/orderPageDetail', params)

/** The order is only cancelled if `code` in the data is 200. */
export const cancelAgentOrder = (params: { orderNo: string }) =>
  post<{ code?: Figure; msg?: string | null } | null>('/zentrik-sale/order/cancelOrder', undefined, {
    ...patient,
    params,
  })

export interface PayResult {
  /** "1" if paid; otherwise the balance was too low. */
  payStatus?: Figure
  noRebateAmount?: Figure
  preOccupyAmount?: Figure
  curOccupyAmount?: Figure
  availableAmount?: Figure
}

export const payAgentOrder = (params: { orderNo: string }) =>
  post<PayResult | null>('/zentrik-sale/order/app/pay', undefined, { ...patient, params })

// ---- orders from stores to their agent

export interface StoreOrder {
  orderNo: string
  /** A code of the dictionary "order_status". */
  orderStatus: string
  storeName?: string
  createTime?: string
  effectiveTime?: string
}

export const getStoreOrderPage = (query: PageQuery) =>
  post<PageResult<StoreOrder>>('/zentrik-sale/order/store/page', query)

export interface CodedLine {
  pctCode?: string
  pctName?: string
  pctModelName?: string
  pctColor?: string
  orderQty?: Figure
  /** The frame or serial numbers of the units that are already known. */
  snList?: string[] | null
  productDto?: { categoryCode?: string } | null
}

export interface StoreOrderDetail extends StoreOrder {
  orderItemList?: CodedLine[] | null
}

export const getSaleOrderDetail = (params: { orderNo: string }) =>
  get<StoreOrderDetail | null>('/zentrik-sale/order/detail', params)

/** Finds a unit in the agent's stock. */
export const scanOrderPct = (unit: { vinOrSn: string; merchantCode: string }) =>
  post<ScannedUnit | null>('/zentrik-sale/order/scanPct', unit)

export const submitDistributionOrder = (shipment: {
  storeId: string
  storeCode: string
  items: { pctCode?: string; modelCode?: string; pctNum: number; vinList: string[] }[]
}) => post('/zentrik-sale/order/distributionOrder', shipment, patient)

// ---- deliveries from agents to their stores

export interface Distribution {
  orderNo: string
  orderStatus: string
  /** A code of the dictionary "app_sign_order_type". */
  orderType?: string
  orderTotalQty?: Figure
  createTime?: string
}

export const storeSignPage = (query: PageQuery) =>
  post<PageResult<Distribution>>('/zentrik-sale/order/app/storeSignPage', query)

export interface DistributionDetail extends Distribution {
  signDate?: string
  orderItemList?: CodedLine[] | null
}

export const storeSignDetail = (params: { orderNo: string }) =>
  get<DistributionDetail | null>('/zentrik-sale/order/app/storeSignDetail', params)

/** Finds a unit on its way to the store. If refused, the call succeeds without data, and `msg` has the reason. */
export const storeScanPct = (unit: { vinOrSn: string; merchantCode: string }) =>
  post<ScannedUnit | null>('/zentrik-sale/order/app/storeScanPct', unit)

export const storeSignCreateOrder = (goods: {
  serialNumberList: string[]
  noCodeSignList: { pctCode?: string; pctNum: number }[]
}) => post('/zentrik-sale/order/app/storeSignCreateOrder', goods, patient)
