import { get, post, type PageResult } from '@/signin/request'

export interface ProductCategory {
  categoryCode: string
  categoryName: string
}

export const fetchAgencyProductList = () => get<ProductCategory[]>('/zentrik-goods-price/agency/product/list')

export interface ProductSeries {
  seriesCode: string
  /** The short name, which is the one shown. */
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
  /** Code of a production base. */
  productOriginLocation?: string
  productCategoryCodes?: string[]
  productSeriesCodes?: string[]
  productCollections?: string[]
  productModelName?: string
}

export const fetchProductPageV2 = (query: ProductFilter & { current: number; size: number }) =>
  post<PageResult<ProductModel>>('/zentrik-goods-price/product/page-v2', query)
