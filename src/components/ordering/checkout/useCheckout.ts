import { computed, reactive, ref, watch } from 'vue'
import { traceOfOrder } from './traceOfOrder'
import type { Purchase } from './purchases'
import type { ProductLine } from '@/api/aftersaleLine'
import {
  fetchActivityDiscountList,
  getOrderDetail,
  saveOrderDraft,
  submitOrder,
  type OrderParams,
  type OrderRecord,
  type OrderSummary,
  type Side,
} from '@/api/aftersaleOrder'
import { unlessRefused } from '@/components/ordering/refusal'
import { t } from '@/locale'
import { onHide } from '@/shell/page'
import { readStorage, writeStorage } from '@/shell/storage'
import { dataOf } from '@/signin/reply'
import { activityItems, lineQty, orderTotal, savedTotal } from '../rules/ordering'
import { orderStage } from '../rules/orderCodes'
import { orderOf } from '../rules/orderOf'
import { buildOrderParams, type CheckoutOrder, type CheckoutOrderData } from '../rules/orderParams'
import { sameCode } from '@/utils/sameCode'
import { needAnswer } from '@/utils/sources'
import { useLatest } from '@/utils/useLatest'
import { usePending } from '@/utils/usePending'
import { isUnanswered, useWrite } from '@/utils/useWrite'

type OrderState = (typeof orderStage)['new' | 'draft' | 'submitted']

interface KeptOrder extends CheckoutOrderData {
  orderState?: OrderState
  orderedGoods?: string
  deliveryInfo?: CheckoutOrder['deliveryInfo']
}

const goodsOf = (lines?: ProductLine[] | null) =>
  (lines ?? [])
    .map(({ pctCode }) => pctCode)
    .sort()
    .join()

/** The order of the checkout page, from a cart or from an earlier order, until it is submitted. */
export function useCheckout({ storedAs, params, accessoryType, orderType }: Purchase, side: Side) {
  const kept = readStorage<Partial<KeptOrder>>(storedAs) ?? {}
  const {
    orderState = orderStage.new,
    // the original goods: removing a line here does not make it another order
    orderedGoods = goodsOf(kept.detailList),
    ...given
  } = kept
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
    // lines from an earlier order have their quantity in another field
    detailList: (given.detailList ?? []).map(line => ({ ...line, pctQty: lineQty(line) })),
    // a rebate can only be entered later, on the saved order
    rebateAmount: 0,
    deliveryInfo: given.deliveryInfo ?? {},
  })

  // Stores the order with its state. The phone may close the page at any time, and a restored page must not submit the
  // order twice or send it to another address.
  function keep() {
    writeStorage(storedAs, { ...order, orderState: state.value, orderedGoods })
  }
  onHide(keep)

  // ---- the costs

  const discounts = useLatest(
    async () => {
      // those of the former lines; if the backend refuses new ones, there are none
      order.activityInfo = []
      const itemList = activityItems(order.detailList)
      if (!itemList.length) return []
      return (await fetchActivityDiscountList({ orderType: order.orderType, itemList })).data ?? []
    },
    found => (order.activityInfo = found ?? []),
  )
  watch(
    () => order.detailList.length,
    () => void discounts.load(),
    { immediate: true },
  )
  // nothing is sent before the total is final, or the user has accepted the full price
  usePending(() => needAnswer(discounts, t('sparePartsOrder.messages.askFullPrice')))

  const total = computed(() => orderTotal(order.detailList, order.activityInfo))
  const saved = computed(() => savedTotal(order.detailList, total.value))

  // ---- saving and submitting

  type Stored = Pick<CheckoutOrder, 'orderNo' | 'createTime' | 'submitTime'>
  function store({ orderNo, createTime, submitTime }: Stored, now: OrderState) {
    Object.assign(order, { orderNo, createTime, submitTime })
    state.value = now
    keep()
  }

  const write = useWrite()
  const body = () => buildOrderParams(params, order)
  const finding = traceOfOrder(side, body)
  const unanswered = computed(() => isUnanswered(storedAs, orderedGoods))

  /** Loads a saved order again, since it may have been submitted elsewhere. */
  const stored = useLatest(
    async () => orderOf(await getOrderDetail({ orderNo: order.orderNo })),
    found => isOpen(found) || store(found, orderStage.submitted),
  )
  const isOpen = ({ dispatch }: OrderRecord) => dispatch.includes('submit')

  async function send(call: (body: OrderParams) => Promise<void>, isSave = false) {
    keep()
    await write(call, body, {
      key: storedAs,
      about: orderedGoods,
      ...(order.orderNo && { over: stored, open: () => isOpen(stored.data!) }),
      ...finding,
      looksAtOnce: true,
      adopt(found: OrderSummary, unchanged) {
        const isDraft = sameCode(found.orderStatus, orderStage.draft)
        store(found, isDraft ? orderStage.draft : orderStage.submitted)
        return isDraft && !(isSave && unchanged)
      },
      unanswered: t('app.orderUnanswered'),
      inline: true,
    })
  }

  const save = () => send(async body => store(dataOf(await saveOrderDraft(body)), orderStage.draft), true)
  const submit = () =>
    send(async body => {
      const verdict = await unlessRefused(submitOrder)(body)
      store({ ...order, orderNo: verdict?.orderVO?.orderNo ?? order.orderNo }, orderStage.submitted)
    })

  const remove = (line: ProductLine) => (order.detailList = order.detailList.filter(one => one !== line))

  return reactive({ order, state, unanswered, discounts, total, saved, remove, save, submit })
}

export type Checkout = ReturnType<typeof useCheckout>
