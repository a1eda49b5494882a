/*
 * Checks the search and the sorting of engineers. The codes are joined to one text, so 'bca' means
 * b, then c, then a.
 */
import { expect, it } from 'vitest'
import { searchAndSort, toggleSort, type Sorting } from './engineers'

/**
 * The grades are texts, and '10' would come before '2' if they were compared as such. The null
 * name and the null count test the fallbacks.
 */
const engineers = [
  { engineerCode: 'a', engineerName: 'Tom Li', grade: '10', uncompletedWorkOrder: 2 },
  { engineerCode: 'b', engineerName: null, grade: '2', uncompletedWorkOrder: null },
  { engineerCode: 'c', engineerName: '李建军', grade: '2', uncompletedWorkOrder: 1 },
]
const shown = (keyword: string, sorting?: Sorting) =>
  searchAndSort(engineers, keyword, sorting)
    .map(({ engineerCode }) => engineerCode)
    .join('')

it('searches the names only, in any case', () => {
  expect([shown(' tOM '), shown('  '), shown('c')]).toEqual(['a', 'abc', ''])
})

it('sorts up, down and back to the order of the reply, by one field at a time', () => {
  let sorting: Sorting | undefined
  const taps = ['grade', 'grade', 'grade', 'grade', 'uncompletedWorkOrder', 'uncompletedWorkOrder'] as const
  // Each tap continues from the sorting that the previous one left.
  const seen = taps.map(by => shown('', (sorting = toggleSort(sorting, by))))
  expect(seen).toEqual(['bca', 'abc', 'abc', 'bca', 'bca', 'acb'])
})
