/*
 * Tests the form of a reviewer as plain data, without rendering a sheet. The cases follow a
 * judgement from the values copied out of earlier records, through the rows that can be edited and
 * their checks, to the request body. Helpers build a complete form or record, and each case
 * overrides only what it is about.
 */
import { describe, expect, it } from 'vitest'
import {
  agreeingWith,
  emptyReview,
  referenceOptions,
  reviewBody,
  takenOver,
  type ReviewForm,
} from './judgement'
import { evaluationRows, taskRows } from './judgementSheet'
import { problemOf, type Field, type Fields } from '@/components/form/field'
import { t } from '@/locale'

const form = (values: Partial<ReviewForm> = {}) => ({ ...emptyReview(), ...values })
/**
 * The row builders leave false or undefined in place of a row that does not apply.
 */
const shown = (rows: Fields<ReviewForm>) => rows.filter(row => !!row)
const names = {
  rewardPunishLevel1Name: '时效',
  rewardPunishLevel2Name: '上门',
  rewardPunishLevel3Name: '超时',
}
const punishing = (node: string, amount: number) => ({
  node,
  isResponsible: '1',
  amount,
  approvalComments: '属实',
  ...names,
})
/**
 * The punishing nodes have different amounts, so an amount in a result tells which record it was
 * copied from. Node 5 acquits and has none.
 */
const records = [
  punishing('4', 40),
  punishing('10', 100),
  { node: '5', isResponsible: '0' },
  punishing('6', 60),
]

describe('the body', () => {
  it.each([
    [{ amountRangeStart: 50, amountRangeEnd: 80 }, '50 ~ 80', [50, 80]],
    [{ amountRangeStart: 100, amountRangeEnd: 100 }, '100', [100, 100]],
    [{ amountRangeStart: null, amountRangeEnd: null }, '', [undefined, undefined]],
  ])('carries the range %o of the judgement agreed with', (range, text, ends) => {
    // The two ends become one text in the form and are split again for the body. Equal ends
    // collapse to a single "100", which then serves as both. Without ends the body has no range at
    // all, hence undefined.
    const agreed = form(agreeingWith({ ...punishing('4', 60.5), ...range }))
    const body = reviewBody(agreed, 'codes')
    expect([agreed.amountRange, body.amount, [body.amountRangeStart, body.amountRangeEnd]]).toEqual([
      text,
      60.5,
      ends,
    ])
  })

  it('has a reason in place of the punishment, with its names only for a task', () => {
    const reason = { nonResponsibleLevel2: 'W21', nonResponsibleLevel2Name: '缺货' }
    // The form still holds names and an amount of a punishment, to show that the verdict alone
    // decides what is sent.
    const acquitted = form({ ...names, ...reason, amount: '5', isResponsible: '0', approvalComments: '无责' })
    expect(reviewBody(acquitted, 'codes')).toEqual({
      isResponsible: '0',
      approvalComments: '无责',
      attachmentDTOList: [],
      nonResponsibleLevel1: '',
      nonResponsibleLevel2: 'W21',
    })
    expect(reviewBody(acquitted, 'codes and names')).toMatchObject(reason)
  })
})

describe('a node of a task', () => {
  it.each([
    ['4', '', ''],
    ['10', '', '40'],
    ['5', '', '100'],
    ['6', '', ''],
    ['7', '', ''],
    ['8', '6', '60'],
  ])('%s, referring to "%s", starts from the amount "%s" and without comments', (node, reference, amount) => {
    // Node 10 follows 4 and gets 40, and node 5 follows 10 and gets 100. Node 6 follows 5, which
    // has no amount. Nodes 7 and 8 copy only the opinion referred to, so an empty reference yields
    // nothing and "6" yields 60.
    expect(takenOver(form({ isResponsible: '1', reference }), records, node)).toMatchObject({
      amount,
      approvalComments: '',
    })
  })

  it('keeps comments and reference when it does not punish', () => {
    const kept = { isResponsible: '0', approvalComments: '再议', reference: '4' }
    const before = form({ ...kept, ...names, amount: '40' })
    // `takenOver` returns no key for comments or reference here, so spreading it over the form
    // clears the names and the amount but leaves those two.
    expect({ ...before, ...takenOver(before, records, '7') }).toEqual(form(kept))
  })

  it('can refer only to opinions that punish', () => {
    // Without the first record, node 4 has no opinion. The options keep the order 4, 10, 5, 6, so
    // 4 is disabled as missing and 5 as acquitting.
    expect(referenceOptions(records.slice(1)).map(({ disabled }) => disabled)).toEqual([
      true,
      false,
      true,
      false,
    ])
  })

  it.each([
    ['4', '1', ['rewardPunishLevel3Name', 'amount']],
    ['4', '0', ['nonResponsibleLevel2Name']],
    ['10', '1', ['amount']],
    ['10', '0', []],
    ['6', '1', ['rewardPunishLevel3Name', 'amount']],
    ['7', '1', ['reference']],
  ])('%s, with the verdict %s, may change %o', (node, isResponsible, editable) => {
    // Cuts off the verdict in front and the comments and attachments at the end, which are there
    // for every node.
    const rows = shown(taskRows(form({ isResponsible }), records, node)).slice(1, -2)
    expect(rows.filter(({ view }) => !view).map(({ name }) => name)).toEqual(editable)
  })
})

it.each([
  [{}, '', ''],
  [{ amount: '0.00' }, '', 'incomplete'],
  [{ rewardPunishLevel2Name: '' }, '', 'incomplete'],
  [{ approvalComments: '字'.repeat(501) }, 'tooLong', 'incomplete'],
])('checks case %# for an evaluation and for a task', (values, ofEvaluation, ofTask) => {
  // Complete for both kinds, so a problem can only come from the overridden value. An evaluation
  // accepts a zero amount and a missing level; a task does not, and it has the same message for a
  // comment that is too long.
  const filled = form({
    isAgreePrevious: '0',
    isResponsible: '1',
    approvalComments: '属实',
    amount: '1',
    ...names,
    ...values,
  })
  const problem = (rows: Fields<ReviewForm>) =>
    shown(rows)
      .map(row => problemOf(row as Field, filled))
      .find(Boolean) ?? ''
  expect([problem(evaluationRows(filled)), problem(taskRows(filled, [], '4'))]).toEqual(
    [ofEvaluation, ofTask].map(name => name && t(`reviews.judgement.${name}`)),
  )
})
