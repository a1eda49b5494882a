/*
 * Defines how goods are collected for a sale and for a refund: how one code is looked up, and
 * which list is searched for goods without one. Replies from either source pass through
 * `completed`, so the entries carry both sets of product names that the retail code uses. A sale
 * draws on the stock, a refund on the product list.
 */
import { completed, type RetailEntry } from './goods'
import { fetchProductPage } from '@/api/goodsPrice'
import { storeGoodsSumPage } from '@/api/stockGoods'
import { getRetailOutItemBySn, getRetailRefundItemBySn } from '@/api/stockRetail'
import type { Collecting } from '@/components/stock/collected'
import { goodsInStock } from '@/components/stock/goodsInStock'
import { t } from '@/locale'
import { useCurrentUser } from '@/signin/currentUser'
import { dataOf } from '@/signin/reply'
import { handover } from '@/utils/handover'
import { queryItem } from '@/utils/query'

/** The settings of `UnitCollectSheet` for sales and refunds. */

export const forSale: Collecting<RetailEntry> = {
  async find(sn) {
    // Read at each look-up, so the codes are those of the user at that moment.
    const { merchantDeptCode, storeDeptCode } = useCurrentUser()
    const seller = { merchantCode: merchantDeptCode.value, storeCode: storeDeptCode.value }
    const { data, msg } = await getRetailOutItemBySn({ sn, ...seller })
    // Without a match, `data` stays empty and the reply's own message is handed on.
    return { data: data && completed(data), msg }
  },
  upperCaseScans: true,
  // Missing parts are dropped before joining, so a model without a color gets no trailing dash.
  describe: ({ pctModelName, color }) => [pctModelName, color].filter(Boolean).join('-'),
  goods: {
    async load(page, keyword) {
      const found = await goodsInStock(storeGoodsSumPage)(page, keyword)
      return { ...found, records: found.records?.map(completed) }
    },
    fromStock: true,
  },
  emptyText: 'agentProviderOrder.pleaseAddSignProducts',
}

export const forRefund: Collecting<RetailEntry> = {
  async find(sn) {
    const { data } = await getRetailRefundItemBySn({ sn })
    // the message in the reply says that the look-up has succeeded
    return { data: data && completed(data), msg: t('retail.notRefundable') }
  },
  goods: {
    async load(page, keyword) {
      // `found` may be empty; then the spread below adds nothing and `records` is undefined.
      const found = dataOf(await fetchProductPage({ ...page, items: [queryItem('partName', 3, keyword)] }))
      const records = found?.records?.map(product =>
        completed({
          pctCode: product.partCode,
          pctName: product.partName,
          pctModelCode: product.productModelCode,
          categoryCode: product.productCategoryCode,
        }),
      )
      return { ...found, records }
    },
  },
  emptyText: 'agentProviderInventory.pleaseAddProducts',
}

export const goodsToSell = handover<RetailEntry[]>('agent-provider-retail-outbound')
export const goodsToRefund = handover<RetailEntry[]>('retail-refund')
