/**
 * Ignores taps on what the user cannot have meant, because it has only just appeared under the thumb. Users tap twice
 * when nothing seems to happen, and the second tap must not hit something that has come meanwhile: a page, a sheet, a
 * late reply, the next row. Keys and screen readers click without a position, and always count.
 */
import { hasJustMoved, watchMoves } from './justMoved'

/** Something new at the place of the last tap counts after so many milliseconds. */
export const secondTapTime = 500
const usual = {
  second: secondTapTime,
  /** The same for a button that submits, and for users who tap on and on. */
  longest: 1000,
  /** After something has moved, taps still go to its old place for so long. */
  aim: 300,
}
let times = usual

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
  /** The popups that the tap has opened at once, without waiting for a reply. */
  opened: Element[]
}

let last: Tap | undefined
let watching: ReturnType<typeof setInterval> | undefined

/** The element that handles a tap here. Its text and icon may be redrawn, and it is still the same control. */
const controlOf = (element: Element | null) =>
  element?.closest(
    'button, a, input, textarea, label, article, li, tr, .card, .van-overlay, [role], [tabindex]',
  ) ?? null

/** Popups that are still sliding or fading in. */
const arriving = '[class*="-enter-active"]'

function look() {
  if (!last) return
  const now = performance.now()
  const hit = document.elementFromPoint(last.x, last.y)
  const under = controlOf(hit)
  // it came after the last look, but a phone that was busy since then has only just shown it
  if (under !== last.under && !last.popup?.contains(under)) last.since = Math.max(last.seen, now - interval)
  Object.assign(last, { under, popup: hit?.closest(arriving), seen: now })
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
  const needsLongest = now - last.ignored < times.second || control?.matches('[type=submit]')
  if (now - last.since >= (needsLongest ? times.longest : times.second)) return false
  last.ignored = now
  return true
}

/** Whether a reply has opened this popup while the thumb was on its way to something else. */
function isSurprise(target: Element) {
  const popup = target.closest(arriving)
  return !!popup && !last?.opened.includes(popup)
}

function judge(event: MouseEvent) {
  if (!event.detail) return
  const target = event.target as Element
  const control = controlOf(target)
  if (isSecond(event, control) || isSurprise(target) || (control !== last?.control && hasJustMoved(event))) {
    // also keeps a field that has just appeared from getting the focus
    event.preventDefault()
    event.stopImmediatePropagation()
  } else if (event.type === 'click') {
    forget()
    const { clientX: x, clientY: y } = event
    const time = performance.now()
    const tap: Tap = {
      x,
      y,
      time,
      control,
      under: control,
      since: -Infinity,
      seen: time,
      ignored: 0,
      opened: [],
    }
    last = tap
    watching = setInterval(look, interval)
    setTimeout(() => (tap.opened = [...document.querySelectorAll(`.van-popup${arriving}`)]))
  }
}

/** Call it before any other listener is added. */
export function heedSecondTaps(given = usual) {
  times = given
  for (const type of ['mousedown', 'click'] as const) window.addEventListener(type, judge, true)
  // when the user scrolls or drags, things move on purpose
  window.addEventListener('touchmove', forget, { capture: true, passive: true })
  watchMoves(times.aim)
}
