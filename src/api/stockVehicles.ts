import type { PageQuery } from './query'
import { post, type PageResult } from '@/signin/request'

/** The stock of a model in one colour, summed over the requested owners. */
export interface VehicleStockRow {
  goodsCode: string
  productSeriesName?: string
  pctModelName?: string
  color?: string
  totalQty?: number | null
}

export interface CategoryCount {
  productCategoryCode: string
  totalQty?: number | string | null
}

export const fetchVehicleStockPage = (query: PageQuery) =>
  post<PageResult<VehicleStockRow> & { categoryCountList?: CategoryCount[] | null }>(
    '/zentrik-stock/zentrik/stock/app/page',
    query,
  )

export interface StockedUnit {
  serialNumber: string
  /** The time of its arrival. */
  createTime?: string
}

/** `warehouseType`: 1 for agents, 2 for stores. An empty `ownerCode` means all of them. */
export const getVehicleStockDetail = (product: {
  goodsCode: string
  warehouseType: number
  ownerCode: string
}) =>
  post<{ goodsName?: string; goodsCode?: string; stockSerialList?: StockedUnit[] | null } | null>(
    '/zentrik-stock/zentrik/stock/app/detail',
    product,
  )
