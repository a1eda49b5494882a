import { afterEach, expect, it, vi } from 'vitest'
import { isMonthKey, monthItem, recentMonths } from './month'

afterEach(() => vi.useRealTimers())

it('counts back over the turn of the year, and skips no short month on a 31st', () => {
  vi.setSystemTime('2025-03-31T12:00:00')
  expect(recentMonths(5)).toEqual(['2025.03', '2025.02', '2025.01', '2024.12', '2024.11'])
})

it('spans a month from its first second to its last', () => {
  expect(monthItem('dateMonth', '2024.02')?.fieldValue).toBe('2024-02-01 00:00:00,2024-02-29 23:59:59')
})

it('knows a key from what else an address may hold', () => {
  expect(['2025.12', '2025.1', '2025.13', '2025-03', '', null].filter(isMonthKey)).toEqual(['2025.12'])
})
