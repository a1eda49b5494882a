import { ref } from 'vue'
import {
  fetchSpareMerchantOrderPage,
  fetchSpareStoreOrderPage,
  type OrderParams,
  type OrderSummary,
  type Side,
} from '@/api/aftersaleOrder'
import { toastError } from '@/shell/message'
import { RequestError, type ApiResult } from '@/signin/request'
import { sameCode } from '@/utils/sameCode'

/** An order that was sent and has had no answer, as it can be recognised among the buyer's. */
export interface SentOrder extends Pick<
  OrderParams,
  'orderNo' | 'orderType' | 'accessoryType' | 'orderAmount'
> {
  /** The orders that were there before. */
  before: string[]
}

const pages = { provider: fetchSpareMerchantOrderPage, store: fetchSpareStoreOrderPage }

/**
 * Sends an order over a connection that may break. Without an answer nobody knows whether it arrived: it then has to be
 * looked for before it is sent once more.
 */
export function useOrderSending(side: Side, earlier?: SentOrder) {
  const unanswered = ref(earlier)

  const newest = async () => (await pages[side]({ current: 1, size: 20, items: [] })).data.records
  let known: string[] | undefined
  const lookBefore = async () => (known ??= (await newest()).map(({ orderNo }) => orderNo))
  // known by the time when the order is complete; else it is asked for again then
  lookBefore().catch((error: RequestError) => error.claim())

  /** In a word: what the user needs to know stands on the screen of the order. */
  function tell(error: RequestError): never {
    toastError(error.claim().message)
    throw error
  }

  /** The order that had no answer, if it arrived. */
  async function find(): Promise<OrderSummary | undefined> {
    const sent = unanswered.value
    if (!sent) return undefined
    const isSent = (order: OrderSummary) =>
      sent.orderNo
        ? order.orderNo === sent.orderNo
        : !sent.before.includes(order.orderNo) &&
          order.orderType === sent.orderType &&
          sameCode(order.accessoryType, sent.accessoryType) &&
          Number(order.orderAmount) === Number(sent.orderAmount)
    return (await newest().catch(tell)).find(isSent)
  }

  async function send<Reply>(order: OrderParams, call: (order: OrderParams) => Promise<ApiResult<Reply>>) {
    const { orderNo, orderType, accessoryType, orderAmount } = order
    const before = await lookBefore().catch(tell)
    unanswered.value = { orderNo, orderType, accessoryType, orderAmount, before }
    try {
      const { data } = await call(order)
      unanswered.value = undefined
      return data
    } catch (error) {
      // a refusal is an answer, too; anything else the screen tells
      if (error instanceof RequestError && !error.reply) error.claim()
      else unanswered.value = undefined
      throw error
    }
  }

  return { unanswered, find, send }
}
