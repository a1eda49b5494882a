import type { VNode } from 'vue'
import type { FilesProps } from './AttachmentField.vue'
import type { ChoiceProps } from './ChoiceControl.vue'
import type { DateProps } from './DateControl.vue'
import type { LookupProps } from './LookupControl.vue'
import type { Option } from './options'
import type { PasswordProps } from './PasswordInput.vue'
import type { RegionProps } from './RegionControl.vue'
import type { SelectProps } from './SelectControl.vue'
import type { TextProps } from './TextControl.vue'
import type { TimeProps } from './TimeControl.vue'
import { t } from '@/locale'
import type { FileEntry } from '@/utils/fileEntry'
import { listOf } from '@/utils/listOf'
import { regionLevels, type Region, type RegionLevel } from '@/utils/useRegionCascade'

interface Joined {
  /**
   * `true`: the record stores the list as one text with commas. A field's name: the record stores the list itself,
   * and that text in the named field as well.
   */
  joined?: true | string
}

type Control =
  | ({ kind?: 'text' } & TextProps)
  | ({ kind: 'password' } & PasswordProps)
  | ({ kind: 'lookup'; onScanned?: (code: string) => void } & LookupProps)
  | ({ kind: 'select'; onChosen?: (option: Option | Option[]) => void; onOpen?: () => void } & SelectProps &
      Joined)
  | ({ kind: 'choice' } & ChoiceProps)
  | ({ kind: 'date' } & DateProps)
  | ({ kind: 'time' } & TimeProps)
  /** Reads and writes the record's province, city and county with their names; named after one of them. */
  | ({
      kind: 'region'
      /** What the record calls these fields, where not as usual. */
      fields?: Partial<Record<keyof Region, string>>
      /** The record has no fields for the names. */
      codesOnly?: boolean
      /** What to say of each level that has to be chosen and is not. */
      missing?: Partial<Record<RegionLevel, string>>
    } & RegionProps)
  | ({
      kind: 'files'
      /** The record keeps one file, not a list. */
      single?: boolean
      onRemove?: (file: FileEntry) => void
      /** With `upload` false: what the user chose. */
      onChosen?: (files: File[]) => void
    } & FilesProps &
      Joined)
  /** Chosen in a sheet of the screen's own: `onOpen` asks, and writes the record. Shows `text`, else the value. */
  | { kind: 'tap'; onOpen: () => unknown; text?: string | null; placeholder?: string }
  /** Any other control, for a table that is drawn where it cannot fill a slot. */
  | { kind: 'custom'; draw: (state: { view: boolean }) => VNode }

type Complaint = string | false | null | undefined

/** A row of a form: which field of the record it edits, with which control, and what has to hold. */
export type Field<Name extends string = string> = {
  name: Name
  /** The text's key, or the text itself. */
  label: string
  /** A text, or its key, says what to do while the field is empty. */
  required?: boolean | string
  /** Whether the label has the star, where that does not follow from `required`. */
  star?: boolean
  /** Stands above the row: the name of a group that begins with it. */
  heading?: string
  /** Stands below the field: what to know before filling it in. */
  tip?: string
  /** Which card or tab has the row, in a form that is drawn in several. */
  part?: string
  disabled?: boolean
  /** The label of the field that has to be filled in first: until then this one is closed, and says so. */
  waitsFor?: string | false
  /** Plain text, also while the other rows are edited. */
  view?: boolean
  /** Stands out, as the new value of a change. */
  highlight?: boolean
  /** Checked, but not drawn. */
  hidden?: boolean
  /** Shown and checked in place of the record's field: what is worked out from others. */
  value?: unknown
  /** What is wrong with the value, as a text or its key; asked only when there is one. */
  check?: (text: string) => Complaint
  /** Like `check`, but asked of an empty field too: for what spans several fields. */
  rule?: () => Complaint
  /** What the user's change does to other fields. */
  changed?: (before: unknown) => void
  /** When the user leaves a typed field. */
  left?: () => void
} & Control

/** A form's table. What is false has no row and no rule. */
export type Fields<T> = (Field<keyof T & string> | false | undefined)[]

type Values = Record<string, unknown>
type RegionField = Extract<Field, { kind: 'region' }>

/** The levels and names that the record has, each with the record's name for it. */
function regionNames({ fields, codesOnly, until = 'county' }: RegionField) {
  return regionLevels
    .slice(0, regionLevels.indexOf(until) + 1)
    .flatMap(level => (codesOnly ? [level] : ([level, `${level}Name`] as const)))
    .map(name => [name, fields?.[name] ?? name] as const)
}

/** The record's value in the form that the field's control takes. */
export function readField(field: Field, record: Values): unknown {
  if (field.kind === 'region')
    return Object.fromEntries(regionNames(field).map(([name, stored]) => [name, record[stored]]))
  const value = 'value' in field ? field.value : record[field.name]
  if (field.kind === 'files' && field.single) return [value || []].flat()
  const isList = (field.kind === 'select' && field.multiple) || (field.kind === 'files' && field.joined)
  return isList ? listOf(value) : value
}

/** What a control's value changes in the record. */
export function patchOf(field: Field, value: unknown): Values {
  if (field.kind === 'region')
    return Object.fromEntries(regionNames(field).map(([name, stored]) => [stored, (value as Region)[name]]))
  if (field.kind === 'files' && field.single) return { [field.name]: (value as FileEntry[])[0] ?? '' }
  if (!('joined' in field) || !field.joined) return { [field.name]: value }
  return { [field.name]: value, [field.joined === true ? field.name : field.joined]: listOf(value).join() }
}

export const isEmpty = (value: unknown) =>
  value === undefined || value === null || value === '' || (Array.isArray(value) && !value.length)

/** What is wrong with the field, in words; empty when nothing is. */
export function problemOf(field: Field, record: Values): string {
  return t(missingLevel(field, record) || valueProblem(field, record) || field.rule?.() || '')
}

function missingLevel(field: Field, record: Values) {
  if (field.kind !== 'region') return undefined
  const region = readField(field, record) as Region
  return regionLevels.map(level => !region[level] && field.missing?.[level]).find(Boolean)
}

/** "-" and ".", which a field for a number has to let through while it is typed in, would be sent as 0. */
const isNoNumber = ({ kind = 'text', view, disabled, ...field }: Field, value: unknown) =>
  kind === 'text' &&
  !view &&
  !disabled &&
  ['number', 'integer', 'digit', 'amount'].includes(('type' in field && field.type) || 'text') &&
  !Number.isFinite(Number(value))

function valueProblem(field: Field, record: Values) {
  const { label, kind = 'text', required, check } = field
  const value = kind === 'region' ? record[field.name] : readField(field, record)
  // a text of only blanks does not fill a required field
  if (!isEmpty(required && typeof value === 'string' ? value.trim() : value))
    return (
      check?.(String(value)) ||
      (isNoNumber(field, value) && 'returnOrders.returnExchangeDetail.invalidNumber')
    )
  if (required !== true) return required
  const isTyped = ['text', 'password', 'lookup'].includes(kind)
  return t(isTyped ? 'common.pleaseInput' : 'common.pleaseSelect') + t(label)
}
