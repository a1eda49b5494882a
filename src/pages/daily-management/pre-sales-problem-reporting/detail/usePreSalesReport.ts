/*
 * Holds the state that the form rows and the sending share: the stored record, the editable copy
 * of it, the vehicle lookup and the rights. The route or the approval gives the report number,
 * `stored` loads the record for it, and `report` is drafted from that record. The rights follow
 * from the loaded status, so they settle only after loading. `payload` joins the edited fields
 * with the stored record again.
 */
import { computed } from 'vue'
import { payloadOf, key, type PreSalesDraft } from './rules'
import { useVehicle } from './useVehicle'
import { formatDate, newestReports, useCategories } from '../reports'
import { fetchPreSalesProblemDetail, type PreSalesProblemReport } from '@/api/beforesaleProblem'
import { useBusinessForm, type BusinessFormProps } from '@/components/approval/businessForm'
import { attachmentsOf } from '@/components/daily/reportForm'
import { recordOf } from '@/components/daily/storedRecord'
import { t } from '@/locale'
import { toast } from '@/shell/message'
import { failsWith } from '@/signin/failure'
import { RequestError } from '@/signin/request'
import { useUserStore } from '@/signin/user'
import { oneOf } from '@/utils/query'
import { sameCode } from '@/utils/sameCode'
import { useDraft } from '@/utils/useDraft'
import { useLatest } from '@/utils/useLatest'

/**
 * The call for details fails if several records have the same number. The list has them all, so the newest one is used.
 */
async function readReport(reportNo: string): Promise<PreSalesProblemReport> {
  try {
    return await recordOf(fetchPreSalesProblemDetail(reportNo))
  } catch (error) {
    // Only a `RequestError` whose message contains "selectOne" leads to the list. Other errors go
    // on to the caller, as does this one if the list is empty.
    if (!(error instanceof RequestError && error.message.includes('selectOne'))) throw error
    error.claim()
    const [newest] = (await newestReports(10, oneOf('reportNo', reportNo))) ?? []
    if (!newest) throw error
    toast(t(key('toast.multiRecordsTip')))
    return newest
  }
}

/** The report on the screen: a new one, a stored one, or the one in an approval. */
export function usePreSalesReport(props: BusinessFormProps) {
  const { user_name: userName, realName } = useUserStore().userInfo
  const categories = useCategories()

  // The loader reads `inApproval`, `number` and `isNew`, which are declared below, so it must not
  // run before them. It cannot move down, because `useBusinessForm` needs `stored`.
  const stored = useLatest(async (): Promise<PreSalesProblemReport> => {
    // A new report has nothing to load until `adopt` has given it a number.
    if (isNew && !number) return {}
    const failure = t(key(inApproval ? 'toast.getApprovalFail' : 'toast.getDetailFail'))
    const found = await readReport(number).catch(failsWith(failure))
    return { ...found, reportNo: found.reportNo || number }
  })
  const { inApproval, query, bizId } = useBusinessForm(props, {
    number: ['taskId', 'bizKey'],
    needed: [stored],
  })
  // Empty query values are skipped, so `reportNo` comes before `code`, `taskId` and `bizKey`.
  // `adopt` may replace the number later, but `isNew` stays as it was at setup.
  let number = bizId ?? String(query.reportNo || query.code || query.taskId || query.bizKey || '')
  const isNew = !inApproval && !number && (query.status ?? 'created') === 'created'
  /** Goes on with a draft that was saved although its answer was lost. Returns whether it is still one. */
  function adopt(draft: PreSalesProblemReport) {
    number = draft.reportNo ?? ''
    return sameCode(draft.approvalStatus, 1)
  }

  // NaN until a status is loaded, which matches none of the statuses compared below.
  const status = computed(() => Number(stored.data?.approvalStatus))
  const canEdit = computed(() => (isNew && !stored.data?.reportNo) || status.value === 1)
  // users who only view the process cannot change it
  const canEditProcessFields = computed(() => props.comeFrom === 'task' && [2, 3].includes(status.value))
  const report = useDraft(
    () => stored.data,
    (loaded): PreSalesDraft =>
      loaded
        ? {
            ...loaded,
            reportDate: formatDate(loaded.reportDate, loaded.createTime),
            attachments: attachmentsOf(loaded.attachList),
            reporterName: loaded.reporterName || (canEdit.value && !inApproval ? userName || realName : ''),
          }
        : { attachments: [] },
    () => canEdit.value || canEditProcessFields.value,
  )
  void stored.load()

  function payload() {
    const { isSystemProcessing, problemType } = report.value
    // A stored false is kept, because `??` only replaces null and undefined.
    const flag = isSystemProcessing ?? categories.find(problemType)?.isSystemProcessing
    return payloadOf({ ...report.value, isSystemProcessing: flag }, stored.data ?? {})
  }

  return {
    stored,
    report,
    vehicle: useVehicle(report),
    // A function, since `adopt` reassigns the variable and a copied value would stay old.
    number: () => number,
    adopt,
    categories,
    payload,
    inApproval,
    isNew,
    canEdit,
    canEditProcessFields,
  }
}

export type PreSalesState = ReturnType<typeof usePreSalesReport>
