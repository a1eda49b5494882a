import PickSheet from './PickSheet.vue'
import type { Question, QuestionForMany } from './question'
import { openSheet } from '@/shell/sheets'

/** Asks the user to choose a row. Throws `Cancelled` if the sheet is closed. */
export async function pick<Row extends object>(ask: Question<Row>): Promise<Row> {
  const [row] = await openPicker({ ask })
  return row!
}

/** Asks the user to choose several rows. */
export const pickMany = <Row extends object>(ask: QuestionForMany<Row>): Promise<Row[]> =>
  openPicker({ ask, multiple: true })

const openPicker = <Row extends object>(props: { ask: QuestionForMany<Row>; multiple?: boolean }) =>
  openSheet(PickSheet<Row>, props)
