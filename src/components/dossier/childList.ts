import type { VNode } from 'vue'
import type { Comparison } from './overlay'
import type { FormQuestion } from '@/components/form/FormSheet.vue'
import type { Fields, FormOptions } from '@/components/form/useForm'
import type { InfoRow } from '@/components/record/InfoRows.vue'
import { t } from '@/locale'
import type { StatusTone } from '@/utils/statusTones'

/** A row of a child list. Its key is kept outside the row, and so is never sent. */
export interface Entry<Row> {
  key: string
  row: Row
  /** The row as it was loaded; none for a row that was added here. */
  stored?: Row
}

export type RowAction = 'add' | 'edit' | 'remove' | 'view'

export interface Fact<Row> extends InfoRow<Row> {
  /** On a card that shows a change, the fact appears only when it has changed. */
  onlyMarked?: boolean
  /** The label of the new value's row, where it is not the usual one. */
  labelAfter?: string
}

/** How a child list looks and what may be done to it. Texts are keys, or the texts themselves. */
export interface ListLook<Row extends object> {
  /** What a row is: "实控人". The usual texts are made of it. */
  name: string
  /** Overrides the usual texts. An empty text is not shown; with an empty `ask` a row is removed without a question. */
  texts?: Partial<ReturnType<typeof usualTexts>>
  /** In place of `texts.ask`, a question that names the row's number, from 1. */
  askOf?: (number: number) => string
  title?: (row: Row, index: number) => string | null | undefined
  badges?: (row: Row) => ({ text: string; tone?: StatusTone } | false | undefined)[]
  facts: Fact<Row>[]
  /** The facts are the columns of a table, and not the lines of a card. */
  table?: boolean
  /** The table's texts wrap, so that its buttons stay in sight. */
  tight?: boolean
  /** Cards show old values, and under those that are marked the new ones. */
  compare?: (entry: Entry<Row>) => Comparison<Row>
  /** While the record is edited: add, edit and remove, if not said. While it is read: view. */
  actions?: RowAction[]
  viewActions?: RowAction[]
  /** A tap on a card, or on a row of the table, edits it. */
  tapEdits?: boolean
  max?: number
  /** New rows go to the end, and not on top. */
  append?: boolean
  /** The next page comes by scrolling, and not by a tap. */
  moreOnScroll?: boolean

  /** What a new row starts from. */
  blank?: () => Row
  /** Brings a row into the shape that its sheet edits. */
  prepare?: (row: Row) => Row
  /** The sheet's rows. There is no entry while a row is added. */
  fields?: (draft: Row, entry?: Entry<Row>) => Fields<Row>
  form?: FormOptions
  parts?: FormQuestion<Row>['parts']
  /** Stands above the sheet's rows while one is edited. */
  above?: (entry: Entry<Row>) => VNode | undefined
  /** Loads the whole of a stored row for its sheet, which cannot be saved without it. */
  complete?: (row: Row) => Promise<Row>
  /** May alter the row and the others. It refuses with a text, or by failing; the sheet then stays open. */
  beforeSave?: (row: Row, others: Row[], entry?: Entry<Row>) => Complaint | Promise<Complaint>
  /** Runs after the user has confirmed the removal; the row stays if this fails. */
  beforeRemove?: (row: Row) => Promise<unknown>

  /** What is wrong with the list as a whole, and with a row of it; rows are numbered from 1. */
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
  tooMany: t('dossier.list.tooMany', { name }),
  ask: t('dossier.list.ask', { name }),
  askTitle: 'common.tips',
  saveNew: 'storeApplication.common.add',
  save: 'common.save',
  added: 'dossier.list.added',
  updated: 'dossier.list.updated',
  removed: 'dossier.list.removed',
})

export function textsOf({ name, texts }: Pick<ListLook<object>, 'name' | 'texts'>) {
  const all = { ...usualTexts(t(name)), ...texts }
  return Object.fromEntries(Object.entries(all).map(([which, text]) => [which, t(text)])) as typeof all
}
