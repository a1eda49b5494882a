/*
 * Checks how a finance letter is answered and saved, which balance fields it shows, and how its
 * list is queried. The cases centre on loosely typed values: flags that arrive as booleans or
 * text, and types with or without a leading zero.
 */
import { expect, test } from 'vitest'
import { answerOf, balanceRows, letterConditions, saveRecord } from './letter'

test('a letter goes back as it came, with the answer, and with null for what is empty', () => {
  const letter = {
    id: '7',
    statementType: '02',
    pdfName: '',
    goodsTobOpeningBalance: 0,
    hasObjection: true,
    objectionRemark: '不符',
  }
  // True and "0" both have to become numbers, and a missing remark an empty string.
  expect(answerOf(letter)).toEqual({ hasObjection: 1, objectionRemark: '不符' })
  expect(answerOf({ hasObjection: '0' })).toEqual({ hasObjection: 0, objectionRemark: '' })
  // Only empty strings turn into null; the opening balance of 0 has to survive.
  expect(saveRecord(letter, { hasObjection: 0, objectionRemark: '' })).toEqual({
    ...letter,
    pdfName: null,
    hasObjection: 0,
    objectionRemark: null,
  })
})

// The third row is the margin's opening balance, whose field depends on the type; null counts as
// after-sales.
test.each([
  ['01', 'salesMarginTobOpening'],
  ['1', 'salesMarginTobOpening'],
  ['02', 'afterSalesTobOpening'],
  [null, 'afterSalesTobOpening'],
])('a letter of the type %j shows %s', (statementType, field) =>
  expect(balanceRows({ statementType })[2]!.field).toBe(field),
)

test('only both days narrow the list, and the whole letter lies between them', () => {
  const asked = (to?: string) =>
    letterConditions('2025.03', { dateRange: { from: '2025-03-01', to } }, [], '02').map(item => [
      item.field,
      item.fieldValue,
    ])
  const days = '2025-03-01 00:00:00,2025-03-31 23:59:59'
  expect(asked()).toEqual([
    ['year', 2025],
    ['month', 3],
    ['statementType', '02'],
  ])
  // Skips year and month. Both dates get the same range, which is what keeps the whole letter
  // inside it.
  expect(asked('2025-03-31').slice(2, 4)).toEqual([
    ['startDate', days],
    ['endDate', days],
  ])
})
