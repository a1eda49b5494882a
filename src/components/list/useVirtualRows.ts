import { computed, onBeforeUnmount, shallowRef, toRaw, watch, type Ref } from 'vue'

interface Options<Row> {
  rows: () => Row[]
  rowKey: () => keyof Row | ((row: Row) => unknown) | undefined
  /** The approximate height of a row, in pixels. */
  rowHeight: () => number
  /** The selector of the scrolling element, if it is not the page or the sheet. */
  within?: string
  /**
   * For rows that are slow to draw: the most rows that one frame adds beyond the screen. The next frames add the
   * others.
   */
  spareRowsAtOnce?: number
}

/** Rows are drawn this many pixels beyond the screen. */
const spare = 400

/**
 * Works out which rows are near the screen. Only these are in the document, between two gaps as high as the rows left
 * out, so that a new row does not move the others.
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
  /** The part of the list to draw, in pixels from its start. */
  const stretch = shallowRef({ from: 0, to: window.innerHeight })

  /** The drawn rows, from `first` up to but not including `end`. `before` is the height of the gap above them. */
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
  /** The height of the gap below the drawn rows. An estimate is enough, since it is off the screen. */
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
    if (!place?.width) return // hidden, for example behind another tab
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
    // The list also moves when something above it grows or disappears.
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
    /** Scrolls up to the first row, not to what stands above the list. */
    scrollToStart() {
      const [box, place] = [scroller(), list.value?.getBoundingClientRect()]
      if (box && place?.width) box.scrollTop += Math.min(0, place.top - box.getBoundingClientRect().top)
    },
  }
}
