import type { AfterSaleExpense } from '@/api/financeExpense'
import type { InfoRow } from '@/components/record/InfoRows.vue'
import { approvalStatuses, hasOrNot, labelIn, settlementMethods } from '@/components/settlement/codes'
import { approvalStatusOf } from '@/components/settlement/rules'
import { formatAmount } from '@/utils/money'

/** If `editable`, the method and the description are form fields instead. */
export const factsOf = (editable: boolean): InfoRow<AfterSaleExpense>[] => [
  {
    label: 'afterSales.expenseApplication.labelSettlementMethod',
    value: expense => labelIn(settlementMethods, expense.settlementMethod),
    when: () => !editable,
  },
  { label: 'afterSales.expenseApplication.labelSalesCompany', field: 'companyId' },
  {
    label: 'afterSales.expenseApplication.labelServiceFee',
    value: expense => formatAmount(expense.serviceFee, 'short'),
    as: 'code',
  },
  {
    label: 'afterSales.expenseApplication.labelCloudBoxFee',
    value: expense => formatAmount(expense.cloudBoxFee, 'short'),
    as: 'code',
  },
  { label: 'afterSales.expenseApplication.labelSubmissionTime', field: 'submissionTime' },
  {
    label: 'afterSales.expenseApplication.labelApprovalStatus',
    value: expense => labelIn(approvalStatuses, approvalStatusOf(expense)),
  },
  {
    label: 'afterSales.expenseApplication.labelHasPaperInvoice',
    value: expense => hasOrNot(expense.hasPaperInvoice),
  },
  {
    label: 'afterSales.expenseApplication.labelReimbursementDescription',
    field: 'reimbursementDescription',
    when: () => !editable,
  },
]

/** The data that is sent with an approver's action. */
export const bpmDataOf = (expense: AfterSaleExpense) => ({
  id: expense.id ?? '',
  expenseNumber: expense.expenseNumber ?? '',
  settlementMethod: expense.settlementMethod ?? '',
  reimbursementDescription: expense.reimbursementDescription ?? '',
  serviceFee: Number(expense.serviceFee) || 0,
  cloudBoxFee: Number(expense.cloudBoxFee) || 0,
  submissionTime: expense.submissionTime ?? '',
  approvalStatus: expense.approvalStatus || '10',
  hasPaperInvoice: expense.hasPaperInvoice || false,
  companyName: expense.companyId ?? '',
})
