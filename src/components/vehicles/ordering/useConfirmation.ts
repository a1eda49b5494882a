import { computed, onBeforeUnmount, reactive, ref, shallowRef, watch } from 'vue'
import { vehiclePages } from '../pages'
import { goodsTotalOf, resetRebates, settlementOf, settleParams, summaryOf } from '../rules/settlement'
import { findVehicleOrder } from './findVehicleOrder'
import { settled } from './settled'
import type { DeliveryAddress } from '@/api/beforesaleAddress'
import { submitSettle } from '@/api/saleCart'
import { t } from '@/locale'
import { toast, toastSuccess } from '@/shell/message'
import { usePage } from '@/shell/page'
import { replacePage, returnTo } from '@/shell/pages'
import { formatMoney } from '@/utils/money'
import { reportEdits } from '@/utils/reportEdits'
import { useSubmit } from '@/utils/useSubmit'
import { useWrite } from '@/utils/useWrite'

/** The settlement from the cart, until it is submitted or expires. */
export function useConfirmation() {
  const sapCode = usePage()?.query.sapCode ?? ''
  const { value: record } = settled.take()

  const settlement = reactive(settlementOf(record ?? {}))
  const summary = computed(() => summaryOf(settlement))
  const rebates = () => summary.value.companies.map(({ rebate }) => rebate)
  let ownRebates: number[] = []
  // the goods of a model with hidden prices may have no total, but they change the largest possible rebate
  watch(
    () => [goodsTotalOf(settlement), ...summary.value.companies.map(({ maxRebate }) => maxRebate)].join(),
    () => {
      resetRebates(settlement)
      ownRebates = rebates()
    },
    { immediate: true },
  )

  // compares with a fixed time, because a phone stops timers in the background
  const secondsLeft = () => Math.max(0, Math.ceil(((record?.until ?? 0) - Date.now()) / 1000))
  const seconds = ref(secondsLeft())
  const timer = setInterval(() => (seconds.value = secondsLeft()), 250)
  onBeforeUnmount(() => clearInterval(timer))

  const address = shallowRef<DeliveryAddress>()
  const orderMemo = ref('')
  // once the time is out, the input cannot be submitted any more, so it is not worth a question
  reportEdits(
    () => seconds.value > 0 && [orderMemo.value, ...rebates()],
    () => seconds.value > 0 && ['', ...ownRebates],
  )
  const reminding = ref(false)

  const goOn = useSubmit(async () => {
    if (!secondsLeft()) await returnTo(vehiclePages.cart, { sapCode })
    else if (!summary.value.total) toast(t('agentProviderOrder.noProductSelected'))
    else if (!address.value) toast(t('agentProviderInventory.pleaseSelectShippingAddress'))
    else reminding.value = true
  })

  const write = useWrite()
  const submit = useSubmit(async () => {
    const order = settleParams(
      settlement,
      { sapCustomerCode: sapCode, orderMemo: orderMemo.value },
      address.value!,
    )
    await write(submitSettle, order, {
      key: `order vehicles ${sapCode}`,
      name: formatMoney(order.orderAmount),
      ...findVehicleOrder(order),
    })
    toastSuccess(t('agentProviderOrder.submitOrderSuccess'))
    await replacePage(vehiclePages.agentOrders)
  })

  return { settlement, summary, seconds, address, orderMemo, reminding, goOn, submit }
}
