import type { PageQuery } from './query'
import { patient, post, type PageResult } from '@/signin/request'

export interface StockOutInLine {
  /** The id of a stored line. Saving changes that line. */
  id?: string
  goodsCode: string
  goodsName?: string
  applicableModel?: string
  serialNumber?: string
  totalQty: number
}

/** Goods that entered or left a warehouse for one reason. Only adjustments are created by hand. */
export interface StockOutInOrder {
  id?: string
  outInBoundCode?: string
  /** A code of the dictionary "out_in_bound_type"; 0 if none has been chosen. */
  outInBoundType?: number | string
  /** 1 not submitted, 2 completed; any other status is pending. */
  stockAdjustStatus?: number | string
  /** The document that caused the movement, and its type. */
  sourceCode?: string
  sourceType?: string
  createTime?: string
  locCode?: string
  wareHouseCode?: string
  wareHouseName?: string
  /** 1 for a merchant's warehouse, 2 for a store's. */
  wareHouseType?: number | string
  merchantId?: string
  merchantCode?: string
  merchantName?: string
  storeId?: string
  storeCode?: string
  storeName?: string
  shopAssistantId?: string
  shopAssistantName?: string
  updateUser?: string
  updateTime?: string
  outBoundDate?: string
  isworkorder?: boolean | number | string
  workNo?: number | string
  serviceStore?: number
  details?: StockOutInLine[] | null
}

export const fetchStockOutInPage = (query: PageQuery & { merchantCode?: string; storeCode?: string }) =>
  post<PageResult<StockOutInOrder>>('/zentrik-stock/zentrik/stockOutIn/page', query)

export const getStockOutInDetail = (outInBoundCode: string) =>
  post<StockOutInOrder>('/zentrik-stock/zentrik/stockOutIn/detail', undefined, { params: { outInBoundCode } })

/** Returns the order's number. Creates a new order if there is no `id`. */
export const saveStockOutIn = (order: StockOutInOrder) =>
  post<string>('/zentrik-stock/zentrik/stockOutIn/createOrUpdate', order, patient)

export const submitStockOutIn = (outInBoundCode: string) =>
  post('/zentrik-stock/zentrik/stockOutIn/submit', undefined, { ...patient, params: { outInBoundCode } })

/** The stock of a product in a warehouse; if found by serial number, a single unit. */
export interface StockOutRow extends StockOutInLine {
  id: string
  productPictureClientVO?: { pictureUrl?: string } | null
}

interface StockOutQuery extends PageQuery {
  /** The page number. This service ignores `current`, which is always 1. */
  page: number
  wareHouseCode: string | number
  /** 0 for a search by `serialNumber` instead of `items`. */
  inputFlag?: 0
  serialNumber?: string
}

export const fetchStockOutDetail = (query: StockOutQuery) =>
  post<PageResult<StockOutRow>>('/zentrik-stock/zentrik/stock/outDetail', query)
