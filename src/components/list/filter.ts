import { shallowRef, watch } from 'vue'
import { labelOf, type Option, type OptionValue } from '@/components/form/options'
import { offerOf, type MaybeLate, type Offer } from '@/utils/late'
import type { Period } from '@/utils/query'
import { sameCode } from '@/utils/sameCode'
import { useLatest } from '@/utils/useLatest'
import { usePending } from '@/utils/usePending'

/** One question of a filter. `key` is the filter's field for the answer. */
export type FilterSection<Values> = {
  key: keyof Values & string
  /** A text's key, or the text itself. */
  title: string
  /** Answers that do not go together with this one: they are cleared when it is given. */
  excludes?: (keyof Values & string)[]
  /** The question is hidden while this is false. Its answer is kept. */
  when?: (values: Values) => unknown
} & (ChoiceSection<Values> | PeriodSection<Values> | TextSection | { type: 'region' })

type Options = MaybeLate<Option>

export interface ChoiceSection<Values> {
  /** `chips` shows all options; `select` is a field that opens a list, for many options. */
  type?: 'chips' | 'select'
  /** A function gets the other answers. When they change, choices that are no longer offered are cleared. */
  options: Options | ((values: Values) => Options | Promise<Options>)
  multiple?: boolean
  /** Chips in a row; by default 3. */
  columns?: number
  /** Shows two rows of chips, and the others on request. */
  fold?: boolean
  /** A tap on the chosen chip does not clear it. */
  keep?: boolean
  /** The option that excludes all others, such as "all". */
  alone?: OptionValue
  /**
   * Options with the same label become one chip, which chooses all their codes. Pass the list of all options to include
   * codes that are not offered at the moment.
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
  /** The offered numbers of months; by default 1, 3 and 6. */
  months?: { value: number; label: string }[]
  /** The placeholders of the two days. */
  placeholders?: { from: string; to: string }
  min?: string
  /** Offers no day after today. */
  untilToday?: boolean
  /** The first day can be later than the chosen last one, which is then cleared. */
  lateStart?: boolean
  /** Also asks for the time of day. */
  time?: boolean
  /** What happens if only one of the two days is given: the user is told to choose the other, or the day is dropped. */
  oneDay?: 'refused' | 'dropped'
  /** Like `excludes`, but cleared only when the last day is given. */
  endExcludes?: (keyof Values & string)[]
}

/** Whether there is any answer, to mark the filter button. */
export const isFiltered = (values: object): boolean =>
  Object.values(values).some(value =>
    value !== null && typeof value === 'object'
      ? isFiltered(value)
      : value !== undefined && value !== null && value !== '',
  )

/** The number of questions that have an answer. */
export const countAnswers = (values: object) =>
  Object.values(values).filter(answer => isFiltered([answer])).length

/** The other answers to clear when `answer` replaces `before`. Removing an answer clears nothing. */
export function excludedBy<Values>(section: FilterSection<Values>, answer: unknown, before: unknown) {
  const { excludes = [] } = section
  if (section.type !== 'period') return isFiltered([answer]) ? excludes : []
  const isNew = (part: keyof Period) =>
    (answer as Period)[part] && (answer as Period)[part] !== (before as Period | undefined)?.[part]
  if (isNew('to')) return [...excludes, ...(section.endExcludes ?? [])]
  return isNew('from') || isNew('months') ? excludes : []
}

interface Chip {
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

/** The chosen codes after a tap on a chip. */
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

/** The options of a section. They are fetched again when the answers that they depend on change. */
export function useSectionOptions<Values>(
  section: () => ChoiceSection<Values>,
  values: () => Values,
  prune: (offered: (value: OptionValue) => boolean) => void,
) {
  const offer = shallowRef<Offer<Option>>({ rows: [] })
  let isFirst = true
  function show(found: Options) {
    offer.value = offerOf(found)
    if (offer.value.late) return
    if (!isFirst) prune(value => offer.value.rows.some(option => sameCode(option.value, value)))
    isFirst = false
  }
  let loading: Promise<void> | undefined
  const loader = useLatest((reply: Promise<Options>) => reply, show)

  function source() {
    const { options } = section()
    return typeof options === 'function' ? options(values()) : options
  }
  /** Options that need no fetching also go through the loader, so that a late reply cannot replace them. */
  function take(found: Options | Promise<Options>) {
    if (found instanceof Promise) offer.value = { rows: [] }
    loading = loader.load(Promise.resolve(found))
  }
  // in a list, because Vue would resolve a promise that the getter returns
  watch(
    () => [source()],
    ([found]) => take(found!),
    { immediate: true },
  )
  // the filter must not be applied with answers that this load is about to clear
  usePending(() => loading)
  return { offer, loader, retry: () => take(source()) }
}
