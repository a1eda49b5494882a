import { computed } from 'vue'
import { useInvoices } from './useInvoices'
import { getAfterSaleExpense, type AfterSaleExpense } from '@/api/financeExpense'
import { fetchProviderSettlements, type ProviderSettlement } from '@/api/financeSettlement'
import { useBusinessForm, type BusinessFormProps } from '@/components/approval/businessForm'
import { isEditable, numberItems, recordIn } from '@/components/settlement/rules'
import { t } from '@/locale'
import { failsWith } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { allRows } from '@/utils/allRows'
import { ofList } from '@/utils/sources'
import { useDraft } from '@/utils/useDraft'
import { useLatest } from '@/utils/useLatest'
import type { ListOf } from '@/utils/usePagedList'

/**
 * An expense application with its settlements and invoices. It is loaded by the number in the approval or in the page's
 * address, or passed as a whole.
 */
export function useExpense(props: BusinessFormProps) {
  const record = useLatest(fetchRecord, expense => {
    if (!expense || covered.data) return
    void covered.load(expense)
    void invoices.reload()
  })
  const entered = useDraft(
    () => record.data,
    expense => ({
      settlementMethod: expense?.settlementMethod ?? '',
      reimbursementDescription: expense?.reimbursementDescription ?? '',
    }),
  )
  const covered = useLatest(fetchSettlements)

  const { inApproval, query, bizId } = useBusinessForm(props, {
    number: ['bizKey'],
    needed: [record],
    shown: [covered, ofList(() => invoices)],
  })
  const { invoices, openInvoicePage } = useInvoices(
    () => record.data?.expenseNumber,
    () => !inApproval,
  )

  const number = bizId ?? String(query.expenseNumber ?? '')
  async function fetchRecord(): Promise<AfterSaleExpense | null> {
    if (!number) return (!inApproval && recordIn<AfterSaleExpense>(query.expenseData)) || null
    const failure = inApproval
      ? t('afterSales.expenseApplication.loadApprovalDataFailed')
      : t('afterSales.expenseApplication.getDetailFailed')
    return getAfterSaleExpense(number).then(dataOf).catch(failsWith(failure))
  }
  void record.load()

  const settlements = computed((): ListOf<ProviderSettlement> => ({
    rows: covered.data ?? [],
    state: covered.data ? 'end' : covered.state === 'failed' ? 'failed' : 'loading',
    error: covered.error,
    more: covered.retry,
  }))
  const editable = computed(() => !inApproval && !!record.data && isEditable(record.data))

  return { record, number, inApproval, editable, entered, settlements, invoices, openInvoicePage }
}

/** Loads all settlements, because they are counted and summed up. Without a number, those in the record have to do. */
async function fetchSettlements({ expenseNumber, settlementList }: AfterSaleExpense) {
  if (!expenseNumber) return settlementList ?? []
  const items = numberItems('expensePaymentCode', expenseNumber)
  return allRows(page => fetchProviderSettlements({ ...page, items }), 100).catch(
    failsWith(t('afterSales.expenseApplication.getSettlementListFailed')),
  )
}
