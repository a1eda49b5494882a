import {
  generateAfterSaleExpense,
  getAfterSaleExpense,
  submitAfterSaleExpenseApproval,
} from '@/api/financeExpense'
import { fetchProviderSettlements, type ProviderSettlement } from '@/api/financeSettlement'
import type { ListState } from '@/components/list/useListPage'
import {
  applicationsOf,
  approvalStatusOf,
  batchOutcome,
  commonApplication,
  isEditable,
  type Submission,
} from '@/components/settlement/rules'
import { paths } from '@/components/settlement/screens'
import { submitting } from '@/components/settlement/submitting'
import { t } from '@/locale'
import { Cancelled, toast, toastSuccess } from '@/shell/message'
import { openPage } from '@/shell/pages'
import { failsWith, RequestError } from '@/signin/failure'
import { oneOf, queryItems } from '@/utils/query'
import { useLatest } from '@/utils/useLatest'
import { useSubmit } from '@/utils/useSubmit'
import { gotNoAnswer, useWrite } from '@/utils/useWrite'

type Settlements = Pick<ListState<ProviderSettlement>, 'chosen' | 'chooseOnly' | 'reload' | 'list'>

interface Result {
  number: string
  submission: Submission
  reason?: string
}

/** The actions for the ticked settlements. */
export function useSettlementActions(settlements: Settlements) {
  const write = useWrite()

  const generate = useSubmit(
    async () => {
      if (!settlements.chosen.length) return toast(t('afterSales.settlementList.pleaseSelectOrders'))
      const ids = settlements.chosen.flatMap(row => row.providerSettlementNumber || [])
      if (!ids.length) return toast(t('afterSales.settlementList.selectedOrdersError'))

      const items = queryItems([oneOf('providerSettlementNumber', ids)], 'text')
      const latest = useLatest(() => fetchProviderSettlements({ current: 1, size: ids.length, items }))
      const rows = () => latest.data?.records ?? []
      const made = await write(
        generateAfterSaleExpense,
        { ids },
        {
          key: 'new expense',
          over: latest,
          open: () => !applicationsOf(rows()).length,
          arrived: () => commonApplication(rows()),
        },
      ).catch((error: unknown) => {
        // without a reply, removes the rows at once, so that they can only be ticked again if they are still pending
        void (gotNoAnswer(error) ? settlements.reload() : settlements.list.refresh({ quiet: true }))
        return failsWith(t('afterSales.settlementList.expenseGenerateFailed'))(error)
      })
      void settlements.reload()
      const expenseNumber = typeof made === 'object' ? made?.expenseNumber : made
      if (!expenseNumber) toast(t('afterSales.settlementList.noExpenseNumber'))
      else await openPage(paths.application, { expenseNumber })
    },
    { loading: t('afterSales.settlementList.generatingExpense') },
  )

  /** Loads the record first, so that an application already in approval is not sent again. */
  async function submitOne(number: string): Promise<Result> {
    const latest = useLatest(() => getAfterSaleExpense(number))
    try {
      await latest.load()
      if (latest.error) throw latest.error
      const expense = latest.data
      if (!expense || !isEditable(expense))
        return { number, submission: expense && approvalStatusOf(expense) === '20' ? 'done' : 'refused' }
      // its approvers could neither agree nor choose one
      if (!expense.settlementMethod)
        return {
          number,
          submission: 'refused',
          reason: t('afterSales.expenseApplication.pleaseSelectSettlementMethod'),
        }
      await write(submitAfterSaleExpenseApproval, () => latest.data!, submitting(latest))
      return { number, submission: 'done' }
    } catch (error) {
      if (error instanceof Cancelled) return { number, submission: 'refused' }
      if (!(error instanceof RequestError)) throw error
      error.claim()
      return { number, submission: error.code === 200 ? 'refused' : 'failed', reason: error.message }
    }
  }

  const submit = useSubmit(
    async () => {
      const { chosen } = settlements
      if (!chosen.length) return toast(t('afterSales.settlementList.pleaseSelectOrders'))
      const numbers = applicationsOf(chosen)
      if (!numbers.length) return toast(t('afterSales.settlementList.noExpensePaymentCode'))

      const results = await Promise.all(numbers.map(submitOne))
      const left = results.filter(({ submission }) => submission !== 'done').map(({ number }) => number)
      settlements.chooseOnly(chosen.filter(row => left.includes(row.expensePaymentCode ?? '')))
      void (left.length ? settlements.list.refresh({ quiet: true }) : settlements.reload())
      report(results)
    },
    { loading: t('afterSales.settlementList.submittingApproval') },
  )

  return { generate, submit }
}

function report(results: Result[]) {
  const { kind, success, fail } = batchOutcome(results.map(({ submission }) => submission))
  if (kind === 'done') return toastSuccess(t('afterSales.settlementList.submitApprovalSuccess'))
  const failure =
    kind === 'failed'
      ? t('afterSales.settlementList.submitApprovalFailed')
      : t('afterSales.settlementList.submitApprovalResult', { success, fail })
  const reason = results.find(result => result.reason)?.reason
  toast(reason ? t('app.failedBecause', { failure, reason }) : failure)
}
