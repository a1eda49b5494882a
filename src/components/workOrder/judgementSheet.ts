/** The sheet for judging an appeal. Its rows differ between evaluations and task orders. */
import { asAttachment } from './attachments'
import {
  agreeingWith,
  emptyReview,
  referenceOptions,
  reviewBody,
  rulesAt,
  takenOver,
  type ReviewForm,
} from './judgement'
import { pickReason, pickRule, type Subject } from './judgementPickers'
import type { EvaluationReview, ServiceEvaluationRecord } from '@/api/aftersaleEvaluation'
import type { Judgement } from '@/api/aftersaleJudgement'
import type { TaskResponsibilityRecord } from '@/api/aftersaleTaskOrder'
import { fillIn } from '@/components/form/fillIn'
import type { FormQuestion } from '@/components/form/FormSheet.vue'
import type { Field, Fields } from '@/components/form/useForm'
import { t } from '@/locale'

type Rows = Fields<ReviewForm>
type Row = Field<keyof ReviewForm>

const key = (name: string) => `reviews.judgement.${name}`
const taskOrderKey = (name: string) => `taskOrder.responsibilityAndRectification.${name}`
/**
 * The values are strings because the form's verdict is compared strictly with '1' and '0'. Numbers
 * would show neither punishment nor reasons.
 */
const answers = (yes: string, no: string) => [
  { value: '1', label: t(yes) },
  { value: '0', label: t(no) },
]

/** A level of a rule or a reason. Only the last level can be chosen; it determines the ones above. */
function level(name: keyof ReviewForm, label: string, onOpen?: false | (() => unknown)): Row {
  const row = { name, label, placeholder: t('common.pleaseSelect') + t(label) }
  return onOpen ? { ...row, kind: 'tap', onOpen } : { ...row, view: true }
}

/**
 * The rows show only names. `pickRule` also sets the codes that belong to them, which is why the
 * levels above the last cannot be edited separately. `canPick` is undefined for a node without
 * `picksRule`, which then sees all three levels as plain text.
 */
const ruleRows = (form: ReviewForm, subject: Subject, canPick?: boolean) => [
  level('rewardPunishLevel1Name', 'ticketDetail.rewardPunishLevel1'),
  level('rewardPunishLevel2Name', 'ticketDetail.rewardPunishLevel2'),
  level(
    'rewardPunishLevel3Name',
    'ticketDetail.rewardPunishLevel3',
    !!canPick && (() => pickRule(form, subject)),
  ),
]

const reasonRows = (form: ReviewForm, subject: Subject) => [
  level('nonResponsibleLevel1Name', 'ticketDetail.noResponsibilityLevel1'),
  level('nonResponsibleLevel2Name', 'ticketDetail.noResponsibilityLevel2', () => pickReason(form, subject)),
]

/**
 * The minus sign is a setting of the row and not part of the value: the body gets
 * `Number(form.amount)`, so "60.5" is sent as 60.5.
 */
const fine = (name: 'amount' | 'amountRange', label: string, view?: boolean): Row => ({
  name,
  label,
  view,
  type: 'amount',
  sign: '-',
  placeholder: t('common.pleaseInput') + t(label),
})
/**
 * Can only be viewed, as the text may be a range such as "50 ~ 80"; it is set by choosing a rule
 * or by copying a judgement.
 */
const referenceAmount = () => fine('amountRange', taskOrderKey('referenceAmount'), true)

const longestComment = 500

/**
 * The comments are read once per call, so the counter and the check hold for the text at that
 * moment. The rows have to be built again after each change, which is why the sheet gets `fields`
 * as a function of the form.
 */
const closingRows = ({ approvalComments }: ReviewForm, missing: string, tooLong: string): Rows => [
  {
    name: 'approvalComments',
    label: taskOrderKey('approvalComments'),
    multiline: true,
    placeholder: taskOrderKey('pleaseEnterApprovalComments'),
    // without a `maxlength`, because users who paste a longer text should decide themselves what to remove
    tip: `${approvalComments.length}/${longestComment}`,
    required: missing,
    // Exactly 500 characters still pass. The result is false if there is no problem, and the
    // message otherwise.
    check: () => approvalComments.length > longestComment && tooLong,
  },
  {
    name: 'attachments',
    label: taskOrderKey('attachment'),
    kind: 'files',
    max: 4,
    maxSize: Infinity,
    canRemove: false,
    entry: asAttachment,
  },
]

/**
 * `last` is the judgement that the reviewer can agree with. Agreeing copies it and locks the
 * verdict, the rule and the amount; the comments stay open.
 */
