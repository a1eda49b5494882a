/** Converts a store closure between the backend's record and the form. */
import { mainCostRows, recalculateSummary, storedCostRows } from './renovation'
import { toArrayValue } from './scopes'
import {
  fetchStoreClosureApplyById,
  type AttachmentItem,
  type StoreClosureApply,
} from '@/api/beforesaleStoreClosure'
import { t } from '@/locale'
import { failsWith } from '@/signin/failure'
import { dataOf } from '@/signin/reply'

export const key = (name: string) => `storeClose.detail.${name}`

/** Returns null if the closure does not exist or the user may not read it. */
export async function readStoreClosure(id: string | undefined, failure: string) {
  if (!id) return null
  const page = await fetchStoreClosureApplyById(id)
    .then(dataOf)
    .catch(failsWith(t(failure)))
  return page?.records?.[0] ?? null
}

/** The text fields that have the same name in the record and in the form. */
const plain = [
  ...(['storeCode', 'storeName', 'actualController', 'actualControllerPhone', 'closureDetailType'] as const),
  ...(['acceptStoreCode', 'acceptStoreName', 'forceMajeure', 'forceMajeureReason'] as const),
  ...(['equipmentDisposalPlan', 'equipmentAcceptStoreCode', 'financeClosureReason'] as const),
  ...(['closureReason', 'remark'] as const),
]
type Plain = (typeof plain)[number]
const plainOf = (source: Partial<Record<Plain, string>>) =>
  Object.fromEntries(plain.map(name => [name, source[name] ?? ''])) as Record<Plain, string>

export const toForm = (record: StoreClosureApply) => ({
  ...plainOf(record),
  storeId: record.storeId,
  businessScopeList: toArrayValue(record.businessScopeList),
  cooperationYear: record.cooperationYear ?? '',
  closeBusinessScope: toArrayValue(record.closureBusinessScopeList),
  inventoryHandlePlan: record.inventoryDisposalPlan ?? '',
  decorationSettlement: String(record.decorationSettlement ?? '1'),
  equipmentAcceptStoreName: record.equipmentAcceptStore || record.equipmentAcceptStoreName || '',
  attachList: record.attachList ?? [],
  overviewList: storedCostRows(record.renovationSummaryList),
  detailList: record.renovationDetailList ?? [],
  renovationOverview: record.renovationOverview ?? {},
})
export type ClosureDraft = ReturnType<typeof toForm>

/** What the user has entered, without what the app looks up for the store. */
export const enteredIn = (draft: ClosureDraft) => ({
  ...draft,
  actualController: '',
  actualControllerPhone: '',
  overviewList: [],
  renovationOverview: {},
})

const savedFile = (file: AttachmentItem): AttachmentItem => ({
  attachLink: file.attachLink || file.fileUrl,
  attachName: file.attachName || file.originalName || file.fileName,
  originalName: file.originalName || file.attachName || file.fileName,
  attachType: file.attachType ?? '',
  extension: file.extension ?? '',
})

/** The loaded record with the form's values. A new closure contains only the store's code. */
export const toRecord = (form: ClosureDraft, loaded?: StoreClosureApply | null): StoreClosureApply => ({
  ...(loaded && { ...loaded, storeId: form.storeId }),
  ...plainOf(form),
  businessScopeList: form.businessScopeList,
  cooperationYear: form.cooperationYear,
  closureBusinessScopeList: form.closeBusinessScope,
  inventoryDisposalPlan: form.inventoryHandlePlan,
  decorationSettlement: form.decorationSettlement,
  equipmentAcceptStore: form.equipmentAcceptStoreName,
  // otherwise, the name of a removed store would be read from this field again
  ...(loaded?.equipmentAcceptStoreName && { equipmentAcceptStoreName: form.equipmentAcceptStoreName }),
  attachList: form.attachList.map(savedFile),
  renovationSummaryList: mainCostRows(form.overviewList),
  renovationDetailList: form.detailList,
  renovationOverview: recalculateSummary(form.renovationOverview, form.overviewList),
})
