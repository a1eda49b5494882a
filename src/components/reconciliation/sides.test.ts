/*
 * Checks the rules in which the accounts of customers and stores differ: tabs, filter options and
 * list conditions, and also the hidden amounts of past months and the shortened type labels. The
 * sides are called directly with a small stub dictionary, so no request is made. Conditions are
 * compared as plain text made by `written`.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { buildBusinessTabs, customerDetails, customerOverview, ofPresent } from './customerAccounts'
import { shortDictLabels, type Dict, type Kind, type OverviewSide } from './sides'
import { buildStoreTabs, storeDetails, storeOverview } from './storeAccounts'
import type { QueryItem } from '@/api/query'
import type { Option } from '@/components/form/options'
import { offerOf, type MaybeLate } from '@/utils/late'
import { oneOf } from '@/utils/query'

// One test sets the clock, which would otherwise stay set for the tests after it.
afterEach(() => vi.useRealTimers())

const types = (kinds: Kind[]) => kinds.map(({ type }) => type)
/**
 * Joins the values in the order of their properties, so the expected texts depend on that order
 * too.
 */
const written = (items: QueryItem[]) => items.map(item => Object.values(item).join(' '))
/**
 * 2024 is a leap year, so the month has to end on the 29th.
 */
const february = '12 2024-02-01 00:00:00,2024-02-29 23:59:59'

// The general tab `stores` is missing only when exactly one kind has accounts. With none, it
// stands alone.
test.each([
  [2, 5, ['agent', 'service'], ['stores', 'experience_store', 'service_store']],
  [3, 0, ['agent'], ['experience_store']],
  [0, 1, ['service'], ['service_store']],
  [0, 0, [], ['stores']],
])('the tabs for %i and %i accounts', (first, second, ofCustomers, ofStores) => {
  expect(types(buildBusinessTabs(first, second))).toEqual(ofCustomers)
  expect(types(buildStoreTabs(first, second))).toEqual(ofStores)
})

/**
 * `N115` is one of the companies offered to customers and `N999` is not, so only the first may
 * appear under `salesCompany`.
 */
const codes = ['10', '30', '40', '50', '60', 'N115', 'N999']
const dict: Dict = {
  options: name => ({
    rows: codes
      .filter(code => code.startsWith('N') === (name === 'sales_company'))
      .map(value => ({ value, label: value })),
  }),
  nameOf: () => undefined,
}
const all = '10,30,40,50,60'

test.each<[OverviewSide, Kind[], number, Record<string, string>]>([
  [customerOverview, buildBusinessTabs(1, 1), 0, { accountType: '10,30', salesCompany: 'N115' }],
  [customerOverview, buildBusinessTabs(1, 1), 1, { accountType: '40,50,60', salesCompany: 'N115' }],
  [
    customerOverview,
    buildBusinessTabs(0, 1),
    0,
    { customerType: '01,02', accountType: all, salesCompany: 'N115' },
  ],
  [storeOverview, buildStoreTabs(1, 1), 0, { storeType: all, accountType: all }],
  [storeOverview, buildStoreTabs(1, 1), 1, { accountType: '10,30,40' }],
  [storeOverview, buildStoreTabs(1, 1), 2, { accountType: '50,60' }],
  [storeOverview, buildStoreTabs(0, 1), 0, { storeType: all, accountType: all }],
])('the filter offers what belongs to the tab (%#)', (side, kinds, place, offered) => {
  const sections = side.sections(kinds[place]!, kinds, dict) as { key: string; options: MaybeLate<Option> }[]
  expect(
    Object.fromEntries(
      sections.map(({ key, options }) => [
        key,
        offerOf(options)
          .rows.map(one => one.value)
          .join(),
      ]),
    ),
  ).toEqual(offered)
})

test('each list names the month and the customers in its own way', () => {
  const choice = {
    customerCodes: ['A', 'B'],
    storeCodes: ['S'],
    filter: { accountType: ['50'], salesCompany: ['N115'] },
  }
  expect(
    written(customerOverview.conditions({ ...choice, kind: buildBusinessTabs(0, 1)[0]! }, '2024.02')),
  ).toEqual([
    `dateMonth ${february}`,
    'accountType 10 50',
    'salesCompanyId 10 N115',
    'customerCode 10 A,B',
    'customerType 10 02',
  ])
  // The tab for all stores has no code, so no `storeType` follows. The `true` is the `equal` flag
  // of the month.
  expect(written(storeOverview.conditions({ ...choice, kind: buildStoreTabs(1, 1)[0]! }, '2024.02'))).toEqual(
    [`dateMonth ${february} true`, 'accountType 10 50', 'customerGroupCode 10 A,B', 'storeCode 10 S'],
  )
  const account = { accountType: '20', customerCode: 'A', salesCompanyId: '' }
  expect(written(customerDetails.conditions(account, '2024.02', oneOf('paymentType', ['4'])))).toEqual([
    `dateMonth ${february}`,
    'accountType 10 20',
    'paymentType 10 4',
    'customerCode 10 A',
  ])
})

// Without a `storeCode`, that condition is dropped, which makes the month the first item.
test.each([
  ['50', 'occurTime'],
  ['40', 'createDate'],
  ['80', 'createDate'],
])("a store's account %s finds its month by %s", (accountType, field) =>
  expect(written(storeDetails.conditions({ accountType }, '2024.02'))[0]).toBe(`${field} ${february}`),
)

test('only the present has an available balance', () => {
  // A day in the middle of the month is in January in every time zone.
  vi.setSystemTime('2025-01-15')
  const available = (year: number, month: number) =>
    ofPresent('accountBalance')({ year, month, accountBalance: 7 })
  expect([available(2024, 12), available(2025, 1)]).toEqual([undefined, 7])
})

// Three labels of 4 characters with two separators make 4 + 2 + 4 + 2 + 4 = 16, one over the limit
// of 15, so the text is cut. The case with `abc` has exactly 15 and stays whole.
test.each([
  [null, ''],
  ['1,,9', '销售返利, 9'],
  ['1,1,abc', '销售返利, 销售返利, abc'],
  ['1,1,1', '销售返利, 销售返利, 销售返...'],
])('the types %j read %j', (codes, text) =>
  expect(shortDictLabels(codes, { rows: [{ value: 1, label: '销售返利' }] })).toBe(text),
)
