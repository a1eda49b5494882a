import { post } from '@/signin/request'

export interface VehicleStockStatistics {
  /** At the merchant itself, in its company stores and in its franchise stores. */
  merchantQuantity?: number | string
  directStoreQuantity?: number | string
  leagueStoreQuantity?: number | string
}

export const fetchVehicleStockStatistics = () =>
  post<VehicleStockStatistics | null>('/zentrik-stock/zentrik/stock/vehicleStockStatistics', {})

/** The number comes under the first of these names that the service knows. */
export interface RetailStatistic {
  totalRetailCount?: number | string
  totalRetail?: number | string
  total?: number | string
}

export const fetchRetailStatistic = (period: { timeStart: string; timeEnd: string }) =>
  post<RetailStatistic | null>('/zentrik-stock/zentrik/stockOutIn/indexRetailStatistic', period)
