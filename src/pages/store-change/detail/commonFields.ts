/** The store and the files, used by nearly all classes of change. */
import { fileGroups } from '../records/relocation'
import { autoFilled, searchHint, wording, type Scene } from './rows'
import type { Fields } from '@/components/form/useForm'
import type { Values } from '@/components/store/section'
import { sameCode } from '@/utils/sameCode'

export function storeFields({ kind, choices, pickStore }: Scene): Fields<Values> {
  const { say } = wording('storeInfoForm')
  return [
    {
      name: 'storeName',
      label: say('storeName'),
      kind: 'tap',
      placeholder: searchHint,
      required: say('selectStoreRequired'),
      view: !pickStore,
      onOpen: () => pickStore?.(),
    },
    ...['storeCode', ...(kind?.facts ?? [])].map(name => ({
      name,
      label: say(name === 'businessLicenseName' ? 'company' : name),
      ...(name === 'storeType' && choices('store_store_type')),
      placeholder: autoFilled,
      view: true,
    })),
  ]
}

const { say } = wording('attachmentForm')

const anyFiles = {
  kind: 'files' as const,
  accept: ['file'],
  max: Infinity,
  maxAtOnce: 10,
  maxSize: Infinity,
  askToRemove: true,
  askToDownload: true,
  emptyText: say('noAttachment'),
  placeholder: say('clickUpload'),
  storedText: say('uploadSuccess'),
}

export const fileFields = (): Fields<Values> => [
  { ...anyFiles, name: 'attachmentUrl', label: say('title'), tip: say('supportedFormats') },
]

export function relocationFileFields({ draft }: Scene): Fields<Values> {
  const proof = 'specialApprovalDeductionUrls'
  const needsProof = sameCode(draft.deposit.specialApproval, '1')
  return fileGroups.map(name => ({
    ...anyFiles,
    name,
    label: say(name),
    tip: say('supportedImageFormats'),
    required: name === proof && needsProof && say('specialApprovalDeductionRequired'),
  }))
}
