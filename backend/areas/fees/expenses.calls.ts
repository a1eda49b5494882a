import type {
  generateAfterSaleExpense,
  getAfterSaleExpense,
  submitAfterSaleExpenseApproval,
  updateAfterSaleExpense,
} from '@/api/financeExpense'
import { fail, failed, get, post, Refusal } from '../../kit/calls'
import type { Written } from '../../kit/contract'
import type { User } from '../../world/people'
import { actsFor, asRecord, expenseToChange, expenseToRead, generate, submit } from './expenses'
import { settlements } from './settlements'

/** Returns refusals with code 200: in these calls, only `success` reports them. */
function refusingWith200<Data>(act: () => Data) {
  try {
    return act()
  } catch (error) {
    if (error instanceof Refusal) return failed(200, error.message) as Written<Data>
    throw error
  }
}

const ownSettlement = (user: User, number: string) =>
  settlements.rows.find(one => one.number === number && actsFor(user, one.header)) ??
  fail(500, `结算单 ${number} 不存在或无权操作`)

export default [
  post<typeof generateAfterSaleExpense>(
    '/zentrik-finance/after-sale-expense/generate-from-provider-settlement',
  )(({ user, body }) =>
    refusingWith200(() => asRecord(generate([...new Set(body.ids)].map(id => ownSettlement(user, id))))),
  ),
  get<typeof getAfterSaleExpense>('/zentrik-finance/after-sale-expense/query/:number')(({ user, params }) =>
    asRecord(expenseToRead(user, params.number)),
  ),
  post<typeof updateAfterSaleExpense>('/zentrik-finance/after-sale-expense/update')(({ user, body }) =>
    refusingWith200(() => {
      const { id, settlementMethod, reimbursementDescription } = body
      const changes = { settlementMethod, reimbursementDescription, approvalStatus: '10' }
      Object.assign(expenseToChange(user, id), changes)
    }),
  ),
  post<typeof submitAfterSaleExpenseApproval>('/zentrik-finance/afterSaleExpenseFlow/submit-approval')(
    ({ user, body }) => refusingWith200(() => submit(expenseToChange(user, body.id), user)),
  ),
]
