/*
 * Answers the calls on evaluations: the list of one order, the search of the workbench, the appeal
 * and its review. Each call first narrows the evaluations to what the user may see or checks a
 * right, and leaves changes of state to `appeal` and `review`. The search filters by the
 * conditions first, counts the tabs on that result, and applies the chosen tabs last.
 */
import dayjs from 'dayjs'
import type * as api from '@/api/aftersaleEvaluation'
import { fail, get, post } from '../../kit/calls'
import { pageOf, type QueryItem } from '../../kit/query'
import type { User } from '../../world/people'
import { labelIn } from '../workOrders/codes'
import { needRight, readOrder } from '../workOrders/orders'
import {
  allEvaluations,
  appeal,
  awaitsAppeal,
  evaluationsOf,
  isNegative,
  review,
  type Evaluation,
} from './evaluations'
import './seeds'

const path = '/zentrik-aftersale/zentrik/workOrder/service/evaluation'

/**
 * Leaves out the linked work order, which the record of the API does not have.
 */
const recordOf = ({ order: _, ...record }: Evaluation): api.ServiceEvaluationRecord => record

/**
 * Looks among the evaluations of the user alone, so one that belongs to somebody else gives the
 * same error as one that does not exist.
 */
const own = (user: User, isIt: (evaluation: Evaluation) => boolean) =>
  evaluationsOf(user).find(isIt) ?? fail(500, '评价不存在或无权查看')

type Test = (evaluation: Evaluation) => boolean

/** The conditions of the tabs, by their codes in `quickSearch`. */
const tabs = {
  2: isNegative,
  3: awaitsAppeal,
  4: ({ appealApprovalStatus }) => appealApprovalStatus === '1',
  5: ({ hasRewardPunish }) => hasRewardPunish === '1',
} satisfies Record<string, Test>

/** Searches evaluations. `matches` cannot be used, because these conditions do not mean what their types say. */
function search(user: User, items: QueryItem[]) {
  // A field may occur in several items, and values are compared as text, so the number 2 and the
  // text "2" are equal.
  const asked = (name: string) =>
    items.filter(({ field }) => field === name).map(item => String(item.fieldValue))
  // No item for a field means no restriction, and several are alternatives: `isFollowUp` with "1"
  // and "0" finds both kinds.
  const among = (name: string, value: unknown) => !asked(name).length || asked(name).includes(String(value))
  // One value may hold several codes: "6,3" becomes "6" and "3". Code 3 selects a tab, while 6 has
  // no condition here and changes nothing. Code 1 is the limit of six months below.
  const quick = asked('quickSearch').join().split(',')
  const sixMonthsAgo = dayjs().subtract(6, 'month').format('YYYY-MM-DD')

  const filtered = evaluationsOf(user).filter(one => {
    // Days in the form YYYY-MM-DD sort as text, so they can be compared directly. Both ends of the
    // range are included.
    const day = one.createTime.slice(0, 10)
    // A keyword may be part of one of these numbers. It is put in upper case first, so "gd2561021"
    // finds GD2561021.
    const numbers = [one.evaluationNo, one.order.orderCode, one.order.vehicle.vin]
    return (
      asked('keyword').every(words => numbers.some(number => number.includes(words.toUpperCase()))) &&
      (!quick.includes('1') || day >= sixMonthsAgo) &&
      asked('evaluationCreateStartDate').every(from => day >= from) &&
      asked('evaluationCreateEndDate').every(to => day <= to) &&
      among('serviceEvaluationStar', one.serviceEvaluationStar) &&
      among('isFollowUp', one.isFollowUp)
    )
  })
  // With several tabs chosen, an evaluation must meet the conditions of each.
  const ofTab = Object.entries(tabs).filter(([code]) => quick.includes(code))
  // Counted before the tabs are applied, so the numbers on the tabs stay the same when the user
  // switches between them. They travel on each row, so an empty result carries no totals.
  const totals = {
    totalEvaluation: filtered.length,
    totalNegativeEvaluation: filtered.filter(tabs[2]).length,
    totalPendingAppeal: filtered.filter(tabs[3]).length,
    totalInAppeal: filtered.filter(tabs[4]).length,
    totalRewardPunishGenerated: filtered.filter(tabs[5]).length,
  }
  return filtered
    .filter(one => ofTab.every(([, holds]) => holds(one)))
    .map(one => ({ ...rowOf(one), ...totals }))
}

const rowOf = ({ order, ...evaluation }: Evaluation): api.EvaluationListRow => ({
  ...evaluation,
  serviceEvaluationStar: `${evaluation.serviceEvaluationStar}星`,
  evaluationTime: evaluation.createTime,
  serviceType: labelIn('service_type', order.serviceType),
  orderNo: order.orderCode,
  orderCreateTime: order.createTime,
  storeName: order.store?.name,
  serviceEngineerName: order.engineer?.engineerName,
  productVin: order.vehicle.vin,
})

export default [
  get<typeof api.fetchServiceEvaluationList>(`${path}/list`)(({ user, query }) => {
    const order = readOrder(user, query.orderNo)
    // `filter` makes a new array, so reversing it to oldest first does not disturb the shared
    // rows.
    return allEvaluations()
      .filter(one => one.order === order)
      .reverse()
      .map(recordOf)
  }),
  post<typeof api.fetchEvaluationSearchPage>(`${path}/service/evaluation/search/page`)(({ user, body }) =>
    pageOf(search(user, body.items?.filter(item => !!item) ?? []), {
      current: body.current,
      size: body.size,
    }),
  ),
  post<typeof api.submitEvaluationAppeal>(`${path}/submitAppeal`)(({ user, body }) => {
    needRight(user, 'appeal')
    appeal(
      own(user, ({ id }) => id === body.id),
      user.name,
      body.appealReason,
      body.attachmentList ?? [],
    )
  }),
  post<typeof api.approveServiceEvaluation>(`${path}/svcEvaluationApproval`)(({ user, body }) => {
    needRight(user, 'appealApproval')
    // The task number of a review is the evaluation number, unlike the appeal, which goes by `id`.
    review(
      own(user, ({ evaluationNo }) => evaluationNo === body.taskNo),
      body,
    )
  }),
]
