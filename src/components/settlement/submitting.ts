import { isEditable, isSubmitted } from './rules'
import type { AfterSaleExpense } from '@/api/financeExpense'
import { hasSame } from '@/utils/sameFields'
import type { Latest } from '@/utils/useLatest'

/** Options for a `write` that changes this application. */
export const changing = (expense: Latest<AfterSaleExpense | null>) => ({
  key: `expense ${expense.data!.id}`,
  over: expense,
  open: () => isEditable(expense.data!),
})

/** Options for a `write` that submits it as it is stored. */
export const submitting = (expense: Latest<AfterSaleExpense | null>) => ({
  ...changing(expense),
  before() {
    const { settlementMethod, reimbursementDescription } = expense.data!
    return { settlementMethod, reimbursementDescription }
  },
  // a colleague may have changed it before they submitted it
  arrived: (sent: object) => isSubmitted(expense.data!) && hasSame(expense.data, sent),
})
