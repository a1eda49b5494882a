import { isSubmitted } from './rules'
import { getAfterSaleExpense, type AfterSaleExpense } from '@/api/financeExpense'
import { dataOf } from '@/signin/reply'

/** Options for a `write` that submits this application. */
export const submitting = (expense: AfterSaleExpense) => ({
  key: `expense ${expense.id}`,
  arrived: async () => isSubmitted(dataOf(await getAfterSaleExpense(expense.expenseNumber!)) ?? expense),
})
