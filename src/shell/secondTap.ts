/**
 * Ignores taps on what the user cannot have meant, because it has only just appeared under the thumb. Users tap twice
 * when nothing seems to happen, and the second tap must not hit something that has come meanwhile: a page, a sheet, a
 * late reply, the next row. Keys and screen readers click without a position, and always count.
 */
import { expectChanges, hasJustMoved, watchMoves } from './justMoved'
import { pace } from './pace'

/** A second tap is within this many pixels of the first. */
const reach = 30
/** The longest time in which a reply to the tap may still change the screen. */
const patience = 12_000
const interval = 100

interface Tap {
  x: number
  y: number
  time: number
  control: Element | null
  /** The element that is now at the tap's position, and since when. */
  under: Element | null
  since: number
  /** The arriving popup at this position. What slides past the thumb with it is not new each time. */
  popup?: Element | null
  /** When the position was last looked at, and when a tap there was last ignored. */
  seen: number
  ignored: number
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
  const now = performance.now()
  const hit = document.elementFromPoint(last.x, last.y)
  const under = controlOf(hit)
  if (under !== last.under && !last.popup?.contains(under)) {
    // it came after the last look, but a phone that was busy since then has only just shown it
    const appeared = Math.max(last.seen, now - interval)
    // what comes right after the tap is what the user has asked for
    last.since = appeared > last.time + interval ? appeared : last.time
  }
  Object.assign(last, { under, popup: hit?.closest('[class*=-enter-active]'), seen: now })
  if (now > last.time + patience) forget()
}

function forget() {
  clearInterval(watching)
  last = undefined
}

function isSecond({ clientX, clientY }: MouseEvent, control: Element | null) {
  look()
  if (!last || control === last.control) return false
  if (Math.hypot(clientX - last.x, clientY - last.y) >= reach) return false
  const now = performance.now()
  const needsLongest = now - last.ignored < pace.secondTap || control?.matches('[type=submit]')
  if (now - last.since >= (needsLongest ? pace.longest : pace.secondTap)) return false
  last.ignored = now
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
    const time = performance.now()
    last = { x, y, time, control, under: control, since: -Infinity, seen: time, ignored: 0 }
    watching = setInterval(look, interval)
    expectChanges()
  }
}

/** Call it before any other listener is added. */
export function heedSecondTaps() {
  for (const type of ['mousedown', 'click'] as const) window.addEventListener(type, judge, true)
  // when the user scrolls or drags, things move on purpose
  window.addEventListener('touchmove', forget, { capture: true, passive: true })
  watchMoves(pace.aim)
}
