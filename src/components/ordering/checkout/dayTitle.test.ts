import { expect, it, vi } from 'vitest'
import { dayTitle } from './dayTitle'
import { loadTexts } from '@/locale'

it.each([
  ['2025-03-10 00:00:30', '今天'],
  ['2025-03-09 23:59:00', '昨天'],
  ['2025-03-08 00:00:00', '前天'],
  ['2025-03-07 12:00:00', '3.7'],
  ['2025-03-11 08:00:00', '3.11'],
])('calls the day of %s %s', async (time, title) => {
  await loadTexts('zh-CN')
  vi.useFakeTimers({ now: new Date('2025-03-10T00:01:00') })
  expect(dayTitle(time)).toBe(title)
  vi.useRealTimers()
})
