import {
  fetchSpareMerchantOrderPage,
  fetchSpareStoreOrderPage,
  getOrderDetail,
  type OrderParams,
  type Side,
} from '@/api/aftersaleOrder'
import { orderOf } from '../rules/orderOf'
import { contentOf, hasContent } from '../rules/ordering'
import { dataOf } from '@/signin/reply'
import { hasSame } from '@/utils/sameFields'
import { traceOfNew } from '@/utils/traceOfNew'

/**
 * `traceOfNew` for orders. `facts` returns fields of the order as they will be in the list. Since a colleague may order at
 * the same time, the content has to be the same too.
 */
export function traceOfNewOrder(
  fetchPage: typeof fetchSpareStoreOrderPage,
  facts: () => object,
  content: () => ReturnType<typeof contentOf>,
) {
  return traceOfNew({
    about: () => ({ facts: facts(), content: content() }),
    rows: async () => dataOf(await fetchPage({ current: 1, size: 20, items: [] }))?.records,
    idOf: ({ orderNo }) => orderNo,
    match: (one, { facts }) => hasSame(one, facts) && one,
    isOwn: async ({ orderNo }, { content }) =>
      hasContent(orderOf(await getOrderDetail({ orderNo })), content),
  })
}

export const orderPages = { provider: fetchSpareMerchantOrderPage, store: fetchSpareStoreOrderPage }

/** `traceOfNewOrder` for the checkout. */
export const traceOfOrder = (side: Side, order: () => Partial<OrderParams>) =>
  traceOfNewOrder(
    orderPages[side],
    () => {
      const { orderType, accessoryType, orderAmount } = order()
      return { orderType, accessoryType, orderAmount }
    },
    () => contentOf(order(), order().orderItemSubmitDtoList ?? []),
  )
