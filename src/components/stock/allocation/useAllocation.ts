import { ref } from 'vue'
import type { Action, Flow } from './flows'
import { allocationOf, isDraft, renewed, type Allocation } from './rules'
import { getOrderDetail, withdrawOrder } from '@/api/aftersaleOrder'
import { leftToShip } from '@/components/ordering/rules/ordering'
import { orderOf } from '@/components/ordering/rules/orderOf'
import { useShipping } from '@/components/ordering/useShipping'
import { t } from '@/locale'
import { toastSuccess } from '@/shell/message'
import { onReload, usePage } from '@/shell/page'
import { returnTo } from '@/shell/pages'
import { failsWith, RequestError } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { copyOf } from '@/utils/copyOf'
import { reportEdits } from '@/utils/reportEdits'
import { useLatest } from '@/utils/useLatest'
import { gotNoAnswer, useWrite } from '@/utils/useWrite'

/** The order from the page's address, or else `blank`, with the functions that all pages for such orders need. */
export function useAllocation(flow: Flow, blank?: Allocation) {
  const openedWith = String(usePage()?.query.orderNo ?? '')
  /** Undefined while it is loading, and if it cannot be loaded. */
  const order = ref(openedWith ? undefined : blank)
  /** The user's version, kept after a failed load. */
  let entered: Allocation | undefined

  async function stored() {
    const reply = await getOrderDetail({ orderNo: (order.value ?? entered)?.orderNo ?? openedWith })
    dataOf(reply)
    const found = orderOf(reply)
    // another type of order: saving it here would change its type
    if (found.orderType && found.orderType !== flow.orderType) throw new RequestError(reply.code, '')
    return allocationOf(flow, found)
  }

  /** The order as it was last loaded or sent. Any difference from it is a change by the user. */
  let given: Allocation | undefined
  const record = useLatest(
    () => stored().catch(failsWith(t('inventoryTransfer.getOrderDetailFail'))),
    loaded => {
      order.value = renewed(copyOf(loaded), order.value ?? entered, given)
      given = loaded
    },
  )
  if (!order.value) void record.load()
  const start = blank && copyOf(blank)
  const edits = reportEdits(
    () => order.value,
    () => given ?? start,
  )

  /** Wraps a call that stores the current order, and remembers what was sent. */
  const storing =
    <Body, Reply>(call: (body: Body) => Promise<Reply>) =>
    async (body: Body) => {
      const sent = copyOf(order.value!)
      const reply = await call(body)
      given = { ...sent, hasUnsentChanges: false }
      order.value!.hasUnsentChanges = false
      edits.begin()
      return reply
    }

  async function renew() {
    if (!order.value?.orderNo) return
    await record.load()
    if (!record.error || gotNoAnswer(record.error)) return
    // the other side has deleted or withdrawn the order
    entered = order.value ?? entered
    order.value = undefined
  }
  onReload(() => void renew())

  /** For `.catch`: reloads the order after a refusal, so that the buttons are right again. */
  const failed = (action: Action) => (error: unknown) => {
    if (!gotNoAnswer(error)) void renew()
    const failure = flow.failures?.[action]
    if (failure) failsWith(t(failure))(error)
    throw error
  }

  async function leave(success: string) {
    toastSuccess(t(success))
    await returnTo(`${flow.folder}/index`)
  }

  const [write, shipping] = [useWrite(), useShipping()]
  /** Options for `write`: `open` has to be true for the reloaded order. */
  const still = (open: (now: Allocation) => unknown) => ({
    key: `order ${order.value!.orderNo}`,
    over: record,
    open: () => open(record.data!),
  })

  async function ship(shipItems: Parameters<typeof shipping>[0]['shipItems']) {
    const { orderNo, lines } = order.value!
    const left = lines.map(line => [line.itemNo, leftToShip(line)])
    await shipping({ orderNo, shipItems }, Object.fromEntries(left))
    await leave('inventoryTransfer.shipSuccess')
  }

  async function withdraw() {
    const how = still(({ dispatch }) => dispatch.includes('withdraw'))
    await write(withdrawOrder, order.value!.orderNo, { ...how, arrived: () => isDraft(record.data!) })
    await leave('inventoryTransfer.withdrawSuccess')
  }

  /** Fills in what the app has found out itself, so it does not count as the user's input. */
  function fillIn(found: Partial<Allocation>) {
    Object.assign(order.value!, found)
    edits.ignore(found)
  }

  return { order, record, failed, leave, storing, still, ship, withdraw, fillIn }
}
