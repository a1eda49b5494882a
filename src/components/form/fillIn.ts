import type { VNode } from 'vue'
import FormSheet from './FormSheet.vue'
import type { Fields, FormOptions } from './useForm'
import { openSheet } from '@/shell/sheets'

export interface FormQuestion<T extends object> extends FormOptions {
  title: string
  /** What the form starts from: an entry of a list, or the values of a new one. */
  record: T
  /** The rows, which may follow what was entered so far. */
  fields: (draft: T) => Fields<T>
  /** Sends the record; the form stays open while that fails. */
  save?: (record: T) => Promise<unknown>
  confirmText?: string
  /** A third button with another way to get the values, such as scanning again. It closes the form unanswered. */
  instead?: { text: string; chosen: () => void }
  /** Only to be read: there is nothing to confirm. */
  view?: boolean
  /** Tabs, each with the rows of its `part`. */
  parts?: { key: string; title: string }[]
  /** Stands above the rows. */
  above?: () => VNode | undefined
  /** Brings the whole record, of which `record` is only some. Nothing can be confirmed without it. */
  load?: () => Promise<T>
}

/** Lets the user fill in a few fields, and gives the record back once they are right. Closed before, it throws `Cancelled`. */
export const fillIn = <T extends object>(ask: FormQuestion<T>): Promise<T> => openSheet(FormSheet<T>, { ask })
