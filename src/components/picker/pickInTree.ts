import type { TreeAnswer, TreeQuestion } from './tree'
import TreePicker from './TreePicker.vue'
import { openSheet } from '@/shell/sheets'

/** Lets the user tick nodes of a tree. Closing the sheet ends the action by throwing `Cancelled`. */
export const pickInTree = <Node extends object>(ask: TreeQuestion<Node>): Promise<TreeAnswer<Node>> =>
  openSheet(TreePicker<Node>, { ask })
