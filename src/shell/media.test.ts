import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { chooseFiles } from './media'
import { Cancelled } from './message'

let inFront: boolean
const turn = (now: boolean) => {
  inFront = now
  window.dispatchEvent(new Event(now ? 'focus' : 'blur'))
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(document, 'hasFocus').mockImplementation(() => inFront)
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

it('ends quietly in a web view that does not tell when nothing was chosen', async () => {
  let failure: unknown
  const choice = chooseFiles().catch(error => (failure = error))
  turn(false)
  await vi.advanceTimersByTimeAsync(60_000)
  // the question for a permission appears and disappears before the files are shown
  turn(true)
  await vi.advanceTimersByTimeAsync(500)
  turn(false)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(failure).toBeUndefined()
  turn(true)
  await vi.advanceTimersByTimeAsync(5000)
  await choice
  expect(failure).toBeInstanceOf(Cancelled)
  expect(document.querySelector('input')).toBeNull()
})
