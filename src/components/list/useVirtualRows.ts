import { computed, onBeforeUnmount, shallowRef, toRaw, watch, type Ref } from 'vue'

interface Options<Row> {
  rows: () => Row[]
  rowKey: () => keyof Row | ((row: Row) => unknown) | undefined
  /** About how high a row will be, in pixels. */
  rowHeight: () => number
  /** A selector for what scrolls the rows, where that is not the page or the sheet. */
  within?: string
  /** For rows that are slow to draw: one frame adds no more than this many beyond the screen, and the next goes on. */
  spareRowsAtOnce?: number
}

/** How far beyond the screen rows are drawn, in pixels. */
const spare = 400

/**
 * Which rows are near the screen. They stand in `list` one below the other, between two gaps as high as the rows left
 * out, so that one that comes into sight moves none of the others.
 */
export function useVirtualRows<Row>(
  list: Readonly<Ref<HTMLElement | null>>,
  { rows, rowKey, rowHeight, within = '.scroller', spareRowsAtOnce = Infinity }: Options<Row>,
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
      return unique as PropertyKey
    })
  })

  /** The heights of the rows that have been drawn. */
  const heights = new Map<PropertyKey, number>()
  /** What to draw, in pixels from the start of the list. */
  const stretch = shallowRef({ from: 0, to: window.innerHeight })

  /** The rows from `first` up to, but without, `end`, and the gap above them. */
  const drawn = computed<{ first: number; end: number; before: number }>(old => {
    const { from, to } = stretch.value
    const estimate = rowHeight()
    let [first, end, before, top] = [0, 0, 0, 0]
    while (end < keys.value.length && top < to) {
      top += heights.get(keys.value[end++]!) ?? estimate
      if (top <= from) [first, before] = [end, top]
    }
    return old?.first === first && old.end === end && old.before === before ? old : { first, end, before }
  })
  /** The gap below the drawn rows. An estimate is enough, since it is off the screen. */
  const after = computed(() => (keys.value.length - drawn.value.end) * rowHeight())

  const measurer = new ResizeObserver(entries => {
    for (const { target, borderBoxSize } of entries) {
      const key = keys.value[Number((target as HTMLElement).dataset.index)]!
      if (borderBoxSize[0]?.blockSize) heights.set(key, borderBoxSize[0].blockSize)
    }
  })
  onBeforeUnmount(() => measurer.disconnect())

  const scroller = () => list.value?.closest(within)

  let frame = 0
  const lookSoon = () => (frame ||= requestAnimationFrame(() => ((frame = 0), look())))
  function look() {
    const place = list.value?.getBoundingClientRect()
    if (!place?.width) return // the list is hidden, as behind another tab
    const { top, bottom } = scroller()!.getBoundingClientRect()
    const [from, to] = [top - place.top, bottom - place.top]
    const step = spareRowsAtOnce * rowHeight()
    const grow = (reached: number) => Math.max(0, Math.min(spare, reached + step))
    const [above, below] = [grow(from - stretch.value.from), grow(stretch.value.to - to)]
    stretch.value = { from: from - above, to: to + below }
    if (above < spare || below < spare) lookSoon()
  }
  watch(list, (element, _before, onCleanup) => {
    const box = scroller()
    if (!element || !box) return
    // The list also moves when something above it grows or goes.
    const sizes = new ResizeObserver(lookSoon)
    for (const one of [box, box.firstElementChild!, element]) sizes.observe(one)
    box.addEventListener('scroll', lookSoon, { passive: true })
    onCleanup(() => {
      sizes.disconnect()
      box.removeEventListener('scroll', lookSoon)
      cancelAnimationFrame(frame)
      frame = 0
    })
  })

  return {
    keys,
    measure: (row: unknown) => row && measurer.observe(row as HTMLElement),
    drawn,
    after,
    /** What stands above the list stays where it is. */
    scrollToStart() {
      const [box, place] = [scroller(), list.value?.getBoundingClientRect()]
      if (box && place?.width) box.scrollTop += Math.min(0, place.top - box.getBoundingClientRect().top)
    },
  }
}
