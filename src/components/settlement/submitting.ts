import { isSubmitted } from './rules'
import { getAfterSaleExpense, type AfterSaleExpense } from '@/api/financeExpense'
import { dataOf } from '@/signin/reply'
import { hasSame } from '@/utils/sameFields'

/** Options for a `write` that submits this application. */
export const submitting = (expense: AfterSaleExpense) => ({
  key: `expense ${expense.id}`,
  async arrived() {
    const { settlementMethod, reimbursementDescription } = expense
    const now = dataOf(await getAfterSaleExpense(expense.expenseNumber!))
    // a colleague may have changed it before they submitted it
    return now && isSubmitted(now) && hasSame(now, { settlementMethod, reimbursementDescription })
  },
})
