/**
 * A late reply may move rows, cards and buttons just before a tap, or open a dialog over them. The user meant what was
 * there before, so such a tap is ignored.
 */

/** For this long after a change, taps are still meant for what was there before, in milliseconds. */
let aim: number
/** After a move by fewer pixels than this, a tap still hits the right thing. */
const slight = 20

/** The browser's report of elements that moved without scrolling. Not yet in TypeScript's types. */
interface Shift extends PerformanceEntry {
  sources: { node: Node | null; previousRect: DOMRectReadOnly; currentRect: DOMRectReadOnly }[]
}
let shifts: Shift[] = []
/** Until when taps on an element are ignored. */
const held = new WeakMap<Element, number>()

const keep = (seen: PerformanceEntryList) =>
  (shifts = [...shifts, ...(seen as Shift[])].filter(({ startTime }) => performance.now() - startTime < aim))
const observer = new PerformanceObserver(seen => keep(seen.getEntries()))
export function watchMoves(time: number) {
  aim = time
  observer.observe({ type: 'layout-shift' })
}

let isOwn = false
/** What the user's tap changes at once, without waiting for a reply, is no surprise. */
export function expectChanges() {
  isOwn = true
  setTimeout(() => (isOwn = false))
}

/**
 * Ignores taps on an element in which something has just appeared: the browser does not report elements that appear or
 * shrink.
 */
export function holdTaps(element: Element, time = aim) {
  if (isOwn) return
  const hold = () => held.set(element, performance.now() + time)
  hold()
  // a busy phone may take a while to show the change
  requestAnimationFrame(hold)
}

const isHeld = (element: Element) => performance.now() < (held.get(element) ?? 0)
/** Whether a popup has just appeared, which the phone's back button must not close unread either. */
export const hasJustPopped = () => isHeld(document.body)

/**
 * A bottom bar that gets another line above its buttons is reported as moved, but the buttons are where they were. The
 * reported bottom of a longer element is where the screen cuts it off, so that does not say where it really ends.
 */
const hasOnlyGrown = ({ node, previousRect: from, currentRect: to }: Shift['sources'][number]) =>
  Math.abs(from.bottom - to.bottom) < 1 &&
  node instanceof Element &&
  node.getBoundingClientRect().bottom < to.bottom + 1

export function hasJustMoved({ clientX: x, clientY: y, target }: MouseEvent) {
  for (let element = target as Element | null; element; element = element.parentElement)
    if (isHeld(element)) return true
  keep(observer.takeRecords())
  const holds = ({ left, right, top, bottom }: DOMRectReadOnly) =>
    left <= x && x <= right && top <= y && y <= bottom
  return shifts.some(({ sources }) =>
    sources.some(source => {
      const { previousRect: from, currentRect: to } = source
      if (Math.abs(from.top - to.top) <= slight) return false
      return hasOnlyGrown(source) ? holds(from) !== holds(to) : holds(from) || holds(to)
    }),
  )
}
