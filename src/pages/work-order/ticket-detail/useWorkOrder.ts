import { computed, reactive, ref, watch } from 'vue'
import { lacksFee, saveBody, towingFee, type Edits } from './bodies'
import { isClosed, offers, usable, type Action, type Controls, type Standing } from './rules'
import { useInvoicePoll } from './useInvoicePoll'
import { fetchRoadRescueDetail, fetchThirdPartyInvoiceList } from '@/api/aftersaleRescue'
import type { WorkOrderKeys } from '@/api/aftersaleWorkOrder'
import {
  fetchConsumerBillDetail,
  fetchNonRepairDetail,
  fetchWorkOrderDetail,
  fetchWorkOrderHead,
  saveWorkOrderProcess,
} from '@/api/aftersaleWorkOrderDetail'
import { fetchEquityUsageList } from '@/api/aftersaleWorkOrderItems'
import { holdsPost } from '@/components/workOrder/posts'
import { serviceMode } from '@/components/workOrder/status'
import { knownIds } from '@/components/workOrder/ticketLink'
import { useFailures } from '@/components/workOrder/useFailures'
import { t } from '@/locale'
import { Cancelled, toast, toastSuccess } from '@/shell/message'
import { onPullDownRefresh, onReload } from '@/shell/page'
import { quietly } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { RequestError } from '@/signin/request'
import { settled, optional, type Source } from '@/utils/sources'
import { useDraft } from '@/utils/useDraft'
import { useLatest } from '@/utils/useLatest'
import { useWrite, writeEnded, type Once, type Stored } from '@/utils/useWrite'

const code = (value: unknown) => String(value ?? '')

