import { offerOf, type MaybeLate } from '@/utils/late'
import { sameCode } from '@/utils/sameCode'

export type OptionValue = string | number | boolean

/** A choice of a select field. Some lists from the backend have `text` in place of `label`. */
export interface Option {
  value: OptionValue
  label?: string
  text?: string
  disabled?: boolean
}

export const labelOf = (option: Option) => option.text || option.label || String(option.value)

/** The label of a stored value, or the value itself if no option has it. Empty while the options are loading. */
export function labelOfValue(options: MaybeLate<Option>, value: unknown): string {
  const { rows, late } = offerOf(options)
  if (late?.state === 'loading') return ''
  const option = rows.find(option => sameCode(option.value, value))
  return option ? labelOf(option) : String(value ?? '')
}
