/*
 * Answers the pending settlement summary with a made-up total that stays fixed per department,
 * between 8320 and 25740.
 */
import type { fetchPendingSettlementSummary } from '@/api/finance'
import { get } from '../../../kit/calls'
import { numberOf } from './madeUp'

export default [
  get<typeof fetchPendingSettlementSummary>(
    '/zentrik-finance/provider-settlement/pending-settlement-summary',
  )(({ user }) => ({
    totalInvoiceAmount: numberOf(user, 'fees', 3200, 9900) * 2.6,
  })),
]
