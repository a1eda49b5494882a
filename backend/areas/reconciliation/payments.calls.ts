/*
 * Answers the payment pages, the status counts and the detail of one payment. All of them start
 * from paymentsOf, which drops payments of merchants the user may not read and then strips the two
 * internal fields, so paging, counting and lookup work on the same restricted list.
 */
import type * as api from '@/api/financePayment'
import { fail, post } from '../../kit/calls'
import { pageOf } from '../../kit/query'
import type { User } from '../../world/people'
import { mayRead } from './accounts'
import { payments } from './payments'

const path = '/zentrik-finance/payment-recognition'

const paymentsOf = (user: User) =>
  payments
    .filter(({ header }) => mayRead(user, header.merchantCode))
    .map(({ header: _header, isForVehicles: _isForVehicles, ...payment }): api.Payment => payment)

export default [
  post<typeof api.fetchPaymentPage>(`${path}/page`)(({ user, body }) => pageOf(paymentsOf(user), body)),
  post<typeof api.fetchPledgeSlipPage>(`${path}/agent-app`)(({ user, body }) =>
    pageOf(paymentsOf(user), body),
  ),
  post<typeof api.fetchPledgeSlipCounts>(`${path}/agent-app-count`)(({ user }) => {
    // The sample also holds statuses 0 and 4, which none of the three counts includes, so their
    // sum can be lower than the page total.
    const count = (status: number) => paymentsOf(user).filter(payment => payment.status === status).length
    return { pendingCount: count(1), recognizedCount: count(2), postedCount: count(3) }
  }),
  post<typeof api.getPayment>(`${path}/detail`)(
    ({ user, query }) =>
      paymentsOf(user).find(({ paymentCode }) => paymentCode === query.paymentCode) ??
      fail(500, '认款单不存在或无权查看'),
  ),
]
