import { computed, h, reactive, ref, type FunctionalComponent } from 'vue'
import { orderFacts } from './demand'
import {
  fetchBatteryReturnDetail,
  fetchBatteryReturnPage,
  fetchPlanPickUpSupplier,
  fetchReturnableOldPartsOrders,
  saveBatteryReturn,
  submitBatteryReturns,
  type BatteryReturnOrder,
  type BundledOrder,
} from '@/api/aftersaleBatteryReturn'
import type { DeliveryAddress } from '@/api/beforesaleAddress'
import { pickMany } from '@/components/picker/pick'
import FactsAndPrice from '@/components/returns/FactsAndPrice.vue'
import { addressFields } from '@/components/returns/returnAddress'
import { useSaveAndSubmit } from '@/components/returns/useSaveAndSubmit'
import { t } from '@/locale'
import { toastError, toastSuccess } from '@/shell/message'
import { returnTo } from '@/shell/pages'
import { useCurrentUser } from '@/signin/currentUser'
import { dataOf } from '@/signin/reply'
import { oneOf } from '@/utils/query'
import { sameCode } from '@/utils/sameCode'
import { useDraft } from '@/utils/useDraft'
import { useLatest } from '@/utils/useLatest'
import { useSubmit } from '@/utils/useSubmit'

const OrderOnOffer: FunctionalComponent<{ row: BundledOrder }> = ({ row }) =>
  h(FactsAndPrice<BundledOrder>, { row, facts: orderFacts, price: row.orderAmount })
OrderOnOffer.props = ['row']

/** A new battery return. */
export function useNewDemand() {
  const { merchantDeptCode, merchantDeptName } = useCurrentUser()
  const orders = useDraft<BundledOrder[]>(() => [])

  const address = ref<DeliveryAddress>()
  const supplier = useLatest(fetchPlanPickUpSupplier)
  let findingSupplier: Promise<void> | undefined
  function deliverTo(chosen: DeliveryAddress) {
    address.value = chosen
    // a battery return can be submitted without a supplier
    findingSupplier = supplier.load(chosen.province)
  }

  const demand = computed<BatteryReturnOrder>(() => ({
    id: '',
    merchantCode: merchantDeptCode.value,
    merchantName: merchantDeptName.value,
    planPickUpSupplier: supplier.data?.planPickUpSupplier ?? '',
    ...(address.value && addressFields(address.value)),
    district: address.value?.county,
    districtName: address.value?.countyName,
  }))

  const kept = {}
  async function addOrders() {
    const chosen = await pickMany<BundledOrder>({
      title: t('batteryReturn.chooseOrders'),
      search: t('batteryReturn.inputOrderNo'),
      code: 'id',
      label: 'returnOrderCode',
      component: OrderOnOffer,
      size: 6,
      kept,
      load: (page, keyword) =>
        fetchReturnableOldPartsOrders({
          customerId: merchantDeptCode.value,
          ...page,
          returnOrderCode: keyword || undefined,
        }),
    })
    const fresh = chosen.filter(row => !orders.value.some(one => one.returnOrderCode === row.returnOrderCode))
    if (chosen.length && !fresh.length) toastError(t('batteryReturn.sameAdd'))
    orders.value.push(...fresh)
  }

  const saveAndSubmit = useSaveAndSubmit<BatteryReturnOrder>({
    name: 'battery return',
    id: ref(),
    save: async (content, id = '') => dataOf(await saveBatteryReturn({ ...content, id })),
    saved: orders.sent,
    submit: submitBatteryReturns,
    stored(id) {
      const saved = useLatest(() => fetchBatteryReturnDetail({ id }))
      return { over: saved, open: () => sameCode(saved.data?.approvalStatus, 1) }
    },
    drafts: async () =>
      dataOf(await fetchBatteryReturnPage({ current: 1, size: 20, items: [oneOf('approvalStatus', 1)] }))
        ?.records ?? [],
    nameOf: ({ linkMan }) => linkMan ?? '',
    contentOf: ({ receiveAddress, returnOrderIdList, returnOrderList }) =>
      [
        receiveAddress,
        ...(returnOrderIdList ?? (returnOrderList ?? []).map(({ id }) => id)).map(String).sort(),
      ].join(),
    full: async id => dataOf(await fetchBatteryReturnDetail({ id })),
    likeness: ({ linkMan }) => linkMan ?? '',
  })

  const submit = useSubmit(async () => {
    if (!address.value) return toastError(t('batteryReturn.selectAddress'))
    if (!orders.value.length) return toastError(t('batteryReturn.selectOldOrders'))
    await findingSupplier
    await saveAndSubmit(() => ({ ...demand.value, returnOrderIdList: orders.value.map(({ id }) => id) }))
    toastSuccess(t('batteryReturn.messages.saveSuccess'))
    await returnTo('/pages/service-provider-inventory/battery-return/index')
  })

  const shown = computed(() => ({ ...demand.value, returnOrderList: orders.value }))
  return reactive({ demand: shown, deliverTo, addOrders, submit })
}
