import { computed, nextTick, reactive, ref, useId, type Ref } from 'vue'
import { patchOf, problemOf, readField, type Field, type Fields } from './field'
import { Cancelled, toast } from '@/shell/message'

export type { Field, Fields }

export interface Problem {
  name: string
  message: string
}

/** Ends an action without a message, like a cancelled question: the form already shows the errors. */
export class Incomplete extends Cancelled {
  constructor(readonly errors: Problem[]) {
    super()
    this.message = errors[0]!.message
  }
}

/** Everything that breaks the rules of the form's rows. */
export const problemsOf = <T extends object>(fields: Fields<T>, record: T): Problem[] =>
  (fields.filter(field => !!field) as Field[])
    .map(field => ({ name: field.name, message: problemOf(field, record as Record<string, unknown>) }))
    .filter(({ message }) => message)

export interface FormOptions {
  /** Problems that the record already had when it was loaded. They do not keep the user from saving. */
  came?: () => Problem[]
  /** Fields to check first, in this order; the others follow in the order of the rows. */
  order?: string[]
  /** Also shows the first problem in a toast. */
  toast?: boolean
  /** Shows placeholders in empty fields also when the form is read-only. */
  viewPlaceholders?: boolean
  /** The maximum length of text fields; a row can have its own. */
  maxlength?: number
}

/** The state of a form: its rows, their values and errors. The page owns the record; `FormRows` draws the form. */
export function useForm<T extends object>(
  record: Readonly<Ref<T>>,
  fields: () => Fields<T>,
  options: FormOptions = {},
) {
  const id = useId()
  const values = () => record.value as Record<string, unknown>
  const table = computed(() => fields().filter(field => !!field) as Field[])
  const rows = computed(() => table.value.filter(({ hidden }) => !hidden))

  /** All current problems, in the order of the checks. Does not mark any field. */
  function problems(): Problem[] {
    const order = [...(options.order ?? []), ...table.value.map(({ name }) => name)]
    const came = new Set(options.came?.().map(({ name, message }) => name + message))
    return problemsOf(table.value, values())
      .filter(({ name, message }) => !came.has(name + message))
      .sort((a, b) => order.indexOf(a.name) - order.indexOf(b.name))
  }

  /** Fields that failed the last submit. Each shows its error until it is corrected. */
  const failed = ref<string[]>([])
  const errors = computed<Record<string, string>>(() =>
    Object.fromEntries(
      rows.value
        .filter(({ name }) => failed.value.includes(name))
        .map(field => [field.name, problemOf(field, values())]),
    ),
  )

  const valueOf = (field: Field) => readField(field, values())

  function set(field: Field, value: unknown) {
    const before = valueOf(field)
    Object.assign(record.value, patchOf(field, value))
    field.changed?.(before)
  }

  /**
   * Marks the fields with problems, scrolls to the first one and throws `Incomplete`. `reveal` opens the card or tab
   * that holds the row.
   */
  async function validate(reveal?: (field: Field) => unknown) {
    const found = problems()
    failed.value = found.map(({ name }) => name)
    if (!found[0]) return
    const { name, message } = found[0]
    const row = rows.value.find(field => field.name === name)
    // a rule of a hidden row can only show its message in a toast
    if (options.toast || !row) toast(message)
    await reveal?.(row ?? table.value.find(field => field.name === name)!)
    await nextTick()
    document.getElementById(`${id}-${name}`)?.scrollIntoView({ block: 'center', behavior: 'smooth' })
    throw new Incomplete(found)
  }

  /** Call it when the form gets another record. */
  const forgetErrors = () => (failed.value = [])

  return reactive({ id, options, rows, errors, values, valueOf, set, problems, validate, forgetErrors })
}

export type Form = ReturnType<typeof useForm>
