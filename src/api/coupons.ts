import type { PageQuery } from './query'
import { patient, post, type PageResult } from '@/signin/request'

/** An order that a customer has paid on a shopping platform and picks up in a store. */
export interface O2oOrderRecord {
  id: string
  orderNo: string
  /** The order's number on the platform. */
  outOrderNo?: string
  channel?: string | number
  /** 0 open, 15 partly verified, 10 verified, 20 cancelled. */
  verifyStatus?: number
  createTime?: string
  updateTime?: string
  totalQuantity?: number
  /** These four are only filled after a verification. */
  verifyTime?: string
  quantity?: number
  model?: string
  price?: number
}

export interface O2oOrderItem {
  detailId: string
  couponCode?: string
  productName?: string
  thirdProductName?: string
  color?: string
  /** "1" is a vehicle. */
  categoryType?: string
  areaPrice?: number | string
  payAmount?: number
  quantity?: number
  /** A code of the dictionary `couponStatus`. Only 1 can be verified. */
  verifyStatus?: number
  /** true for the item of the requested coupon. */
  flag?: boolean
  vehicleSn?: string
  managementReportModel?: string
}

export interface O2oOrderDetail extends Pick<
  O2oOrderRecord,
  'orderNo' | 'outOrderNo' | 'channel' | 'verifyStatus' | 'verifyTime' | 'totalQuantity'
> {
  payAmount?: number
  /** These two count only verified items. */
  pageActualTotalAmount?: number
  pageTotalQuantity?: number
  payTime?: string
  receiverPhone?: string
  customerId?: string
  storeName?: string
  verifyStoreName?: string
  remark?: string
  isNeedAddOfflineFee?: string
  isSupportChoosingStore?: string
  isSupportSameCityVerify?: string
  orderDetailVoList?: O2oOrderItem[] | null
}

/** The vehicle that is handed over for a coupon. For other goods, all fields are empty. */
export interface CouponVehicle {
  vehicleSn: string
  color: string
  productName: string
  skuId: string
  model: string
}

export const queryO2oOrders = (query: PageQuery) =>
  post<PageResult<O2oOrderRecord>>('/toc-order/order/queryAppOrderInfo', query)

export const queryO2oVerifyOrders = (query: PageQuery) =>
  post<PageResult<O2oOrderRecord>>('/toc-order/order/queryCommonVerifyAppOrderInfo', query)

/** If the coupon cannot be verified, `data` is false and `msg` has the reason. */
export const verifyCouponPreCheck = (coupon: { couponCode: string; vehicleSn: string }) =>
  post<boolean>('/toc-order/coupon/verifyPreCheck', coupon)

export const fetchO2oVerifyDetail = (key: { couponCode: string; orderNo: string; tabFrom?: string }) =>
  post<O2oOrderDetail | null>('/toc-order/coupon/order-verify-detail', key)

export const verifyO2oCoupon = (coupon: { couponCode: string } & CouponVehicle) =>
  post<{ toBeVerifyCount?: number } | null>('/toc-order/coupon/verify', coupon, patient)
