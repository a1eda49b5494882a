import { get, post } from '@/signin/request'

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

/** How many vehicles of a model somebody has. `wareHouseType`: "1" a merchant's warehouse, "2" a store's. */
export const fetchStockQuantity = (params: {
  ownerCode: string
  wareHouseType: '1' | '2'
  applicableModel?: string | null
}) => get<{ stockQuantity?: number | null } | null>('/zentrik-stock/zentrik/stock/stockQuantity', params)
