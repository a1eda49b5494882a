/*
 * Turns a press of an editor button into checks, a request and what follows it. Each action reads
 * the current order from `useAllocation` and builds its body with the functions in `rules`. It
 * then calls `write` with options that describe the order's expected state, or uses the shipping
 * and signing helpers. Success leads back to the list or, if work can go on, to a message on the
 * same page. Errors go through `allocation.failed`, which reloads the order after a refusal.
 */
import type { Action, Flow } from './flows'
import { firstIncomplete, isDraft, isSameParty, orderBody, shipItems, signItems, updateBody } from './rules'
import type { useAllocation } from './useAllocation'
import { useOwnParties } from './useParties'
import {
  saveAllocateDraft,
  submitAllocate,
  updateAllocate,
  type AllocateOrder,
  type AllocateParams,
} from '@/api/aftersaleAllocate'
import { deleteOrders } from '@/api/aftersaleOrder'
import { traceOfNewOrder } from '@/components/ordering/checkout/traceOfOrder'
import { orderStage } from '@/components/ordering/rules/orderCodes'
import { contentOf, piecesIn } from '@/components/ordering/rules/ordering'
import { useSigningOff } from '@/components/ordering/useSigningOff'
import { repeatedSerial } from '@/components/stock/serials'
import { t } from '@/locale'
import { Cancelled, confirm, toastError, toastSuccess } from '@/shell/message'
import { usePage } from '@/shell/page'
import { amendQuery } from '@/shell/pages'
import { dataOf } from '@/signin/reply'
import { sumBy } from '@/utils/decimal'
import { goodsText } from '@/utils/goodsText'
import { goneFrom } from '@/utils/listedIn'
import { contains } from '@/utils/query'
import { useSubmit } from '@/utils/useSubmit'
import { useWrite } from '@/utils/useWrite'

