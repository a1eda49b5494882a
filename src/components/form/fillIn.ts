import FormSheet, { type FormQuestion } from './FormSheet.vue'
import { openSheet } from '@/shell/sheets'

/** Lets the user fill in a few fields, and gives the record back once they are right. Closed before, it throws `Cancelled`. */
export const fillIn = <T extends object>(ask: FormQuestion<T>): Promise<T> => openSheet(FormSheet<T>, { ask })
