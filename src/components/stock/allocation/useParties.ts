/*
 * Provides the user's own merchant and store, and lets the user choose the two ends of an order
 * from a list. The list is loaded once, when it is first needed, and serves both ends. Loading it
 * may already fill in the receiver, and a later choice may clear the order's lines.
 */
import type { Flow } from './flows'
import { party, type Party } from './rules'
import type { useAllocation } from './useAllocation'
import { fetchMerchantList, fetchStoreListByServiceRange } from '@/api/system'
import { orderKind } from '@/components/ordering/rules/orderCodes'
import { pick } from '@/components/picker/pick'
import { t } from '@/locale'
import { confirm } from '@/shell/message'
import { useCurrentUser } from '@/signin/currentUser'
import { dataOf } from '@/signin/reply'
import { sameCode } from '@/utils/sameCode'
import { useLatest } from '@/utils/useLatest'
import { useSubmit } from '@/utils/useSubmit'

/** The user's own merchant and store. */
export function useOwnParties() {
  // Missing values become empty strings, so a user without a store gets a party with an empty id,
  // which matches nothing below.
  const user = useCurrentUser()
  return {
    Merchant: party(user.merchantDeptId.value, user.merchantDeptName.value, user.merchantDeptCode.value),
    Store: party(user.storeDeptId.value, user.storeDeptName.value, user.storeDeptCode.value),
  }
}

/**
 * Merchants for a transfer between merchants, otherwise stores. A reply without data gives an
 * empty list.
 */
async function fetchParties({ orderType, isAgent }: Flow): Promise<Party[]> {
  if (orderType === orderKind.merchantTransfer)
    return (dataOf(await fetchMerchantList()) ?? []).map(one =>
      party(one.merchantId, one.merchantName, one.merchantCode),
    )
  // Agents get the stores without a filter.
  const stores = dataOf(await fetchStoreListByServiceRange(isAgent ? undefined : { serviceRange: 2 }))
  return (stores ?? []).map(one => party(one.storeId, one.storeName, one.storeCode))
}

/** The sender and the receiver of a draft, and the user's choice of them. */
export function useParties(flow: Flow, { order, fillIn }: ReturnType<typeof useAllocation>) {
  const { Store: own } = useOwnParties()
  const parties = useLatest(
    () => fetchParties(flow),
    found => {
      // a provider's user may work in one of its stores, and then usually stocks that one
      const to = found.find(({ id }) => id && sameCode(id, own.id))
      // Only an empty receiver is filled, so a choice is never overwritten. The comparison with ''
      // also fails while no order is loaded, when `fillIn` would have nothing to write to.
      if (flow.name === 'stocking' && to && order.value?.to.id === '') fillIn({ to })
    },
  )

  /** Loads the list of parties, unless it is there. */
  async function load() {
    // Flows without a placeholder at either end do not load the list. After a failed load there is
    // still no data, so the next call tries again.
    if (!parties.data && (flow.from.placeholder || flow.to.placeholder)) await parties.load()
  }

  const choose = useSubmit(async (end: 'from' | 'to') => {
    await load()
    // Without the list there is nothing to pick from.
    if (!parties.data) return
    const before = order.value![end]
    const title = t(flow[end].label)
    const chosen = await pick({
      title,
      rows: parties.data,
      code: 'id',
      label: 'name',
      chosen: [before.id || null],
    })
    // Picking the same party again must not ask about clearing the lines.
    if (sameCode(chosen.id, before.id)) return
    // the lines depend on the previous store
    if (flow.roles && order.value!.lines.length) {
      // The lines and the party change only after the confirmation, so until then the order stays
      // as it was.
      const question = t('inventoryTransfer.storeChanged') + chosen.name + t('inventoryTransfer.clearItems')
      await confirm(question, { title: t('inventoryTransfer.common.tips') })
      order.value!.lines = []
    }
    order.value![end] = chosen
  })

  return { load, choose }
}
