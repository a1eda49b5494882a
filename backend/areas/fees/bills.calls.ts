import type {
  fetchBillStatistics,
  fetchOwnBills,
  fetchRewardPunishmentBillById,
  fetchRewardPunishmentBillPage,
  getBillByApplyCode,
} from '@/api/financeBill'
import { get, post } from '../../kit/calls'
import type { PageQuery } from '../../kit/query'
import { approvalRecord } from '../../world/approvals'
import { bills, isBillOf, type Bill } from '../../world/bills'
import type { User } from '../../world/people'
import { total } from './settlements'

const path = '/zentrik-finance/reward-punishment-bill'

const billsOf = (user: User) => bills.where(bill => isBillOf(user, bill))
/** Only approved bills count and appear in their month. */
const approvedOf = (user: User) => billsOf(user).where(bill => bill.approvalStatus === '30')

const billBy = (user: User, field: 'applyCode' | 'billId', number: unknown) =>
  approvalRecord<Bill>(user, number, { rows: bills.rows, field, isOwn: bill => isBillOf(user, bill) })

export default [
  post<typeof fetchRewardPunishmentBillPage>(`${path}/page`)(({ user, body }) => billsOf(user).page(body)),
  post<typeof fetchOwnBills, PageQuery>(`${path}/pageForApp/:type`)(({ user, body }) =>
    approvedOf(user).page(body),
  ),
  post<typeof fetchBillStatistics, { year: string; month: string }>(`${path}/statistics/:type`)(
    ({ user, body }) => {
      const ofMonth = approvedOf(user).rows.filter(
        bill => bill.settlementYear === body.year && bill.settlementMonth === body.month,
      )
      const amounts = (direction: string) =>
        ofMonth.filter(bill => bill.direction === direction).map(bill => bill.amount)
      return {
        rewardAmount: total(amounts('1')),
        fineAmount: total(amounts('2')),
        rewardCount: amounts('1').length,
        fineCount: amounts('2').length,
      }
    },
  ),
  get<typeof getBillByApplyCode>(`${path}/get-by-apply-code`)(({ user, query }) =>
    billBy(user, 'applyCode', query.applyCode),
  ),
  get<typeof fetchRewardPunishmentBillById>(`${path}/get-by-bill-id`)(({ user, query }) =>
    billBy(user, 'billId', query.billId),
  ),
]
