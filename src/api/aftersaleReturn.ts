import type { PageQuery } from './query'
import type { Region } from './system'
import { get, patient, post, type PageResult } from '@/signin/request'

type Figure = number | string | null

/** The sender's address, in return orders and battery returns. */
export interface ReturnAddress extends Region {
  warehouseCode?: string
  warehouseName?: string
  /** The name of the county, in replies. */
  districtName?: string
  /** The full address, including the region. */
  receiveAddress?: string
  linkMan?: string
  linkPhone?: string
}

interface ReturnedPart {
  sparePartsCode?: string
  sparePartsName?: string
  detailRowCode?: string
  workOrderCode?: string
  snCode?: string
  createTime?: string
  priceMerchant?: Figure
  priceStore?: Figure
  amountStore?: Figure
  returnAmount?: Figure
}

/** An old part, or goods that can be returned as a reverse purchase. */
export interface ReturnableItem extends ReturnedPart {
  id: string
  quantity?: Figure
  storeName?: string
  /** "1" for a battery. */
  keyPartsType?: string
  depreciationPrice?: Figure
  sparePartsPrice?: Figure
  invoiceHeadCode?: string
  invoiceHeadName?: string
  invoiceAddress?: string
  invoiceLinkPhone?: string
  taxpayerId?: string
}

/** A line of an earlier order for spare parts. */
export interface ReturnableOrderLine extends ReturnedPart {
  orderNo: string
  itemNo?: string
  orderDate?: string
  pctCode?: string
  pctName?: string
  pctPrice?: Figure
  /** "1" if each unit is returned by its serial number. */
  snControl?: string
  availableReturnQty?: Figure
}

export interface ReturnOrderLine extends Omit<ReturnableItem, 'id'> {
  sendQuantity?: number | string
  amountMerchant?: Figure
  pctPrice?: Figure
  /** For an old part: the `id` of its record. */
  detailRowId?: string
  orderQty?: number
  /** These four fields are only used for spare parts. */
  itemNo?: string
  afterSaleOrderCode?: string
  afterSaleOrderItemNo?: string
  availableReturnQty?: Figure
  snControl?: string
  snInfoList?: string[] | null
}

export interface JudgedLine extends ReturnOrderLine {
  rejectPerson?: string
  rejectReason?: string
}

export interface ReturnOrder extends ReturnAddress {
  id?: string
  returnOrderCode?: string
  /** 1 if the order can still be changed. See `returnOrderStatusOptions` for the others. */
  orderStatus?: number | string
  /** 1 old parts, 2 spare parts, 3 reverse purchase. */
  returnCategory?: number | string
  returnType?: number | string
  /** 1 if sent by a logistics company. */
  returnWay?: number | string
  logisticsCompanyName?: string
  logisticsCode?: string
  merchantCode?: string
  merchantName?: string
  storeId?: string
  storeCode?: string
  storeName?: string
  remark?: string
  warehouseId?: string
  country?: string
  countryName?: string
  sapCustomerCode?: string
  invoiceHeadCode?: string
  /** The `customerCode` of the billing header. */
  invoiceTitleId?: string
  invoiceHead?: string
  invoiceHeadName?: string
  invoiceAddress?: string
  invoiceLinkPhone?: string
  orderAmount?: Figure
  orderTotal?: Figure
  /** The type of user who created the order. Only sent with a new order. */
  orderSourceType?: string
  detailList?: ReturnOrderLine[] | null
  signDetailList?: JudgedLine[] | null
  rejectDetailList?: JudgedLine[] | null
  createTime?: string
  associatedOrderCode?: string
}

export type StoredReturnOrder = ReturnOrder & { id: string }

const base = '/zentrik-aftersale/returnOrder'

export const fetchReturnOrderPage = (query: PageQuery & { merchantCode: string; storeCode: string }) =>
  post<PageResult<StoredReturnOrder>>(`${base}/page`, query)

export const fetchReturnOrder = (id: string) =>
  post<StoredReturnOrder>(`${base}/detail`, undefined, { params: { id } })

export const saveReturnOrder = (order: ReturnOrder) =>
  post<{ id: string }>(`${base}/createOrUpdate`, order, patient)

export const submitReturnOrder = (id: string) =>
  post<{ id: string }>(`${base}/submit`, undefined, { ...patient, params: { id } })

export const fetchReturnableItems = (query: {
  returnCategory: 1 | 3
  current: number
  size: number
  merchantCode?: string
  storeCode?: string
  sapCustomerCode?: string
  invoiceHeadCode?: string
  sparePartsName?: string
  snCode?: string
}) => post<PageResult<ReturnableItem>>(`${base}/queryAbleToReturnDetail`, query)

export const fetchReturnableOrderLines = (query: {
  current: number
  size: number
  /** The type of `queryCode`: 1 for a merchant, 2 for a store. */
  queryType: 1 | 2
  queryCode?: string
  sapCustomerCode?: string
  pctName?: string
  /** A serial number. */
  vin?: string
}) => get<PageResult<ReturnableOrderLine>>('/zentrik-aftersale/order/availableUsePage', query)
