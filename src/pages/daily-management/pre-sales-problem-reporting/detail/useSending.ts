/*
 * Sends the report, either as a draft or for processing, with one action that takes the target
 * status. A submission first passes the activation checks and the form's validation, while a draft
 * skips them. Both then go through the same write, which gets the body, a description of what is
 * saved and a way to find a new report whose answer was lost. Success shows a message and returns
 * to the list.
 */
import { key } from './rules'
import type { PreSalesState } from './usePreSalesReport'
import { showActivatedVehicleDialog } from './useVehicle'
import { isActivatedNow } from './vehicle'
import { newestReports, preSalesListPath } from '../reports'
import { submitPreSalesProblem } from '@/api/beforesaleProblem'
import { readAccounts } from '@/components/daily/accounts'
import { savingOf, validateAloud } from '@/components/daily/reportForm'
import type { Form } from '@/components/form/useForm'
import { t } from '@/locale'
import { alert, toastError, toastSuccess } from '@/shell/message'
import { returnTo } from '@/shell/pages'
import { quietly } from '@/signin/failure'
import { RequestError } from '@/signin/request'
import { useUserStore } from '@/signin/user'
import { hasSame, mayHaveSame } from '@/utils/sameFields'
import { traceOfNew } from '@/utils/traceOfNew'
import { useSubmit } from '@/utils/useSubmit'
import { useWrite } from '@/utils/useWrite'

/**
 * The service's text about the exceeded time limit is replaced by a translated one. Other reasons
 * are shown as they came, and an empty one gets the general message.
 */
const refusedSubmission = (reason: string) =>
  alert(reason.includes('超出处理时效') ? t(key('submit.timeout')) : reason || t(key('submit.fail')), {
    title: t('common.tips'),
    icon: 'warning',
  })

const refusedDraft = (reason: string) => toastError(reason || t(key('draft.saveFail')))

/** Saves the report as a draft (1), without checks, or submits it (2). */
export function useSending(state: PreSalesState, form: Form) {
  const { report, inApproval } = state
  const { account = '', extraInfo } = useUserStore().userInfo
  const write = useWrite()

  // starts with the department from the sign-in, so that nothing has to wait for the accounts
  let submitDeptCode = extraInfo?.deptCode || extraInfo?.storeDeptCode || extraInfo?.merchantDeptCode || ''
  if (!inApproval)
    void readAccounts().then((accounts = []) => {
      // The current account is preferred, then the first one. If it has no department, the one
      // from the sign-in stays.
      submitDeptCode = (accounts.find(({ current }) => current) ?? accounts[0])?.deptCode || submitDeptCode
    })

  return useSubmit(async (approvalStatus: 1 | 2) => {
    const submits = approvalStatus === 2
    // The lookup has already shown the dialog in this case, so the submission ends without a
    // second one.
    if (submits && state.vehicle.hasToldActivated()) return
    // The activation is asked for again, since the vehicle may have been activated after its
    // lookup.
    if (submits && (await isActivatedNow(report.value))) return showActivatedVehicleDialog()
    if (submits) await validateAloud(form)

    async function body() {
      // a report without the flag of its category gets it now
      await state.categories.load().catch(quietly)
      // The order matters: the payload may replace the empty `problemType`, but account, status
      // and department replace what the stored record brought along.
      return {
        problemType: '',
        ...state.payload(),
        reporterNo: account,
        approvalStatus,
        ...(!inApproval && { submitDeptCode }),
      }
    }
    const { vin, sn, problemDesc } = report.value
    // A listed report can only match if its status fits the action: 1 for a draft, anything else
    // for a submission. `isOwn` then compares the description too.
    const finding = traceOfNew({
      about: () => ({ facts: { vin, sn, reporterNo: account }, problemDesc }),
      rows: () => newestReports(20),
      idOf: row => row.reportNo || row.code,
      match: (row, { facts }) =>
        mayHaveSame(row, facts) && (Number(row.approvalStatus) !== 1) === submits && row,
      isOwn: (row, { problemDesc }) => mayHaveSame(row, { problemDesc }),
    })
    const saving = () =>
      savingOf({
        kind: 'pre-sales report',
        number: state.number(),
        submits,
        stored: { over: state.stored, open: () => state.canEdit.value },
        form,
        isAsEntered: () => hasSame(state.stored.data, { vin, sn, problemDesc }),
        created: { name: vin || sn, ...finding, adopt: state.adopt },
      })
    await write(submitPreSalesProblem, body, saving).catch((error: unknown) => {
      // A claimed error has been dealt with elsewhere and gets no second message.
      if (error instanceof RequestError && !error.claimed)
        void (submits ? refusedSubmission : refusedDraft)(error.claim().message)
      // Thrown again so that the success message and the return to the list are not reached.
      throw error
    })
    toastSuccess(t(key(submits ? 'submit.success' : 'draft.saved')))
    await returnTo(preSalesListPath)
  })
}
