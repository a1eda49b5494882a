import { useVirtualizer } from '@tanstack/vue-virtual'
import { useScrollParent } from '@vant/use'
import { computed, onBeforeUnmount, ref, toRaw, watch, type Ref } from 'vue'

interface Options<Row> {
  rows: () => Row[]
  rowKey: () => keyof Row | ((row: Row) => unknown) | undefined
  /** About how high a row will be, in pixels. */
  rowHeight: () => number
}

/** Which rows are near the screen, and where they stand in the list that `root` is the element of. */
export function useVirtualRows<Row>(
  root: Ref<HTMLElement | undefined>,
  { rows, rowKey, rowHeight }: Options<Row>,
) {
  // The backend may send a row twice, when new ones arrive while the user scrolls.
  const keys = computed(() => {
    const seen = new Set<unknown>()
    const field = rowKey() ?? ('id' as keyof Row)
    return rows().map((row, index) => {
      const raw = toRaw(row)
      const key = (typeof field === 'function' ? field(raw) : raw[field]) ?? index
      const unique = seen.has(key) ? `${key}#${index}` : key
      seen.add(unique)
      return unique as string | number
    })
  })

  const parent = useScrollParent(root)
  const scroller = computed(() => (parent.value instanceof HTMLElement ? parent.value : root.value))

  /** What stands above the list and scrolls with it. */
  const above = ref(0)
  const observer = new ResizeObserver(() => {
    const [from, to] = [scroller.value, root.value].map(element => element?.getBoundingClientRect().top ?? 0)
    above.value = Math.round(to! - from! + (scroller.value?.scrollTop ?? 0))
  })
  watch(scroller, now => now?.firstElementChild && observer.observe(now.firstElementChild))
  onBeforeUnmount(() => observer.disconnect())

  const virtualizer = useVirtualizer<HTMLElement, HTMLElement>(
    computed(() => {
      const [known, height] = [keys.value, rowHeight()]
      return {
        count: known.length,
        getScrollElement: () => scroller.value ?? null,
        getItemKey: index => known[index]!,
        estimateSize: () => height,
        overscan: 4,
        scrollMargin: above.value,
        // Sizes come from observers only: asking for them would make the browser lay out the page in between. What is
        // not shown has none; it keeps the one it had.
        observeElementRect: ({ scrollElement }, tell) => {
          tell({ width: window.innerWidth, height: window.innerHeight })
          const sizes = new ResizeObserver(([box]) => box!.contentRect.height && tell(box!.contentRect))
          sizes.observe(scrollElement!)
          return () => sizes.disconnect()
        },
        measureElement: (element, entry, { measurementsCache }) =>
          entry?.borderBoxSize[0]?.blockSize ||
          (measurementsCache[Number(element.dataset.index)]?.size ?? height),
      }
    }),
  )

  return {
    drawn: computed(() =>
      virtualizer.value
        .getVirtualItems()
        .map(({ key, index, start }) => ({ key: String(key), index, top: start - above.value })),
    ),
    height: computed(() => virtualizer.value.getTotalSize()),
    measure: (element: unknown) => virtualizer.value.measureElement(element as HTMLElement | null),
    /** What stands above the list stays where it is. */
    scrollToStart() {
      if (scroller.value && scroller.value.scrollTop > above.value) scroller.value.scrollTop = above.value
    },
  }
}
