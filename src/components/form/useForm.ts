import { computed, nextTick, reactive, ref, useId, type Ref } from 'vue'
import { patchOf, problemOf, readField, type Field, type Fields } from './field'
import { Cancelled, toast } from '@/shell/message'

export type { Field, Fields }

export interface Problem {
  name: string
  message: string
}

/** Ends an action like a cancelled question: the form already shows what is missing. */
export class Incomplete extends Cancelled {
  constructor(readonly errors: Problem[]) {
    super()
    this.message = errors[0]!.message
  }
}

/** All that is wrong with a record by its table. */
export const problemsOf = <T extends object>(fields: Fields<T>, record: T): Problem[] =>
  (fields.filter(field => !!field) as Field[])
    .map(field => ({ name: field.name, message: problemOf(field, record as Record<string, unknown>) }))
    .filter(({ message }) => message)

export interface FormOptions {
  /** What was wrong with the record when it came. Whoever edits it need not mend that. */
  came?: () => Problem[]
  /** The fields that are checked first, in this order; the others follow as they stand. */
  order?: string[]
  /** The first problem is also said in a toast. */
  toast?: boolean
  /** An empty field shows its placeholder also where the form is only read. */
  viewPlaceholders?: boolean
  /** The longest text that a field takes, unless its row says otherwise. */
  maxlength?: number
}

/**
 * What a form knows: its rows, in the order of the screen, and what is wrong with them. The record stays the page's;
 * `FormRows` draws the form.
 */
export function useForm<T extends object>(
  record: Readonly<Ref<T>>,
  fields: () => Fields<T>,
  options: FormOptions = {},
) {
  const id = useId()
  const values = () => record.value as Record<string, unknown>
  const table = computed(() => fields().filter(field => !!field) as Field[])
  const rows = computed(() => table.value.filter(({ hidden }) => !hidden))

  /** All that is wrong, in the order of the rules. Nothing is shown by asking. */
  function problems(): Problem[] {
    const order = [...(options.order ?? []), ...table.value.map(({ name }) => name)]
    const came = new Set(options.came?.().map(({ name, message }) => name + message))
    return problemsOf(table.value, values())
      .filter(({ name, message }) => !came.has(name + message))
      .sort((a, b) => order.indexOf(a.name) - order.indexOf(b.name))
  }

  /** The fields that failed the last submit: each shows its problem until that is mended. */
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
   * Shows what is missing, brings the first of it into sight, and ends the action there. `reveal` opens the card or
   * the tab that holds its row.
   */
  async function validate(reveal?: (field: Field) => unknown) {
    const found = problems()
    failed.value = found.map(({ name }) => name)
    if (!found[0]) return
    const { name, message } = found[0]
    const row = rows.value.find(field => field.name === name)
    // a rule without a row can only show its message in a toast
    if (options.toast || !row) toast(message)
    await reveal?.(row ?? table.value.find(field => field.name === name)!)
    await nextTick()
    document.getElementById(`${id}-${name}`)?.scrollIntoView({ block: 'center', behavior: 'smooth' })
    throw new Incomplete(found)
  }

  /** For a form that starts again with another record. */
  const forgetErrors = () => (failed.value = [])

  return reactive({ id, options, rows, errors, values, valueOf, set, problems, validate, forgetErrors })
}

export type Form = ReturnType<typeof useForm>
