import { computed, reactive, ref, watch } from 'vue'
import type { Purchase } from './purchases'
import { useOrderSending, type SentOrder } from './useOrderSending'
import type { ProductLine } from '@/api/aftersaleLine'
import { fetchActivityDiscountList, saveOrderDraft, submitOrder, type Side } from '@/api/aftersaleOrder'
import { isRefused } from '@/components/ordering/refusal'
import { readStorage, writeStorage } from '@/shell/storage'
import { tellOrderChanged } from '../rules/orderEvents'
import { activityItems, lineQty, orderTotal, savedTotal } from '../rules/ordering'
import { buildOrderParams, type CheckoutOrder, type CheckoutOrderData } from '../rules/orderParams'
import { useLatest } from '@/utils/useLatest'
import { usePending } from '@/utils/usePending'

/** "00" new, "01" saved as a draft, "02" submitted. */
type OrderState = '00' | '01' | '02'

interface KeptOrder extends CheckoutOrderData {
  orderState?: OrderState
  unanswered?: SentOrder
}

/** The order that a cart, or a list of earlier orders, handed over, until it is submitted. */
export function useCheckout({ handover, params, accessoryType, orderType }: Purchase, side: Side) {
  const { orderState = '00', unanswered: earlier, ...given } = readStorage<Partial<KeptOrder>>(handover) ?? {}
  const state = ref(orderState)
  const order: CheckoutOrder = reactive({
    accessoryType,
    orderType,
    orderNo: '',
    orderMemo: '',
    createTime: '',
    submitTime: '',
    header: {},
    activityInfo: [],
    rebateInfo: [],
    ...given,
    // lines of an earlier order say how many there are of them under another name than their rows look for
    detailList: (given.detailList ?? []).map(line => ({ ...line, pctQty: lineQty(line) })),
    // how much of a rebate it uses is said on the saved order
    rebateAmount: 0,
    deliveryInfo: {},
  })
  const { unanswered, find, send } = useOrderSending(side, earlier)

  // A phone may drop the page at any time. It must not come back with an order that can be submitted twice.
  watch([state, unanswered], keep, { flush: 'sync' })
  function keep() {
    const { deliveryInfo: _address, ...kept } = order
    writeStorage(handover, { ...kept, orderState: state.value, unanswered: unanswered.value })
  }

  // ---- what it costs

  const discounts = useLatest(
    async () => {
      const itemList = activityItems(order.detailList)
      if (!itemList.length) return []
      return (await fetchActivityDiscountList({ orderType: order.orderType, itemList })).data
    },
    found => (order.activityInfo = found ?? []),
  )
  let calculation = Promise.resolve()
  watch(
    () => order.detailList.length,
    () => (calculation = discounts.load()),
    { immediate: true },
  )
  // nothing is sent with a sum that is still to change
  usePending(async () => {
    await calculation
    if (discounts.state === 'failed') await discounts.retry()
    if (discounts.error) throw discounts.error
  })

  const total = computed(() => orderTotal(order.detailList, order.activityInfo))
  const saved = computed(() => savedTotal(order.detailList, total.value))

  // ---- saved and submitted

  type Stored = Pick<CheckoutOrder, 'orderNo' | 'createTime' | 'submitTime'>
  function store({ orderNo, createTime, submitTime }: Stored, now: OrderState) {
    Object.assign(order, { orderNo, createTime, submitTime })
    state.value = now
    tellOrderChanged()
  }

  /** Whether an order that had no answer has been submitted all the same. */
  async function wasSubmitted(): Promise<boolean> {
    const found = await find()
    if (!found) return false
    const isDraft = found.orderStatus === '01'
    if (!isDraft) unanswered.value = undefined
    store(found, isDraft ? '01' : '02')
    return !isDraft
  }

  async function save() {
    if (await wasSubmitted()) return
    store(await send(buildOrderParams(params, order), saveOrderDraft), '01')
  }

  async function submit() {
    if (await wasSubmitted()) return
    const verdict = await send(buildOrderParams(params, order), submitOrder).catch(lookAfterAll)
    if (await isRefused(verdict)) return
    store({ ...order, orderNo: verdict?.orderVO?.orderNo ?? order.orderNo }, '02')
  }

  /** Perhaps only the answer was lost. */
  async function lookAfterAll(error: unknown) {
    if (!unanswered.value) throw error
    await new Promise(resolve => setTimeout(resolve, 2000))
    if (await wasSubmitted()) return null
    throw error
  }

  const remove = (line: ProductLine) => (order.detailList = order.detailList.filter(one => one !== line))

  return reactive({ order, state, unanswered, discounts, total, saved, remove, save, submit })
}

export type Checkout = ReturnType<typeof useCheckout>
