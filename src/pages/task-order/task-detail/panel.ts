/** The rows of the three result cards. They depend on the task's side and on the state of the appeal. */
import type { Level, RewardPunishRule } from '@/api/aftersaleJudgement'
import type { TaskOrderRecord, TaskResponsibilityRecord } from '@/api/aftersaleTaskOrder'
import type { RewardPunishmentBill } from '@/api/financeBill'
import type { InfoRow } from '@/components/record/InfoRows.vue'
import { hasEnded, isChannelSide, isServiceSide } from '@/components/taskOrder/taskOrder'
import { sameCode } from '@/utils/sameCode'

/**
 * What the rows read their values from. Without a bill the bill rows stay empty, and without rules
 * the categories appear as codes.
 */
export interface Panel {
  task: TaskOrderRecord
  /** The records of the task, followed by a new judgement that has not been sent. */
  records: TaskResponsibilityRecord[]
  /** The node of the approval. */
  node?: string
  bill?: RewardPunishmentBill | null
  rules?: RewardPunishRule[]
}
type Row = InfoRow<Panel>

export const key = (name: string) => `taskOrder.responsibilityAndRectification.${name}`

/**
 * This and the next helpers fall back to an empty object, so a row of a missing part gets
 * undefined instead of throwing.
 */
export const result = ({ task }: Panel) => task.taskAppealLiabilityResultVO ?? {}
/**
 * If a judgement that has not been sent is at the end of the records, the rows show that one.
 */
const last = ({ records }: Panel) => records.at(-1) ?? {}
/**
 * Found by its position alone, so nothing may be put before it or between the first two records.
 */
const appeal = ({ records }: Panel) => records[1] ?? {}
const adjustment = ({ task }: Panel) => task.payChange ?? {}
const notice = ({ task }: Panel) => task.taskCorrectionPunishNotifyVO ?? {}

const row = (name: string, value: Row['value'], more?: Partial<Row>): Row => ({
  label: key(name),
  value,
  ...more,
})
/**
 * A condition in "when" removes the row. Use filledIf instead where the label should stay and just
 * the value is missing.
 */
const service = { when: ({ task }: Panel) => isServiceSide(task) }
const channel = { when: ({ task }: Panel) => isChannelSide(task) }
const yesOrNo = { dict: 'work_order_yes_no', highlight: true }
const time = { as: 'time' } as const
/**
 * Makes three rows, one for each level. The levels are literal types, so that a key such as
 * `categoryLevel${level}` is known to the compiler.
 */
const levels = (value: (panel: Panel, level: Level) => unknown, more?: Partial<Row>) =>
  ([1, 2, 3] as const).map(level => row(`rewardPunishLevel${level}`, panel => value(panel, level), more))

/** Rows that are always shown, but have a value only if the condition is true. */
const filledIf = (holds: (panel: Panel) => unknown, rows: Row[]): Row[] =>
  rows.map(one => ({ ...one, value: panel => (holds(panel) ? one.value!(panel) : undefined) }))

/**
 * The steps for the task's side, or none if it belongs to neither. The two "reviews.task" labels
 * are complete keys already and must not go through key().
 */
export function stepsOf({ task }: Panel) {
  if (isServiceSide(task))
    return ['firstLevelResponsibility', 'storeAppeal', 'responsibilityDecision'].map(key)
  if (!isChannelSide(task)) return []
  return ['reviews.task.raised', key('storeAppeal'), 'reviews.task.approval', key('responsibilityDecision')]
}

/**
 * The result decides first: once its approval has ended, the step is 4 whatever the number of
 * records. Before that the records are counted up to 3, so five records with an open approval
 * still give 3.
 */
export const currentStep = (panel: Panel) =>
  hasEnded(result(panel).approvalStatus) ? 4 : Math.min(panel.records.length, 3)

/**
 * Part of channelRows, but not of serviceRows.
 */
export const needRow = row('isResponsibilityRequired', panel => result(panel).isNeedJudgment, yesOrNo)

/**
 * The first and the third record are judgements, the second is the appeal. With two records, the
 * time and comments of the last one would be the appeal's, not a reviewer's. None or more than
 * three give false as well.
 */
const endsWithJudgement = ({ records }: Panel) => [1, 3].includes(records.length)

/**
 * The rows up to the attachment describe the last record and are for the service side. The appeal
 * rows read the second record, so with one record they are there but empty. On the service side
 * the appeal's content is also emptied from the fourth record on.
 */
export const recordRows: Row[] = [
  row('appealReviewNode', panel => last(panel).node, { ...service, dict: 'appeal_review_node' }),
  ...levels((panel, level) => last(panel)[`rewardPunishLevel${level}Name`], service),
  row('rewardPunishAmount', panel => last(panel).amount, { ...service, as: 'money' }),
  ...filledIf(endsWithJudgement, [
    row('reviewTime', panel => last(panel).approveTime, { ...service, ...time }),
  ]),
  ...filledIf(
    panel => endsWithJudgement(panel) || panel.node,
    [row('handlingAppealOpinion', panel => last(panel).approvalComments, service)],
  ),
  row('attachment', panel => last(panel).attachmentVoList, {
    // Unlike the rows above, this one disappears if there is nothing to show. It takes a judgement
    // with at least one file.
    when: panel =>
      isServiceSide(panel.task) && endsWithJudgement(panel) && !!last(panel).attachmentVoList?.length,
  }),
  row('appealant', panel => appeal(panel).approveName),
  row('appealMethod', panel => appeal(panel).appealMode, { ...channel, dict: 'appeal_mode' }),
  row('appealTime', panel => appeal(panel).createTime, time),
  ...filledIf(
    ({ task, records }) => !isServiceSide(task) || records.length <= 3,
    [row('appealContent', panel => appeal(panel).approvalComments)],
  ),
  row('appealAttachments', panel => appeal(panel).attachmentVoList),
]

