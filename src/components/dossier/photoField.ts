import { h } from 'vue'
import DocumentPhotos, { type PhotoSlot, type Taken } from './DocumentPhotos.vue'
import { withoutTyped, worthWriting, type Recognised } from './recognition'
import type { Field } from '@/components/form/useForm'
import { t } from '@/locale'
import { toast, toastSuccess } from '@/shell/message'
import { fileAddress, fileExtension, type FileEntry } from '@/utils/fileEntry'
import { listOf } from '@/utils/listOf'
import type { StoredFile } from '@/utils/useUpload'

type Name<T> = keyof T & string

export interface Photos<T> {
  /** `name`: the field for the slot's picture. Not needed if the record has a `list`. */
  slots: (Omit<PhotoSlot, 'address'> & { name?: Name<T> })[]
  /** The field for all addresses, in the order of the slots. */
  list?: Name<T>
  /** A slot's field holds a list with one file entry, not an address. */
  entries?: boolean
  /** The value of a slot's field without a picture; by default an empty text. */
  empty?: null
  /** A single button; its pictures fill the empty slots in order. */
  together?: boolean
  /** Puts each picture into the slot for the side of the card that it shows. */
  findsSide?: boolean
  /** The id of the pictures in the recognition request; by default the stored file's id. */
  dataId?: string
  /** Maps a recognised document to fields of the record. Undefined values are ignored. */
  read?: (document: Recognised, slot: number) => Partial<T>
  /** Uses every document found in a picture, not only the first. */
  readsAll?: boolean
  /** Fills only fields that the record has, and never clears one. */
  onlyKnown?: boolean
  /** Called after a slot's picture was added or removed, to update attachment lists. */
  placed?: (slot: number, file: StoredFile | undefined, before: string) => void
  /**
   * Messages after an upload: `filled` if fields were filled in, or else `unread` if nothing could be read, or else
   * `stored`. `failed`: the upload failed.
   */
  texts?: {
    filled?: string | ((read: Partial<T>) => string)
    unread?: string
    stored?: string
    failed?: string
    /** Replaces `unread` if the recognition service failed. The backend may give a reason. */
    readFailed?: string | ((reason: string) => string)
    /** Shown in the slot during recognition. */
    reading?: string
    full?: string
    add?: string
    /** Shown in a read-only record without a picture, instead of "-". */
    none?: string
  }
}

const imageEntry = ({ url, name }: StoredFile) => ({
  url,
  name: name || t('dossier.photos.image'),
  extname: fileExtension(name) || 'png',
  fileType: 'image' as const,
})

type Row<T> = Pick<
  Field<Name<T>>,
  'label' | 'required' | 'star' | 'tip' | 'part' | 'heading' | 'view' | 'rule'
>

/** A form's row for the photos of a document. `required` applies to the first slot; for the others, use `rule`. */
export function photoField<T extends object>(record: T, row: Row<T>, photos: Photos<T>): Field<Name<T>> {
  const { slots, list, entries, texts = {} } = photos
  const values = record as Record<string, unknown>

  function listed(): FileEntry[] {
    const kept = values[list!] ?? ''
    return Array.isArray(kept) ? kept : String(kept).split(',')
  }
  function addressOf(slot: number) {
    if (list) return fileAddress(listed()[slot] ?? '')
    const kept = values[slots[slot]!.name!] ?? ''
    return fileAddress((entries ? listOf<FileEntry>(kept) : [kept as FileEntry].flat())[0] ?? '')
  }

  function place(slot: number, file?: StoredFile) {
    const before = addressOf(slot)
    const address = file?.url ?? ''
    // the record may have more pictures than slots
    if (list)
      values[list] = [
        ...slots.map((_, at) => (at === slot ? address : addressOf(at))),
        ...listed().slice(slots.length),
      ]
    else if (entries) values[slots[slot]!.name!] = file ? [imageEntry(file)] : []
    else values[slots[slot]!.name!] = address || ('empty' in photos ? null : '')
    photos.placed?.(slot, file, before)
  }

  function take(pictures: Taken[], isWhole: boolean, before: object = { ...record }) {
    const patch: Partial<T> = {}
    for (const { slot, file, documents = [] } of pictures) {
      place(slot, file)
      for (const document of photos.readsAll ? documents : documents.slice(0, 1))
        Object.assign(patch, worthWriting(photos.read?.(document, slot) ?? {}, record, photos.onlyKnown))
    }
    Object.assign(record, withoutTyped(patch, before as T, record))
    // a success message would replace the one about the failed picture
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
        values: () => ({ ...record }),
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
