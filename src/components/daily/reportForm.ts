/** Shared by the forms of a store's two reports. */
import dayjs from 'dayjs'
import type { Field, Fields, Form } from '@/components/form/useForm'
import { t } from '@/locale'
import { alert } from '@/shell/message'
import type { StoredFile } from '@/utils/useUpload'
import type { How, Once, Stored } from '@/utils/useWrite'

export interface ReportAttachment {
  fileName: string
  fileUrl: string
  uploadTime?: string
}

/** The backend has the file's address in `filePath`, which `AttachmentField` does not read. */
export const attachmentsOf = (
  stored?: { fileName?: string; filePath?: string; uploadTime?: string }[] | null,
) =>
  (stored ?? []).map(({ fileName, filePath, uploadTime }): ReportAttachment => ({
    fileName: fileName ?? '',
    fileUrl: filePath ?? '',
    uploadTime,
  }))

/** Reports accept files of any type and size, since a video is often the best description. */
export const anyFiles = {
  kind: 'files' as const,
  accept: ['file'],
  max: Infinity,
  maxAtOnce: 9,
  maxSize: Infinity,
  entry: ({ name, url }: StoredFile): ReportAttachment => ({
    fileName: name || t('preSalesProblemReporting.detail.toast.unnamedFile'),
    fileUrl: url,
    uploadTime: dayjs().format('YYYY-MM-DD HH:mm:ss'),
  }),
}

/** The backend sends a text of digits as a number. */
export const isBlank = (value: unknown) => !String(value ?? '').trim()

/** The first failed check of a report, and the row to correct. */
export interface Fault {
  field: string
  message: string
}

/** A report's checks involve several rows and have their own order, so only the first failure is shown. */
export const checkedBy = <T>(firstFault: () => Fault | undefined, fields: Fields<T>): Fields<T> =>
  fields.map(field => {
    const rule: Field['rule'] = () => {
      const fault = firstFault()
      return field && fault?.field === field.name && fault.message
    }
    return field && { ...field, rule }
  })

/** Shows the first error in a dialog, then scrolls to its row and ends the action. */
export const validateAloud = (form: Form) =>
  form.validate(() => alert(form.problems()[0]!.message, { title: t('common.tips'), icon: 'warning' }))

interface Saving<Before, Found> {
  /** Names the kind of report for `write`. */
  kind: string
  /** Undefined for a new report. */
  number: unknown
  submits: boolean
  stored: Pick<Stored, 'over' | 'open'>
  form: Form
  /** Whether the stored report has what was entered. */
  isAsEntered: () => boolean
  /** Finds a new report in the list. */
  created: Pick<Once<Before, Found>, 'name' | 'before' | 'arrived' | 'similar' | 'adopt'>
}

/** Options for `write`. A draft whose answer was lost is no submitted report, so the two have keys of their own. */
export function savingOf<Before, Found>({
  kind,
  number,
  submits,
  stored,
  form,
  isAsEntered,
  created,
}: Saving<Before, Found>): How<Before, Found> {
  if (!number) return { key: `new ${kind}${submits ? '' : ' to keep'}`, ...created }
  const change = { key: `${kind} ${String(number)}`, ...stored }
  // the record has more than the form shows, such as the time of its last change
  const sees = () => form.rows.map(form.valueOf)
  return submits
    ? { ...change, sees, arrived: () => !stored.open?.() && isAsEntered() }
    : { ...change, repeatable: true }
}

/** Puts these rows on one `FormCard`. */
export const card = <T>(part: string, fields: Fields<T>): Fields<T> =>
  fields.map(field => field && { ...field, part })
