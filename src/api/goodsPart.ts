import type { ProductPicture } from './goodsPrice'
import type { PageQuery } from './query'
import { get, post, type PageResult } from '@/signin/request'

export interface VehicleModel {
  modelCode: string
  modelName: string
  seriesCode?: string
}

/** A part or a derivative, with the prices for the current buyer. */
export interface CataloguePart {
  partCode: string
  partName: string
  productAbbreviation?: string
  /** The buyer's price. */
  discountBackPrice?: number | string | null
  originalPrice?: number | string | null
  isSerialControlled?: number | string
  applyCarVOList?: VehicleModel[] | null
  leastQuantity?: number | null
  productPictureList?: ProductPicture[] | null
  activityName?: string
  activityCode?: string
}

/** Also accepts all fields of the buyer's sales organisation. */
interface CatalogueQuery extends PageQuery {
  /** The buyer: 1 a merchant, 2 a store that buys from its merchant, 3 a store that buys from the maker. */
  isMerchant: 1 | 2 | 3
  /** 1 for derivatives, 2 for spare parts. */
  isDerivative: 1 | 2
  isOffShelfMall: 0
  /** The customer code of the billing header. */
  merchantCode?: string
  /** The code of the merchant itself. */
  agentCode?: string
}

export const fetchActivityPartsPage = (query: CatalogueQuery) =>
  post<PageResult<CataloguePart>>('/zentrik-goods-price/part/participateActivitiesPage', query)

/** A note to read before ordering the part. */
export const fetchPartTips = (query: { partCode: string }) =>
  post<{ tipsDescribe?: string } | null>('/zentrik-goods-price/materialtips/getTipsDescribeByPartCode', query)

// ---- the filters of the catalogue

export const fetchProductSeriesList = () =>
  get<{ seriesCode: string; seriesName: string }[]>('/zentrik-goods-price/productseries/list')

/** All models, or only those of some series. `seriesCodeList` is joined by commas. */
export const fetchProductModelList = (params?: { seriesCodeList?: string }) =>
  get<VehicleModel[]>('/zentrik-goods-price/productmodel/productModelList', params)

export interface PartCategory {
  id: string
  derivativeName: string
  derivativeCode: string
}

/** Type 1 for derivatives, 2 for spare parts. Spare parts have a second level, under `parentId`. */
export const fetchDerivativeList = (params: { type: 1 | 2; parentId?: string }) =>
  get<PartCategory[]>('/zentrik-goods-price/derivative/list', params)

// ---- searching for parts

export interface SparePart {
  id: string
  partCode?: string
  partName: string
  productAbbreviation?: string
  /** The price for customers. */
  guidelinePrice?: number | string
  /** "1" if the part is no longer sold. */
  isOffShelfMall?: string
  sparePartsRemarks?: string
  productPictureList?: ProductPicture[] | null
}

export const fetchPartPage = (query: PageQuery) =>
  post<PageResult<SparePart>>('/zentrik-goods-price/part/page', query)

export const getPartDetail = (params: { id: string }) =>
  get<SparePart | null>('/zentrik-goods-price/part/detail', params)

export const fetchApplyCarList = (query: { current: number; size: number; partCode: string }) =>
  post<VehicleModel[] | null>('/zentrik-goods-price/applycar/list', query)

/** A replacement for a part. There is one record for each model. */
export interface ReplaceMaterial {
  id: string
  beforePartCode: string
  beforePartName?: string
  afterPartCode: string
  afterPartName: string
  replaceType?: string
  remark?: string
  modelCode?: string
  modelName?: string
}

export const fetchReplaceMaterialList = (query: PageQuery) =>
  post<ReplaceMaterial[] | null>('/zentrik-goods-price/replacematerial/list', query)

/** A part that fits a model, with the codes of its two classes. */
export interface FittingPart {
  partCode: string
  partName: string
  partOneCode?: string
  partTwoCode?: string
}

export const queryApplyCarPartList = (query: PageQuery) =>
  post<PageResult<FittingPart>>('/zentrik-goods-price/applycar/partList/query', query)
