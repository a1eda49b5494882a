import type { PageQuery } from './query'
import { patient, post, type PageResult } from '@/signin/request'

/** A unit, or a number of pieces without a serial number. The backend uses two sets of names for products. */
export interface RetailLine {
  /** Empty for goods without a serial number. */
  vin?: string
  productCode?: string
  productName?: string
  applicableModel?: string
  applicableModelName?: string
  pctCode?: string
  pctName?: string
  pctModelCode?: string
  pctModelName?: string
  /** The model, as orders with coupons call it. */
  managementReportModel?: string
  color?: string
  totalQty?: number | string | null
  retailPrice?: number | string | null
  /** The stock of pieces without a serial number. */
  quantity?: number | string | null
  /** For a refund: the number of the sale. */
  relatedOriginalNo?: string
  qty?: number
  /** The position in the order, from 1. */
  index?: number
}

/** A sale, a write-off or a refund. */
export interface RetailOutboundRecord {
  outInBoundCode?: string
  /** "12" a sale, "13" a write-off. */
  outInBoundType?: number | string
  /** "1" not submitted, "2" completed. */
  stockAdjustStatus?: number | string
  shopAssistantName?: string
  wareHouseName?: string
  outBoundDate?: string
  createTime?: string
  vehicleCount?: number | null
  partsCount?: number | null
  relatedOrderNo?: string
  remark?: string
  detailList?: RetailLine[] | null
}

export interface RetailRow {
  outInBoundCode: string
  outInBoundType?: number | string
  createTime?: string
  outBoundDate?: string
  totalQty?: number | null
}

const orders = '/zentrik-stock/zentrik/stockOutIn'

export const retailOutPage = (query: PageQuery) =>
  post<PageResult<RetailRow>>(`${orders}/retailOutPage`, query)

export const retailRefundPage = (query: PageQuery) =>
  post<PageResult<RetailRow>>(`${orders}/retailRefundPage`, query)

/** Loads a sale or a refund. */
export const retailOutDetail = (outInBoundCode: string) =>
  post<RetailOutboundRecord | null>(`${orders}/retailOutDetail`, undefined, { params: { outInBoundCode } })

/** `saveType`: 1 saves a draft, 2 completes the sale. Creates a new one if it has no number. */
export const retailOutSave = (record: RetailOutboundRecord & { saveType: 1 | 2 }) =>
  post<{ outInBoundCode?: string } | null>(`${orders}/retailOutSave`, record, patient)

export const retailRefundSave = (refund: { detailList: RetailLine[] }) =>
  post(`${orders}/retailRefundSave`, refund, patient)

/**
 * If the unit cannot be sold, there is no `data`, and `msg` has the reason. Without a seller, only looks up the
 * vehicle.
 */
export const getRetailOutItemBySn = (unit: { sn: string; merchantCode?: string; storeCode?: string }) =>
  post<RetailLine | null>(`${orders}/getRetailOutItemBySn`, unit)

/** If the unit cannot be taken back, there is no `data`, and no reason. */
export const getRetailRefundItemBySn = (unit: { sn: string }) =>
  post<RetailLine | null>(`${orders}/getRetailRefundItemBySn`, unit)

/** Books a vehicle out of the stock after its buyer has activated it. */
export const supplementRetailOut = (serialNumber: string) =>
  post(`${orders}/supplementRetailOut`, undefined, { ...patient, params: { serialNumber } })
