import { computed, reactive, ref } from 'vue'
import { emptyReport, payloadOf, storedLabels } from './rules'
import { nameOf } from '../codes'
import {
  fetchAbnormalReport,
  fetchAbnormalReportInApproval,
  type AbnormalReport,
} from '@/api/beforesaleAbnormal'
import { fetchStorePage, type StoreArchiveUserRecord } from '@/api/beforesaleStore'
import { useBusinessForm, type BusinessFormProps } from '@/components/approval/businessForm'
import { attachmentsOf } from '@/components/daily/reportForm'
import { recordOf } from '@/components/daily/storedRecord'
import { pick } from '@/components/picker/pick'
import { pickStore } from '@/components/store/pickStore'
import { t } from '@/locale'
import { toast } from '@/shell/message'
import { useCurrentUser } from '@/signin/currentUser'
import { quietly } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { listOf } from '@/utils/listOf'
import { queryItem } from '@/utils/query'
import { sameCode } from '@/utils/sameCode'
import { useDict } from '@/utils/useDict'
import { useDraft } from '@/utils/useDraft'
import { useLatest } from '@/utils/useLatest'

const findStore = async (code: string) =>
  dataOf(await fetchStorePage({ items: [queryItem('storeCode', 10, code)] }))?.records?.[0]

const rangesOf = (store?: StoreArchiveUserRecord) =>
  listOf(store?.serviceRange).map(code => String(code).trim())

/** Whether the report can be changed. The row in the list may be outdated. */
const isOpen = (report?: AbnormalReport) => sameCode(report?.handleStatus ?? 1, 1)

const pickOption = (title: string, rows: { value: string; label: string }[], chosen?: string) =>
  pick({ title: t(title), rows, code: 'value', label: 'label', chosen: [chosen] })

const unsaved: AbnormalReport = {}

/** The report on the screen. Its store, range and type depend on each other. */
export function useAbnormalReport(props: BusinessFormProps) {
  const { isStore, storeDeptCode } = useCurrentUser()
  const dict = useDict(['abnormal_type', 'store_service_range', 'handle_status'])
  const ranges = ref<string[]>([])
  const storeWords = {}
  /** Whether the user has changed the store. Until then, a draft keeps its type when the range changes. */
  let storeWasTaken = false

  const stored = useLatest(read, ({ record, store }) => {
    if (!record) return store && takeStore(store)
    // the form need not wait for them
    if (wantsEdit && record.storeCode && !ranges.value.length) void loadRanges(record.storeCode)
  })
  /** If they cannot be loaded, a draft only offers its current range. */
  async function loadRanges(storeCode: string) {
    const store = await findStore(storeCode).catch(quietly)
    if (!storeWasTaken) ranges.value = rangesOf(store)
  }
  const report = useDraft(
    // a new report is a record too, over which the user's input is laid when its draft is found
    () => stored.data && (stored.data.record ?? unsaved),
    record =>
      record && record !== unsaved
        ? { ...record, attachments: attachmentsOf(record.fileList) }
        : emptyReport(),
    () => isOpen(stored.data?.record),
  )
  const { inApproval, query, bizId } = useBusinessForm(props, {
    number: ['taskId', 'bizKey'],
    needed: [stored],
  })
  let number = String(query.id ?? '')
  const isNew = !inApproval && !number
  /** Goes on with a draft that was saved although its answer was lost. Returns whether it is still one. */
  function adopt(draft: AbnormalReport) {
    number = draft.id ?? ''
    return isOpen(draft)
  }
  const wantsEdit = !inApproval && (isNew ? query.status !== 'detail' : query.status === 'edit')
  void stored.load()

  async function read(): Promise<{ record?: AbnormalReport; store?: StoreArchiveUserRecord }> {
    if (inApproval) return { record: await recordOf(fetchAbnormalReportInApproval(bizId!)) }
    if (number) return { record: await recordOf(fetchAbnormalReport(number)) }
    return { store: isStore.value ? await findStore(storeDeptCode.value) : undefined }
  }

  function takeStore(store: StoreArchiveUserRecord) {
    Object.assign(report.value, {
      storeName: store.storeName ?? '',
      storeCode: store.storeCode ?? '',
      agentName: store.belongCustomerGroupName ?? '',
      agentCode: store.belongCustomerGroupCode ?? '',
      serviceRange: rangesOf(store).join(),
      abnormalType: '',
    })
    ranges.value = rangesOf(store)
    storeWasTaken = true
  }

  const labels = computed(() => {
    const { serviceRange, abnormalType, handleStatus } = report.value
    return {
      serviceRangeLabel: dict.nameOf('store_service_range', serviceRange) ?? '',
      abnormalTypeLabel:
        dict.nameOf('abnormal_type', abnormalType) ?? nameOf('abnormalTypeObj', abnormalType) ?? '',
      handleStatusLabel: dict.nameOf('handle_status', handleStatus) ?? nameOf('status', handleStatus) ?? '',
    }
  })

  return reactive({
    stored,
    report,
    sent: report.sent,
    labels,
    isNew,
    number: () => number,
    adopt,
    isStore: isStore.value,
    canEdit: computed(() => wantsEdit && isOpen(stored.data?.record)),
    hasSeveralRanges: computed(() => ranges.value.length > 1),
    rangeNames: computed(() => dict.label('store_service_range', report.value.serviceRange)),
    loadLabels: dict.load,
    payload: () =>
      payloadOf({ ...report.value, ...storedLabels(report.value, dict.items, stored.data?.record) }),
    chooseStore: async () => takeStore(await pickStore(report.value.storeCode, storeWords, fetchStorePage)),
    async chooseRange() {
      const before = report.value.serviceRange
      const options = ranges.value.map(value => ({ value, label: dict.label('store_service_range', value) }))
      const { value } = await pickOption('abnormalOpsReports.detail.serviceRangeTitle', options, before)
      report.value.serviceRange = value
      if (storeWasTaken && value !== before) report.value.abnormalType = ''
    },
    async chooseType() {
      const { serviceRange, abnormalType } = report.value
      if (!serviceRange) return toast(t('abnormalOpsReports.detail.toast.selectBusinessScope'))
      const options = [{ value: '1', label: nameOf('abnormalTypeObj', 1)! }]
      const { value } = await pickOption('abnormalOpsReports.list.abnormalPop.title', options, abnormalType)
      report.value.abnormalType = value
    },
  })
}

export type AbnormalState = ReturnType<typeof useAbnormalReport>
