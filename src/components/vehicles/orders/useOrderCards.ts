import { reactive } from 'vue'
import { useLatest, type Latest } from '@/utils/useLatest'

export interface OrderCardState<Detail> {
  open: boolean
  /** The places of the lines whose accessories show. */
  unfolded: Record<number, boolean>
  detail: Latest<Detail, []>
  /** Loads the detail, unless it belongs to this very row. A list that is renewed has new rows. */
  loadFor(row: object): void
}

/** The state of a list's cards, by order number. The page keeps it, because cards out of sight are unmounted. */
export function useOrderCards<Detail>(fetch: (orderNo: string) => Promise<Detail>, open: boolean) {
  const cards = new Map<string, OrderCardState<Detail>>()

  function make(orderNo: string) {
    const detail = useLatest(() => fetch(orderNo)) as Latest<Detail, []>
    let loadedFor: object | undefined
    function loadFor(row: object) {
      if (row !== loadedFor) void (loadedFor ? detail.retry() : detail.load())
      loadedFor = row
    }
    return reactive({ open, unfolded: {}, detail, loadFor }) as OrderCardState<Detail>
  }

  return (orderNo: string) => cards.get(orderNo) ?? cards.set(orderNo, make(orderNo)).get(orderNo)!
}
