import type { Action, Flow } from './flows'
import { firstIncomplete, isDraft, orderBody, shipItems, signItems, updateBody } from './rules'
import type { useAllocation } from './useAllocation'
import {
  saveAllocateDraft,
  submitAllocate,
  updateAllocate,
  type AllocateOrder,
  type AllocateParams,
} from '@/api/aftersaleAllocate'
import { deleteOrders } from '@/api/aftersaleOrder'
import { signOrder } from '@/api/aftersaleShipment'
import { findNewOrder } from '@/components/ordering/checkout/findOrder'
import { t } from '@/locale'
import { Cancelled, toastError, toastSuccess } from '@/shell/message'
import { dataOf } from '@/signin/reply'
import { sumBy } from '@/utils/decimal'
import { useSubmit } from '@/utils/useSubmit'
import { useWrite } from '@/utils/useWrite'

/** What the buttons of the editor do; one at a time. */
export function useActions(flow: Flow, allocation: ReturnType<typeof useAllocation>) {
  const { openedWith, stored, renew, leave } = allocation
  const order = () => allocation.order.value!
  const write = useWrite()

  /** The order's fields as a row of the list will show them. */
  function summary() {
    const { orderNo, from, to, lines } = order()
    return {
      orderNo,
      orderTotalQty: sumBy(lines, 'orderQty'),
      [`out${flow.from.kind}Name`]: from.name,
      [`in${flow.to.kind}Name`]: to.name,
    }
  }
  type Saved = Pick<AllocateOrder, 'orderNo' | 'orderStatus'>
  function adopt({ orderNo, orderStatus }: Saved) {
    Object.assign(order(), { orderNo, orderStatus })
    return isDraft(order())
  }
  const finding = openedWith ? undefined : findNewOrder(flow.fetchPage, summary)

  /** Saving and submitting share a key: after either went unanswered, the other must not make a second order. */
  function send(call: (body: AllocateParams) => Promise<unknown>) {
    const body = () => orderBody(flow, order())
    if (finding) return write(call, body, { key: `new ${flow.name}`, ...finding, adopt })
    const arrived = () => stored().then(now => !isDraft(now) && now)
    return write(call, body, { key: `submit order ${openedWith}`, arrived, adopt })
  }

  const actions: Record<Action, () => Promise<unknown>> = {
    async draft() {
      await send(async body => adopt(dataOf(await saveAllocateDraft(body)) ?? order()))
      // a submit that got no answer had arrived
      if (!isDraft(order())) return leave('inventoryTransfer.submitSuccess')
      toastSuccess(t('inventoryTransfer.saveDraftSuccess'))
      if (flow.name === 'storeReturn') void renew({ asStored: true })
    },
    async submit() {
      await send(async body => {
        const verdict = dataOf(await submitAllocate(body))
        if (verdict?.submitResult === true) return (order().orderStatus = '02')
        toastError(verdict?.mainErrorMessages?.[0] || t('sparePartsOrder.messages.submitFail'))
        throw new Cancelled()
      })
      await leave('inventoryTransfer.submitSuccess')
    },
    async update() {
      await write(updateAllocate, updateBody(order()), { repeatable: true })
      order().hasUnsentChanges = false
      toastSuccess(t('inventoryTransfer.updateSuccess'))
      void renew()
    },
    async delete() {
      // for a transfer, stores too send the number in the body
      await write((orderNo: string) => deleteOrders('provider', orderNo), order().orderNo, {
        repeatable: true,
      })
      await leave('inventoryTransfer.deleteSuccess')
    },
    withdraw: allocation.withdraw,
    async ship() {
      const { lines } = order()
      const incomplete = flow.serials && firstIncomplete(lines)
      if (incomplete) return toastError((incomplete.pctName ?? '') + t('inventoryTransfer.snIncomplete'))
      if (!lines.length) return toastError(t('inventoryTransfer.noItemsToShip'))
      await allocation.ship(shipItems(flow, lines))
    },
    async sign() {
      const { orderNo, pendSignItemList, signedItemList } = order()
      await write(
        signOrder,
        { orderNo, signItems: signItems(flow, pendSignItemList) },
        {
          key: `sign ${orderNo}`,
          before: () => signedItemList.length,
          arrived: async signed => (await stored()).signedItemList.length > signed,
        },
      )
      if (flow.name !== 'agentTransfer') return leave('spareParts.signOffCompleted')
      // hides the sign button until the order has been loaded again
      order().dispatch = order().dispatch.filter(action => action !== 'sign')
      toastSuccess(t('spareParts.signOffCompleted'))
      void renew()
    },
  }

  return useSubmit((action: Action) => actions[action]().catch(allocation.failed(action)))
}
