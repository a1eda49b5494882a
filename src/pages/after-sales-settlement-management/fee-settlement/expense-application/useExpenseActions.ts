import {
  submitAfterSaleExpenseApproval,
  updateAfterSaleExpense,
  type AfterSaleExpense,
} from '@/api/financeExpense'
import { paths } from '@/components/settlement/screens'
import { changing, submitting } from '@/components/settlement/submitting'
import { t } from '@/locale'
import { toast, toastSuccess } from '@/shell/message'
import { returnTo } from '@/shell/pages'
import { failsWith } from '@/signin/failure'
import { hasSame } from '@/utils/sameFields'
import type { Draft } from '@/utils/useDraft'
import type { Latest } from '@/utils/useLatest'
import { useSubmit } from '@/utils/useSubmit'
import { useWrite } from '@/utils/useWrite'

const key = (name: string) => `afterSales.expenseApplication.${name}`

/** The same call, with this reason if the backend refuses it without one. */
const refusedWith =
  (reason: string, call: typeof updateAfterSaleExpense): typeof call =>
  async expense => {
    const reply = await call(expense)
    return { ...reply, msg: reply.msg || t(reason) }
  }

/** Saves or submits an application with the user's input (`entered`). Both first turn it into a draft. */
export function useExpenseActions(
  record: Latest<AfterSaleExpense | null>,
  entered: Draft<AfterSaleExpense>,
  validate: () => Promise<unknown>,
) {
  const write = useWrite()
  function draft(): AfterSaleExpense {
    const { id, expenseNumber } = record.data!
    return { id, expenseNumber, ...entered.value, approvalStatus: '10' }
  }

  const save = useSubmit(
    async () => {
      if (!record.data?.id) return toast(t(key('missingIdForSave')))
      await write(updateAfterSaleExpense, draft, { ...changing(record), repeatable: true }).catch(
        failsWith(t(key('saveFailed'))),
      )
      entered.sent()
      toastSuccess(t(key('saveSuccess')))
    },
    { loading: t(key('saving')) },
  )

  /** Two writes, so that a lost answer to the first does not end the second. */
  async function saveAndSubmit() {
    await write(refusedWith(key('saveFailedCannotSubmit'), updateAfterSaleExpense), draft, {
      ...changing(record),
      sees: () => entered.value,
      before: draft,
      arrived: sent => hasSame(record.data, sent),
    })
    entered.sent()
    await write(
      refusedWith(key('submitApprovalFailed'), submitAfterSaleExpenseApproval),
      () => record.data!,
      { ...submitting(record), sees: () => entered.value },
    )
  }

  const submit = useSubmit(
    async () => {
      if (!record.data?.id) return toast(t(key('missingIdForSubmit')))
      await validate()
      await saveAndSubmit().catch(failsWith(t(key('submitFailed'))))
      toastSuccess(t(key('submitSuccess')))
      await returnTo(paths.providerList, { status: 'processing' })
    },
    { loading: t(key('submitting')) },
  )

  return { save, submit }
}
