/** The store and the files, used by nearly all classes of change. */
import { fileGroups } from '../records/relocation'
import { autoFilled, searchHint, wording, type Scene } from './rows'
import type { Fields } from '@/components/form/useForm'
import type { Values } from '@/components/store/section'
import { sameCode } from '@/utils/sameCode'

/**
 * Without `pickStore` the name row is for viewing only. The rows after it, the store code and then
 * the facts of this kind of change, cannot be edited; `storeType` gets its choices so that its
 * code can be shown as text.
 */
export function storeFields({ kind, choices, pickStore }: Scene): Fields<Values> {
  const { keyOf } = wording('storeInfoForm')
  return [
    {
      name: 'storeName',
      label: keyOf('storeName'),
      kind: 'tap',
      placeholder: searchHint,
      required: keyOf('selectStoreRequired'),
      view: !pickStore,
      onOpen: () => pickStore?.(),
    },
    ...['storeCode', ...(kind?.facts ?? [])].map(name => ({
      name,
      label: keyOf(name === 'businessLicenseName' ? 'company' : name),
      ...(name === 'storeType' && choices('store_store_type')),
      placeholder: autoFilled,
      view: true,
    })),
  ]
}

/**
 * Used by the file rows below; `storeFields` has its own `keyOf` for another form, which hides
 * this one.
 */
const { keyOf } = wording('attachmentForm')

/**
 * Number and size of files are unlimited, but one upload takes at most 10.
 */
const anyFiles = {
  kind: 'files' as const,
  accept: ['file'],
  max: Infinity,
  maxAtOnce: 10,
  maxSize: Infinity,
  askToRemove: true,
  askToDownload: true,
  emptyText: keyOf('noAttachment'),
  placeholder: keyOf('clickUpload'),
  storedText: keyOf('uploadSuccess'),
}

export const fileFields = (): Fields<Values> => [
  { ...anyFiles, name: 'attachmentUrl', label: keyOf('title'), tip: keyOf('supportedFormats') },
]

/**
 * Makes one row for each file group. Only the proof of a special approval can be required, and
 * only while the deposit's `specialApproval` is code 1.
 */
export function relocationFileFields({ draft }: Scene): Fields<Values> {
  const proof = 'specialApprovalDeductionUrls'
  const needsProof = sameCode(draft.deposit.specialApproval, '1')
  return fileGroups.map(name => ({
    ...anyFiles,
    name,
    label: keyOf(name),
    tip: keyOf('supportedImageFormats'),
    required: name === proof && needsProof && keyOf('specialApprovalDeductionRequired'),
  }))
}
