import type { ProductPicture } from './goodsPrice'
import type { PageQuery } from './query'
import { get, post, type PageResult } from '@/signin/request'

export interface VehicleModel {
  modelCode: string
  modelName: string
  seriesCode?: string
}

/** A part or a derivative, at the price of whoever asks. */
export interface CataloguePart {
  partCode: string
  partName: string
  productAbbreviation?: string
  /** What the buyer pays. */
  discountBackPrice?: number | string | null
  originalPrice?: number | string | null
  isSerialControlled?: number | string
  applyCarVOList?: VehicleModel[] | null
  leastQuantity?: number | null
  productPictureList?: ProductPicture[] | null
  activityName?: string
  activityCode?: string
}

/** Also takes all fields of the buyer's sales organisation. */
export interface CatalogueQuery extends PageQuery {
  /** Who buys: 1 a merchant, 2 a store from its merchant, 3 a store from the maker. */
  isMerchant: 1 | 2 | 3
  /** 1 for derivatives, 2 for spare parts. */
  isDerivative: 1 | 2
  isOffShelfMall: 0
  /** The customer code of the header that is bought with. */
  merchantCode?: string
  /** The merchant itself. */
  agentCode?: string
}

export const fetchActivityPartsPage = (query: CatalogueQuery) =>
  post<PageResult<CataloguePart>>('/zentrik-goods-price/part/participateActivitiesPage', query)

/** What to know of a part before it is ordered. */
export const fetchPartTips = (query: { partCode: string }) =>
  post<{ tipsDescribe?: string } | null>('/zentrik-goods-price/materialtips/getTipsDescribeByPartCode', query)

// ---- what the catalogue can be narrowed by

export const fetchProductSeriesList = () =>
  get<{ seriesCode: string; seriesName: string }[]>('/zentrik-goods-price/productseries/list')

/** All models, or those of some series, their codes joined by commas. */
export const fetchProductModelList = (params?: { seriesCodeList?: string }) =>
  get<VehicleModel[]>('/zentrik-goods-price/productmodel/productModelList', params)

export interface PartCategory {
  id: string
  derivativeName: string
  derivativeCode: string
}

/** Type 1 for derivatives, 2 for spare parts, which have a second level below each category. */
export const fetchDerivativeList = (params: { type: 1 | 2; parentId?: string }) =>
  get<PartCategory[]>('/zentrik-goods-price/derivative/list', params)

// ---- looking a part up

export interface SparePart {
  id: string
  partCode?: string
  partName: string
  productAbbreviation?: string
  /** What a customer pays. */
  guidelinePrice?: number | string
  /** "1" when it is no longer sold. */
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

/** What may be used instead of a part, one record for each model. */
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