export function evaluationRows(form: ReviewForm, last?: Judgement): Rows {
  const agrees = form.isAgreePrevious === '1'
  const punishment = [
    ...ruleRows(form, 'evaluation', !agrees),
    referenceAmount(),
    fine('amount', key('actualAmount'), agrees),
  ]
  return [
    {
      name: 'isAgreePrevious',
      label: key('agrees'),
      kind: 'choice',
      options: answers(key('agree'), key('disagree')),
      required: true,
      // Disagreeing copies nothing and clears nothing, so after a change of mind the copied values
      // stay as a starting point that can be edited. Comments are replaced only if the earlier
      // judgement has some.
      changed: () => form.isAgreePrevious === '1' && Object.assign(form, agreeingWith(last)),
    },
    {
      name: 'isResponsible',
      label: taskOrderKey('isResponsible'),
      kind: 'choice',
      options: answers(key('responsible'), key('notResponsible')),
      required: true,
      disabled: agrees,
    },
    ...(form.isResponsible === '1' ? punishment : []),
    ...(form.isResponsible === '0' ? reasonRows(form, 'evaluation') : []),
    ...closingRows(form, taskOrderKey('pleaseEnterApprovalComments'), key('tooLong')),
  ]
}

/**
 * The node decides which rows there are and which of them can be edited; the records supply the
 * values it starts from.
 */
export function taskRows(form: ReviewForm, records: TaskResponsibilityRecord[], node: string): Rows {
  const { picksRule, isFirst, decides } = rulesAt(node)
  const required = key('incomplete')
  // Shared by the verdict and the reference, because either can change which opinion is copied.
  // `takenOver` returns only the fields to replace, so the verdict and the reference themselves
  // survive.
  const changed = () => Object.assign(form, takenOver(form, records, node))
  const options = referenceOptions(records).map(option => ({ ...option, label: t(option.label) }))
  // The levels are required even where they can only be viewed. A node that decides therefore
  // cannot leave the reference open: the levels stay empty, and the check fails until an opinion
  // has filled them.
  const punishment: Rows = [
    decides && { name: 'reference', label: taskOrderKey('reference'), kind: 'select', options, changed },
    ...ruleRows(form, 'task', picksRule).map(row => ({ ...row, required, star: false })),
    isFirst && referenceAmount(),
    {
      ...fine('amount', taskOrderKey('amount'), decides),
      star: false,
      // Catches a zero as well as an empty field: "0.00" is a text that is not empty, but its
      // number is 0.
      rule: () => !Number(form.amount) && required,
    },
  ]
  // A node other than the first that answers no gets neither punishment nor reasons, only the
  // comments and attachments.
  return [
    {
      name: 'isResponsible',
      label: taskOrderKey('isRequired'),
      kind: 'choice',
      options: answers('taskOrder.yesNoOptions.yes', 'taskOrder.yesNoOptions.no'),
      required,
      changed,
    },
    ...(form.isResponsible === '1' ? punishment : []),
    ...(form.isResponsible === '0' && isFirst ? reasonRows(form, 'task') : []),
    ...closingRows(form, required, required),
  ]
}

/**
 * Each call starts from a new empty form, so nothing carries over from a sheet opened before.
 */
const review = (title: string, ask: Pick<FormQuestion<ReviewForm>, 'fields' | 'save'>) =>
  fillIn({
    title: t(title),
    record: emptyReview(),
    confirmText: t('common.submit'),
    toast: true,
    ...ask,
  })

/** The sheet stays open until `send` has succeeded. */
export function judgeEvaluation(
  { evaluationNo, responsibilityList }: ServiceEvaluationRecord,
  send: (review: EvaluationReview) => Promise<unknown>,
) {
  const earlier = responsibilityList ?? []
  // The title follows from the number of earlier judgements: one gives 'first', two give 'second'.
  // With none the index is -1, and with three or more it is past the end, so both get the general
  // title.
  return review(key(['first', 'second'][earlier.length - 1] ?? 'title'), {
    // Without an earlier judgement `last` is undefined, and agreeing then just clears the fields.
    fields: form => evaluationRows(form, earlier.at(-1)),
    save: form =>
      send({ ...reviewBody(form, 'codes'), isAgreePrevious: form.isAgreePrevious, taskNo: evaluationNo }),
  })
}

/** Returns the judgement without sending it: it is sent with the approval's action. */
export const judgeTask = async (records: TaskResponsibilityRecord[], node: string) =>
  reviewBody(await review(key('task'), { fields: form => taskRows(form, records, node) }), 'codes and names')
