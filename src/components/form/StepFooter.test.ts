/*
 * Clicks the second button of a mounted footer under fake timers, to pin down which taps emit
 * `next`.
 */
import { expect, it, vi } from 'vitest'
import { createApp, h, nextTick } from 'vue'
import StepFooter from './StepFooter.vue'
import { i18n } from '@/locale'

it('takes two quick taps for one step', async () => {
  vi.useFakeTimers()
  const next = vi.fn()
  const root = document.createElement('div')
  createApp(() => h(StepFooter, { mode: 'edit', currentTab: 1, totalTabs: 3, onNext: next }))
    .use(i18n)
    .mount(root)
  const [, button] = root.querySelectorAll('button')
  // The counts are running totals: the taps at 0 and 100 ms give one `next`, the tap at 300 ms the
  // second.
  for (const [pause, steps] of [
    [100, 1],
    [200, 1],
    [0, 2],
  ] as const) {
    button!.click()
    expect(next).toHaveBeenCalledTimes(steps)
    vi.advanceTimersByTime(pause)
    await nextTick()
  }
  vi.useRealTimers()
})