/** The state of a work order, shared by all tabs, the bar and the sheets of its page. */
export function useWorkOrder(keys: WorkOrderKeys) {
  const { orderCode: orderNo, richOrderCode } = keys

  let headCall: ReturnType<typeof fetchWorkOrderHead>
  const head = useLatest(() => (headCall = fetchWorkOrderHead({ orderCode: richOrderCode })))
  const detail = useLatest(() => fetchWorkOrderDetail({ orderCode: richOrderCode }))
  /** The towing or home visit, its fee and the cancellation. */
  const rescue = useLatest(async () => {
    const orderId = head.data?.id ?? knownIds.get(richOrderCode) ?? (await headCall).data?.id
    return fetchRoadRescueDetail({ orderId, orderNo, richOrderCode })
  })
  // an order without invoices or a bill may return null, which must not prevent saving
  const invoices = useLatest(async () => dataOf(await fetchThirdPartyInvoiceList({ orderNo })) ?? [])
  const tripLines = useLatest(() => fetchNonRepairDetail({ richOrderCode }))
  /** The customer's rights used by the order. */
  const usages = useLatest(() => fetchEquityUsageList({ orderNo }))
  const bill = useLatest(async () => dataOf(await fetchConsumerBillDetail({ orderNo })) ?? {})

  /** The data that the bar or several tabs need. It is loaded in parallel and reloaded together. */
  const parts = [head, detail, rescue, invoices, tripLines, usages, bill]
  const failures = useFailures(parts)

  /** Whether the user is an internal engineer of the maker. Null while unknown. If this fails, no error is shown. */
  const isInner = ref<boolean | null>(null)
  holdsPost('is_ame').then(holds => (isInner.value = holds), quietly)

  /** The number of reloads. Tabs watch it to reload their own data. */
  const round = ref(0)
  parts.forEach(part => void part.load())

  /** Reloads everything, but waits only for `needed`: on a weak connection, one of so many calls often gets no answer. */
  async function reload(needed: Source[] = parts) {
    round.value++
    parts.forEach(part => void part.retry())
    await Promise.all(needed.map(settled))
  }
  onReload(reload)
  onPullDownRefresh(reload)

  const base = computed(() => detail.data?.workOrderBaseVO ?? {})
  /** The order, the customer and the vehicle in one record. */
  const info = computed(() => ({
    ...base.value,
    ...detail.data?.orderUserVO,
    ...detail.data?.orderProductVO,
  }))
  const trip = computed(() => rescue.data?.roadRescue ?? {})
  const proof = computed(() => rescue.data?.thirdPartProof ?? {})
  const fee = computed(() => towingFee(proof.value, invoices.data))

  function hasArrived() {
    if (rescue.data !== undefined) return !!trip.value.rescuePickupLocation
    return rescue.error?.reply ? null : undefined
  }
  const standing = computed<Standing>(() => ({
    status: code(head.data?.orderStatus),
    mode: code(head.data?.serviceMode),
    type: code(head.data?.serviceType),
    method: code(base.value.pullRepairMethod),
    feeType: code(proof.value.repairFeeType),
    feeConfirmed: !!head.data?.confirmThirdPartProof,
    cancelWaits: code(head.data?.cancelStatus) === '2',
    hasArrived: hasArrived(),
    hasTripLines: tripLines.data === undefined ? undefined : !!tripLines.data?.length,
  }))
  const can = computed(() => usable(standing.value))

  const plate = useDraft(
    () => trip.value.dispatchVehicleNumber ?? '',
    number => number,
    () => can.value.plate,
  )

  const write = useWrite()
  const key = `work order ${richOrderCode}`

  let renewed: Promise<unknown> | undefined
  /**
   * Reloads the order after a write, even after a refusal, since a colleague may have changed it. `changed`: the data in
   * which the user sees the result.
   */
  const after = <Result>(writing: Promise<Result>, changed: Source[] = [head]) =>
    writing.finally(() => void (renewed = reload(changed)))

  /** Reloads the data that the write depends on first, since a colleague may have the order open too. */
  const actOnLatest = <Body, Reply, Before>(
    call: (body: Body) => Promise<Reply>,
    body: NoInfer<Body> | (() => NoInfer<Body>),
    how: Pick<Stored, 'over' | 'open' | 'sees'> & { key?: string } & (
        { repeatable: true } | (Pick<Once<Before>, 'before'> & Required<Pick<Once<Before>, 'arrived'>>)
      ),
  ) => after(write(call, body, { key, ...how }), [head, how.over].flat())

  /** For a deletion or a single setting. A closed order cannot be changed. */
  const act = <Body, Reply>(call: (body: Body) => Promise<Reply>, body: NoInfer<Body>) =>
    after(write(call, body, { key, over: head, open: () => !isClosed(standing.value), repeatable: true }))

  /**
   * Sends a step of the order, if its current state still allows it. `leadsTo` is the order's status after it. The order
   * does not tell who has taken a step, so `arrived` is better if the step leaves something of its own.
   */
  const take = async <Body, Reply, Before = undefined>(
    step: Action,
    call: (body: Body) => Promise<Reply>,
    body: () => NoInfer<Body>,
    {
      over = head,
      open = () => true,
      leadsTo,
      arrived = () => standing.value.status === leadsTo,
      sees,
      ...how
    }: Partial<Pick<Once<Before>, 'over' | 'open' | 'sees' | 'before' | 'arrived'>> & { leadsTo?: string },
  ) => {
    // the order's status tells whether another step has arrived, but a save has to come first
    await writeEnded(key)
    // what the user's last action has changed is no news to them
    await renewed
    return actOnLatest(call, body, {
      ...how,
      key: `${key} ${step}`,
      over,
      open: () => offers(standing.value, step) && open(),
      sees: () => [standing.value.status, sees?.()],
      arrived,
    })
  }

  /**
   * Saves the current order with these changes. `control` is the control that the user changed; it may be locked by
   * now.
   */
  async function save(changes: Edits = {}, control?: keyof Controls) {
    let number = plate.value
    function body() {
      number = plate.value
      const edits: Edits = {
        serviceMode: base.value.serviceMode,
        pullRepairMethod: base.value.pullRepairMethod,
        dispatchVehicleNumber: number.trim(),
        repairFeeType: proof.value.repairFeeType,
        repairFee: proof.value.repairFee,
        storeDiscountFee: bill.data?.storeDiscountFee,
        ...changes,
      }
      edits.repairFee = towingFee(edits, invoices.data)
      if (!lacksFee(edits)) return saveBody(keys, edits, bill.data)
      toast(t('ticketDetail.thirdPartyTowageFeeRequired'))
      throw new Cancelled()
    }
    const { mode } = standing.value
    await actOnLatest(saveWorkOrderProcess, body, {
      repeatable: true,
      over: [
        detail,
        optional(bill),
        // the plate and the fee would be overwritten with nothing, but an order in the store has none
        mode === serviceMode.inStore ? optional(rescue) : rescue,
        ...(mode === serviceMode.towing ? [optional(invoices)] : []),
        ...(control ? [head] : []),
      ],
      open: () => !isClosed({ status: code(base.value.orderStatus) }) && (!control || can.value[control]),
    })
    plate.sent(number)
  }

  /** Saves after another write. If it fails, an error is shown, but the first write still counts. */
  async function saveAside(done = '') {
    try {
      await save()
      toastSuccess(done && t(done))
    } catch (error) {
      if (!(error instanceof Cancelled || error instanceof RequestError)) throw error
    }
  }

  return reactive({
    ...keys,
    head,
    detail,
    rescue,
    invoices,
    tripLines,
    usages,
    bill,
    base,
    info,
    trip,
    proof,
    fee,
    plate,
    standing,
    can,
    isInner,
    error: computed(() => failures.error),
    /** Resolves when the order has been reloaded after the last write. */
    renewed: () => renewed,
    round,
    reload,
    retry: failures.retry,
    after,
    act,
    actOnLatest,
    take,
    save,
    saveAside,
    pollInvoices: useInvoicePoll(orderNo, invoices, round),
  })
}

export type WorkOrder = ReturnType<typeof useWorkOrder>

/** Data for a single tab. It is loaded with the tab and reloaded with the order. */
export function useTabData<Reply>(order: WorkOrder, fetch: () => Promise<Reply>) {
  const data = useLatest(fetch)
  void data.load()
  watch(() => order.round, data.retry)
  return data
}
