import type { TreeAnswer, TreeQuestion } from './tree'
import TreePicker from './TreePicker.vue'
import { openSheet } from '@/shell/sheets'

/** Asks the user to tick nodes of a tree. Throws `Cancelled` if the sheet is closed. */
export const pickInTree = <Node extends object>(ask: TreeQuestion<Node>): Promise<TreeAnswer<Node>> =>
  openSheet(TreePicker<Node>, { ask })
