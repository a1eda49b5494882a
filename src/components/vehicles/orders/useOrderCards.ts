import { reactive } from 'vue'
import { useLatest, type Latest } from '@/utils/useLatest'

export interface OrderCardState<Detail> {
  open: boolean
  /** Whether the accessories of a line are shown, by the line's position. */
  unfolded: Record<number, boolean>
  detail: Latest<Detail, []>
  /** Loads the details, unless they were loaded for this row object. After a reload, the list has new row objects. */
  loadFor(row: object): void
}

/**
 * The state of the cards in a list, by order number. It belongs to the page, because cards off the screen are
 * unmounted.
 */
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
