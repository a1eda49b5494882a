/*
 * Checks the rules for settlements without a backend: the conditions sent for lists, stepping
 * through months, reading a record from the address, and grouping and submitting applications.
 * Tests that depend on today set a fake clock, which is reset after each test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import {
  applicationsOf,
  batchOutcome,
  billItems,
  commonApplication,
  isEditable,
  recordIn,
  settlementItems,
  stepMonth,
  type SettlementFilter,
  type Submission,
} from './rules'
import type { QueryItem } from '@/api/query'

// Without this, the fixed date would remain in force for the tests that follow.
afterEach(() => vi.useRealTimers())

/**
 * Reduces each condition to its field, query type and value, so that the order is compared as
 * well.
 */
const written = (items: QueryItem[]) => items.map(item => [item.field, item.fieldQueryType, item.fieldValue])

test("a provider's conditions come in their order, and the filter's status replaces the tab's", () => {
  vi.useFakeTimers({ now: new Date(2025, 2, 31) })
  const filter = { settlementStatus: '4', period: { months: 1 }, expenseType: '2' }
  // One month before 31 March would be 31 February. With 28 days in that month it runs over to 3
  // March, where the period starts.
  expect(written(settlementItems('1', filter, '10200101'))).toEqual([
    ['customerSapCode', '3', '10200101'],
    ['settlementStatus', '3', '4'],
    ['settlementTime', '12', '2025-03-03 00:00:00,2025-03-31 23:59:59'],
    ['expenseType', '3', '2'],
  ])
})

test.each<[SettlementFilter, string[]]>([
  [{ settlementStatus: '', expenseType: '' }, ['3']],
  [{ period: { from: '2025-01-05', to: '' } }, ['3']],
  [{ period: { to: '2025-01-05' } }, ['3']],
  [{ period: { from: '2025-01-05', to: '2025-02-01' } }, ['3', '2025-01-05 00:00:00,2025-02-01 23:59:59']],
])("a store's list with the filter %j asks for %j", (filter, values) => {
  // Empty strings and a period with only one end add no condition, which leaves just the status of
  // the tab.
  expect(settlementItems('3', filter).map(item => item.fieldValue)).toEqual(values)
})

test('bills are asked for by direction, and by month only where one is given', () => {
  expect(written(billItems('1', {}))).toEqual([['direction', '10', '1']])
  expect(written(billItems('2', { year: '2025', month: '03' }))).toEqual([
    ['direction', '10', '2'],
    ['settlementYear', '10', '2025'],
    ['settlementMonth', '10', '03'],
  ])
})

test.each([
  ['2025.01', -1, '2024.12'],
  ['2024.12', 1, '2025.01'],
  ['2025.03', -1, '2025.02'],
])('from %s, %i month is %s, also on the 31st', (month, by, next) => {
  // The 31st is the critical day: a step that started from today could run over a short month.
  // `stepMonth` starts from the first day that `monthDays` gives for the month.
  vi.useFakeTimers({ now: new Date(2025, 2, 31) })
  expect(stepMonth(month, by)).toBe(next)
})

test('a record from the address is not decoded a second time, and what is none is not taken for one', () => {
  // Decoding this again would fail at the lone percent sign or turn "%20" into a space.
  const row = { remarks: '5% & "A%20B"' }
  expect(recordIn(JSON.stringify(row))).toEqual(row)
  // The last three are valid JSON but not records. Undefined becomes the text "undefined", which
  // does not parse.
  for (const text of [undefined, '', '{"a":', 'null', '7', '[]']) expect(recordIn(text)).toBeUndefined()
})

test('only drafts and returned applications can be changed', () => {
  // A missing status counts as 10, a draft, and numbers and strings are treated alike.
  const statuses = [undefined, 10, '40', '20', 30, '50']
  expect(statuses.filter(approvalStatus => isEditable({ approvalStatus }))).toEqual([undefined, 10, '40'])
})

test('rows of one application count as one', () => {
  const rows = ['A', 'B', 'A', '', undefined].map(expensePaymentCode => ({ expensePaymentCode }))
  expect(applicationsOf(rows)).toEqual(['A', 'B'])
})

test('settlements have an application in common only if none of them has another, or none', () => {
  // A settlement without an application counts as an empty number, so "A" with undefined makes two
  // different numbers. An empty list gives undefined.
  const codes = [['A', 'A'], ['A', 'B'], ['A', undefined], [undefined], []]
  const common = codes.map(all => commonApplication(all.map(expensePaymentCode => ({ expensePaymentCode }))))
  expect(common.map(Boolean)).toEqual([true, false, false, false, false])
})

test.each<[Submission[], string, number, number]>([
  [['done', 'done'], 'done', 2, 0],
  [['done', 'failed', 'done'], 'counted', 2, 1],
  [['refused', 'failed'], 'counted', 0, 2],
  [['failed', 'failed'], 'failed', 0, 2],
])('a batch of %j is %s', (results, kind, success, fail) => {
  // A single refusal is enough for "counted", even with no success, since "failed" requires that
  // every call itself failed.
  expect(batchOutcome(results)).toEqual({ kind, success, fail })
})
