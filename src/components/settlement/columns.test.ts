/*
 * Checks the column sets against the real texts and the code lists against a change of language.
 * The texts have to be loaded before a label is read, so each test starts with that step.
 */
import { expect, test } from 'vitest'
import { providerStatuses } from './codes'
import * as sets from './columns'
import { loadTexts, setLocale, t } from '@/locale'

// the keys are built from the fields, so the check of the catalogue does not find them
test.each([
  ['provider settlements', sets.providerColumns],
  ['own store settlements', sets.ownStoreColumns],
  ['store settlements', sets.storeColumns],
  ["a provider's work orders", sets.workOrderColumns('provider')],
  ["a store's work orders", sets.workOrderColumns('store')],
  ["a provider's cost lines", sets.costColumns('provider')],
  ["a store's cost lines", sets.costColumns('store')],
  ['bills', sets.billColumns()],
  ["a store's bills", sets.billColumns('store')],
  ['invoices', sets.invoiceColumns],
])('every column of %s has a text of its own', async (_name, columns) => {
  await loadTexts('zh-CN')
  const texts = columns.map(({ label }) => t(label))
  // A label that still begins with the prefix of the keys has no text.
  expect(texts.filter(text => text.startsWith('afterSales.'))).toEqual([])
  // Two columns with the same text would make the set smaller than the list.
  expect(new Set(texts).size).toBe(columns.length)
})

test('within an application 1 is no, 2 is yes, and nothing is "无"', async () => {
  await loadTexts('zh-CN')
  const { value } = sets.appliedColumns.find(({ field }) => field === 'hasAttachment')!
  // 1, "2" and true are in `yesNo`. The others are not, so their truthiness decides: 0 and
  // undefined give "无", 7 gives "有".
  const texts = [1, '2', true, 0, undefined, 7].map(hasAttachment => value!({ hasAttachment }))
  expect(texts).toEqual(['否', '是', '是', '无', '无', '有'])
})

test('the labels of codes follow the language', async () => {
  await setLocale('en-US')
  // The index is a position, not a code: entry 4 is the one with code 5.
  expect(providerStatuses[4]!.label).toBe('Settled')
  await setLocale('zh-CN')
  expect(providerStatuses[4]!.label).toBe('已结算')
})
