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
import type { DeliveryAddress } from '@/api/beforesaleAddress'
import { unlessRefused } from '@/components/ordering/refusal'
import { t } from '@/locale'
import { onHide } from '@/shell/page'
import { readStorage, writeStorage } from '@/shell/storage'
import { dataOf } from '@/signin/reply'
import {
  activityItems,
  contentOf,
  hasContent,
  lineQty,
  orderTotal,
  savedTotal,
  storedDiscounts,
} from '../rules/ordering'
import { orderStage } from '../rules/orderCodes'
import { orderOf } from '../rules/orderOf'
import {
  buildOrderParams,
  orderedAgain,
  storedDelivery,
  type CheckoutOrder,
  type CheckoutOrderData,
} from '../rules/orderParams'
import { goodsText } from '@/utils/goodsText'
import { reportEdits } from '@/utils/reportEdits'
import { sameCode } from '@/utils/sameCode'
import { needAnswer } from '@/utils/sources'
import { useLatest } from '@/utils/useLatest'
import { usePending } from '@/utils/usePending'
import { useWrite } from '@/utils/useWrite'

type OrderState = (typeof orderStage)['new' | 'draft' | 'submitted']

interface KeptOrder extends CheckoutOrderData {
  orderState?: OrderState
  deliveryInfo?: CheckoutOrder['deliveryInfo']
}

/** The order of the checkout page, from a cart or from an earlier order, until it is submitted. */
export function useCheckout({ storedAs, params, accessoryType, orderType }: Purchase, side: Side) {
  const kept = readStorage<Partial<KeptOrder>>(storedAs) ?? {}
  const { orderState = orderStage.new, ...given } = kept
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
    // a rebate can only be entered later, on the saved order
    rebateAmount: 0,
    ...given,
    // lines from an earlier order have their quantity in another field
    detailList: (given.detailList ?? []).map(line => ({ ...line, pctQty: lineQty(line) })),
    deliveryInfo: given.deliveryInfo ?? {},
  })

  // a removed line is still in the cart, or in the earlier order
  const allLines = order.detailList
  const edits = reportEdits(
    () =>
      state.value === orderStage.submitted
        ? undefined
        : {
            memo: order.orderMemo,
            address: order.deliveryInfo,
            lines: allLines.map(({ id, itemMemo, batteryWithCar, snInfoList }) => [
              itemMemo,
              batteryWithCar,
              // a line of the cart stores its units there at once
              (order.orderNo || !id) && snInfoList,
            ]),
          },
    () => undefined,
  )

  // Stores the order with its state. The phone may close the page at any time, and a restored page must not submit the
  // order twice or send it to another address.
  function keep() {
    writeStorage(storedAs, { ...order, orderState: state.value })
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

  const total = computed(() => orderTotal(order.detailList, order.activityInfo, order.rebateInfo))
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

  /** Loads a saved order again, since it may have been submitted elsewhere. */
  const stored = useLatest(
    async () => orderOf(await getOrderDetail({ orderNo: order.orderNo })),
    found => isOpen(found) || showStored(found),
  )
  const isOpen = ({ dispatch }: OrderRecord) => dispatch.includes('submit')

  /** Shows the order as it is stored: the user may have changed something since it was submitted. */
  function showStored(found: OrderRecord) {
    Object.assign(order, orderedAgain(found), {
      detailList: found.orderItemList.map(line => ({ ...line, pctQty: lineQty(line) })),
      activityInfo: storedDiscounts(found.orderItemList, 'activityDiscountFee'),
      rebateInfo: storedDiscounts(found.orderItemList, 'rebateDiscountFee'),
      rebateAmount: found.rebateAmount,
      orderMemo: found.orderMemo ?? '',
      deliveryInfo: { ...storedDelivery(found), contactName: found.linkMan },
    })
    store(found, orderStage.submitted)
  }
  async function adopt(found: OrderSummary) {
    const isDraft = sameCode(found.orderStatus, orderStage.draft)
    if (isDraft) store(found, orderStage.draft)
    else showStored(orderOf(await getOrderDetail({ orderNo: found.orderNo })))
    return isDraft
  }
  const name = () => goodsText(order.detailList.map(line => [line.pctName ?? line.pctCode, lineQty(line)]))
  async function send(call: (body: OrderParams) => Promise<void>, isSave = false) {
    keep()
    const sent = contentOf(body(), body().orderItemSubmitDtoList)
    const over = { key: storedAs, over: stored, open: () => isOpen(stored.data!) }
    await write(call, body, () => {
      if (!order.orderNo) return { key: storedAs, name: name(), ...finding, adopt }
      return isSave
        ? { ...over, repeatable: true as const }
        : { ...over, arrived: () => !isOpen(stored.data!) && hasContent(stored.data, sent) }
    })
    edits.begin()
  }

  const save = () => send(async body => store(dataOf(await saveOrderDraft(body)), orderStage.draft), true)
  const submit = () =>
    send(async body => {
      const verdict = await unlessRefused(submitOrder)(body)
      store({ ...order, orderNo: verdict?.orderVO?.orderNo ?? order.orderNo }, orderStage.submitted)
    })

  const remove = (line: ProductLine) => (order.detailList = order.detailList.filter(one => one !== line))

  /** For the default address, which may come after the user has begun to type. */
  const ignoreAddress = (address: DeliveryAddress) => edits.ignore({ address })

  return reactive({ order, state, discounts, total, saved, remove, save, submit, ignoreAddress })
}

export type Checkout = ReturnType<typeof useCheckout>
