/*
 * Checks which rows of the task's cards appear, which of them have a value, and which action the
 * bottom bar offers. The rows are read by name through a small helper, for different sides,
 * numbers of records and review states.
 */
import { expect, it } from 'vitest'
import { billRows, channelRows, currentStep, key, recordRows, serviceRows, type Panel } from './panel'
import { barAction } from './rules'
import type { TaskOrderRecord } from '@/api/aftersaleTaskOrder'

/**
 * Each record carries its own name in its text fields, so an expected "third" tells that the value
 * came from the third record.
 */
const recordsOf = (count: number, isResponsible = '1') =>
  ['first', 'appeal', 'third', 'fourth', 'fifth'].slice(0, count).map(name => ({
    approveName: name,
    approveTime: name,
    createTime: name,
    approvalComments: name,
    isResponsible,
    attachmentVoList: [{ fileName: name, fileUrl: '' }],
  }))

/**
 * Tells a row that is hidden ("no row") from one that is shown without a value (an empty string).
 * For a list of files it gives the name of the first.
 */
function read(rows: typeof recordRows, panel: Panel, name: string) {
  const row = rows.find(({ label, when }) => label === key(name) && (when?.(panel) ?? true))
  const value = row ? row.value!(panel) : 'no row'
  return (Array.isArray(value) ? value[0].fileName : value) ?? ''
}

// The expected values follow the order of the names below. With two records the last one is the
// appeal, so it must not appear as a review, unless a node is given: then its comments fill the
// opinion.
it.each([
  ['1', 1, '', ['first', 'first', 'first', '', '', '', '']],
  ['1', 2, '', ['', '', 'no row', 'appeal', 'appeal', 'appeal', 'appeal']],
  ['1', 2, '4', ['', 'appeal', 'no row', 'appeal', 'appeal', 'appeal', 'appeal']],
  ['1', 3, '', ['third', 'third', 'third', 'appeal', 'appeal', 'appeal', 'appeal']],
  ['2', 1, '', ['no row', 'no row', 'no row', '', '', '', '']],
  ['2', 5, '', ['no row', 'no row', 'no row', 'appeal', 'appeal', 'appeal', 'appeal']],
])('side %s with %i records, at node "%s"', (taskHandleType, count, node, expected) => {
  const panel = { task: { taskHandleType }, records: recordsOf(count), node }
  const names = [
    'reviewTime',
    'handlingAppealOpinion',
    'attachment',
    'appealant',
    'appealTime',
    'appealContent',
    'appealAttachments',
  ]
  expect(names.map(name => read(recordRows, panel, name))).toEqual(expected)
})

/**
 * Five records, the last with the same status as the result, because the service and bill rows
 * look at the last record while the step and the channel rows look at the result.
 */
const reviewed = (approvalStatus: string, task: TaskOrderRecord = {}): Panel => ({
  task: { ...task, taskAppealLiabilityResultVO: { isNeedJudgment: '1', approvalStatus } },
  records: [...recordsOf(4), { approveStatus: approvalStatus }],
  bill: { billId: 'JC1' },
  rules: [{ categoryLevel1: 'Q1', categoryLevel1Name: '交付' }],
})

// In status "3" the code Q1 has a rule and becomes its name, while Q19 has none and stays a code.
// The two missing category levels leave "售后||".
it.each([
  ['1', [3, '', '', '', '']],
  ['3', [4, '售后||', 'JC1', '交付', 'Q19']],
])('shows the outcome only of a review that has ended (status %s)', (status, expected) => {
  const panel = reviewed(status, {
    categoryLevel1: '售后',
    payChange: { categoryLevel1: 'Q1', categoryLevel2: 'Q19' },
  })
  expect([
    currentStep(panel),
    read(serviceRows, panel, 'ccNoResponsibilityCategory'),
    read(billRows, panel, 'rewardPunishBillId'),
    read(channelRows, panel, 'rewardPunishLevel1'),
    read(channelRows, panel, 'rewardPunishLevel2'),
  ]).toEqual(expected)
})

// Covers both halves of the rule: a reply needs an unfinished task and a tab other than the
// result; an appeal needs a finished task with a single record that says the store is responsible.
it.each([
  ['3', 'basic', recordsOf(0), 'reply'],
  ['3', 'result', recordsOf(1), undefined],
  ['5', 'replies', recordsOf(1), undefined],
  ['5', 'result', recordsOf(1), 'complaint'],
  ['5', 'result', recordsOf(1, '0'), undefined],
  ['5', 'result', recordsOf(2), undefined],
  ['5', 'result', null, undefined],
] as const)('the bar in status %s on the tab %s (case %#)', (taskStatus, tab, records, action) => {
  expect(barAction({ taskStatus, taskResponsibilityRecordVOList: records }, tab)).toBe(action)
})
