/** What a change does to a record: its values before and after, and the fields to mark. */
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
  /** `named`: an entry marks its field even where the two values are the same. */
  marks: 'named' | 'different'
  /** The fields that are lists, by the name that entries have for them. */
  lists?: Record<string, string>
  /** Entries for other fields are passed over. */
  only?: string[]
}

type Values = Record<string, unknown>

/** The entries of one kind of record: those under `key`, else the first ones. Without a key, all of them. */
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

/** 1 and "1" are the same, as are null and "", and two lists with the same members. */
export function isSameValue(a: unknown, b: unknown) {
  const asSet = (value: unknown) => listOf(value).map(String).sort().join()
  return Array.isArray(a) || Array.isArray(b) ? asSet(a) === asSet(b) : String(a ?? '') === String(b ?? '')
}

/** The backend writes a missing list as the text "null". */
const membersOf = (value: unknown) => (value === 'null' || value === 'undefined' ? [] : listOf(value))

/**
 * `record` is the state after the change. Where an entry has no old value, the record's value counts as the old one
 * too.
 */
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
    // entries hold texts: where they agree with the record, its value keeps its type
    if (('newValue' in entry || 'value' in entry) && !isSameValue(now, after[name])) after[name] = now ?? ''
    // compared with the entry, not with `before`: a field that was filled for the first time comes without an old value
    if (rule.marks === 'named' || !isSameValue(read(entry.oldValue), after[name])) named.add(name)
  }
  return { before: before as T, after: after as T, marked: [...named] }
}

/**
 * A row of a list, as the user may have edited it since: marked is what differs from the old values now. Without `stored`
 * it is new, and has no old values.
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

/** Changes other fields than the one that the user edits. In a change they become marked, and so get their rows. */
export type Write<T> = (patch: Partial<T>) => void

interface Drawing {
  /** Whether the new values can be corrected. */
  editable: boolean
  /** Whether a field has its old row even though it is not marked. All do, if not said. */
  always?: (name: string) => boolean
}

/** A section's own table, as a change shows it. `change` is a draft: corrections go into its `after` and its marks. */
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

  return rowsOf(change.after).flatMap(field => {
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
    return [old, { ...field, ...placeholder, label: labelAfter(label), star: false, view, highlight: true }]
  }) as Fields<T>
}
