/**
 * A late reply moves rows, cards and buttons. Whoever taps at that moment means what was there before, so the tap does
 * not count.
 */

/** So long a thumb goes on to where it saw a thing that has moved since. */
const aim = 300
/** Moved by less than this, a thing is still hit. */
const slight = 20

/** What a browser tells of things that moved without being scrolled. The language's types do not know it yet. */
interface Shift extends PerformanceEntry {
  sources: { previousRect: DOMRectReadOnly; currentRect: DOMRectReadOnly }[]
}
let shifts: Shift[] = []
const rearranged = new WeakMap<Element, number>()

const isRecent = (time = -aim) => performance.now() - time < aim

const keep = (seen: PerformanceEntryList) =>
  (shifts = [...shifts, ...(seen as Shift[])].filter(({ startTime }) => isRecent(startTime)))
const observer = new PerformanceObserver(seen => keep(seen.getEntries()))
export const watchMoves = () => observer.observe({ type: 'layout-shift' })

/** For a bar that gets other buttons: a browser does not tell of things that only come, or shrink. */
export const holdTaps = (element: Element) => void rearranged.set(element, performance.now())

export function hasJustMoved({ clientX: x, clientY: y, target }: MouseEvent) {
  for (let element = target as Element | null; element; element = element.parentElement)
    if (isRecent(rearranged.get(element))) return true
  keep(observer.takeRecords())
  const holds = ({ left, right, top, bottom }: DOMRectReadOnly) =>
    left <= x && x <= right && top <= y && y <= bottom
  return shifts.some(({ sources }) =>
    sources.some(
      ({ previousRect: from, currentRect: to }) =>
        Math.abs(from.top - to.top) > slight && (holds(from) || holds(to)),
    ),
  )
}
