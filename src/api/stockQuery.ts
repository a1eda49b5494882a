import type { ProductPicture } from './goodsPrice'
import type { PageQuery } from './query'
import { post, type PageResult } from '@/signin/request'

/** What one warehouse holds of a product. */
export interface StockLine {
  id: string
  goodsName?: string
  goodsCode: string
  totalQty: number
  /** The models that it fits, in one text. */
  applicableModelName?: string
  /** The models that it fits, as the list of agents and their stores names the field. */
  applicableModel?: string
  wareHouseCode?: string
  productPictureClientVO?: { pictureUrl?: string } | null
}

export interface StockQuery extends PageQuery {
  /** 1 for the warehouses of merchants, 2 for those of stores. */
  wareHouseType: 1 | 2
  seriesCodeList?: string[]
  modelCodeList?: string[]
  /** Names of categories. */
  partOneTypeCode?: string
  partTwoTypeCode?: string
}

export const fetchStockPage = (query: StockQuery) =>
  post<PageResult<StockLine>>('/zentrik-stock/zentrik/stock/list/page', query)

/** A part that a merchant can hand to a store, or a store give back. */
export interface RefundablePart {
  pctCode: string
  pctName: string
  /** The quantity in stock, and how much of it may be sent. */
  totalQty: number
  availableReturnQty: number
  originalPrice?: number | string | null
  discountBackPrice?: number | string | null
  isSerialControlled?: number | string
  applyCarVOList?: { modelCode: string; modelName: string }[] | null
  leastQuantity?: number | null
  productPictureList?: ProductPicture[] | null
}

/** Also takes all fields of the sales organisation. */
export interface RefundableQuery extends PageQuery {
  /** Usually 2; 3 for a store that the maker supplies directly. */
  isMerchant: 2 | 3
  isDerivative: 2
  isOffShelfMall: 0
  /** 1 from a merchant to its store, 2 back. */
  isDistribution: 1 | 2
  storeCode: string
  sapCustomerCode?: string
}

export const fetchRefundableParts = (query: RefundableQuery) =>
  post<PageResult<RefundablePart>>('/zentrik-stock/zentrik/stock/queryPartRefundable', query)

/** One unit in stock. */
export interface StockSerial {
  id: string
  goodsName: string
  serialNumber: string
  goodsCode: string
  wareHouseCode: string
}

export const fetchStockSerialPage = (query: PageQuery) =>
  post<PageResult<StockSerial>>('/zentrik-stock/zentrik/stock/transaction/productSerials/page', query)

/** Goods that came in or went out. */
export interface StockTransaction {
  id: string
  createTime: string
  /** Of the dictionary "out_in_bound_type". */
  transactionType: number | string
  /** Below 0 for what went out. */
  quantity: number
  goodsName: string
  goodsCode: string
  /** The order that moved them. */
  relatedDocumentCode?: string
  ownerName?: string
}

/** The totals are those of the whole period. */
export const fetchStockTransactionPage = (query: PageQuery) =>
  post<PageResult<StockTransaction> & { totalIn: number; totalOut: number }>(
    '/zentrik-stock/zentrik/stock/transaction/page',
    query,
  )

// ---- the same for agents and their stores, with vehicles among the goods

export const fetchAgentStockListPage: typeof fetchStockPage = query =>
  post('/zentrik-stock/zentrik/stock/agent/list/page', query)

export const fetchAgentStockSerialPage: typeof fetchStockSerialPage = query =>
  post('/zentrik-stock/zentrik/stock/transaction/agent/productSerials/page', query)

export const fetchAgentStockTransactionPage: typeof fetchStockTransactionPage = query =>
  post('/zentrik-stock/zentrik/stock/transaction/agent/page', query)
