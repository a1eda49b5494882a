/*
 * Keeps the evaluations of completed work orders and takes them through an appeal. Evaluations
 * come into being when they are read: `allEvaluations` adds those that have fallen due, so readers
 * should go through it and not through the collection. A negative evaluation goes from approval
 * status "0" to "1" with `appeal`, and to "2" with the second `review`, which may also create a
 * fine. The objects are changed in place.
 */
import dayjs from 'dayjs'
import type { ServiceEvaluationRecord } from '@/api/aftersaleEvaluation'
import type { Judgement, TaskAttachment } from '@/api/aftersaleJudgement'
import { fail } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { Collection } from '../../kit/collection'
import { now } from '../../kit/sample'
import type { User } from '../../world/people'
import { workOrders, type WorkOrder } from '../workOrders/orders'
import { checkJudgement, fine, punishing, withReasonNames } from './rules'

export interface Evaluation extends ServiceEvaluationRecord {
  order: WorkOrder
  evaluationNo: string
  createTime: string
  serviceEvaluationStar: number
  isFollowUp: '0' | '1'
  /**
   * Holds the judgement added by the appeal, then the two reviews. `review` tells from the length
   * which round it is.
   */
  responsibilityList: Judgement[]
  appealResult?: string
}

export const evaluations = new Collection<Evaluation>([])

export const isNegative = (evaluation: Evaluation) => evaluation.isNegativeEvaluation === '1'
/**
 * The status alone is not enough: `rate` also gives "0" to three stars, which do not count as
 * negative.
 */
export const awaitsAppeal = (evaluation: Evaluation) =>
  isNegative(evaluation) && evaluation.appealApprovalStatus === '0'

/**
 * This format sorts as text in order of time, which the comparisons with `now()` and the sorting
 * rely on.
 */
export const later = (time: string, seconds: number) =>
  dayjs(time).add(seconds, 'second').format('YYYY-MM-DD HH:mm:ss')

/**
 * The index is the number of stars, so the first entry just fills place 0.
 */
const remarks = [
  '',
  '约好的时间没人来，打电话也不接',
  '等了大半天，修完第二天又坏了',
  '修是修好了，就是等得有点久',
  '师傅很专业，店里人多稍微等了一会儿',
  '上门很快，讲解得也清楚',
]

/**
 * Adds an evaluation by the customer. Further ones are follow-ups. Only evaluations with up to three stars can be
 * appealed.
 */
export function rate(order: WorkOrder, stars: number, createTime: string, more: Partial<Evaluation> = {}) {
  // The number follows from the count of rows, starting at PJ2560001, so removing rows would lead
  // to duplicates. `more` is spread last and wins over the defaults.
  return evaluations.insert({
    order,
    createTime,
    evaluationNo: `PJ${2560001 + evaluations.rows.length}`,
    serviceEvaluationStar: stars,
    evaluationRemark: remarks[stars],
    isNegativeEvaluation: stars <= 2 ? '1' : '0',
    isFollowUp: evaluations.rows.some(one => one.order === order) ? '1' : '0',
    isAppeal: '0',
    appealApprovalStatus: stars <= 3 ? '0' : undefined,
    hasRewardPunish: '0',
    responsibilityList: [],
    ...more,
  })
}

/**
 * Picks the stars in turn: 2, 5, 4, then 2 again.
 */
let ratedSinceStart = 0

/** All evaluations, newest first. The backend plays the customers, who rate a service half a minute after it. */
export function allEvaluations() {
  // Collected once before the loop. That is enough, as the loop rates an order at most once.
  const rated = new Set(evaluations.rows.map(({ order }) => order))
  for (const order of workOrders.rows) {
    // The evaluation gets the time it fell due, not the time of reading: an order completed at
    // 10:00:00 and first read at 10:05:00 is rated at 10:00:30.
    const due = order.orderStatus === '4' && !rated.has(order) && later(order.orderCompletedTime!, 30)
    if (due && due <= now()) rate(order, [2, 5, 4][ratedSinceStart++ % 3]!, due)
  }
  // `sort` works in place, so a caller that needs another order must make its own array first.
  return evaluations.rows.sort((a, b) => b.createTime.localeCompare(a.createTime))
}

export const evaluationsOf = ({ kind, department }: User) =>
  allEvaluations().filter(
    ({ order }) => kind === 'maker' || [order.store, order.provider].includes(department),
  )

export function appeal(
  evaluation: Evaluation,
  by: string,
  reason: string,
  files: TaskAttachment[],
  time = now(),
) {
  // The order of the checks decides the message: a positive evaluation is told that it needs no
  // appeal, and what is left to fail the next check has been appealed already.
  if (!isNegative(evaluation)) fail(500, '该评价无需发起申诉')
  if (!awaitsAppeal(evaluation)) failAsRepeat(500, '该评价已发起申诉，请勿重复提交')
  if (!reason?.trim()) fail(500, '请填写申诉原因')
  Object.assign(evaluation, {
    isAppeal: '1',
    appealApprovalStatus: '1',
    appealMode: '1',
    appealUser: by,
    appealTime: time,
    appealReason: reason,
    appealList: files.map(({ fileName, fileUrl }) => ({ fileName, fileUrl })),
    returnVisitRecord: '已电话回访，用户表示评价内容属实',
    // the judgement of the customer service, which an appeal needs
    responsibilityList: [punishing('重复维修', '客服回访属实，判定门店有责', 100)],
  } satisfies Partial<Evaluation>)
}

/** Adds a review. The second one ends the appeal. */
export function review(evaluation: Evaluation, judgement: Judgement, time = now()) {
  if (evaluation.appealApprovalStatus !== '1') fail(500, '该申诉不在审核中，请刷新后查看')
  // Checked before it is added, so that a refused judgement does not count as a round.
  checkJudgement(judgement)
  // `push` returns the new length. The appeal left one judgement, so the first review makes 2 and
  // returns here, and the second makes 3 and goes on.
  if (evaluation.responsibilityList.push(withReasonNames(judgement)) < 3) return

  // The last judgement alone decides the outcome, whatever the first review said.
  const isResponsible = judgement.isResponsible === '1'
  Object.assign(evaluation, {
    appealApprovalStatus: '2',
    appealApprovalTime: time,
    appealResult: isResponsible ? '2' : '1',
  } satisfies Partial<Evaluation>)
  if (!isResponsible) return

  const { order, evaluationNo } = evaluation
  // The bill comes first because the evaluation copies its number, amount and reasons from it.
  const bill = fine(order.store!, judgement, {
    evaluationId: evaluationNo,
    workOrderId: order.orderCode,
    createTime: time,
  })
  Object.assign(evaluation, {
    hasRewardPunish: '1',
    rewardPunishOrderNo: bill.billId,
    rewardPunishAmount: bill.amount.toFixed(2),
    rewardPunishLevel1Name: bill.reasonLevel1,
    rewardPunishLevel2Name: bill.reasonLevel2,
    rewardPunishLevel3Name: bill.reasonLevel3,
  } satisfies Partial<Evaluation>)
}
