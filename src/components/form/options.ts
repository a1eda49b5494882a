import { sameCode } from '@/utils/sameCode'

export type OptionValue = string | number | boolean

/** Something to choose. Some lists come with their words as `text`. */
export interface Option {
  value: OptionValue
  label?: string
  text?: string
  disabled?: boolean
}

export const labelOf = (option: Option) => option.text || option.label || String(option.value)

/** What a stored value is called; itself when no option has it. */
export function labelOfValue(options: Option[], value: unknown): string {
  const option = options.find(option => sameCode(option.value, value))
  return option ? labelOf(option) : String(value ?? '')
}
