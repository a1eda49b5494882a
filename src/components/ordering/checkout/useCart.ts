import { computed, reactive, ref, shallowRef } from 'vue'
import type { Purchase } from './purchases'
import { fetchOrderHeaderList } from '@/api/aftersaleHeader'
import type { ProductLine } from '@/api/aftersaleLine'
import {
  deleteSpareCartItems,
  fetchMerchantCartList,
  fetchStoreCartList,
  updateSpareCartNum,
} from '@/api/aftersaleCart'
import { getOrderHeader, type Side } from '@/api/aftersaleOrder'
import type { BillingHeader } from '@/api/beforesaleHeader'
import { toastError } from '@/shell/message'
import { usePage } from '@/shell/page'
import { isOpen, renewPages } from '@/shell/pages'
import { readStorage } from '@/shell/storage'
import { useCurrentUser } from '@/signin/currentUser'
import { RequestError } from '@/signin/request'
import { currentBuyer } from '../rules/buyers'
import { cartTotal } from '../rules/ordering'
import { sameCode } from '@/utils/sameCode'
import { usePagedList, type PagedList } from '@/utils/usePagedList'
import { usePending } from '@/utils/usePending'
import { t } from '@/locale'
import { failsWith, quietly } from '@/signin/failure'
import { useWrite } from '@/utils/useWrite'

/** The lines in a buyer's cart, for one billing header. */
export function useCart({ cartType }: Purchase, side: Side) {
  const page = usePage()
  const { merchantDeptCode } = useCurrentUser()
  const { headersFor } = currentBuyer(side)

  /** The loaded lines may have been ordered meanwhile. */
  const isOutdated = ref(false)

  // ---- the billing header

  /** Merchants choose the header. The cart starts with the one from the catalogue. */
  const header = ref(headersFor ? readStorage<BillingHeader>('selectedHeader') : undefined)
  const headers = shallowRef<BillingHeader[]>([])

  async function findHeaders(orderType: string) {
    const { data } = await fetchOrderHeaderList({ orderType })
    headers.value = data ?? []
    const same = headers.value.find(one => sameCode(one.sapCustomerCode, header.value?.sapCustomerCode))
    header.value = same ?? header.value ?? headers.value[0]
  }

  async function loadHeader() {
    if (!headersFor) {
      header.value ??= (await getOrderHeader({ merchantCode: merchantDeptCode.value })).data ?? undefined
    } else if (!headers.value.length || isOutdated.value) {
      const finding = findHeaders(headersFor)
      // if the header is known, the lines do not wait for the list of headers
      if (header.value) finding.catch(quietly)
      else await finding
    }
    return header.value
  }

  // ---- the lines

  const fetchLines = async (cart: Parameters<typeof fetchStoreCartList>[0]) =>
    side === 'provider'
      ? (await fetchMerchantCartList(cart)).data?.[0]?.cartItemVOList
      : (await fetchStoreCartList(cart)).data

  const list: PagedList<ProductLine> = usePagedList(
    async () => {
      await settled().catch(() => undefined)
      const before = new Map(list.rows.map(row => [row, stateOf(row)]))
      const sapCustomerCode = (await loadHeader())?.sapCustomerCode ?? ''
      const lines = (await fetchLines({ cartType, sapCustomerCode })) ?? []
      isOutdated.value = false
      const records = lines.map(line => {
        const row = list.rows.find(({ id }) => id === line.id)
        if (!row) return line
        // what the user has changed meanwhile is newer than the reply
        return stateOf(row) === before.get(row) ? replace(row, line) : row
      })
      return { records, total: records.length }
    },
    { end: 'total' },
  )
  const chosen = computed(() => list.rows.filter(({ selected }) => selected))

  const write = useWrite()
  async function remove(lines: ProductLine[]) {
    try {
      await write(
        deleteSpareCartItems,
        lines.map(({ id }) => id!),
        { repeatable: true },
      ).catch(failsWith(t('notice.toast.deleteFailed')))
      list.rows = list.rows.filter(line => !lines.includes(line))
      for (const line of list.rows) line.selected = false
    } finally {
      // without a reply, it is unknown whether the lines were deleted
      void list.refresh({ quiet: true })
    }
  }

  // ---- quantities

  const saving = new Map<ProductLine, Promise<void>>()
  const settled = () => Promise.all(saving.values())
  // one tick later, so that the quantity boxes have emitted their pending input
  usePending(() => Promise.resolve().then(settled))

  function setQuantity(line: ProductLine, quantity: number, before = Number(line.pctQty)) {
    line.pctQty = quantity
    // a running call will send the newest quantity when it has finished, since two calls at once could arrive in the
    // wrong order
    if (saving.has(line)) return
    const saved = save(line, before).finally(() => {
      saving.delete(line)
      // the user may have closed the cart and opened it again before this was stored
      if (page && !isOpen(page)) renewPages(() => true)
    })
    saving.set(line, saved)
    // avoids a second report: the user has been told, and a submit that waits for `saved` still gets the error
    saved.catch(() => undefined)
  }

  async function save(line: ProductLine, kept: number) {
    try {
      while (line.pctQty !== kept) {
        const pctQty = Number(line.pctQty)
        await updateSpareCartNum({ id: line.id!, pctCode: line.pctCode!, pctQty })
        kept = pctQty
        line.pctAmount = cartTotal([{ ...line, pctQty }])
      }
    } catch (error) {
      line.pctQty = kept
      if (error instanceof RequestError) toastError(error.claim().message)
      throw error
    }
  }

  return reactive({ header, headers, list, chosen, isOutdated, remove, setQuantity })
}

const stateOf = (line: ProductLine) => JSON.stringify({ ...line, selected: undefined })

/** Replaces the content of a row. The row itself stays, because a sheet may be editing it. */
function replace(row: ProductLine, line: ProductLine) {
  const emptied = Object.fromEntries(Object.keys(row).map(key => [key, undefined]))
  return Object.assign(row, emptied, { ...line, selected: row.selected })
}
