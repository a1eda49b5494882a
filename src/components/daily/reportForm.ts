/** What the forms of a store's two reports have in common. */
import dayjs from 'dayjs'
import type { Field, Fields, Form } from '@/components/form/useForm'
import { t } from '@/locale'
import { alert } from '@/shell/message'
import type { StoredFile } from '@/utils/useUpload'
import type { Over } from '@/utils/useWrite'

export interface ReportAttachment {
  fileName: string
  fileUrl: string
  uploadTime?: string
}

/** The backend keeps a file's address in `filePath`, where `AttachmentField` does not look. */
export const attachmentsOf = (
  stored?: { fileName?: string; filePath?: string; uploadTime?: string }[] | null,
) =>
  (stored ?? []).map(({ fileName, filePath, uploadTime }): ReportAttachment => ({
    fileName: fileName ?? '',
    fileUrl: filePath ?? '',
    uploadTime,
  }))

/** A report takes any file of any size: a video often shows the matter best. */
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

/** The first check that a report fails, and the row to mend it in. */
export interface Fault {
  field: string
  message: string
}

/** The checks of a report span its rows and have an order of their own, so only the first fault is shown. */
export const checkedBy = <T>(firstFault: () => Fault | undefined, fields: Fields<T>): Fields<T> =>
  fields.map(field => {
    const rule: Field['rule'] = () => {
      const fault = firstFault()
      return field && fault?.field === field.name && fault.message
    }
    return field && { ...field, rule }
  })

/** Says the fault in a dialog, then brings its row into sight and ends the action. */
export const validateAloud = (form: Form) =>
  form.validate(() => alert(form.problems()[0]!.message, { title: t('common.tips'), icon: 'warning' }))

/** Options for `write`. Whether a new report arrived, only the list tells, so the user is asked before a second one. */
export const savingOf = (kind: string, number: unknown, stored: Pick<Over, 'over' | 'open' | 'step'>) =>
  number ? { key: `${kind} ${number}`, ...stored } : { key: `new ${kind}`, unanswered: t('app.write.again') }

/** These rows stand together on one `FormCard`. */
export const card = <T>(part: string, fields: Fields<T>): Fields<T> =>
  fields.map(field => field && { ...field, part })
