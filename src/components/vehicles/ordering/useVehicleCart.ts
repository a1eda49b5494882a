import { computed, reactive, ref, watch } from 'vue'
import { setPackages, type Bundle, type BundleItem } from '../rules/bundles'
import {
  cartOf,
  deletionOf,
  itemParams,
  settleLinesOf,
  totalsOf,
  type CartEntry,
  type CartLine,
} from '../rules/cart'
import { startingHeader } from './headers'
import { fetchSaleOrderHeaderList, updateSaleCartNum } from '@/api/sale'
import { deleteVehicleCartLines, fetchCartCompanyFees, fetchVehicleCart } from '@/api/saleCart'
import { quietly } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { useLatest } from '@/utils/useLatest'
import { usePending } from '@/utils/usePending'

/** An agent's cart of vehicles for one billing header. */
export function useVehicleCart() {
  const headers = useLatest(fetchSaleOrderHeaderList)
  const sapCode = ref('')

  const saving = reactive(new Map<object, Promise<void>>())
  const stored = () => Promise.all(saving.values())
  // one tick later, so that the quantity boxes have emitted their pending input
  usePending(() => Promise.resolve().then(stored))

  const record = useLatest(async (wanted?: string) => {
    if (!wanted) return []
    await stored().catch(() => undefined)
    // nearly always this is the right cart, so it does not wait for the headers
    const wantedCart = fetchVehicleCart({ sapCustomerCode: wanted })
    wantedCart.catch(quietly)
    if (!headers.data?.length) await headers.load()
    const sapCustomerCode = (sapCode.value = startingHeader(headers.data ?? [], wanted) ?? wanted)
    const cart = await (sapCustomerCode === wanted ? wantedCart : fetchVehicleCart({ sapCustomerCode }))
    return cartOf(dataOf(cart)?.[0]?.finishedAutomobileDetailList ?? [])
  })
  const bases = computed(() => record.data ?? [])

  // ---- quantities

  /**
   * Shows a change at once and sends it. If there are more changes during the call, the newest is sent afterwards,
   * because two calls at once could arrive in the wrong order. After a failure, the screen shows the backend's state
   * again.
   */
  function store<State>(key: object, change: () => void, how: Storing<State>) {
    let kept = how.read()
    change()
    if (saving.has(key)) return
    async function save() {
      try {
        for (let now = how.read(); String(now) !== String(kept); now = how.read()) {
          await how.send(now, kept)
          kept = now
        }
      } catch (error) {
        how.restore(kept)
        throw error
      }
    }
    const saved = save().finally(() => saving.delete(key))
    saving.set(key, saved)
    // avoids a second report: the user has been told, and a submit that waits for `saved` still gets the error
    saved.catch(() => undefined)
  }

  const setLine = (line: CartLine, quantity: number) =>
    store(line, () => (line.pctQty = quantity), {
      read: () => line.pctQty,
      restore: kept => (line.pctQty = kept),
      send: async pctQty =>
        dataOf(await updateSaleCartNum({ cartType: '01', id: line.cartId, pctCode: line.partCode, pctQty })),
    })

  /** The number of packages, followed by the quantity of each item. */
  type Counts = [number, ...number[]]

  async function sendItems(
    entry: CartEntry,
    bundle: Bundle,
    [packageQty, ...counts]: Counts,
    items = bundle.items,
  ) {
    const sent = items.map(async item => {
      const params = itemParams(sapCode.value, entry, bundle, item)
      const id = dataOf(
        await updateSaleCartNum({ ...params, packageQty, pctQty: counts[bundle.items.indexOf(item)]! }),
      )
      item.cartId ||= id
    })
    // waits for all calls, so that none is still running when the next ones are sent
    await Promise.allSettled(sent)
    await Promise.all(sent)
  }

  const changeBundle = (entry: CartEntry, bundle: Bundle, change: () => void) =>
    store<Counts>(bundle, change, {
      read: () => [bundle.packageQty, ...bundle.items.map(({ pctQty }) => pctQty)],
      restore([packageQty, ...counts]) {
        bundle.packageQty = packageQty
        bundle.items.forEach((item, i) => (item.pctQty = counts[i]!))
      },
      send: (now, kept) =>
        sendItems(
          entry,
          bundle,
          now,
          bundle.items.filter((_, i) => now[0] !== kept[0] || now[i + 1] !== kept[i + 1]),
        ),
    })

  /** A bundle is removed by setting all its quantities to 0. */
  async function remove({ ids, bundles }: ReturnType<typeof deletionOf>) {
    await Promise.all(
      bundles.map(async ({ entry, bundle }) => {
        await sendItems(entry, bundle, [0, ...bundle.items.map(() => 0)])
        setPackages(bundle, 0)
        bundle.checked = false
      }),
    )
    if (ids.length) dataOf(await deleteVehicleCartLines(ids))
  }

  // ---- the price of the ticked lines, which the backend calculates from the stored quantities

  const fees = useLatest(async (cartIdList: string[]) =>
    cartIdList.length
      ? (dataOf(await fetchCartCompanyFees({ sapCustomerCode: sapCode.value, cartIdList })) ?? [])
      : [],
  )
  const tickedIds = () => [...new Set(settleLinesOf(bases.value).map(({ cartId }) => cartId))]
  watch(
    () => (saving.size ? undefined : tickedIds().join()),
    ids => ids !== undefined && fees.load(tickedIds()),
  )

  return reactive({
    headers: computed(() => headers.data ?? []),
    sapCode,
    record,
    bases,
    fees,
    totals: computed(() => totalsOf(bases.value)),
    setLine,
    setBundle: (entry: CartEntry, bundle: Bundle, count: number) =>
      changeBundle(entry, bundle, () => setPackages(bundle, count)),
    setItem: (entry: CartEntry, bundle: Bundle, item: BundleItem, count: number) =>
      changeBundle(entry, bundle, () => (item.pctQty = count)),
    remove,
  })
}

interface Storing<State> {
  read(): State
  send(now: State, kept: State): Promise<unknown>
  restore(kept: State): void
}

export type VehicleCart = ReturnType<typeof useVehicleCart>
