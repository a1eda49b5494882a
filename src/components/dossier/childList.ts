import type { VNode } from 'vue'
import type { Comparison } from './overlay'
import type { ChildList } from './useChildList'
import type { FormQuestion } from '@/components/form/FormSheet.vue'
import type { Fields, FormOptions } from '@/components/form/useForm'
import type { InfoRow } from '@/components/record/InfoRows.vue'
import { t } from '@/locale'
import type { StatusTone } from '@/utils/statusTones'

/** A row of a child list. The key is not part of the row, so it is never sent. */
export interface Entry<Row> {
  key: string
  row: Row
  /** The row as it was loaded; undefined if the user added it. */
  stored?: Row
}

export type RowAction = 'add' | 'edit' | 'remove' | 'view'

export interface Fact<Row> extends InfoRow<Row> {
  /** On a card that shows a change, leaves the fact out unless it has changed. */
  onlyMarked?: boolean
  /** The label of the new value, if it is not the usual one. */
  labelAfter?: string
}

/** How a child list looks, and what the user can do with it. Texts are keys, or the texts themselves. */
export interface ListLook<Row extends object> {
  /** The name of one row, such as "实控人". The usual texts contain it. */
  name: string
  /**
   * Replaces some of the usual texts. An empty text is not shown. Without `ask`, a row is removed without a question.
   */
  texts?: Partial<ReturnType<typeof usualTexts>>
  /** Replaces `texts.ask` by a question with the row's number, from 1. */
  askOf?: (number: number) => string
  title?: (row: Row, index: number) => string | null | undefined
  badges?: (row: Row) => ({ text: string; tone?: StatusTone } | false | undefined)[]
  facts: Fact<Row>[]
  /** Shows the rows as a table instead of cards. */
  table?: boolean
  /** The table's texts wrap, so that its buttons stay on the screen. */
  tight?: boolean
  /** For a changed row: its cards show the old values, each followed by its new value if it is marked. */
  compare?: (entry: Entry<Row>) => Comparison<Row>
  /**
   * The actions while the record is edited (by default add, edit and remove) and while it is read-only (by default
   * view).
   */
  actions?: RowAction[]
  viewActions?: RowAction[]
  /** A tap on a card or on a row of the table edits it. */
  tapEdits?: boolean
  max?: number
  /** Adds new rows at the end instead of the top. */
  append?: boolean
  /** Loads the next page when the user scrolls down, without a button. */
  moreOnScroll?: boolean

  /** The initial values of a new row. */
  blank?: () => Row
  /** Converts a row for its edit sheet. */
  prepare?: (row: Row) => Row
  /** The rows of the edit sheet. `entry` is undefined for a new row. */
  fields?: (draft: Row, entry?: Entry<Row>) => Fields<Row>
  form?: FormOptions
  parts?: FormQuestion<Row>['parts']
  /**
   * For a record that shows a change: the rows that the change deletes. They are only shown, and never sent. After the
   * change, `list` finds none, and only the `names` tell which they were.
   */
  deleted?: { count: number; list: ChildList<Row>; names: string[] }
  /** Drawn above the rows of the edit sheet, but not for a new row. */
  above?: (entry: Entry<Row>) => VNode | undefined
  /** Loads the full row for its edit sheet, if the list has only some of its fields. Until then it cannot be saved. */
  complete?: (row: Row) => Promise<Row>
  /** May change the row and the others. To refuse, it returns a message or throws, and the sheet stays open. */
  beforeSave?: (row: Row, others: Row[], entry?: Entry<Row>) => Complaint | Promise<Complaint>
  /** Runs after the user has confirmed a removal. If it fails, the row stays. */
  beforeRemove?: (row: Row) => Promise<unknown>

  /** Return an error in the list as a whole, or in a row. `number` counts from 1. */
  check?: (rows: Row[]) => Complaint
  checkRow?: (row: Row, number: number) => Complaint
}

type Complaint = string | false | undefined | void

const usualTexts = (name: string) => ({
  add: t('dossier.list.add', { name }),
  addTitle: t('dossier.list.add', { name }),
  editTitle: t('dossier.list.edit', { name }),
  viewTitle: t('dossier.list.view', { name }),
  empty: t('dossier.list.empty', { name }),
  end: 'dossier.list.end',
  tooMany: t('dossier.list.tooMany', { name }),
  ask: t('dossier.list.ask', { name }),
  askTitle: 'common.tips',
  saveNew: 'dossier.actions.add',
  save: 'common.save',
  added: 'dossier.list.added',
  updated: 'dossier.list.updated',
  removed: 'dossier.list.removed',
})

export function textsOf({ name, texts }: Pick<ListLook<object>, 'name' | 'texts'>) {
  const all = { ...usualTexts(t(name)), ...texts }
  return Object.fromEntries(Object.entries(all).map(([which, text]) => [which, t(text)])) as typeof all
}
