import type { PageQuery } from './query'
import { post, type PageResult } from '@/signin/request'

/** One unit, or so many pieces without a code. The service has two sets of names for a product. */
export interface RetailLine {
  /** Empty for goods without a code. */
  vin?: string
  productCode?: string
  productName?: string
  applicableModel?: string
  applicableModelName?: string
  pctCode?: string
  pctName?: string
  pctModelCode?: string
  pctModelName?: string
  /** The model, as coupon orders name it. */
  managementReportModel?: string
  color?: string
  totalQty?: number | string | null
  retailPrice?: number | string | null
  /** How many pieces without a code are in stock. */
  quantity?: number | string | null
  /** Of a refund: the number of the sale. */
  relatedOriginalNo?: string
  qty?: number
  /** Its place in the order, from 1. */
  index?: number
}

/** A sale, a write-off or a refund. */
export interface RetailOutboundRecord {
  outInBoundCode?: string
  /** "12" a sale, "13" a write-off. */
  outInBoundType?: number | string
  /** "1" waits to be submitted, "2" is completed. */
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

/** Reads a sale or a refund. */
export const retailOutDetail = (outInBoundCode: string) =>
  post<RetailOutboundRecord | null>(`${orders}/retailOutDetail`, undefined, { params: { outInBoundCode } })

/** `saveType` 1 keeps it as a draft, 2 completes it. Without a number it makes a new one. */
export const retailOutSave = (record: RetailOutboundRecord & { saveType: 1 | 2 }) =>
  post<{ outInBoundCode?: string } | null>(`${orders}/retailOutSave`, record)

export const retailRefundSave = (refund: { detailList: RetailLine[] }) =>
  post(`${orders}/retailRefundSave`, refund)

/** What cannot be sold comes without `data`, with the reason in `msg`. Without a seller, it only names a vehicle. */
export const getRetailOutItemBySn = (unit: { sn: string; merchantCode?: string; storeCode?: string }) =>
  post<RetailLine | null>(`${orders}/getRetailOutItemBySn`, unit)

/** What cannot be taken back comes without `data`, and without a reason. */
export const getRetailRefundItemBySn = (unit: { sn: string }) =>
  post<RetailLine | null>(`${orders}/getRetailRefundItemBySn`, unit)

/** Books out a vehicle that its buyer has activated already. */
export const supplementRetailOut = (serialNumber: string) =>
  post(`${orders}/supplementRetailOut`, undefined, { params: { serialNumber } })
