/*
 * Runs `pageOf` and `matches` on small in-memory data and compares the outcome with expected ids,
 * truth values or totals. The first table sends whole queries through `pageOf` and joins the ids
 * of the returned page, so one string shows both which rows were found and their order. The second
 * table gives `matches` a row of its own for each case, where the shared rows have no fitting
 * values.
 */
import { expect, test } from 'vitest'
import { matches, pageOf, type PageQuery, type QueryItem } from './query'

/**
 * The expected ids below depend on these values. `status` mixes texts with a number, and '12'
 * contains both 1 and 2, so a mere text search for '1,2' would also find c. The amounts 9, 10 and
 * 200 would sort as 10, 200, 9 if they were compared as texts. `pageOf` sorts a filtered copy, so
 * the cases can share the array.
 */
const rows = [
  {
    id: 'a',
    status: '1',
    customerName: '杭州远途',
    orderNo: 'X0010',
    createTime: '2025-06-30 18:00:00',
    amount: 9,
  },
  {
    id: 'b',
    status: 2,
    customerName: '苏州新程',
    orderNo: 'x0020',
    createTime: '2025-06-01 00:00:00',
    amount: 10,
  },
  {
    id: 'c',
    status: '12',
    customerName: '成都蜀行',
    orderNo: 'Y0010',
    createTime: '2025-07-01 09:30:00',
    amount: 200,
  },
]
/**
 * `product` is no field of the rows, so `read` calls this function instead. It returns two values,
 * and a match in either is enough: '蜀行' finds c by its customer name.
 */
const fields = { product: (row: (typeof rows)[0]) => [row.orderNo, row.customerName] }

const where = (field: string, fieldQueryType: number | string, fieldValue: unknown) => ({
  field,
  fieldQueryType,
  fieldValue,
})

// Ranges are 'from,to', and either side may be empty. For ',2025-06-30', row a's time is cut to
// the 10 characters of the limit, so 18:00 on that day still counts. '2025.06' becomes the prefix
// '2025-06', and `create_time` is read as `createTime`. Page 2 of size 2 starts at index (2 - 1) *
// 2 = 2, which leaves c.
test.each<[string, PageQuery, string]>([
  ['no condition', {}, 'abc'],
  ['equal', { items: [where('status', 1, '1')] }, 'a'],
  ['equal, as text and number', { items: [where('status', '1', '2')] }, 'b'],
  ['contains, in any case', { items: [where('orderNo', 3, 'X00')] }, 'ab'],
  ['one of several', { items: [where('status', '10', '1,2')] }, 'ab'],
  ['one of several numbers', { items: [where('status', 10, [2, 12])] }, 'bc'],
  ['a typed part of a name', { items: [where('customerName', 10, '新程')] }, 'b'],
  ['a month', { items: [where('createTime', 10, '2025.06')] }, 'ab'],
  ['from and to', { items: [where('createTime', 12, '2025-06-02 00:00:00,2025-07-01 23:59:59')] }, 'ac'],
  ['to the end of a day', { items: [where('createTime', 12, ',2025-06-30')] }, 'ab'],
  ['from only', { items: [where('createTime', 12, '2025-07-01,')] }, 'c'],
  ['a range of numbers', { items: [where('amount', 12, '10,200')] }, 'bc'],
  ['an empty condition', { items: [where('orderNo', 3, ''), where('status', 10, null)] }, 'abc'],
  ['several conditions', { items: [where('orderNo', 3, '0010'), where('status', 10, '12')] }, 'c'],
  [
    'one text looked for in two fields',
    { items: [where('orderNo', 3, '新程'), where('customerName', 3, '新程')] },
    'b',
  ],
  ['a field that the rows don’t have', { items: [where('product', 3, '蜀行')] }, 'c'],
  ['sorted, numbers as numbers', { sortField: 'amount', sortOrder: 'desc' }, 'cba'],
  ['sorted by a column’s name', { sortField: 'create_time', sortOrder: 'asc' }, 'bac'],
  ['the second page', { current: 2, size: 2 }, 'c'],
])('finds rows: %s', (_, query, found) => {
  expect(
    pageOf(rows, query, fields, ['orderNo', 'customerName'])
      .records.map(row => row.id)
      .join(''),
  ).toBe(found)
})

// Only `name` and `code` belong to the search box here, so equal texts for `status` and `type`
// remain two separate conditions. For a stored day, the range's start is cut to the day's length:
// '2025-03-01' >= '2025-03-01' holds, whereas the uncut start would sort after it. Codes are
// compared whole, so '11,12' shares none with '1,2'.
test.each<[string, object, QueryItem[], boolean]>([
  [
    'equal texts must both hold',
    { status: '1', type: '2' },
    [where('status', 3, '1'), where('type', 3, '1')],
    false,
  ],
  [
    'also beside a search box',
    { status: '2', name: '1' },
    [where('status', 3, '1'), where('name', 3, '1')],
    false,
  ],
  [
    'a day that the range begins with',
    { day: '2025-03-01' },
    [where('day', 12, '2025-03-01 00:00:00,2025-03-31 23:59:59')],
    true,
  ],
  [
    'a day that it ends with',
    { day: '2025-03-31' },
    [where('day', 12, '2025-03-01 00:00:00,2025-03-31 23:59:59')],
    true,
  ],
  ['the day before', { day: '2025-02-28' }, [where('day', 12, '2025-03-01 00:00:00,')], false],
  [
    'a time before the range’s',
    { day: '2025-03-01 08:00:00' },
    [where('day', 12, '2025-03-01 09:00:00,')],
    false,
  ],
  ['one of the stored codes', { scope: '1,2' }, [where('scope', 10, '2')], true],
  ['all of them', { scope: '1,2' }, [where('scope', 10, '1,2')], true],
  ['no part of a code', { scope: '11,12' }, [where('scope', 10, '1,2')], false],
])('judges a row: %s', (_, row, items, isFound) => {
  expect(matches(row, items, {}, ['name', 'code'])).toBe(isFound)
})

test('counts all rows that were found, not those of the page', () => {
  // Rows a and b match, but the page holds only a. The total is taken before the page is cut out.
  expect(pageOf(rows, { size: 1, items: [where('status', 10, '1,2')] }).total).toBe(2)
})
