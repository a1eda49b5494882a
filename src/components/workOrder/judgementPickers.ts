/*
 * Lets a reviewer choose a punishment rule or a reason for not being responsible, and copies the
 * choice into the form. Both functions change the form they are given, and only after the picker
 * has returned a row. Codes and names are stored together, because the sheet shows the names while
 * the request body needs the codes. The subject decides on filters, columns and search.
 */
import { h, type Component } from 'vue'
import { referenceOf, type ReviewForm } from './judgement'
import {
  fetchEvaluationRewardRulePage,
  fetchNonResponsibleLevel2Page,
  type NonResponsibleReason,
  type RewardPunishRule,
} from '@/api/aftersaleJudgement'
import { pick } from '@/components/picker/pick'
import InfoRows, { type InfoRow } from '@/components/record/InfoRows.vue'
import { t } from '@/locale'
import { queryItem } from '@/utils/query'

/** The subject of a judgement. Only the pickers for evaluations have a search box. */
export type Subject = 'evaluation' | 'task'

/**
 * Turns a list of columns into a functional component that draws one entry. The columns are fixed
 * when the picker opens; the entry arrives as the prop `row`.
 */
const drawn =
  <Row extends object>(rows: InfoRow<Row>[]) =>
  ({ row }: { row: Row }) =>
    h(InfoRows as Component, { data: row, rows })

function ruleColumns(subject: Subject): InfoRow<RewardPunishRule>[] {
  // The reference amount is shown as the form will store it: a fixed amount as it is, a range from
  // 50 to 80 as "50 ~ 80". A rule with neither falls back to its raw amount.
  const shared: InfoRow<RewardPunishRule>[] = [
    { label: 'ticketDetail.rewardPunishLevel1', field: 'categoryLevel1Name' },
    { label: 'ticketDetail.rewardPunishLevel2', field: 'categoryLevel2Name' },
    { label: 'ticketDetail.rewardPunishLevel3', field: 'categoryLevel3Name', highlight: true },
    { label: 'ticketDetail.referenceAmount', value: rule => referenceOf(rule) ?? rule.referenceAmount },
  ]
  if (subject === 'task')
    return [...shared, { label: 'taskOrder.responsibilityAndRectification.appealContent', field: 'remark' }]
  // The direction is numeric in these options, while the filter in `pickRule` passes it as a
  // string. Evaluations are offered only rules with direction 2, labelled here as a punishment.
  const options = [
    { value: 1, label: t('ticketDetail.reward') },
    { value: 2, label: t('ticketDetail.punish') },
  ]
  return [
    ...shared,
    { label: 'ticketDetail.direction', field: 'direction', options },
    { label: 'ticketDetail.sceneDescription', field: 'remark' },
  ]
}

export async function pickRule(form: ReviewForm, subject: Subject) {
  const rule = await pick<RewardPunishRule>({
    title: t('reviews.judgement.rules'),
    search: subject === 'evaluation' && t('ticketDetail.pleaseEnterRewardPunishLevel3Name'),
    // For a task the keyword is ignored, since its picker has no search box.
    load: (page, keyword) =>
      fetchEvaluationRewardRulePage({
        ...page,
        items:
          subject === 'task'
            ? [queryItem('deptType', 1, '2')]
            : [
                queryItem('deptType', 1, '1'),
                queryItem('direction', 1, '2'),
                queryItem('categoryLevel3Name', 3, keyword),
              ],
      }),
    code: ['categoryLevel1', 'categoryLevel2', 'categoryLevel3'],
    label: 'categoryLevel3Name',
    component: drawn(ruleColumns(subject)),
  })
  // All three levels are overwritten, with an empty text for a missing one, so that no part of a
  // rule chosen earlier remains beside the new one.
  for (const level of [1, 2, 3] as const) {
    form[`rewardPunishLevel${level}`] = rule[`categoryLevel${level}`] ?? ''
    form[`rewardPunishLevel${level}Name`] = rule[`categoryLevel${level}Name`] ?? ''
  }
  // Undefined, for a rule without a fixed amount or a range, keeps the text that was there. An
  // empty text replaces it, because `??` lets it through. The amount entered by the reviewer is
  // not touched.
  form.amountRange = referenceOf(rule) ?? form.amountRange
}

export async function pickReason(form: ReviewForm, subject: Subject) {
  const searches = subject === 'evaluation'
  const reason = await pick<NonResponsibleReason>({
    title: t('reviews.judgement.reasons'),
    search: searches && t('ticketDetail.pleaseEnterNoResponsibilitySecondaryClassificationName'),
    // Unlike the rules, the reasons are requested with the same `deptType` for both subjects.
    load: (page, keyword) =>
      fetchNonResponsibleLevel2Page({
        ...page,
        items: [queryItem('deptType', 1, '1'), ...(searches ? [queryItem('level2Name', 3, keyword)] : [])],
      }),
    code: ['level1Code', 'level2Code'],
    label: 'level2Name',
    component: drawn<NonResponsibleReason>([
      { label: 'ticketDetail.noResponsibilityLevel1', field: 'level1Name' },
      { label: 'ticketDetail.noResponsibilityLevel2', field: 'level2Name', highlight: true },
    ]),
  })
  // Level 1 is never chosen by itself: it comes with the row of level 2, and both are replaced
  // together.
  for (const level of [1, 2] as const) {
    form[`nonResponsibleLevel${level}`] = reason[`level${level}Code`] ?? ''
    form[`nonResponsibleLevel${level}Name`] = reason[`level${level}Name`] ?? ''
  }
}
