import { shallowRef, watch } from 'vue'
import { labelOf, type Option, type OptionValue } from '@/components/form/options'
import type { Period } from '@/utils/query'
import { sameCode } from '@/utils/sameCode'
import { useLatest } from '@/utils/useLatest'
import { usePending } from '@/utils/usePending'

/** One question of a filter. `key` is the field of the filter's values that keeps the answer. */
export type FilterSection<Values> = {
  key: keyof Values & string
  /** The text's key, or the text itself. */
  title: string
  /** Answers that cannot stand beside this one: they are cleared when it is given. */
  excludes?: (keyof Values & string)[]
  /** Asked only while this holds. Its answer is kept meanwhile. */
  when?: (values: Values) => unknown
} & (ChoiceSection<Values> | PeriodSection<Values> | TextSection | { type: 'region' })

export interface ChoiceSection<Values> {
  /** Chips, all in sight; or a field that opens a list, for what is too much for them. */
  type?: 'chips' | 'select'
  /** May follow the other answers; then those that are no longer offered are cleared. */
  options: Option[] | ((values: Values) => Option[] | Promise<Option[]>)
  multiple?: boolean
  /** Chips in a row; 3 if not said. */
  columns?: number
  /** Shows two rows of chips, and the others on demand. */
  fold?: boolean
  /** A second tap does not take the choice back. */
  keep?: boolean
  /** The chip that goes with no other, such as "all": choosing it drops the others, and choosing another drops it. */
  alone?: OptionValue
  /**
   * Options of one label are one chip, which chooses all their codes. Given every option there is, it also chooses those
   * of that label that are not offered just now.
   */
  byLabel?: boolean | Option[]
  placeholder?: string
}

export interface TextSection {
  type: 'text'
  placeholder?: string
}

export interface PeriodSection<Values = never> {
  type: 'period'
  /** How many months back can be had with one tap; 1, 3 and 6 if not said. */
  months?: { value: number; label: string }[]
  /** What the two days are called while they are empty. */
  placeholders?: { from: string; to: string }
  min?: string
  max?: string
  /** Asks for the time of day as well. */
  time?: boolean
  /** One day alone is no answer: the user is told to choose the other, or it is dropped. */
  oneDay?: 'refused' | 'dropped'
  /** Cleared, beside `excludes`, when the last day is given. */
  endExcludes?: (keyof Values & string)[]
}

/** Whether anything is chosen, to mark the filter's button. */
export const isFiltered = (values: object): boolean =>
  Object.values(values).some(value =>
    value !== null && typeof value === 'object'
      ? isFiltered(value)
      : value !== undefined && value !== null && value !== '',
  )

/** How many questions have an answer. */
export const countAnswers = (values: object) =>
  Object.values(values).filter(answer => isFiltered([answer])).length

/** The other answers that go when `answer` takes the place of `before`. Taking something back clears nothing. */
export function excludedBy<Values>(section: FilterSection<Values>, answer: unknown, before: unknown) {
  const { excludes = [] } = section
  if (section.type !== 'period') return isFiltered([answer]) ? excludes : []
  const isNew = (part: keyof Period) =>
    (answer as Period)[part] && (answer as Period)[part] !== (before as Period | undefined)?.[part]
  if (isNew('to')) return [...excludes, ...(section.endExcludes ?? [])]
  return isNew('from') || isNew('months') ? excludes : []
}

export interface Chip {
  label: string
  codes: OptionValue[]
}

export function chipsOf(options: Option[], byLabel?: boolean | Option[]): Chip[] {
  if (!byLabel) return options.map(option => ({ label: labelOf(option), codes: [option.value] }))
  const codes = new Map(options.map(option => [labelOf(option), new Set<OptionValue>()]))
  for (const option of byLabel === true ? options : [...byLabel, ...options])
    codes.get(labelOf(option))?.add(option.value)
  return [...codes].map(([label, ofLabel]) => ({ label, codes: [...ofLabel] }))
}

export const isPressed = ({ codes }: Chip, chosen: OptionValue[]) =>
  chosen.some(one => codes.some(code => sameCode(code, one)))

/** What is chosen after a tap on a chip. */
export function afterTap(
  chip: Chip,
  chosen: OptionValue[],
  { multiple, keep, alone }: Pick<ChoiceSection<never>, 'multiple' | 'keep' | 'alone'>,
): OptionValue[] {
  if (isPressed(chip, chosen)) return keep ? chosen : chosen.filter(one => !isPressed(chip, [one]))
  const isAlone = (code: OptionValue) => alone !== undefined && sameCode(code, alone)
  if (!multiple || chip.codes.some(isAlone)) return chip.codes
  return [...chosen.filter(one => !isAlone(one)), ...chip.codes]
}

/** The options of a section, which may have to be fetched anew when other answers change. */
export function useSectionOptions<Values>(
  section: () => ChoiceSection<Values>,
  values: () => Values,
  prune: (offered: (value: OptionValue) => boolean) => void,
) {
  const options = shallowRef<Option[]>([])
  let isFirst = true
  function offer(found: Option[]) {
    options.value = found
    if (!isFirst) prune(value => found.some(option => sameCode(option.value, value)))
    isFirst = false
  }
  let loading: Promise<void> | undefined
  const loader = useLatest((reply: Promise<Option[]>) => reply, offer)

  function source() {
    const { options } = section()
    return typeof options === 'function' ? options(values()) : options
  }
  /** Ready options go through the loader too, so that they replace any that are still being fetched. */
  function take(found: Option[] | Promise<Option[]>) {
    if (!Array.isArray(found)) options.value = []
    loading = loader.load(Promise.resolve(found))
  }
  // wrapped in a list: Vue would take a returned promise for the getter's own result
  watch(
    () => [source()],
    ([found]) => take(found!),
    { immediate: true },
  )
  // the filter must not be applied with what is about to be cleared
  usePending(() => loading)
  return { options, loader, retry: () => take(source()) }
}
