/*
 * Checks the range that runs from the start of a day, week or month to the end of today.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { periodUntilToday, type Period } from './period'

// Each case replaces the clock, so the real one is put back afterwards.
afterEach(() => void vi.useRealTimers())

test.each<[string, Period, string]>([
  ['2025-11-02', 'week', '2025-10-27'], // a Sunday is the last day of its week
  ['2025-11-03', 'week', '2025-11-03'],
  ['2025-11-02', 'month', '2025-11-01'],
  ['2025-11-02', 'day', '2025-11-02'],
])('on %s the %s begins on %s', (today, period, start) => {
  // Without a zone the text is read as local time, so the date holds in every time zone.
  vi.useFakeTimers({ now: new Date(`${today}T08:30:00`) })
  expect(periodUntilToday(period)).toEqual([`${start} 00:00:00`, `${today} 23:59:59`])
})
