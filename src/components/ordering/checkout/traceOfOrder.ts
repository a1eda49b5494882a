import {
  fetchSpareMerchantOrderPage,
  fetchSpareStoreOrderPage,
  type OrderParams,
  type OrderSummary,
  type Side,
} from '@/api/aftersaleOrder'
import { orderStage } from '../rules/orderCodes'
import { dataOf } from '@/signin/reply'
import type { RequestError } from '@/signin/request'
import { traceOfNew } from '@/utils/traceOfNew'
import { sameCode } from '@/utils/sameCode'

/** Amounts are sent as "12.50" and come back as 12.5. */
const isSame = (stored: unknown, sent: unknown) =>
  String(stored ?? '') === String(sent ?? '') || Number(stored) === Number(sent)

/**
 * `traceOfNew` for orders. `about` returns the fields of the order as they will be in the list. A submitted draft
 * already has a number: it has arrived when it is no longer a draft.
 */
export function traceOfNewOrder(
  fetchPage: typeof fetchSpareStoreOrderPage,
  about: () => { orderNo?: string },
) {
  const newest = async () => dataOf(await fetchPage({ current: 1, size: 20, items: [] }))?.records ?? []
  const numberOf = ({ orderNo }: OrderSummary) => orderNo

  let earlier: string[] | undefined
  const lookBefore = async () => (earlier ??= (await newest()).map(numberOf))
  // starts early, so that the submit does not have to wait; after a failure the submit tries again
  lookBefore().catch((error: RequestError) => error.claim())

  const finding = traceOfNew({
    about,
    rows: newest,
    idOf: numberOf,
    match(one, { orderNo, ...facts }) {
      const isSent = orderNo
        ? one.orderNo === orderNo && !sameCode(one.orderStatus, orderStage.draft)
        : Object.entries(facts).every(([field, sent]) => isSame(one[field as keyof OrderSummary], sent))
      return isSent && one
    },
  })
  async function before() {
    const sent = about()
    return { sent, known: sent.orderNo ? [] : await lookBefore() }
  }
  return { ...finding, before }
}

type Sent = Partial<Pick<OrderParams, 'orderNo' | 'orderType' | 'accessoryType' | 'orderAmount'>>

const pages = { provider: fetchSpareMerchantOrderPage, store: fetchSpareStoreOrderPage }

/** `traceOfNewOrder` for the checkout. */
export const traceOfOrder = (side: Side, order: () => Sent) =>
  traceOfNewOrder(pages[side], () => {
    const { orderNo, orderType, accessoryType, orderAmount } = order()
    return { orderNo, orderType, accessoryType, orderAmount }
  })
