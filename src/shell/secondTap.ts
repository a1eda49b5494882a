/**
 * Ignores the second tap of a double tap. Users tap twice when nothing seems to happen, and the second tap must not hit
 * something that has appeared meanwhile: a page, a sheet, a late reply, the next row. So a tap is ignored if its target
 * came under the place of the last tap less than half a second ago. This also holds for a third and fourth tap in the
 * same rhythm. Keys and screen readers click without a position, and always count.
 */
import { hasJustMoved, watchMoves } from './justMoved'

/** A second tap follows the first within so many milliseconds. */
export const secondTapTime = 500
/** A second tap is within this many pixels of the first. */
const reach = 30
/** The longest time in which a reply to the tap may still change the screen. */
const longest = 12_000

interface Tap {
  x: number
  y: number
  time: number
  control: Element | null
  /** The element that is now at the tap's position, and since when. */
  under: Element | null
  since: number
}

let last: Tap | undefined
let watching: ReturnType<typeof setInterval> | undefined

/** The element that handles a tap here. Its text and icon may be redrawn, and it is still the same control. */
const controlOf = (element: Element | null) =>
  element?.closest(
    'button, a, input, textarea, label, article, li, tr, .card, .van-overlay, [role], [tabindex]',
  ) ?? null

function look() {
  if (!last) return
  const under = controlOf(document.elementFromPoint(last.x, last.y))
  if (under !== last.under) Object.assign(last, { under, since: performance.now() })
  if (performance.now() > last.time + longest) forget()
}

function forget() {
  clearInterval(watching)
  last = undefined
}

function isSecond({ clientX, clientY }: MouseEvent, control: Element | null) {
  look()
  if (!last || control === last.control) return false
  const now = performance.now()
  if (Math.hypot(clientX - last.x, clientY - last.y) >= reach || now - last.since >= secondTapTime)
    return false
  last.since = now
  return true
}

function judge(event: MouseEvent) {
  if (!event.detail) return
  const control = controlOf(event.target as Element)
  if (isSecond(event, control) || (control !== last?.control && hasJustMoved(event))) {
    // also keeps a field that has just appeared from getting the focus
    event.preventDefault()
    event.stopImmediatePropagation()
  } else if (event.type === 'click') {
    forget()
    const { clientX: x, clientY: y } = event
    last = { x, y, time: performance.now(), control, under: control, since: -secondTapTime }
    watching = setInterval(look, 100)
  }
}

/** Call it before any other listener is added. */
export function heedSecondTaps() {
  for (const type of ['mousedown', 'click'] as const) window.addEventListener(type, judge, true)
  // when the user scrolls or drags, things move on purpose
  window.addEventListener('touchmove', forget, { capture: true, passive: true })
  watchMoves()
}
