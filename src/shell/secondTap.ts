/**
 * A thumb taps twice when nothing seems to happen, and the second tap must not answer what has come meanwhile. So a tap
 * does not count if what it hits came under the place of the last one less than half a second ago, whatever brought it
 * there: a page, a sheet, a late reply, the next row. A third and a fourth tap in the same rhythm do not count either.
 * Keys and screen readers click without a place, and always count.
 */
import { hasJustMoved, watchMoves } from './justMoved'

const pause = 500
/** A second tap lands within this many pixels of the first. */
const reach = 30
/** As long as an answer to the tap may still bring something. */
const longest = 12_000

interface Tap {
  x: number
  y: number
  time: number
  control: Element | null
  /** What lies under the place now, and since when. */
  under: Element | null
  since: number
}

let last: Tap | undefined
let watching: ReturnType<typeof setInterval> | undefined

/** What takes a tap here. The words and icons in it may be drawn anew without making it another thing. */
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
  if (Math.hypot(clientX - last.x, clientY - last.y) >= reach || now - last.since >= pause) return false
  last.since = now
  return true
}

function judge(event: MouseEvent) {
  if (!event.detail) return
  const control = controlOf(event.target as Element)
  if (isSecond(event, control) || (control !== last?.control && hasJustMoved(event))) {
    // also keeps a field that has just come from taking the focus
    event.preventDefault()
    event.stopImmediatePropagation()
  } else if (event.type === 'click') {
    forget()
    const { clientX: x, clientY: y } = event
    last = { x, y, time: performance.now(), control, under: control, since: -pause }
    watching = setInterval(look, 100)
  }
}

/** To be called before anything else listens. */
export function heedSecondTaps() {
  for (const type of ['mousedown', 'click'] as const) window.addEventListener(type, judge, true)
  // the user moves the things under the finger themselves
  window.addEventListener('touchmove', forget, { capture: true, passive: true })
  watchMoves()
}
