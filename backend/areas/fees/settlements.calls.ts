/*
 * Answers the queries for settlements, their statistics and their lines. A list takes what the
 * user can read from `settlementsOf` or `sharesOf`, converts it to rows and leaves filtering and
 * paging to `pageOf`. Amounts are calculated again on each call, and no handler changes a
 * settlement. The import of the seeds is needed for its effect, as the collection starts empty.
 */
import type { fetchPendingSettlementSummary } from '@/api/finance'
import type {
  fetchFeeStatistics,
  fetchOwnStoreSettlements,
  fetchProviderSettlements,
  fetchStoreExpenseSettlementDetailPage,
  fetchStoreSettlementCostDetailPage,
  fetchStoreSettlements,
  fetchStoreSettlementStatistics,
  Settlement,
} from '@/api/financeSettlement'
import { get, post } from '../../kit/calls'
import { pageOf, type PageQuery } from '../../kit/query'
import type { User } from '../../world/people'
import { expenseToRead } from './expenses'
import './seeds'
import {
  amountOf,
  asOwnStoreRow,
  asProviderRow,
  asStoreRow,
  costLinesOf,
  settlementsOf,
  sharesOf,
  status,
  total,
  workOrderLinesOf,
} from './settlements'

/**
 * The rows have `createTime` but no `settlementTime`, so this tells `pageOf` where to read that
 * field.
 */
const fields = { settlementTime: (row: Settlement) => row.createTime }

/** The provider settlements in the user's list, or those of an application that the user can read. */
function providerRows(user: User, { items }: PageQuery) {
  const number = items?.find(({ field }) => field === 'expensePaymentCode')?.fieldValue
  // An empty number counts as no filter.
  if (!number) return settlementsOf(user).map(asProviderRow)
  const { settlements, expenseNumber } = expenseToRead(user, number)
  // `body` is filtered by `expensePaymentCode` afterwards, so each row must carry the number of
  // the requested application. It is set on a copy, and the stored settlement keeps its own value.
  return settlements.map(settlement => asProviderRow({ ...settlement, expenseNumber }))
}

/**
 * The codes are those of store settlements, where '1' stands for both pending and created provider
 * settlements. Frozen and waived ones, '5' and '4', are in no figure. The pending summary uses
 * this for users with a store, while for others it adds up provider status '1' only. A settlement
 * in status created is thus pending for the store but not for the provider.
 */
function storeStatistics(user: User) {
  const rows = sharesOf(user).map(asOwnStoreRow)
  const amounts = (code: string) =>
    rows.filter(row => row.settlementStatus === code).map(row => row.settlementAmount)
  return {
    pendingAmount: total(amounts('1')),
    settledAmount: total(amounts('3')),
    pendingCount: amounts('1').length,
    processingCount: amounts('2').length,
    settledCount: amounts('3').length,
  }
}

/**
 * The two pages of lines flatten all shares that the user can read. Choosing one settlement is
 * left to the query, for which `numbersOf` puts the numbers on every line.
 */
export default [
  post<typeof fetchProviderSettlements>('/zentrik-finance/provider-settlement/list')(({ user, body }) =>
    pageOf(providerRows(user, body), body, fields),
  ),
  get<typeof fetchPendingSettlementSummary>(
    '/zentrik-finance/provider-settlement/pending-settlement-summary',
  )(({ user }) => ({
    totalInvoiceAmount: user.store
      ? storeStatistics(user).pendingAmount
      : amountOf(settlementsOf(user).filter(one => one.status === status.pending)),
  })),
  get<typeof fetchFeeStatistics>('/zentrik-finance/after-sale-expense/statistics')(({ user, query }) => {
    // The year and month are converted to numbers for the strict comparison. A query without them
    // gives `NaN`, which equals nothing, so all figures become 0.
    const ofMonth = settlementsOf(user).filter(
      ({ header, year, month }) =>
        header.sapCustomerCode === query.sapCustomerCode &&
        year === Number(query.year) &&
        month === Number(query.month),
    )
    // These are provider codes, so pending and created are counted separately here, unlike in
    // `storeStatistics`.
    const inStatus = (code: string) => ofMonth.filter(one => one.status === code)
    return {
      totalPaymentAmount: amountOf(inStatus(status.pending)),
      totalSettlementAmount: amountOf(inStatus(status.settled)),
      pendingSettlementCount: inStatus(status.pending).length,
      paidCount: inStatus(status.settled).length,
      processingCount: inStatus(status.processing).length,
      createdCount: inStatus(status.created).length,
    }
  }),

  post<typeof fetchStoreSettlements>('/zentrik-finance/store-settlement/list')(({ user, body }) =>
    pageOf(sharesOf(user).map(asStoreRow), body, fields),
  ),
  // the token determines whose settlements are returned, not the type in the path
  post<typeof fetchOwnStoreSettlements, PageQuery>('/zentrik-finance/store-settlement/listApp/:type')(
    ({ user, body }) => pageOf(sharesOf(user).map(asOwnStoreRow), body, fields),
  ),
  get<typeof fetchStoreSettlementStatistics>('/zentrik-finance/store-settlement/statistics/:type')(
    ({ user }) => storeStatistics(user),
  ),

  post<typeof fetchStoreExpenseSettlementDetailPage>('/zentrik-finance/store-expense-settlement-detail/page')(
    ({ user, body }) => pageOf(sharesOf(user).flatMap(workOrderLinesOf), body),
  ),
  post<typeof fetchStoreSettlementCostDetailPage>('/zentrik-finance/store-settlement-cost-detail/page')(
    ({ user, body }) => pageOf(sharesOf(user).flatMap(costLinesOf), body),
  ),
]
