import FormSheet, { type FormQuestion } from './FormSheet.vue'
import { openSheet } from '@/shell/sheets'

/**
 * Asks for a few fields in a sheet and returns the completed record. Throws `Cancelled` if the user closes the sheet.
 */
export const fillIn = <T extends object>(ask: FormQuestion<T>): Promise<T> => openSheet(FormSheet<T>, { ask })
