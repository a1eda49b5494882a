import { computed, nextTick, reactive, ref, useId, type Ref } from 'vue'
import type { FilesProps } from './AttachmentField.vue'
import type { ChoiceProps } from './ChoiceControl.vue'
import type { Option } from './options'
import type { DateProps } from './DateControl.vue'
import type { RegionProps } from './RegionControl.vue'
import type { SelectProps } from './SelectControl.vue'
import type { TextProps } from './TextControl.vue'
import type { TimeProps } from './TimeControl.vue'
import { t } from '@/locale'
import { Cancelled } from '@/shell/message'
import type { FileEntry } from '@/utils/fileEntry'
import { regionFields, type Region } from '@/utils/useRegionCascade'
import type { StoredFile } from '@/utils/useUpload'

type Control =
  | ({ kind?: 'text' } & TextProps)
  | ({ kind: 'select'; onChosen?: (option: Option | Option[]) => void } & SelectProps)
  | ({ kind: 'choice' } & ChoiceProps)
  | ({ kind: 'date' } & DateProps)
  | ({ kind: 'time' } & TimeProps)
  /** Reads and writes the record's province, city and county with their names; named after one of them. */
  | ({
      kind: 'region'
      /** What the record calls these fields, where not as usual. */
      fields?: Partial<Record<keyof Region, string>>
    } & RegionProps)
  | ({
      kind: 'files'
      /** The record keeps one file, not a list. */
      single?: boolean
      onStored?: (file: StoredFile) => void
      onRemove?: (file: FileEntry) => void
    } & FilesProps)

/** A row of a form: which field of the record it edits, with which control, and what has to hold. */
export type Field<Name extends string = string> = {
  name: Name
  /** The text's key, or the text itself. */
  label: string
  /** A text, or its key, says what to do while the field is empty. */
  required?: boolean | string
  /** Stands above the row: the name of a group that begins with it. */
  heading?: string
  /** Stands below the field: what to know before filling it in. */
  tip?: string
  disabled?: boolean
  /** What is wrong with the value, as a text or its key; asked only when there is one. */
  check?: () => string | false | undefined
  /** What the user's change does to other fields. */
  changed?: () => void
} & Control

/** Ends an action like a cancelled question: the form already shows what is missing. */
export class Incomplete extends Cancelled {
  constructor(readonly errors: { name: string; message: string }[]) {
    super()
    this.message = errors[0]!.message
  }
}

const isEmpty = (value: unknown) =>
  value === undefined || value === null || value === '' || (Array.isArray(value) && !value.length)

const renamed = (region: Region, names: Partial<Record<string, string>> = {}) =>
  Object.fromEntries(Object.entries(region).map(([name, value]) => [names[name] ?? name, value]))

/**
 * What a form knows: its rows, in the order of the screen, and what is wrong with them. The record stays the page's;
 * `FormRows` draws the form.
 */
export function useForm<T extends object>(
  record: Ref<T>,
  fields: () => (Field<keyof T & string> | false | undefined)[],
) {
  const id = useId()
  const rows = computed(() => fields().filter(field => !!field) as Field[])
  /** Where the last submission failed: these fields say what is wrong until nothing is. */
  const failed = ref<string[]>([])
  const errors = computed<Record<string, string>>(() =>
    Object.fromEntries(
      rows.value
        .filter(({ name }) => failed.value.includes(name))
        .map(field => [field.name, problemOf(field)]),
    ),
  )

  const read = (name: string) => (record.value as Record<string, unknown>)[name]
  const isOneFile = (field: Field) => field.kind === 'files' && field.single

  function valueOf(field: Field) {
    if (field.kind === 'region')
      return Object.fromEntries(regionFields.map(name => [name, read(field.fields?.[name] ?? name)]))
    return isOneFile(field) ? [read(field.name) || []].flat() : read(field.name)
  }

  function set(field: Field, value: unknown) {
    const now = isOneFile(field) ? ((value as FileEntry[])[0] ?? '') : value
    Object.assign(
      record.value,
      field.kind === 'region' ? renamed(value as Region, field.fields) : { [field.name]: now },
    )
    field.changed?.()
  }

  function problemOf({ name, label, kind, required, check }: Field) {
    const value = read(name)
    // blanks alone answer nothing
    const isMissing = isEmpty(required && typeof value === 'string' ? value.trim() : value)
    if (!isMissing) return t(check?.() || '')
    if (required !== true) return t(required || '')
    return t(kind && kind !== 'text' ? 'common.pleaseSelect' : 'common.pleaseInput') + t(label)
  }

  /** Shows what is missing, brings the first of it into sight, and ends the action there. */
  async function validate() {
    const found = rows.value
      .map(field => ({ name: field.name, message: problemOf(field) }))
      .filter(({ message }) => message)
    failed.value = found.map(({ name }) => name)
    if (!found.length) return
    await nextTick()
    document
      .getElementById(`${id}-${found[0]!.name}`)
      ?.scrollIntoView({ block: 'center', behavior: 'smooth' })
    throw new Incomplete(found)
  }

  return reactive({ id, rows, errors, valueOf, set, validate })
}

export type Form = ReturnType<typeof useForm>
