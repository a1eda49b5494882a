/*
 * Answers the order statistics with one made-up count, used for the chart's only point and for
 * both totals.
 */
import type { fetchOrderStatistic } from '@/api/sale'
import { post } from '../../../kit/calls'
import { daysIn, numberOf, sold } from './madeUp'

export default [
  post<typeof fetchOrderStatistic>('/zentrik-sale/order/indexOrderStatistic')(({ user, body }) => {
    // At least 1 is added, so orders exceed the sales of the same period.
    const ordered = sold(user, daysIn(body.startDate, body.endDate)) + numberOf(user, 'orders', 1, 9)
    return {
      series: { points: [{ value: ordered }] },
      summary: { weekTotal: ordered, monthTotal: ordered },
    }
  }),
]
