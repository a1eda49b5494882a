import { computed, ref, watch, type Ref } from 'vue'
import type { ListOf } from '@/utils/usePagedList'

/** Of rows that are all at hand, a phone draws no more at once than the user will soon see. */
const portion = 50

/** The rows of a table, of which the next ones come before the user reaches the last. */
export function useTableRows<Row>(
  rows: () => Row[] | ListOf<Row> | null | undefined,
  scroller: Readonly<Ref<HTMLElement | null>>,
  end: Readonly<Ref<HTMLElement | null>>,
) {
  const drawn = ref(portion)
  const list = computed<ListOf<Row>>(() => {
    const given = rows()
    if (given && !Array.isArray(given)) return given
    const isAll = !given || given.length <= drawn.value
    return {
      rows: given?.slice(0, drawn.value) ?? [],
      state: isAll ? 'end' : 'ready',
      more: isAll ? undefined : async () => void (drawn.value += portion),
    }
  })

  watch(
    // after each page anew: it may not have filled the table
    () => end.value && list.value.state === 'ready' && list.value.rows.length + 1,
    (wanted, _before, onCleanup) => {
      if (!wanted) return
      const observer = new IntersectionObserver(
        ([seen]) => seen?.isIntersecting && void list.value.more?.(),
        {
          root: scroller.value,
          rootMargin: '200px',
        },
      )
      observer.observe(end.value!)
      onCleanup(() => observer.disconnect())
    },
    { flush: 'post', immediate: true },
  )
  return list
}
