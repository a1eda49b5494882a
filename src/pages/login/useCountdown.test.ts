/*
 * Tests the countdown with fake timers, both in normal running and after the clock has jumped
 * ahead.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { useCountdown } from './useCountdown'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('counts from 60 down to 1, is over a minute later and can start again', () => {
  // The countdown registers its clean-up with the surrounding scope, so stopping the scope must
  // leave no timer.
  const scope = effectScope()
  const { msgTime, running, start } = scope.run(() => useCountdown())!
  expect(running.value).toBe(false)
  start()
  expect(msgTime.value).toBe(60)
  vi.advanceTimersByTime(59_000)
  expect(msgTime.value).toBe(1)
  vi.advanceTimersByTime(1000)
  expect(running.value).toBe(false)
  start()
  expect(msgTime.value).toBe(60)
  scope.stop()
  expect(vi.getTimerCount()).toBe(0)
})

it('has gone on while the phone slept', () => {
  const scope = effectScope()
  const { msgTime, running, start } = scope.run(() => useCountdown())!
  start()
  // This moves the clock without firing timers. With the next tick 41 seconds have passed, which
  // leaves 19.
  vi.setSystemTime(Date.now() + 40_000)
  vi.advanceTimersByTime(1000)
  expect(msgTime.value).toBe(19)
  vi.setSystemTime(Date.now() + 3_600_000)
  vi.advanceTimersByTime(1000)
  expect([msgTime.value, running.value]).toEqual([0, false])
  scope.stop()
})
