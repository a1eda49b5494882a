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
   * `true`: the record stores the list as one text with commas. A field's name: the record stores the list, and the
   * text with commas in that second field.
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
  /** Edits the record's province, city and county and their names. The row's own name is one of these fields. */
  | ({
      kind: 'region'
      /** The record's names for these fields, where they are not the usual ones. */
      fields?: Partial<Record<keyof Region, string>>
      /** The record has no fields for the names. */
      codesOnly?: boolean
      /** For each required level, the message while it is empty. */
      missing?: Partial<Record<RegionLevel, string>>
    } & RegionProps)
  | ({
      kind: 'files'
      /** The record stores one file, not a list. */
      single?: boolean
      onRemove?: (file: FileEntry) => void
      /** Gets the chosen files when `upload` is false. */
      onChosen?: (files: File[]) => void
    } & FilesProps &
      Joined)
  /**
   * Opens a sheet of the screen's own: `onOpen` shows it and changes the record. The row shows `text`, or else the
   * value. With `onClear`, the user can empty it.
   */
  | {
      kind: 'tap'
      onOpen: () => unknown
      onClear?: () => unknown
      text?: string | null
      placeholder?: string
    }
  /** Any other control, for forms whose `FormRows` is drawn elsewhere, so that a slot is out of reach. */
  | { kind: 'custom'; draw: (state: { view: boolean }) => VNode }

type Complaint = string | false | null | undefined

/** A row of a form: the record's field, its control and its rules. */
export type Field<Name extends string = string> = {
  name: Name
  /** A text's key, or the text itself. */
  label: string
  /** A text (or its key) replaces the usual message for an empty field. */
  required?: boolean | string
  /** Overrides the star at the label, which otherwise follows from `required`. */
  star?: boolean
  /** A heading above the row, for the group of rows that starts here. */
  heading?: string
  /** A hint below the field. */
  tip?: string
  /** The card or tab that shows the row, in a form that has several. */
  part?: string
  disabled?: boolean
  /** The label of another field that has to be filled in first. Until then this one is disabled and says so. */
  waitsFor?: string | false
  /** Read-only, also while the other rows can be edited. */
  view?: boolean
  /** Marks the value as new, in a record that shows a change. */
  highlight?: boolean
  /** Checked, but not drawn. */
  hidden?: boolean
  /** A computed value that is shown and checked instead of the record's field. */
  value?: unknown
  /** Returns the problem with a value that is not empty, as a text or its key. */
  check?: (text: string) => Complaint
  /** Like `check`, but also called for an empty field: for rules about several fields. */
  rule?: () => Complaint
  /** Updates other fields after the user has changed this one. */
  changed?: (before: unknown) => void
  /** Called when the user leaves a text field. */
  left?: () => void
} & Control

/** The rows of a form. `false` leaves a row out, together with its rules. */
export type Fields<T> = (Field<keyof T & string> | false | undefined)[]

type Values = Record<string, unknown>
type RegionField = Extract<Field, { kind: 'region' }>

/** The region fields that the record has: our name and the record's name for each. */
function regionNames({ fields, codesOnly, until = 'county' }: RegionField) {
  return regionLevels
    .slice(0, regionLevels.indexOf(until) + 1)
    .flatMap(level => (codesOnly ? [level] : ([level, `${level}Name`] as const)))
    .map(name => [name, fields?.[name] ?? name] as const)
}

/** The field's value, as its control expects it. */
export function readField(field: Field, record: Values): unknown {
  if (field.kind === 'region')
    return Object.fromEntries(regionNames(field).map(([name, stored]) => [name, record[stored]]))
  const value = 'value' in field ? field.value : record[field.name]
  if (field.kind === 'files' && field.single) return [value || []].flat()
  const isList = (field.kind === 'select' && field.multiple) || (field.kind === 'files' && field.joined)
  return isList ? listOf(value) : value
}

/** The changes to the record when the control's value changes. */
export function patchOf(field: Field, value: unknown): Values {
  if (field.kind === 'region')
    return Object.fromEntries(regionNames(field).map(([name, stored]) => [stored, (value as Region)[name]]))
  if (field.kind === 'files' && field.single) return { [field.name]: (value as FileEntry[])[0] ?? '' }
  if (!('joined' in field) || !field.joined) return { [field.name]: value }
  return { [field.name]: value, [field.joined === true ? field.name : field.joined]: listOf(value).join() }
}

export const isEmpty = (value: unknown) =>
  value === undefined || value === null || value === '' || (Array.isArray(value) && !value.length)

/** The message for what is wrong with the field, or an empty text. */
export function problemOf(field: Field, record: Values): string {
  return t(missingLevel(field, record) || valueProblem(field, record) || field.rule?.() || '')
}

function missingLevel(field: Field, record: Values) {
  if (field.kind !== 'region') return undefined
  const region = readField(field, record) as Region
  return regionLevels.map(level => !region[level] && field.missing?.[level]).find(Boolean)
}

/** A number field has to accept "-" and "." while the user types. Left like that, they would be sent as 0. */
const isNoNumber = ({ kind = 'text', view, disabled, ...field }: Field, value: unknown) =>
  kind === 'text' &&
  !view &&
  !disabled &&
  ['number', 'integer', 'digit', 'amount'].includes(('type' in field && field.type) || 'text') &&
  !Number.isFinite(Number(value))

function valueProblem(field: Field, record: Values) {
  const { label, kind = 'text', required, check } = field
  const value = kind === 'region' ? record[field.name] : readField(field, record)
  // blanks alone do not fill a required field
  if (!isEmpty(required && typeof value === 'string' ? value.trim() : value))
    return check?.(String(value)) || (isNoNumber(field, value) && 'app.invalidNumber')
  if (required !== true) return required
  const isTyped = ['text', 'password', 'lookup'].includes(kind)
  return t(isTyped ? 'common.pleaseInput' : 'common.pleaseSelect') + t(label)
}
