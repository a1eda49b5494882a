/** The effect of a change on a record: its values before and after, and the fields to mark. */
import type { ChangeData, ChangeEntry } from '@/api/changeRecord'
import type { Field, Fields } from '@/components/form/useForm'
import { t } from '@/locale'
import { listOf } from '@/utils/listOf'

export interface Comparison<T> {
  before: T
  after: T
  marked: string[]
}

export interface OverlayRule {
  /** `named`: marks every field that has an entry, even if its value is the same. `different`: only changed values. */
  marks: 'named' | 'different'
  /** The fields that hold lists, by their name in the entries. */
  lists?: Record<string, string>
  /** Ignores entries for other fields. */
  only?: string[]
}

type Values = Record<string, unknown>

/** The changes of one kind of record: those for `key`, or else the first ones. Without a key, all of them. */
export function entriesOf(
  changes: ChangeData | null | undefined,
  type: string,
  key?: unknown,
): ChangeEntry[] {
  if (Array.isArray(changes)) return changes
  const groups = changes?.[type] ?? {}
  const lists = Object.values(groups).map(entries => entries ?? [])
  return key === undefined ? lists.flat() : (groups[String(key)] ?? lists[0] ?? [])
}

/** 1 equals "1", null equals "", and two lists are equal if they have the same members. */
export function isSameValue(a: unknown, b: unknown) {
  const asSet = (value: unknown) => listOf(value).map(String).sort().join()
  return Array.isArray(a) || Array.isArray(b) ? asSet(a) === asSet(b) : String(a ?? '') === String(b ?? '')
}

/** The backend writes a missing list as the text "null". */
const membersOf = (value: unknown) => (value === 'null' || value === 'undefined' ? [] : listOf(value))

/** `record` has the values after the change. It also supplies the old value where the entry has none. */
export function overlay<T extends object>(
  record: T,
  entries: ChangeEntry[],
  rule: OverlayRule,
): Comparison<T> {
  const before = { ...record } as Values
  const after = { ...record } as Values
  const named = new Set<string>()
  for (const entry of entries) {
    const given = entry.fieldName || entry.field || ''
    const name = rule.lists?.[given] ?? given
    if (!name || (rule.only && !rule.only.includes(name))) continue
    const read = (value: unknown) => (rule.lists?.[given] ? membersOf(value) : value)
    const now = read(isSameValue(entry.newValue, '') ? (entry.value ?? entry.newValue) : entry.newValue)
    if (entry.oldValue !== undefined) before[name] = read(entry.oldValue)
    // entries hold only texts, so an equal value in the record keeps its type
    if (('newValue' in entry || 'value' in entry) && !isSameValue(now, after[name])) after[name] = now ?? ''
    // compares with the entry, not with `before`: a field that was filled for the first time has no old value
    if (rule.marks === 'named' || !isSameValue(read(entry.oldValue), after[name])) named.add(name)
  }
  return { before: before as T, after: after as T, marked: [...named] }
}

/**
 * A row of a child list that the user may have edited since the change. Marks the fields that differ from the old
 * values. Without `stored` the row is new and has no old values.
 */
export function compareRow<T extends object>(row: T, stored: Comparison<T> | undefined, isEdited: boolean) {
  const before = (stored?.before ?? {}) as Values
  const differing = Object.keys({ ...before, ...row }).filter(
    name => !isSameValue(before[name], (row as Values)[name]),
  )
  const marked = [...differing, ...(isEdited ? [] : (stored?.marked ?? []))]
  return { before: before as T, after: row, marked } satisfies Comparison<T>
}

export const labelAfter = (label: string) => t('dossier.after', { label: t(label) })

/**
 * For changes to fields other than the one that the user edits. In a change, `write` also marks them, so their rows
 * appear.
 */
export type Write<T> = (patch: Partial<T>) => void

interface Drawing {
  /** The user can correct the new values. */
  editable: boolean
  /** Whether a field is shown even if it has not changed; by default all are. */
  always?: (name: string) => boolean
}

/**
 * The form of a section, with old and new values. `change` is a draft: corrections go into its `after` and `marked`.
 */
export function changeFields<T extends object>(
  table: (record: T, write: Write<T>) => Fields<T>,
  change: Comparison<T>,
  { editable, always = () => true }: Drawing,
): Fields<T> {
  function write(patch: Partial<T>) {
    Object.assign(change.after, patch)
    change.marked = [...new Set([...change.marked, ...Object.keys(patch)])]
  }
  const rowsOf = (record: T) => table(record, write).filter(field => !!field) as Field[]
  const oldRows = rowsOf(change.before)
  const rows = rowsOf(change.after)
  /** The label of another field, as it is at the row that the user can edit. */
  const nameOf = (label: Field['waitsFor']) =>
    label && rows.some(row => row.label === label && change.marked.includes(row.name))
      ? labelAfter(label)
      : label

  return rows.flatMap(field => {
    const { name, label } = field
    const unchecked = { required: false, check: undefined, rule: undefined }
    const old = {
      value: (change.before as Values)[name],
      ...(oldRows.find(row => row.name === name) ?? field),
      ...unchecked,
      name: `${name}-before`,
      placeholder: undefined,
      view: true,
    }
    if (!change.marked.includes(name)) return always(name) ? [old] : []
    const view = !editable || field.view
    const placeholder = view ? { placeholder: undefined } : {}
    const names = { label: labelAfter(label), waitsFor: nameOf(field.waitsFor) }
    return [old, { ...field, ...placeholder, ...names, view, highlight: true }]
  }) as Fields<T>
}
