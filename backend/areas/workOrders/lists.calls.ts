/*
 * Answers the read requests for work orders: the filtered list, its counts by status, the figures
 * for the home page and the views of a single order. The list and the counts both take their
 * orders from found, so they agree for the same filter. Requests for one order go through
 * readOrder, which fails if the user cannot read it, and reply with a view made from it or with
 * its timeline. The bare import of ./seeds fills the collection that all this reads.
 */
import dayjs from 'dayjs'
import type { fetchRoadRescueDetail } from '@/api/aftersaleRescue'
import type {
  fetchWorkOrderAppList,
  fetchWorkOrderHomeStatistic,
  fetchWorkOrderStatusStatistic,
  WorkOrderQuery,
} from '@/api/aftersaleWorkOrder'
import type * as detail from '@/api/aftersaleWorkOrderDetail'
import { get, post } from '../../kit/calls'
import { pageOf } from '../../kit/query'
import type { User } from '../../world/people'
import { recall } from '../repairs/recall'
import { allEvaluations, awaitsAppeal, evaluationsOf, isNegative } from '../reviews/evaluations'
import '../reviews/seeds'
import { isOpen, readOrder, workOrdersOf } from './orders'
import './seeds'
import { detailOf, headOf, productInfoOf, rescueOf, rowOf, stepsOf } from './views'

const path = '/zentrik-aftersale/zentrik/workOrder'

/**
 * Has no time part, so as text it sorts before every createTime of the same day. An order from the
 * limit day itself therefore passes `>=` and fails `<`.
 */
const daysAgo = (days: number) => dayjs().subtract(days, 'day').format('YYYY-MM-DD')
/** The number of days before today, for each quick filter. */
const quickDays: Record<string, number> = { 1: 29, 2: 0, 3: 6 }

/**
 * A missing or empty list lets everything through. Once codes are given, an order without the
 * value drops out, because its "undefined" matches none of them.
 */
const among = (codes: string[] | undefined, code: unknown) => !codes?.length || codes.includes(String(code))
/**
 * Both limits are inclusive and either can be left out. An order without a day, such as one with
 * no slot, fails as soon as one limit is set.
 */
const within = (day: string | undefined, from?: string, to?: string) =>
  (!from || (!!day && day >= from)) && (!to || (!!day && day <= to))

function found(user: User, query: WorkOrderQuery) {
  // An empty keyword is part of every code, so it filters nothing.
  const keyword = query.keyword?.trim().toUpperCase() ?? ''
  recall(user, keyword)
  // Undefined for an unknown or absent filter, which then sets no limit. Filter "3" gives 6, so
  // today and the six days before it match.
  const days = quickDays[query.timeCategoryQuickSearch ?? '']
  const firstRatings = allEvaluations().filter(({ isFollowUp }) => isFollowUp === '0')
  // Keyed by the order object itself. Follow-up evaluations are left out so that they cannot
  // replace the first rating.
  const stars = new Map(firstRatings.map(one => [one.order, one.serviceEvaluationStar]))
  return workOrdersOf(user).filter(
    order =>
      [order.orderCode, order.vehicle.vin].some(code => code.includes(keyword)) &&
      (!query.orderStatus || query.orderStatus === order.orderStatus) &&
      (days === undefined || order.createTime >= daysAgo(days)) &&
      among(query.serviceTypeList, order.serviceType) &&
      among(query.serviceModeList, order.serviceMode) &&
      among(query.serviceEvaluationList, stars.get(order)) &&
      among(query.timeSpanCategoryList, order.slot?.timeSpanCategory) &&
      within(order.createTime.slice(0, 10), query.createStartTime, query.createEndTime) &&
      within(order.slot?.date, query.bookingStartTime, query.bookingEndTime),
  )
}

export default [
  post<typeof fetchWorkOrderAppList>(`${path}/app/list`)(({ user, body }) =>
    pageOf(found(user, body).map(rowOf), { current: body.current, size: body.size }),
  ),
  post<typeof fetchWorkOrderStatusStatistic>(`${path}/app/status/statistic`)(({ user, body }) => {
    const orders = found(user, body)
    const counts: Record<string, number> = { all: orders.length }
    // A status without orders gets no key at all, rather than a zero.
    for (const { orderStatus } of orders) counts[orderStatus] = (counts[orderStatus] ?? 0) + 1
    return counts
  }),
  get<typeof fetchWorkOrderHomeStatistic>(`${path}/list/home/statistic`)(({ user }) => {
    const open = workOrdersOf(user).filter(isOpen)
    const negative = evaluationsOf(user).filter(isNegative)
    return {
      unCompleteCount: open.length,
      dueSevenDayCount: open.filter(({ createTime }) => createTime < daysAgo(7)).length,
      negativeCount: negative.length,
      negativeToAppealCount: negative.filter(awaitsAppeal).length,
    }
  }),

  get<typeof detail.fetchWorkOrderHead>(`${path}/detail/head`)(({ user, query }) =>
    headOf(readOrder(user, query.orderCode)),
  ),
  get<typeof detail.fetchWorkOrderDetail>(`${path}/detail/`)(({ user, query }) =>
    detailOf(readOrder(user, query.orderCode)),
  ),
  get<typeof fetchRoadRescueDetail>(`${path}/detail/roadRescueDetail`)(({ user, query }) =>
    rescueOf(readOrder(user, query.richOrderCode ?? query.orderNo)),
  ),
  post<typeof detail.fetchWorkOrderProduct>(`${path}/detail/orderProduct`)(({ user, body }) =>
    productInfoOf(readOrder(user, body.richOrderCode)),
  ),
  get<typeof detail.fetchServiceStatus>(`${path}/app/service/status`)(({ user, query }) =>
    stepsOf(readOrder(user, query.richOrderCode)),
  ),
  get<typeof detail.fetchServiceProcess>(`${path}/app/service/process`)(
    ({ user, query }) => readOrder(user, query.richOrderCode).timeline,
  ),
]