/** The actions of the editor's buttons. Only one runs at a time. */
export function useActions(flow: Flow, allocation: ReturnType<typeof useAllocation>) {
  const { record, leave, storing, still } = allocation
  const page = usePage()!
  // Read anew on each call, because a reload puts another object in its place. The order must have
  // been loaded before any action runs.
  const order = () => allocation.order.value!
  const write = useWrite()
  const signOff = useSigningOff(record, lines => signItems(flow, lines))

  // The user's merchant or store, whichever kind sends in this flow, to compare with the order's
  // sender.
  const own = useOwnParties()[flow.from.kind]
  /** The list with this order. Agents also write orders that they send themselves. */
  const fetchPage: Flow['fetchPage'] = page =>
    (isSameParty(order().from, own) && flow.fetchOutPage ? flow.fetchOutPage : flow.fetchPage)(page)

  /** The fields of the order as they will be in the list. */
  function summary() {
    // The keys follow the kinds of the two ends: from a merchant to a store they are
    // `outMerchantName` and `inStoreName`.
    const { from, to, lines } = order()
    return {
      orderTotalQty: sumBy(lines, 'orderQty'),
      [`out${flow.from.kind}Name`]: from.name,
      [`in${flow.to.kind}Name`]: to.name,
    }
  }
  type Saved = Pick<AllocateOrder, 'orderNo' | 'orderStatus'>
  // Gives the order on screen its number, so that the next save or submit concerns this order
  // instead of creating another.
  function adopt({ orderNo, orderStatus }: Saved) {
    // without a status, it is what was saved: a draft
    Object.assign(order(), { orderNo, orderStatus: orderStatus || orderStage.draft })
    // `useAllocation` reads the number from the address, so opening the page again finds the saved
    // order.
    amendQuery(page, { orderNo })
    return isDraft(order())
  }
  const content = () => contentOf({}, order().lines)
  // `summary` and `content` are passed as functions, so they describe the order as it is when they
  // are called.
  const finding = traceOfNewOrder(fetchPage, summary, content)

  /** Saving and submitting share a key: if one gets no answer, the other must not create a second order. */
  function send(call: (body: AllocateParams) => Promise<unknown>, isSave = false) {
    // Taken before sending, because `arrived` compares it with the reloaded order later, when the
    // order on screen may have changed.
    const { pieces } = content()
    const name = goodsText(order().lines.map(line => [line.pctName ?? line.pctCode, line.orderQty]))
    return write(
      storing(call),
      () => orderBody(flow, order()),
      () => {
        // The key has no action in it, so `draft` and `submit` of a new order both get, for
        // example, `new stocking`.
        if (!order().orderNo) return { key: `new ${flow.name}`, name, ...finding, adopt }
        const stored = still(isDraft)
        return isSave
          ? { ...stored, repeatable: true as const }
          : {
              ...stored,
              sees: () => [content().pieces, order().from.id, order().to.id],
              // Both conditions are needed. A draft has not been submitted, and other pieces mean
              // that something other than this body was.
              arrived: () => !isDraft(record.data!) && piecesIn(record.data!.lines) === pieces,
            }
      },
    )
  }

  const actions: Record<Action, () => Promise<unknown>> = {
    async draft() {
      // If the reply has no data, the order's own number and status are used again.
      await send(async body => adopt(dataOf(await saveAllocateDraft(body)) ?? order()), true)
      // an earlier submit without an answer has arrived
      if (!isDraft(order())) return leave('inventoryTransfer.submitSuccess')
      toastSuccess(t('inventoryTransfer.saveDraftSuccess'))
    },
    async submit() {
      await send(async body => {
        const verdict = dataOf(await submitAllocate(body))
        // A reply alone is no success: `submitResult` has to be exactly true. Otherwise the throw
        // keeps `storing` from recording the order as sent, and the page stays open.
        if (verdict?.submitResult === true) return (order().orderStatus = orderStage.submitted)
        toastError(verdict?.mainErrorMessages?.[0] || t('sparePartsOrder.messages.submitFail'))
        throw new Cancelled()
      })
      await leave('inventoryTransfer.submitSuccess')
    },
    async update() {
      const how = still(({ orderStatus }) => orderStatus === orderStage.submitted)
      // After success `storing` clears `hasUnsentChanges`, which takes away the update button and
      // lets `ship` be offered again.
      await write(storing(updateAllocate), () => updateBody(order()), { ...how, repeatable: true })
      toastSuccess(t('inventoryTransfer.updateSuccess'))
    },
    async delete() {
      // Taken before the question, so the number that the user confirms is the one that is
      // deleted.
      const { orderNo } = order()
      await confirm(orderNo, { title: t('inventoryTransfer.common.confirmDelete'), danger: true })
      // for a transfer, stores also send the number in the body, like providers
      const how = still(({ dispatch }) => dispatch.includes('delete'))
      await write(() => deleteOrders('provider', orderNo), orderNo, {
        ...how,
        ...goneFrom(fetchPage, contains('orderNo', orderNo)),
      })
      await leave('inventoryTransfer.deleteSuccess')
    },
    withdraw: allocation.withdraw,
    // Problems with the input end the action with a message instead of an error, so no reload is
    // started.
    async ship() {
      const { lines } = order()
      // With 2 ordered and one serial number entered, shipping stops here and the part is named.
      const incomplete = flow.serials && firstIncomplete(lines)
      if (incomplete) return toastError((incomplete.pctName ?? '') + t('inventoryTransfer.snIncomplete'))
      const repeated = repeatedSerial(lines)
      if (repeated) return toastError(repeated)
      // An empty order has no incomplete line either, so it needs a check of its own.
      if (!lines.length) return toastError(t('inventoryTransfer.noItemsToShip'))
      await allocation.ship(shipItems(flow, lines))
    },
    // Only `agentTransfer` stays on the page. Its new `dispatch` goes through `fillIn`, so it does
    // not count as an edit.
    async sign() {
      await signOff()
      if (flow.name !== 'agentTransfer') return leave('spareParts.signOffCompleted')
      // hides the sign button until the order has been reloaded
      allocation.fillIn({ dispatch: order().dispatch.filter(action => action !== 'sign') })
      toastSuccess(t('spareParts.signOffCompleted'))
    },
  }

  // `failed` throws the error again after its own handling, so the caller still sees the action
  // fail.
  return useSubmit((action: Action) => actions[action]().catch(allocation.failed(action)))
}
