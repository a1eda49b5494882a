import type { PageQuery } from './query'
import { post, type PageResult } from '@/signin/request'

export interface StockOutInLine {
  /** The id of a stored line: saving then changes that line. */
  id?: string
  goodsCode: string
  goodsName?: string
  applicableModel?: string
  serialNumber?: string
  totalQty: number
}

/** Goods that came into a warehouse or left it, for one reason. Only adjustments are written by hand. */
export interface StockOutInOrder {
  id?: string
  outInBoundCode?: string
  /** Of the dictionary "out_in_bound_type"; 0 while none is chosen. */
  outInBoundType?: number | string
  /** 1 waits to be submitted, 2 is completed, any other is pending. */
  stockAdjustStatus?: number | string
  /** The document that moved the goods, and the name of its business. */
  sourceCode?: string
  sourceType?: string
  createTime?: string
  locCode?: string
  wareHouseCode?: string
  wareHouseName?: string
  /** 1 for a merchant's, 2 for a store's. */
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

/** Answers the order's number. Without an `id` it makes a new one. */
export const saveStockOutIn = (order: StockOutInOrder) =>
  post<string>('/zentrik-stock/zentrik/stockOutIn/createOrUpdate', order)

export const submitStockOutIn = (outInBoundCode: string) =>
  post('/zentrik-stock/zentrik/stockOutIn/submit', undefined, { params: { outInBoundCode } })

/** What a warehouse holds of a product; asked for by its serial number, one unit. */
export interface StockOutRow extends StockOutInLine {
  id: string
  productPictureClientVO?: { pictureUrl?: string } | null
}

export interface StockOutQuery extends PageQuery {
  /** This service reads the page number from this field; `current` is always 1. */
  page: number
  wareHouseCode: string | number
  /** 0 with a `serialNumber`, which takes the place of `items`. */
  inputFlag?: 0
  serialNumber?: string
}

export const fetchStockOutDetail = (query: StockOutQuery) =>
  post<PageResult<StockOutRow>>('/zentrik-stock/zentrik/stock/outDetail', query)
