/*
 * Builds the field list of the store closure form from the current draft and the pickers handed
 * in. Store rows, detail rows and one files row are joined in that order, and `part` ties each row
 * to its section. Handlers write into the same draft object or call the caller's pickers. Texts,
 * `required` and `disabled` are worked out while the list is built, so it has to be built again
 * after a change in the draft for dependent rows to follow.
 */
import { key, type ClosureDraft } from './storeRecord'
import type { AttachmentItem } from '@/api/beforesaleStoreClosure'
import type { Fields } from '@/components/form/useForm'
import { pickStore } from '@/components/store/pickStore'
import type { Choices } from '@/components/store/useChoices'
import { t } from '@/locale'
import { fileExtension } from '@/utils/fileEntry'
import { sameCode } from '@/utils/sameCode'
import type { StoredFile } from '@/utils/useUpload'

type Name = keyof ClosureDraft

interface Pickers {
  choices: Choices
  scopeNames(scopes: string[]): string
  chooseStore(): unknown
  chooseScopes(): unknown
}

export const movesEquipment = ({ equipmentDisposalPlan }: ClosureDraft) => sameCode(equipmentDisposalPlan, 1)

/**
 * `['1', 'yes']` becomes the option with value '1' and the text of `storeClose.detail.yes`.
 */
const among = (...options: [value: string, label: string][]) => ({
  kind: 'select' as const,
  options: options.map(([value, label]) => ({ value, label: t(key(label)) })),
})

function storeRows(draft: ClosureDraft, { scopeNames, chooseStore }: Pickers): Fields<ClosureDraft> {
  const filled = (name: Name, label: string = name) => ({
    name,
    label: key(label),
    part: 'store',
    view: true,
    placeholder: key('autoFillPlaceholder'),
  })
  return [
    {
      name: 'storeName',
      label: key('storeName'),
      part: 'store',
      required: key('selectStoreRequired'),
      kind: 'tap',
      placeholder: key('selectStorePlaceholder'),
      onOpen: chooseStore,
    },
    filled('storeCode'),
    { ...filled('businessScopeList', 'serviceRange'), value: scopeNames(draft.businessScopeList) },
    filled('actualController'),
    filled('actualControllerPhone'),
    { ...filled('cooperationYear'), value: String(draft.cooperationYear) },
  ]
}

function detailRows(
  draft: ClosureDraft,
  { choices, scopeNames, chooseScopes }: Pickers,
): Fields<ClosureDraft> {
  // `required` is the name of a message, not a flag. `false` or nothing makes the row optional,
  // which lets callers write `condition && 'message'`. `label` is given where the text's key
  // differs from the draft's field, as for `inventoryHandlePlan`, which is labelled by
  // `inventoryDisposalPlan`.
  const row = (name: Name, required?: string | false, label: string = name) => ({
    name,
    label: key(label),
    part: 'details',
    required: required && key(required),
    placeholder: key('pleaseSelect'),
  })
  const typed = { placeholder: key('inputPlaceholder') }
  const yesNo = among(['1', 'yes'], ['0', 'no'])
  // This and `isForced` are functions because the `changed` handlers need the answer as it is
  // after the change, not as it was when the rows were built.
  const movesStock = () => sameCode(draft.inventoryHandlePlan, 2)
  const isForced = () => sameCode(draft.forceMajeure, 1)

  // The kind is the prefix of two draft fields: 'accept' reads and writes `acceptStoreCode` and
  // `acceptStoreName`. The row is named after the code, so it needs `text` to show the store's
  // name instead.
  const taker = (kind: 'accept' | 'equipmentAccept', isAsked: boolean) => ({
    kind: 'tap' as const,
    text: draft[`${kind}StoreName`],
    placeholder: key('selectStorePlaceholder'),
    disabled: !isAsked,
    async onOpen() {
      // Code and name are written together once a store is picked. If `pickStore` rejects, both
      // keep their former values.
      const store = await pickStore(draft[`${kind}StoreCode`])
      draft[`${kind}StoreCode`] = store.storeCode ?? ''
      draft[`${kind}StoreName`] = store.storeName ?? ''
    },
  })

  return [
    {
      ...row('closeBusinessScope', 'selectClosureBusinessScopeRequired', 'closureBusinessScope'),
      kind: 'tap',
      text: scopeNames(draft.closeBusinessScope),
      onOpen: chooseScopes,
    },
    { ...row('closureDetailType', 'selectClosureDetailTypeRequired'), ...choices('store_closure_reason') },
    {
      ...row('inventoryHandlePlan', 'selectInventoryDisposalPlanRequired', 'inventoryDisposalPlan'),
      ...among(['1', 'returnToAgentWarehouse'], ['2', 'transferToOtherStore']),
      // With plan '2' the `||` stops and the chosen store stays. With '1' both fields are emptied;
      // otherwise the disabled row would keep a store that `toRecord` still sends.
      changed: () => movesStock() || (draft.acceptStoreCode = draft.acceptStoreName = ''),
    },
    {
      ...row('acceptStoreCode', movesStock() && 'selectAcceptStoreRequired'),
      ...taker('accept', movesStock()),
    },
    {
      ...row('forceMajeure', 'selectForceMajeureRequired'),
      ...yesNo,
      // Answering '0' empties the reason, since `toRecord` would send it along with the new
      // answer.
      changed: () => isForced() || (draft.forceMajeureReason = ''),
    },
    { ...row('forceMajeureReason', isForced() && 'inputForceMajeureReasonRequired'), ...typed },
    { ...row('decorationSettlement', 'selectDecorationSettlementRequired'), ...yesNo },
    {
      ...row('equipmentDisposalPlan', 'selectEquipmentDisposalPlanRequired'),
      ...choices('equipment_disposal_plan'),
      // The code and the name go together here too, because `toRecord` sends the name separately
      // as `equipmentAcceptStore`.
      changed: () =>
        movesEquipment(draft) || (draft.equipmentAcceptStoreCode = draft.equipmentAcceptStoreName = ''),
    },
    {
      ...row(
        'equipmentAcceptStoreCode',
        movesEquipment(draft) && 'selectEquipmentAcceptStoreRequired',
        'equipmentAcceptStore',
      ),
      ...taker('equipmentAccept', movesEquipment(draft)),
    },
    { ...row('financeClosureReason'), ...typed },
    { ...row('closureReason', 'inputClosureReasonRequired'), ...typed },
    { ...row('remark'), ...typed },
  ]
}

/**
 * Gives an uploaded file the shape of the attachments already in `attachList`, so that `savedFile`
 * can treat both alike on submit.
 */
const attachment = ({ url, name }: StoredFile): AttachmentItem => ({
  attachLink: url,
  attachName: name,
  originalName: name,
  extension: fileExtension(name),
  attachType: '',
})

/** The rows of a store closure, in the parts "store", "details" and "files". */
export const storeClosureFields = (draft: ClosureDraft, pickers: Pickers): Fields<ClosureDraft> => [
  ...storeRows(draft, pickers),
  ...detailRows(draft, pickers),
  {
    name: 'attachList',
    label: key('attachmentTitle'),
    part: 'files',
    kind: 'files',
    placeholder: key('clickUpload'),
    tip: key('supportedFormats'),
    accept: ['file'],
    max: Infinity,
    maxSize: Infinity,
    maxAtOnce: 10,
    askToRemove: true,
    askToDownload: true,
    lines: true,
    entry: attachment,
    storedText: key('uploadSuccess'),
  },
]
