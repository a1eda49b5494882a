import type { PageQuery } from './query'
import { get, post, type PageResult } from '@/signin/request'

export interface ProductCategory {
  categoryCode: string
  categoryName: string
}

export const fetchAgencyProductList = () => get<ProductCategory[]>('/zentrik-goods-price/agency/product/list')

export interface ProductSeries {
  seriesCode: string
  /** The short name, which the app shows. */
  productSeriesAbbr: string
  productCategoryCode: string
}

export const fetchAgencyProductSeriesList = () =>
  get<ProductSeries[]>('/zentrik-goods-price/agency/product/series-list')

export interface ProductPicture {
  /** "2" for the cover. */
  pictureType?: string
  pictureUrl: string
}

export interface ProductCollection {
  productCollection: string
  productCollectionName: string
  seriesCode: string
  categoryCode: string
  pictures?: ProductPicture[]
}

export const queryProductCollections = () =>
  post<ProductCollection[]>('/zentrik-goods-price/agency/product/product-collection-query', {})

export interface ProductModel {
  modelId: string
  productModelCode: string
  productModelName: string
  pictures?: ProductPicture[]
  tags?: { tagName: string }[]
}

export interface ProductFilter {
  /** The code of a production base. */
  productOriginLocation?: string
  productCategoryCodes?: string[]
  productSeriesCodes?: string[]
  productCollections?: string[]
  productModelName?: string
}

export const fetchProductPageV2 = (query: ProductFilter & { current: number; size: number }) =>
  post<PageResult<ProductModel>>('/zentrik-goods-price/product/page-v2', query)

/** Any product for sale, in stock or not. */
interface PricedProduct {
  partCode: string
  partName?: string
  productModelCode?: string
  productCategoryCode?: string
}

export const fetchProductPage = (query: PageQuery) =>
  post<PageResult<PricedProduct>>('/zentrik-goods-price/product/page', query)

// ---- price approvals

/** The fields that can be columns of a line, as they were entered. */
type Figures<Field extends string> = { [field in Field]?: number | string | null }

interface Approval {
  /** The number of the approval. Its lines are found by it. */
  flowNo: string
  applicantName?: string
  submissionTime?: string
  remark?: string
}

/** A price approval for spare parts or repairs. */
export interface PriceApproval extends Approval {
  id?: string
  /** "1" finance prices, "2" channel prices, "3" prices of repairs. */
  applyType?: number | string
  guidelinePriceTotal?: number | string
  activityPriceTotal?: number | string
  productLine?: number | string
  applyReason?: string
}

export const fetchPriceApprovalDetail = (params: { flowNo: string } | { id: string }) =>
  get<PriceApproval | null>('/zentrik-goods-price/priceapproval/detail', params)

/** A price of a spare part. */
export type PriceLine = Figures<
  | 'applyType'
  | 'flowNo'
  | 'merchantName'
  | 'merchantCode'
  | 'partName'
  | 'partCode'
  | 'salesPrice'
  | 'priceStartTime'
  | 'priceEndTime'
  | 'guidelinePrice'
  | 'guidelinePriceGross'
  | 'activityPrice'
  | 'activityPriceGross'
  | 'discountPrice'
  | 'derivativeRebate'
  | 'salesCompanyName'
  | 'sellName'
  | 'distributionChannelName'
  | 'shippingTerms'
  | 'isSyncE3'
>

export const fetchPriceDetailPage = (query: PageQuery) =>
  post<PageResult<PriceLine>>('/zentrik-goods-price/pricedetail/page', query)

/** The labour costs of a repair, in and out of warranty. */
export type MaintainPriceLine = Figures<
  | 'applyType'
  | 'flowNo'
  | 'classifyName'
  | 'maintenanceLevel'
  | 'serviceType'
  | 'paonePrice'
  | 'releaseBailPrice'
  | 'remark'
>

export const fetchMaintainPriceDetailPage = (query: PageQuery) =>
  post<PageResult<MaintainPriceLine>>('/zentrik-goods-price/maintainpricedetail/page', query)

