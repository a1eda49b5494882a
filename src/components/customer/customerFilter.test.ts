/*
 * Checks the list of conditions built from a customer filter, with the clock fixed because one
 * choice counts back from today.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { buildCustomerFilterItems } from './customerFilter'

afterEach(() => void vi.useRealTimers())

it('makes one condition of each choice, in a fixed order', () => {
  // Months count from 0, so this is 31 March. One month back would be 31 February, which rolls
  // over to 3 March.
  vi.useFakeTimers({ now: new Date(2025, 2, 31, 9) })
  const items = buildCustomerFilterItems({
    customerStatus: 2,
    city: null,
    province: '',
    cooperationStatus: '1',
    createTime: '0',
    startDate: '2025-01-01',
    endDate: '2025-01-31',
  })
  expect(items.map(({ field, fieldQueryType, fieldValue }) => [field, fieldQueryType, fieldValue])).toEqual([
    ['coopStatus', 10, '1'],
    ['province', 10, ''],
    ['createTime', 12, '2025-03-03 00:00:00,2025-03-31 23:59:59'],
    ['createTime', 12, '2025-01-01 00:00:00,2025-01-31 23:59:59'],
    ['customerStatus', 10, 2],
  ])
  expect(buildCustomerFilterItems({ startDate: '2025-01-01', createTime: '7' })).toEqual([])
})
