/*
 * Checks how the queue's filter becomes query conditions, how a tap changes the chosen statuses,
 * and how records become sentences. Today is passed in as 2026-03-05, so the results don't depend
 * on the clock.
 */
import { expect, it } from 'vitest'
import { announcementsOf, queueConditions, toggleStatus, type Narrowing } from './rules'

const conditions = (narrowing: Partial<Narrowing>) =>
  queueConditions({ keyword: '', statuses: [], engineerCode: 'all', ...narrowing }, '2026-03-05').map(item =>
    Object.values(item),
  )

it('sends the five conditions in their order, with their codes as text', () => {
  // The 4th is not today, so the day is sent and isToday turns to "1".
  expect(conditions({ keyword: 'A0', statuses: ['0', '3'], day: '2026-03-04', engineerCode: 'E1' })).toEqual([
    ['orderCodeOrSvcCode', '3', 'A0'],
    ['queueStatus', '10', '0,3'],
    ['arrivalDate', '3', '2026-03-04'],
    ['engineerCode', '10', 'E1'],
    ['isToday', '3', '1'],
  ])
})

// The status "-1" and today's own date add no condition, just like fields left empty.
it.each([{}, { statuses: ['-1'] }, { day: '2026-03-05' }])('asks for all of today with %o', narrowing =>
  expect(conditions(narrowing)).toEqual([['isToday', '3', '0']]),
)

it.each([
  [[], '0', ['0']],
  [['0'], '2', ['0', '2']],
  [['0', '2'], '0', ['2']],
  [['0', '2'], '-1', ['-1']],
  [['-1'], '-1', ['-1']],
  [['-1'], '1', ['1']],
])('of the chips %j, a tap on %s leaves %j', (chosen, tapped, left) =>
  expect(toggleStatus(chosen, tapped)).toEqual(left),
)

it('repeats each announcement as told, with the code in place of the first "#"', () => {
  // A count of 2 gives two sentences, 0 gives none and null gives one. A004 has no text, so its
  // number is spoken alone. The last record has neither and is dropped.
  expect(
    announcementsOf([
      { svcCode: 'A001', callNumberContent: '请#号到3#工位', callNumberTimes: 2 },
      { svcCode: 'A002', callNumberContent: '请#号', callNumberTimes: 0 },
      { svcCode: 'A003', callNumberContent: '下一位', callNumberTimes: null },
      { svcCode: 'A004', callNumberContent: null },
      { svcCode: null, callNumberContent: null },
    ]),
  ).toEqual(['请A001号到3#工位', '请A001号到3#工位', '下一位', 'A004'])
  expect(announcementsOf(null)).toEqual([])
})
