import {
  getAfterSaleExpense,
  submitAfterSaleExpenseApproval,
  updateAfterSaleExpense,
  type AfterSaleExpense,
} from '@/api/financeExpense'
import { isEditable, isSubmitted } from '@/components/settlement/rules'
import { paths } from '@/components/settlement/screens'
import { t } from '@/locale'
import { toast, toastSuccess } from '@/shell/message'
import { returnTo } from '@/shell/pages'
import { failsWith } from '@/signin/failure'
import { hasSame } from '@/utils/sameFields'
import type { Latest } from '@/utils/useLatest'
import { useSubmit } from '@/utils/useSubmit'
import { useWrite } from '@/utils/useWrite'

/** Saves, loads the record again and submits it. Stops at the first refused step, always with a reason. */
async function saveAndSubmit(changes: AfterSaleExpense) {
  const saved = await updateAfterSaleExpense(changes)
  if (!saved.success)
    return { ...saved, msg: saved.msg || t('afterSales.expenseApplication.saveFailedCannotSubmit') }
  const { data: latest } = await getAfterSaleExpense(changes.expenseNumber!)
  if (!latest)
    return { ...saved, success: false, msg: t('afterSales.expenseApplication.getLatestDataFailed') }
  const submitted = await submitAfterSaleExpenseApproval(latest)
  return { ...submitted, msg: submitted.msg || t('afterSales.expenseApplication.submitApprovalFailed') }
}

/** Saves or submits an application with the user's input (`entered`). Both first turn it into a draft. */
export function useExpenseActions(
  record: Latest<AfterSaleExpense | null>,
  entered: () => AfterSaleExpense,
  validate: () => Promise<unknown>,
) {
  const write = useWrite()

  function send(call: typeof updateAfterSaleExpense) {
    const { id, expenseNumber } = record.data!
    const stored = { key: `expense ${id}`, over: record, open: () => isEditable(record.data!) }
    return write(
      call,
      () => ({ id, expenseNumber, ...entered(), approvalStatus: '10' }),
      call === saveAndSubmit
        ? {
            ...stored,
            before: entered,
            arrived: sent => isSubmitted(record.data!) && hasSame(record.data, sent),
          }
        : { ...stored, repeatable: true },
    )
  }

  const save = useSubmit(
    async () => {
      if (!record.data?.id) return toast(t('afterSales.expenseApplication.missingIdForSave'))
      await send(updateAfterSaleExpense).catch(failsWith(t('afterSales.expenseApplication.saveFailed')))
      toastSuccess(t('afterSales.expenseApplication.saveSuccess'))
    },
    { loading: t('afterSales.expenseApplication.saving') },
  )

  const submit = useSubmit(
    async () => {
      if (!record.data?.id) return toast(t('afterSales.expenseApplication.missingIdForSubmit'))
      await validate()
      await send(saveAndSubmit).catch(failsWith(t('afterSales.expenseApplication.submitFailed')))
      toastSuccess(t('afterSales.expenseApplication.submitSuccess'))
      await returnTo(paths.providerList, { status: 'processing' })
    },
    { loading: t('afterSales.expenseApplication.submitting') },
  )

  return { save, submit }
}
