import type { PageQuery } from './query'
import { post, type PageResult } from '@/signin/request'

/** The stock of a product whose units have no serial number. */
export interface GoodsSum {
  goodsCode: string
  goodsName?: string
  totalQty?: number | string | null
  productCategoryCode?: string
  productCategoryName?: string
  pctModelCode?: string
  pctModelName?: string
}

/** The stock of the user's agent, for goods without a serial number. */
export const agentGoodsSumPage = (query: PageQuery) =>
  post<PageResult<GoodsSum>>('/zentrik-stock/zentrik/stock/agentGoodsSumPage', query)

/** The stock of the user's store, for goods without a serial number. */
export const storeGoodsSumPage = (query: PageQuery) =>
  post<PageResult<GoodsSum>>('/zentrik-stock/zentrik/stock/storeGoodsSumPage', query)
