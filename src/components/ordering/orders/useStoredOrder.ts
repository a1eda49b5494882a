import { computed, reactive } from 'vue'
import { useRebate } from './useRebate'
import {
  deleteOrders,
  getOrderDetail,
  getOrderDetailByApplyCode,
  saveOrderDraft,
  submitOrder,
  type OrderRecord,
  type Side,
} from '@/api/aftersaleOrder'
import type { DeliveryAddress } from '@/api/beforesaleAddress'
import type { BusinessFormProps } from '@/components/approval/businessForm'
import { useRecordForm } from '@/components/approval/useRecordForm'
import { unlessRefused } from '@/components/ordering/refusal'
import { useSigningOff } from '@/components/ordering/useSigningOff'
import { t } from '@/locale'
import { toastError, toastSuccess } from '@/shell/message'
import { onReload } from '@/shell/page'
import { openPage, returnTo } from '@/shell/pages'
import { closeWithNotice } from '@/utils/closeWithNotice'
import { orderPages } from '../checkout/traceOfOrder'
import { currentBuyer } from '../rules/buyers'
import { accessoryKind } from '../rules/orderCodes'
import { batteryProblem, contentOf, hasContent } from '../rules/ordering'
import { orderingPage, type OrderingPage } from '../rules/orderingSide'
import { orderOf } from '../rules/orderOf'
import { seenIn, storedDelivery, storedOrderParams, storedTotal } from '../rules/orderParams'
import { materialProblem } from '../rules/unitMaterial'
import { goneFrom } from '@/utils/listedIn'
import { contains } from '@/utils/query'
import { sameCode } from '@/utils/sameCode'
import { useDraft } from '@/utils/useDraft'
import { useSubmit } from '@/utils/useSubmit'
import { useWrite } from '@/utils/useWrite'

/** A saved order: its editable fields and its actions. */
export function useStoredOrder(side: Side, props: BusinessFormProps) {
  async function fetchOrder(number: string) {
    const reply = props.urlQuery
      ? await getOrderDetailByApplyCode({ applyCode: number })
      : await getOrderDetail({ orderNo: number })
    return { ...reply, data: withQuantities(orderOf(reply)) }
  }
  const { inApproval, query, record, form } = useRecordForm(
    props,
    fetchOrder,
    undefined,
    props.comeFrom === 'instance' ? ['bizKey', 'taskId'] : undefined,
  )
  if (!inApproval) {
    if (query.orderNo) void record.load(String(query.orderNo))
    else void closeWithNotice(t('sparePartsOrder.messages.missingOrderNo'))
  }

  onReload(record.retry)
  const goOn = (page: OrderingPage) => openPage(orderingPage(page, side), { orderNo: order.value.orderNo })

  const isDraft = () => record.data?.dispatch.includes('draft')
  const order = useDraft(
    () => record.data,
    (stored): OrderRecord & { newAddress?: DeliveryAddress } => stored ?? ({} as OrderRecord),
    isDraft,
  )
  const rebate = useRebate(() => order.value)
  const rebateInfo = () => (isDraft() ? rebate.info : undefined)
  function params() {
    const { newAddress: address, ...now } = order.value
    return storedOrderParams(side, now, { address, rebateInfo: rebateInfo() })
  }

  const delivery = computed(() => order.value.newAddress ?? (record.data ? storedDelivery(order.value) : {}))
  const total = computed(() => storedTotal(order.value.orderItemList ?? [], rebateInfo()))

  const write = useWrite()
  const signOff = useSigningOff(record)
  const still = (action: OrderAction) => ({
    key: `order ${order.value.orderNo}`,
    over: record,
    open: () => record.data?.dispatch.includes(action),
  })

  const actions = {
    async draft() {
      await write(saveOrderDraft, params, { ...still('draft'), repeatable: true })
      order.sent()
      toastSuccess(t('sparePartsOrder.messages.saveDraftSuccess'))
    },
    async delete() {
      const { orderNo } = order.value
      await write(() => deleteOrders(side, orderNo), orderNo, {
        ...still('delete'),
        ...goneFrom(orderPages[currentBuyer(side).kind], contains('orderNo', orderNo)),
      })
      await leave('sparePartsOrder.messages.deleteSuccess')
    },
    async submit() {
      if (!delivery.value.warehouseCode) return toastError(t('derivativesOrdering.noWarehouseCode'))
      const { accessoryType, orderItemList } = order.value
      const problem =
        batteryProblem(orderItemList) ??
        (sameCode(accessoryType, accessoryKind.spareParts) ? materialProblem(orderItemList) : undefined)
      if (problem) return toastError(problem)
      const content = () => contentOf(params(), params().orderItemSubmitDtoList)
      await write(unlessRefused(submitOrder), params, {
        ...still('submit'),
        sees: () => seenIn(params()),
        before: content,
        arrived: sent => !isDraft() && hasContent(record.data, sent),
      })
      await leave('spareParts.orderSubmitted')
    },
    pay: () => goOn('derivatives-ordering/payment'),
    refund: () => goOn('derivatives-ordering/return-order'),
    async sign() {
      await signOff()
      if (side === 'store') return leave('spareParts.signOffCompleted')
      toastSuccess(t('spareParts.signOffCompleted'))
      // until the order has been read again
      const { pendSignItemList, signedItemList } = order.value
      order.fillIn({ pendSignItemList: [], signedItemList: [...signedItemList, ...pendSignItemList] })
    },
  }

  async function leave(text: string) {
    toastSuccess(t(text))
    await returnTo(orderingPage('my-orders/list', side))
  }

  return reactive({
    inApproval,
    record,
    /** The order with the user's changes. */
    draft: order,
    form,
    rebate,
    delivery,
    total,
    /** One action at a time, so that nothing is saved during a submit. */
    act: useSubmit((action: OrderAction) => Promise.resolve<unknown>(actions[action]())),
  })
}

export type OrderAction = 'draft' | 'delete' | 'submit' | 'pay' | 'refund' | 'sign'

/** Copies each line's quantity into `pctQty`, which the rows show. */
const withQuantities = (order: OrderRecord): OrderRecord => ({
  ...order,
  orderItemList: order.orderItemList.map(line => ({
    ...line,
    pctQty: line.pctQty ?? line.orderQty ?? 0,
    snInfoList: line.vehicleInfoList ?? [],
  })),
})