/** The recommended prices of models and materials. */
export interface GuidePriceApproval extends Approval {
  retailPriceTotal?: number | string
  channelPriceTotal?: number | string
}

export const fetchGuidePriceApprovalDetail = (flowNo: string) =>
  get<GuidePriceApproval | null>('/zentrik-goods-price/guide-priceapproval/detail', { flowNo })

/** `applyType`: 1 for a model with charger and battery, 2 for a material. */
export type GuidePriceLine = Figures<
  | 'applyType'
  | 'flowNo'
  | 'merchantName'
  | 'modelCode'
  | 'modelName'
  | 'guideRetailPrice'
  | 'channelGuidePrice'
  | 'activityPriceGross'
  | 'elePowerSku'
  | 'elePowerChannelPrice'
  | 'batterySku'
  | 'batteryChannelPrice'
  | 'salesCompanyName'
  | 'salesCompanyCode'
  | 'sellName'
  | 'sellCode'
  | 'distributionChannelName'
  | 'currency'
  | 'priceStartTime'
  | 'priceEndTime'
  | 'isSyncE3'
>

export const fetchGuidePriceDetailPage = (query: PageQuery) =>
  post<PageResult<GuidePriceLine>>('/zentrik-goods-price/guide-pricedetail/page', query)

export interface ActivityPriceApproval extends Approval {
  /** 1 a price cut for the whole country, 2 a further cut for a city, 3 an online subsidy, 4 only sold online. */
  applyType?: number | string
  activityName?: string
  startTime?: string
  endTime?: string
}

export const fetchActivityPriceApprovalDetail = (flowNo: string) =>
  get<ActivityPriceApproval | null>('/zentrik-goods-price/activity-price-approval/detail', { flowNo })

export type ActivityPriceLine = Figures<
  | 'applyType'
  | 'flowNo'
  | 'productCollectionName'
  | 'productCollection'
  | 'merchantName'
  | 'merchantCode'
  | 'modelName'
  | 'modelCode'
  | 'nationwideRetailDownPrice'
  | 'pickUpSubsidy'
  | 'activateSubsidy'
  | 'cityAdditionalDownPrice'
  | 'cityAdditionalPickUpSubsidy'
  | 'cityAdditionalActivateSubsidy'
  | 'cityAdditionalRetailDownPrice'
  | 'mallSpecialZoneFlag'
  | 'mallPlatform'
  | 'priceStartTime'
  | 'priceEndTime'
  | 'couponAmount'
  | 'storeAffordCouponAmount'
  | 'zentAffordCouponAmount'
  | 'zentAffordImmediateSubsidy'
  | 'zentAffordNextMonthSubsidy'
  | 'zentAffordNextMonthChannelSubsidy'
  | 'zentAffordNextMonthMallSubsidy'
>

export const fetchActivityPriceDetailPage = (query: PageQuery) =>
  post<PageResult<ActivityPriceLine>>('/zentrik-goods-price/activity-price-detail/page', query)

export interface RaisePriceApproval extends Approval {
  /** 1 for channels, 2 wholesale, 3 retail, 4 a special wholesale price. */
  applyType?: number | string
}

export const fetchRaisePriceApprovalDetail = (flowNo: string) =>
  get<RaisePriceApproval | null>('/zentrik-goods-price/raise-price-approval/detail', { flowNo })

export type RaisePriceLine = Figures<
  | 'applyType'
  | 'flowNo'
  | 'merchantName'
  | 'modelName'
  | 'channelRaisePrice'
  | 'wholesaleRaisePrice'
  | 'retailRaiseLevelPrice'
  | 'retailRaiseLevelWholesalePrice'
  | 'nationwideWholesaleRaisePrice'
  | 'specialApproveWholeRaisePrice'
  | 'storePriceGross'
  | 'remark'
  | 'priceStartTime'
  | 'priceEndTime'
>

export const fetchRaisePriceDetailPage = (query: PageQuery) =>
  post<PageResult<RaisePriceLine>>('/zentrik-goods-price/raise-price-detail/page', query)
