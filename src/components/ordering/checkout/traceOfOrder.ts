import {
  fetchSpareMerchantOrderPage,
  fetchSpareStoreOrderPage,
  getOrderDetail,
  type OrderParams,
  type OrderSummary,
  type Side,
} from '@/api/aftersaleOrder'
import { orderOf } from '../rules/orderOf'
import { piecesIn, type PiecesOf } from '../rules/ordering'
import { dataOf } from '@/signin/reply'
import { readEarly, traceOfNew } from '@/utils/traceOfNew'

/** Amounts are sent as "12.50" and come back as 12.5. */
const isSame = (stored: unknown, sent: unknown) =>
  String(stored ?? '') === String(sent ?? '') || Number(stored) === Number(sent)

/**
 * `traceOfNew` for orders. `facts` returns fields of the order as they will be in the list. Since a colleague may order at
 * the same time, the goods have to be the same too.
 */
export function traceOfNewOrder(
  fetchPage: typeof fetchSpareStoreOrderPage,
  facts: () => object,
  lines: () => PiecesOf[],
) {
  const newest = async () => dataOf(await fetchPage({ current: 1, size: 20, items: [] }))?.records ?? []
  return traceOfNew({
    about: () => ({ facts: facts(), pieces: piecesIn(lines()) }),
    rows: newest,
    seen: readEarly(newest),
    idOf: ({ orderNo }) => orderNo,
    async match(one, { facts, pieces }) {
      const isLike = Object.entries(facts).every(([field, sent]) =>
        isSame(one[field as keyof OrderSummary], sent),
      )
      if (!isLike) return undefined
      const { orderItemList } = orderOf(await getOrderDetail({ orderNo: one.orderNo }))
      return piecesIn(orderItemList) === pieces && one
    },
  })
}

export const orderPages = { provider: fetchSpareMerchantOrderPage, store: fetchSpareStoreOrderPage }

/** `traceOfNewOrder` for the checkout. */
export const traceOfOrder = (
  side: Side,
  order: () => Pick<
    Partial<OrderParams>,
    'orderType' | 'accessoryType' | 'orderAmount' | 'orderItemSubmitDtoList'
  >,
) =>
  traceOfNewOrder(
    orderPages[side],
    () => {
      const { orderType, accessoryType, orderAmount } = order()
      return { orderType, accessoryType, orderAmount }
    },
    () => order().orderItemSubmitDtoList ?? [],
  )
