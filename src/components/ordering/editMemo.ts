import MemoPopup from './MemoPopup.vue'
import type { ProductLine } from '@/api/aftersaleLine'
import { openSheet } from '@/shell/sheets'

/** Asks for the memo of a line, which changes only when the user confirms. */
export async function editMemo(line: ProductLine, editabled = true) {
  line.itemMemo = await openSheet(MemoPopup, { text: line.itemMemo ?? '', editabled })
  return line
}
