import type { PageQuery } from './query'
import { get, patient, post, type PageResult } from '@/signin/request'

const path = '/zentrik-sale/monthlyforecastinfo'

type Figure = number | string | null

export interface ForecastSummary {
  forecastNo: string
  createTime?: string | null
  /** A code of the dictionary `forecast_status`. */
  forecastStatus?: string | null
  /** The month of the forecast. */
  annual?: string | null
  forecastQuantity?: Figure
  forecastAmount?: Figure
}

export const fetchForecastPage = (query: PageQuery) =>
  post<PageResult<ForecastSummary>>(`${path}/page`, query)

export interface ForecastLine {
  id: string
  partCode: string
  partName?: string | null
  modelCode: string
  modelName?: string | null
  productCategoryCode?: string | null
  globalCarStatus?: string | null
  /** The price of one unit. */
  estimate?: Figure
  suggestQuantity?: Figure
  demandQuantity?: Figure
  /** The maker's answer. */
  allocationQuantity?: Figure
  orderQuantity?: Figure
  shipmentsQuantity?: Figure
  signQuantity?: Figure
  forecastDifferenceQuantity?: Figure
  allocationDifferenceQuantity?: Figure
}

export interface ForecastDetail extends ForecastSummary {
  merchantName?: string | null
  detailList?: ForecastLine[] | null
}

export const fetchForecastDetail = (forecastNo: string) =>
  get<ForecastDetail>(`${path}/detail`, { forecastNo })

/** A colour of a vehicle, or a size and brand of a battery. */
export interface ForecastProduct {
  id: string
  partCode: string
  picture?: string | null
  color?: string | null
  sellVoltageCapacity?: string | null
  batteryBrand?: string | null
  productCategoryCode?: string | null
  globalCarStatusLabel?: string | null
  historyActive?: Figure
  predictActive?: Figure
  predictNextMonthBeginInventory?: Figure
  predictNextMonthEndInventory?: Figure
  suggestQuantity?: Figure
}

/** A model. It has a row for each type of packing (`globalCarStatus`). */
export interface ModelForecastRow {
  modelCode: string
  modelName?: string | null
  modelPictureUrl?: string | null
  /** The price of any of its products. */
  channelGuidePrice?: Figure
  categoryCode?: string | null
  globalCarStatus?: string | null
  products?: ForecastProduct[] | null
}

/** An empty list does not filter. */
export interface ModelForecastQuery extends PageQuery {
  modelCodes?: string[]
  globalCarStatusList?: ModelForecastRow['globalCarStatus'][]
  partCodeList?: string[]
  productCategoryCodes?: string[]
  productSeriesCodes?: string[]
  productCollections?: string[]
}

export const fetchModelForecastPage = (query: ModelForecastQuery) =>
  post<PageResult<ModelForecastRow>>(`${path}/modelPredicateQueryPage`, query)

export interface Demand {
  modelCode: string
  partCode: string
  demandQuantity: number
}

/** Replaces all lines of the forecast, or creates next month's forecast if there is no `forecastNo`. */
export const submitForecast = (demands: Demand[], forecastNo?: string) =>
  post(`${path}/submit`, demands, { ...patient, params: { forecastNo } })
