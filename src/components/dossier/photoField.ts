import { h } from 'vue'
import DocumentPhotos, { type PhotoSlot, type Taken } from './DocumentPhotos.vue'
import { worthWriting, type Recognised } from './recognition'
import type { Field } from '@/components/form/useForm'
import { t } from '@/locale'
import { toast, toastSuccess } from '@/shell/message'
import { fileAddress, fileExtension, type FileEntry } from '@/utils/fileEntry'
import { listOf } from '@/utils/listOf'
import type { StoredFile } from '@/utils/useUpload'

type Name<T> = keyof T & string

export interface Photos<T> {
  /** `name`: the field that keeps the slot's picture, unless the record keeps a `list`. */
  slots: (Omit<PhotoSlot, 'address'> & { name?: Name<T> })[]
  /** The field that keeps all addresses, each in the place of its slot. */
  list?: Name<T>
  /** A slot's field holds a list of one file entry, and not an address. */
  entries?: boolean
  /** What a slot's field holds without a picture; an empty text, if not said. */
  empty?: null
  /** One button, whose pictures fill the empty slots in order. */
  together?: boolean
  /** A picture goes to the side of the card that was recognised. */
  findsSide?: boolean
  /** What recognition is to call each picture; the stored file's id, if not said. */
  dataId?: string
  /** The record's fields for what was read from the picture of that slot. Undefined ones are left alone. */
  read?: (document: Recognised, slot: number) => Partial<T>
  /** Reads every document that was found in the picture, and not only the first. */
  readsAll?: boolean
  /** Fills only fields that the record has, and never replaces a value with an empty one. */
  onlyKnown?: boolean
  /** After a slot got a picture or lost it, for attachment lists to follow. */
  placed?: (slot: number, file: StoredFile | undefined, before: string) => void
  /** Said when fields were `filled`; else when nothing could be read (`unread`); else when it is `stored`. `failed`: it was not. */
  texts?: {
    filled?: string | ((read: Partial<T>) => string)
    unread?: string
    stored?: string
    failed?: string
    /** In place of `unread` when the recognition itself failed; the backend may have given a reason. */
    readFailed?: string | ((reason: string) => string)
    /** Stands in the slot while its picture is read. */
    reading?: string
    full?: string
    add?: string
    /** Stands in a record that has no picture, in place of "-". */
    none?: string
  }
}

const imageEntry = ({ url, name }: StoredFile) => ({
  url,
  name: name || t('storeChange.detail.relocationForm.image'),
  extname: fileExtension(name) || 'png',
  fileType: 'image' as const,
})

type Row<T> = Pick<
  Field<Name<T>>,
  'label' | 'required' | 'star' | 'tip' | 'part' | 'heading' | 'view' | 'rule'
>

/** A form's row for the photos of a document. `required` asks for the first slot, `rule` can ask for more. */
export function photoField<T extends object>(record: T, row: Row<T>, photos: Photos<T>): Field<Name<T>> {
  const { slots, list, entries, texts = {} } = photos
  const values = record as Record<string, unknown>

  function addressOf(slot: number) {
    const kept = values[list ?? slots[slot]!.name!] ?? ''
    if (list) return fileAddress((Array.isArray(kept) ? kept : String(kept).split(','))[slot] ?? '')
    return fileAddress((entries ? listOf<FileEntry>(kept) : [kept as FileEntry].flat())[0] ?? '')
  }

  function place(slot: number, file?: StoredFile) {
    const before = addressOf(slot)
    const address = file?.url ?? ''
    if (list) values[list] = slots.map((_, at) => (at === slot ? address : addressOf(at)))
    else if (entries) values[slots[slot]!.name!] = file ? [imageEntry(file)] : []
    else values[slots[slot]!.name!] = address || ('empty' in photos ? null : '')
    photos.placed?.(slot, file, before)
  }

  function take(pictures: Taken[], isWhole: boolean) {
    const patch = {}
    for (const { slot, file, documents = [] } of pictures) {
      place(slot, file)
      for (const document of photos.readsAll ? documents : documents.slice(0, 1))
        Object.assign(patch, worthWriting(photos.read?.(document, slot) ?? {}, record, photos.onlyKnown))
    }
    Object.assign(record, patch)
    // a success would take the place of the message that a picture is missing
    if (!isWhole) return
    const { filled, readFailed } = texts
    const reason = pictures.map(picture => picture.readFailed).find(said => said !== undefined)
    if (filled && Object.keys(patch).length)
      toastSuccess(t(typeof filled === 'function' ? filled(patch) : filled))
    else if (readFailed && reason !== undefined)
      toast(t(typeof readFailed === 'function' ? readFailed(reason) : readFailed))
    else if (texts.unread && pictures.some(({ documents }) => documents?.length === 0)) toast(t(texts.unread))
    else if (texts.stored) toastSuccess(t(texts.stored))
  }

  return {
    ...row,
    name: list ?? slots[0]!.name!,
    value: addressOf(0),
    kind: 'custom',
    draw: ({ view }) =>
      h(DocumentPhotos, {
        slots: slots.map(({ caption, cardType }, at) => ({ caption, cardType, address: addressOf(at) })),
        together: photos.together,
        findsSide: photos.findsSide,
        dataId: photos.dataId,
        addText: texts.add,
        fullText: texts.full,
        failedText: texts.failed,
        readingText: texts.reading,
        noneText: texts.none,
        view,
        onTaken: take,
        onRemove: (slot: number) => place(slot),
      }),
  }
}
