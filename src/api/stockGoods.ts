import type { PageQuery } from './query'
import { post, type PageResult } from '@/signin/request'

/** How many there are of a product whose pieces have no code. */
export interface GoodsSum {
  goodsCode: string
  goodsName?: string
  totalQty?: number | string | null
  productCategoryCode?: string
  productCategoryName?: string
  pctModelCode?: string
  pctModelName?: string
}

/** The goods without a code in the stock of the user's agent. */
export const agentGoodsSumPage = (query: PageQuery) =>
  post<PageResult<GoodsSum>>('/zentrik-stock/zentrik/stock/agentGoodsSumPage', query)

/** The goods without a code in the stock of the user's store. */
export const storeGoodsSumPage = (query: PageQuery) =>
  post<PageResult<GoodsSum>>('/zentrik-stock/zentrik/stock/storeGoodsSumPage', query)
