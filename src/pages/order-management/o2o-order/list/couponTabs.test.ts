/*
 * Checks the query conditions of each tab as flat strings of field, operator and value, including
 * that blank keywords and empty filters leave no condition behind.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { conditionsOf, tabOf } from './couponTabs'

// The cases set a fixed system time, which must not leak into other tests.
afterEach(() => vi.useRealTimers())

test.each([
  [
    15,
    { orderSource: ['1', '3'], orderTime: { months: 1 } },
    ' 68 ',
    [
      'channel 10 1,3',
      'createTime 12 2025-03-03 00:00:00,2025-03-31 23:59:59',
      'outOrderNo 3 68',
      'verifyStatus 10 0,15',
    ],
  ],
  [
    10,
    { orderTime: { from: '2025-02-01', to: '2025-02-09' } },
    '',
    ['createTime 12 2025-02-01 00:00:00,2025-02-09 23:59:59'],
  ],
  [20, { orderSource: [], orderTime: {} }, '  ', ['verifyStatus 10 20']],
])('the conditions of tab %i', (tab, filter, keyword, expected) => {
  // Month 2 is March, so a period of one month becomes 1 to 31 March.
  vi.setSystemTime(new Date(2025, 2, 31))
  expect(conditionsOf(tabOf(tab), filter, keyword).map(item => Object.values(item).join(' '))).toEqual(
    expected,
  )
})
