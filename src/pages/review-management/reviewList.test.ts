/*
 * Checks the evaluation list's query conditions, the parsing of star ratings and the keys of a
 * work order. The order of conditions and of the joined quick search codes is part of what is
 * tested.
 */
import { expect, it } from 'vitest'
import { conditions, getValidStarCount, orderKeys } from './reviewList'

it('sends its conditions in order, with one for each answer about follow-ups', () => {
  const filter = { rating: 2, isReply: ['1', '0'], createDate: { from: '2024-05-01', to: '' } }
  // The empty end date leaves no condition, and the two follow-up answers stay separate instead of
  // being joined.
  expect(conditions({ keyword: 'GD1', tab: '3', filter, later: 'tab' }).map(Object.values)).toEqual([
    ['keyword', '3', 'GD1'],
    ['quickSearch', '1', '3'],
    ['serviceEvaluationStar', '10', 2],
    ['evaluationCreateStartDate', '10', '2024-05-01'],
    ['isFollowUp', '10', '1'],
    ['isFollowUp', '10', '0'],
    ['evaluationType', '10', '1'],
  ])
})

it.each([
  ['2', '1', 'tab', '1,2'],
  ['2', '6', 'filter', '2,6'],
  ['2', '', 'filter', '2'],
  ['all', '', 'tab', undefined],
] as const)('joins tab %s and quick choice "%s", the %s last', (tab, quickFilter, later, codes) => {
  // The code chosen later goes last; "all" and an empty choice add none, and with no codes the
  // condition is dropped.
  const items = conditions({ tab, filter: { quickFilter }, later })
  expect(items.find(({ field }) => field === 'quickSearch')?.fieldValue).toBe(codes)
})

it('counts stars only of a rating that says so', () => {
  // "6星" is out of range, "12星" has a digit too many, and "3" lacks the character for star.
  expect(['2星', '5星', '6星', '12星', '3', null].map(getValidStarCount)).toEqual([2, 5, 0, 0, 0, 0])
})

it('takes the year of the order as it is written', () => {
  // In UTC this moment is already in 2025, so the expected 2024 shows that no date conversion
  // takes place.
  const keys = ['2024-12-31T23:30:00-08:00', null].map(orderCreateTime =>
    orderKeys({ orderNo: 'N', orderCreateTime }),
  )
  expect(keys.map(({ richOrderCode }) => richOrderCode)).toEqual(['N2024', 'N'])
})
