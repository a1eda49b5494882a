import {
  fetchSpareMerchantOrderPage,
  fetchSpareStoreOrderPage,
  type OrderParams,
  type OrderSummary,
  type Side,
} from '@/api/aftersaleOrder'
import { dataOf } from '@/signin/reply'
import type { RequestError } from '@/signin/request'
import { sameCode } from '@/utils/sameCode'

/** Amounts are sent as "12.50" and come back as 12.5. */
const isSame = (stored: unknown, sent: unknown) =>
  String(stored ?? '') === String(sent ?? '') || Number(stored) === Number(sent)

/**
 * For `useWrite`: a new order has no number yet, so it is known by not having been in the list before, and by the
 * fields that `order` gives as its row will have them.
 */
export function findNewOrder(fetchPage: typeof fetchSpareStoreOrderPage, order: () => { orderNo?: string }) {
  const newest = async () => dataOf(await fetchPage({ current: 1, size: 20, items: [] }))?.records ?? []

  let earlier: string[] | undefined
  const lookBefore = async () => (earlier ??= (await newest()).map(({ orderNo }) => orderNo))
  // read early, so that the submit need not wait for it; after a failure the submit asks again
  lookBefore().catch((error: RequestError) => error.claim())

  async function before() {
    const sent = order()
    return { ...sent, known: sent.orderNo ? [] : await lookBefore() }
  }

  async function arrived({ orderNo, known, ...facts }: Awaited<ReturnType<typeof before>>) {
    const isSent = (one: OrderSummary) =>
      orderNo
        ? one.orderNo === orderNo && !sameCode(one.orderStatus, '01')
        : !known.includes(one.orderNo) &&
          Object.entries(facts).every(([field, sent]) => isSame(one[field as keyof OrderSummary], sent))
    return (await newest()).find(isSent)
  }

  return { before, arrived }
}

type Sent = Partial<Pick<OrderParams, 'orderNo' | 'orderType' | 'accessoryType' | 'orderAmount'>>

const pages = { provider: fetchSpareMerchantOrderPage, store: fetchSpareStoreOrderPage }

/** `findNewOrder` for the order of a checkout. */
export const findOrder = (side: Side, order: () => Sent) =>
  findNewOrder(pages[side], () => {
    const { orderNo, orderType, accessoryType, orderAmount } = order()
    return { orderNo, orderType, accessoryType, orderAmount }
  })
