import { ref } from 'vue'
import type { Action, Flow } from './flows'
import { allocationOf, renewed, type Allocation } from './rules'
import { getOrderDetail, withdrawOrder } from '@/api/aftersaleOrder'
import { orderOf } from '@/components/ordering/rules/orderOf'
import { useShipping } from '@/components/ordering/useShipping'
import { t } from '@/locale'
import { toastSuccess } from '@/shell/message'
import { onReload, usePage, useReturnTo } from '@/shell/page'
import { failsWith, RequestError } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { copyOf } from '@/utils/copyOf'
import { useLatest } from '@/utils/useLatest'
import { gotNoAnswer, useWrite } from '@/utils/useWrite'

/** The order that a page's address names, else the `blank` one, and what every page of such an order does with it. */
export function useAllocation(flow: Flow, blank?: Allocation) {
  const openedWith = String(usePage()?.query.orderNo ?? '')
  /** None while it is loading, and when it cannot be had. */
  const order = ref(openedWith ? undefined : blank)
  /** What was entered outlasts a failed load. */
  let entered: Allocation | undefined

  async function stored() {
    const reply = await getOrderDetail({ orderNo: (order.value ?? entered)?.orderNo ?? openedWith })
    dataOf(reply)
    const found = orderOf(reply)
    // saving it here would turn it into an order of this kind
    if (found.orderType && found.orderType !== flow.orderType) throw new RequestError(reply.code, '')
    return allocationOf(flow, found)
  }

  /** The order as it was last read or sent: what is different now, the user has changed since. */
  let given: Allocation | undefined
  const record = useLatest(
    () => stored().catch(failsWith(t('inventoryTransfer.getOrderDetailFail'))),
    loaded => {
      order.value = renewed(copyOf(loaded), order.value ?? entered, given)
      given = loaded
    },
  )
  if (!order.value) void record.load()

  /** A call that stores the order as it is shown. */
  const storing =
    <Body, Reply>(call: (body: Body) => Promise<Reply>) =>
    async (body: Body) => {
      const sent = copyOf(order.value!)
      const reply = await call(body)
      given = sent
      return reply
    }

  async function renew() {
    if (!order.value?.orderNo) return
    await record.load()
    if (!record.error) return
    if (gotNoAnswer(record.error)) return record.error.tellHere()
    // deleted or withdrawn by the other side: nothing more can be done with it
    entered = order.value ?? entered
    order.value = undefined
  }
  onReload(() => void renew())

  /** After a refusal the buttons follow the order as it now is. */
  const failed = (action: Action) => (error: unknown) => {
    if (!gotNoAnswer(error)) void renew()
    const failure = flow.failures?.[action]
    if (failure) failsWith(t(failure))(error)
    throw error
  }

  const returnTo = useReturnTo()
  async function leave(success: string) {
    toastSuccess(t(success))
    await returnTo(`${flow.folder}/index`)
  }

  const [write, shipping] = [useWrite(), useShipping()]
  /** Options for `write`: what the order as it is now has to be like. */
  const still = (open: (now: Allocation) => unknown) => ({
    key: `order ${order.value!.orderNo}`,
    over: record,
    open: () => open(record.data!),
  })

  async function ship(shipItems: Parameters<typeof shipping>[0]['shipItems']) {
    const { orderNo, lines } = order.value!
    const left = lines.map(({ itemNo, pendShipQty, orderQty }) => [itemNo, Number(pendShipQty ?? orderQty)])
    await shipping({ orderNo, shipItems }, Object.fromEntries(left))
    await leave('inventoryTransfer.shipSuccess')
  }

  async function withdraw() {
    const how = still(({ dispatch }) => dispatch.includes('withdraw'))
    await write(withdrawOrder, order.value!.orderNo, { ...how, step: 'withdraw' })
    await leave('inventoryTransfer.withdrawSuccess')
  }

  return { order, record, renew, failed, leave, storing, still, ship, withdraw }
}
