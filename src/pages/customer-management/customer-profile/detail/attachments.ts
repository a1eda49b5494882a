import { h } from 'vue'
import type { AttachmentItem, Attachments } from '@/api/beforesaleHeader'
import { toAttachmentOperations } from '@/components/dossier/subRecords'
import AttachmentField, { type FilesProps } from '@/components/form/AttachmentField.vue'
import type { Field } from '@/components/form/useForm'
import { t } from '@/locale'
import { toastSuccess } from '@/shell/message'
import { fileExtension } from '@/utils/fileEntry'
import type { StoredFile } from '@/utils/useUpload'

interface WithAttachments {
  customerBasicAttachList?: Attachments
}

/** Plain items that carry their own operation. */
export const readAttachments = (list: Attachments | undefined): AttachmentItem[] =>
  toAttachmentOperations(list).map(({ opType, data }) => ({ ...data, opType }))

const itemsOf = (record: WithAttachments) => (record.customerBasicAttachList ?? []) as AttachmentItem[]

/** Removes attachments. A stored one stays in the list, marked as deleted, so that the backend removes it. */
export function dropAttachments(record: WithAttachments, goes: (item: AttachmentItem) => boolean) {
  record.customerBasicAttachList = itemsOf(record).flatMap(item =>
    !goes(item) ? item : item.id ? { ...item, opType: 'delete' as const } : [],
  )
}

interface Group {
  /** The fields that assign a new file to this group. */
  marks: Pick<AttachmentItem, 'attachType' | 'type'>
  holds: (item: AttachmentItem) => boolean
  /** A new file replaces the old ones. */
  onlyOne?: boolean
  files: FilesProps<AttachmentItem>
}

/** A form's row for a group of attachments. All groups share one list in the record. */
export function attachmentRow(
  record: WithAttachments,
  row: Pick<Field, 'label' | 'tip' | 'part'>,
  { marks, holds, onlyOne, files }: Group,
) {
  const shown = () => itemsOf(record).filter(item => holds(item) && item.opType !== 'delete')

  const entry = ({ url, name }: StoredFile, { size }: File): AttachmentItem => ({
    attachLink: url,
    attachName: name,
    originalName: name,
    extension: fileExtension(name),
    ...marks,
    ...(onlyOne && { size }),
    uid: String(Date.now()),
    opType: 'create',
  })

  function take(now: AttachmentItem[] | null | undefined) {
    const before = shown()
    const added = (now ?? []).filter(item => !before.includes(item))
    dropAttachments(
      record,
      item => before.includes(item) && (!now?.includes(item) || (!!onlyOne && added.length > 0)),
    )
    itemsOf(record).push(...added)
    toastSuccess(t(added.length ? 'customerProfile.uploaded' : 'dossier.list.removed'))
  }

  return {
    ...row,
    name: `attachments${marks.attachType}`,
    kind: 'custom',
    draw: ({ view }) =>
      h(AttachmentField<AttachmentItem>, {
        ...files,
        placeholder: view ? undefined : files.placeholder,
        max: Infinity,
        maxAtOnce: 1,
        askToDownload: true,
        entry,
        view,
        modelValue: shown(),
        'onUpdate:modelValue': take,
      }),
  } satisfies Field as Field<never>
}
