import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import {
  between,
  contains,
  dateRange,
  equals,
  lastMonths,
  oneOf,
  periodItem,
  queryItem,
  queryItems,
  thisWeek,
} from './query'

beforeEach(() => void vi.useFakeTimers({ now: new Date(2025, 2, 31, 9) }))
afterEach(() => void vi.useRealTimers())

it('makes conditions of what was given, in the type it was given', () => {
  expect(
    queryItems([
      equals('type', 0),
      equals('type', ''),
      contains('orderNo', '  SP1 '),
      contains('orderNo', '   '),
      oneOf('status', ['01', '02']),
      oneOf('status', []),
      oneOf('status', 3),
      between('price', 0, ''),
      between('price', '', undefined),
      queryItem('storeName', 3, ''),
    ]),
  ).toEqual([
    { field: 'type', fieldQueryType: 1, fieldValue: 0 },
    { field: 'orderNo', fieldQueryType: 3, fieldValue: 'SP1' },
    { field: 'status', fieldQueryType: 10, fieldValue: '01,02' },
    { field: 'status', fieldQueryType: 10, fieldValue: 3 },
    { field: 'price', fieldQueryType: 12, fieldValue: '0,' },
    { field: 'storeName', fieldQueryType: 3, fieldValue: '' },
  ])
  expect(queryItems([equals('id', 7)], 'text')).toEqual([{ field: 'id', fieldQueryType: '1', fieldValue: 7 }])
})

it.each([
  ['2025-03-01', '2025-03-31', '', '2025-03-01 00:00:00,2025-03-31 23:59:59'],
  ['', '2025-03-31', '', ' 00:00:00,2025-03-31 23:59:59'],
  ['2025-03-01', undefined, '', '2025-03-01 00:00:00, 23:59:59'],
  ['2025-03-01', undefined, '2999-01-01', '2025-03-01 00:00:00,2999-01-01 23:59:59'],
  ['2025-03-01 08:30:00', '2025-03-02', '', '2025-03-01 08:30:00,2025-03-02 23:59:59'],
  ['', '', '2999-01-01', undefined],
])('covers whole days: %s to %s', (from, to, latest, value) => {
  expect(dateRange('createTime', from, to, latest)?.fieldValue).toBe(value)
})

it('counts months back from the end of a longer one', () => {
  expect(lastMonths(1)).toEqual(['2025-03-03', '2025-03-31'])
  expect(lastMonths(1, 'clamp')).toEqual(['2025-02-28', '2025-03-31'])
  expect(lastMonths(6)[0]).toBe('2024-10-01')
  expect(periodItem('createTime', { months: 3 })?.fieldValue).toBe('2024-12-31 00:00:00,2025-03-31 23:59:59')
  expect(periodItem('createTime', {})).toBeUndefined()
})

it.each([
  ['a Monday', new Date(2025, 2, 31), '2025-03-31 00:00:00', '2025-04-06 23:59:59'],
  ['a Sunday', new Date(2025, 3, 6), '2025-03-31 00:00:00', '2025-04-06 23:59:59'],
])('knows the week of %s', (_, now, from, to) => {
  vi.setSystemTime(now)
  expect(thisWeek()).toEqual({ from, to })
})
