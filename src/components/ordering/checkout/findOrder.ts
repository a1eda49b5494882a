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

type Sent = Partial<Pick<OrderParams, 'orderNo' | 'orderType' | 'accessoryType' | 'orderAmount'>>

const pages = { provider: fetchSpareMerchantOrderPage, store: fetchSpareStoreOrderPage }

/** For `useWrite`: a new order has no number yet, so it is known by what it is and by not having been there before. */
export function findOrder(side: Side, order: () => Sent) {
  const newest = async () => dataOf(await pages[side]({ current: 1, size: 20, items: [] }))?.records ?? []

  let earlier: string[] | undefined
  const lookBefore = async () => (earlier ??= (await newest()).map(({ orderNo }) => orderNo))
  // known by the time when the order is complete; else it is asked for again then
  lookBefore().catch((error: RequestError) => error.claim())

  async function before() {
    const { orderNo, orderType, accessoryType, orderAmount } = order()
    const known = orderNo ? [] : await lookBefore()
    return { orderNo, orderType, accessoryType, orderAmount, known }
  }

  async function arrived(sent: Awaited<ReturnType<typeof before>>) {
    const isSent = (one: OrderSummary) =>
      sent.orderNo
        ? one.orderNo === sent.orderNo && !sameCode(one.orderStatus, '01')
        : !sent.known.includes(one.orderNo) &&
          one.orderType === sent.orderType &&
          sameCode(one.accessoryType, sent.accessoryType) &&
          Number(one.orderAmount) === Number(sent.orderAmount)
    return (await newest()).find(isSent)
  }

  return { before, arrived }
}