/**
 * Needs a judgement to be required and the last record's review to have ended. Without records
 * there is nothing to wait for, so the first condition decides alone.
 */
export const showResponsibility = (panel: Panel) =>
  sameCode(result(panel).isNeedJudgment, 1) && (!panel.records.length || hasEnded(last(panel).approveStatus))

const statusRow = row('appealReviewStatus', panel => result(panel).approvalStatus, {
  dict: 'task_approval_status',
  highlight: true,
})
/**
 * Used in both cards: serviceRows holds it back until the responsibility may be shown, channelRows
 * does not. That works because filledIf copies a row instead of changing it.
 */
const endRow = row('appealReviewCompletionTime', panel => result(panel).approvalCompleteTime, time)

/**
 * The status stays visible during a review, while the outcome below has labels without values.
 */
export const serviceRows: Row[] = [
  statusRow,
  ...filledIf(showResponsibility, [
    row('isResponsible', panel => result(panel).isResponsible, { dict: 'work_order_yes_no' }),
    row('ccNoResponsibilityCategory', ({ task }) =>
      [task.categoryLevel1, task.categoryLevel2, task.categoryLevel3].join('|'),
    ),
    endRow,
    row('handlingAppealOpinion', panel => result(panel).approvalComments),
  ]),
]

/**
 * Tied to the same condition as the outcome in serviceRows, so both cards fill at the same moment.
 */
export const billRows = filledIf(showResponsibility, [
  row('isGenerateRewardPunish', ({ task }) => task.isGeneratedRewardPunish, yesOrNo),
  row('rewardPunishBillId', ({ bill }) => bill?.billId, { as: 'code' }),
  ...levels(({ bill }, level) => bill?.[`reasonLevel${level}`]),
  row('rewardPunishAmount', ({ bill }) => bill?.amount, { as: 'money', highlight: true }),
])

/**
 * Gives the name from the first rule with the same code at this level, or the code itself while
 * the rules are not loaded or have no name for it.
 */
function getCategoryName(panel: Panel, level: Level) {
  const code = adjustment(panel)[`categoryLevel${level}`]
  const rule = panel.rules?.find(one => sameCode(one[`categoryLevel${level}`], code))
  // The code is checked first, so a level that the adjustment leaves empty can't get a name from a
  // rule.
  return (code && rule?.[`categoryLevel${level}Name`]) || code
}

/**
 * Looks at the result alone, whereas showResponsibility also looks at the last record.
 */
const isDecided = (panel: Panel) => hasEnded(result(panel).approvalStatus)

/** Whether the rules are needed: only a payment adjustment contains codes of categories instead of names. */
export const needsRules = (panel: Panel) =>
  isChannelSide(panel.task) &&
  isDecided(panel) &&
  ([1, 2, 3] as const).some(level => adjustment(panel)[`categoryLevel${level}`])

/**
 * The adjustment's state is shown at any time, but its categories and amount are filled only after
 * the decision.
 */
export const channelRows: Row[] = [
  needRow,
  statusRow,
  endRow,
  row('isPunished', panel => result(panel).isPunished, yesOrNo),
  row('isGenerateAdjustmentOrder', panel => adjustment(panel).isGenerated, yesOrNo),
  row('adjustmentApprovalStatus', panel => adjustment(panel).approvalStatus, {
    dict: 'payment_adjustment_approval_status',
    highlight: true,
  }),
  row('adjustmentGenerationTime', panel => adjustment(panel).generateTime, time),
  row('adjustmentBillId', panel => adjustment(panel).payChangeNo, { as: 'code' }),
  ...filledIf(isDecided, [
    ...levels(getCategoryName),
    row('adjustmentAmount', panel => adjustment(panel).changeAmount, { as: 'money', highlight: true }),
  ]),
]

/**
 * The approval status is for the channel side only. The single attachment is wrapped in a list,
 * and the filter leaves that list empty if there is no file or it has no name.
 */
export const noticeRows: Row[] = [
  row('isGenerateNotice', panel => notice(panel).isGenerated, yesOrNo),
  row('noticeType', panel => notice(panel).notifyType, { dict: 'notify_type' }),
  row('noticeGenerationTime', panel => notice(panel).generateTime, time),
  row('noticeApprovalStatus', panel => notice(panel).approvalStatus, {
    ...channel,
    dict: 'task_approval_status',
  }),
  row('noticeAttachments', panel => [notice(panel).attachmentVo].filter(file => file?.fileName)),
]
