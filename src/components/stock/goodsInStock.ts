/*
 * Wraps a paged stock call so that its rows become `Collected` entries, found by a keyword in the
 * goods' name. The rows get no `count` or `isByList` here; `addGoods` sets both once goods are
 * picked.
 */
import type { Collected } from './collected'
import type { agentGoodsSumPage } from '@/api/stockGoods'
import { dataOf } from '@/signin/reply'
import { queryItem } from '@/utils/query'

/** Converts a call for goods without a code into the data source of `UnitCollectSheet`. */
export const goodsInStock =
  (fetchPage: typeof agentGoodsSumPage) =>
  async (page: { current: number; size: number }, keyword: string) => {
    const found = dataOf(await fetchPage({ ...page, items: [queryItem('goodsName', 3, keyword)] }))
    const records = found?.records?.map((goods): Collected => ({
      pctCode: goods.goodsCode,
      pctName: goods.goodsName,
      pctModelCode: goods.pctModelCode,
      pctModelName: goods.pctModelName,
      categoryCode: goods.productCategoryCode,
      categoryName: goods.productCategoryName,
      quantity: goods.totalQty,
    }))
    // Keeps the reply's other fields; `records` is undefined without a reply.
    return { ...found, records }
  }
