import type { ProductPicture } from './goodsPrice'
import type { PageQuery } from './query'
import { post, type PageResult } from '@/signin/request'

/** The stock of a product in one warehouse. */
export interface StockLine {
  id: string
  goodsName?: string
  goodsCode: string
  totalQty: number
  /** The matching vehicle models, in one text. */
  applicableModelName?: string
  /** The same, in the list of agents and their stores. */
  applicableModel?: string
  wareHouseCode?: string
  productPictureClientVO?: { pictureUrl?: string } | null
}

export interface StockQuery extends PageQuery {
  /** 1 for merchants' warehouses, 2 for stores' warehouses. */
  wareHouseType: 1 | 2
  seriesCodeList?: string[]
  modelCodeList?: string[]
  /** Both are names of categories. */
  partOneTypeCode?: string
  partTwoTypeCode?: string
}

export const fetchStockPage = (query: StockQuery) =>
  post<PageResult<StockLine>>('/zentrik-stock/zentrik/stock/list/page', query)

/** A part that a merchant can transfer to a store, or a store can return. */
export interface RefundablePart {
  pctCode: string
  pctName: string
  /** The stock, and the quantity that can be sent. */
  totalQty: number
  availableReturnQty: number
  originalPrice?: number | string | null
  discountBackPrice?: number | string | null
  isSerialControlled?: number | string
  applyCarVOList?: { modelCode: string; modelName: string }[] | null
  leastQuantity?: number | null
  productPictureList?: ProductPicture[] | null
}

/** Also accepts all fields of the sales organisation. */
interface RefundableQuery extends PageQuery {
  /** 1 for a merchant, 2 for a store, 3 for a store that the maker supplies directly. */
  isMerchant: 1 | 2 | 3
  isDerivative: 2
  isOffShelfMall: 0
  /** 1 from a merchant to its store, 2 from the store to the merchant. */
  isDistribution: 1 | 2
  storeCode: string
  sapCustomerCode?: string
}

export const fetchRefundableParts = (query: RefundableQuery) =>
  post<PageResult<RefundablePart>>('/zentrik-stock/zentrik/stock/queryPartRefundable', query)

/** A unit in stock. */
export interface StockSerial {
  id: string
  goodsName: string
  serialNumber: string
  goodsCode: string
  wareHouseCode: string
}

export const fetchStockSerialPage = (query: PageQuery) =>
  post<PageResult<StockSerial>>('/zentrik-stock/zentrik/stock/transaction/productSerials/page', query)

/** An incoming or outgoing movement of goods. */
export interface StockTransaction {
  id: string
  createTime: string
  /** A code of the dictionary "out_in_bound_type". */
  transactionType: number | string
  /** Negative for outgoing goods. */
  quantity: number
  goodsName: string
  goodsCode: string
  /** The order that caused the movement. */
  relatedDocumentCode?: string
  ownerName?: string
}

/** The totals cover the whole period, not only this page. */
export const fetchStockTransactionPage = (query: PageQuery) =>
  post<PageResult<StockTransaction> & { totalIn: number; totalOut: number }>(
    '/zentrik-stock/zentrik/stock/transaction/page',
    query,
  )

// ---- the same calls for agents and their stores, whose goods include vehicles

export const fetchAgentStockListPage: typeof fetchStockPage = query =>
  post('/zentrik-stock/zentrik/stock/agent/list/page', query)

export const fetchAgentStockSerialPage: typeof fetchStockSerialPage = query =>
  post('/zentrik-stock/zentrik/stock/transaction/agent/productSerials/page', query)

export const fetchAgentStockTransactionPage: typeof fetchStockTransactionPage = query =>
  post('/zentrik-stock/zentrik/stock/transaction/agent/page', query)
