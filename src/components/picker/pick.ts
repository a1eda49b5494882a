import PickSheet from './PickSheet.vue'
import type { Question, QuestionForMany } from './question'
import { openSheet } from '@/shell/sheets'

/** Lets the user choose one row. Closing the sheet ends the action by throwing `Cancelled`. */
export async function pick<Row extends object>(ask: Question<Row>): Promise<Row> {
  const [row] = await openPicker({ ask })
  return row!
}

/** Lets the user choose any number of rows. */
export const pickMany = <Row extends object>(ask: QuestionForMany<Row>): Promise<Row[]> =>
  openPicker({ ask, multiple: true })

const openPicker = <Row extends object>(props: { ask: QuestionForMany<Row>; multiple?: boolean }) =>
  openSheet(PickSheet<Row>, props)
