import { get, post } from '@/signin/request'

interface VehicleStockStatistics {
  /** The stock of the merchant itself, of its company stores and of its franchise stores. */
  merchantQuantity?: number | string
  directStoreQuantity?: number | string
  leagueStoreQuantity?: number | string
}

export const fetchVehicleStockStatistics = () =>
  post<VehicleStockStatistics | null>('/zentrik-stock/zentrik/stock/vehicleStockStatistics', {})

/** The total is in the first of these fields that exists. */
interface RetailStatistic {
  totalRetailCount?: number | string
  totalRetail?: number | string
  total?: number | string
}

export const fetchRetailStatistic = (period: { timeStart: string; timeEnd: string }) =>
  post<RetailStatistic | null>('/zentrik-stock/zentrik/stockOutIn/indexRetailStatistic', period)

/** An owner's number of vehicles of a model. `wareHouseType`: "1" for a merchant, "2" for a store. */
export const fetchStockQuantity = (params: {
  ownerCode: string
  wareHouseType: '1' | '2'
  applicableModel?: string | null
}) => get<{ stockQuantity?: number | null } | null>('/zentrik-stock/zentrik/stock/stockQuantity', params)
