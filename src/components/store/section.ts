/**
 * Application, profile and change edit the same five things of a store. Each has one table of controls, by the names
 * that an application has for their fields. What a family of screens makes of it, it says in a `Family`.
 */
import type { Choices } from './useChoices'
import type { Field, Fields } from '@/components/form/useForm'
import { t } from '@/locale'

/** A row's texts and rules. Whatever else it says takes the place of what its control says. */
export type Row = Partial<Field> & { label: string }

export interface Family<Key extends string> {
  choices: Choices
  /** The rows that it has, in their order. */
  rows: Partial<Record<Key, Row | false>>
  /** What its records call a field, where not as the key. */
  names?: Partial<Record<Key, string>>
}

export type Values = Record<string, unknown>

export function arrange<T, Key extends string>(controls: Record<Key, object>, { rows, names }: Family<Key>) {
  return (Object.entries(rows) as [Key, Row | false][]).map(
    ([key, row]) => row && { name: names?.[key] ?? key, ...controls[key], ...row },
  ) as Fields<T>
}

export const isYes = (flag: unknown) => ['true', '1'].includes(String(flag))

export const yesOrNo = () => ({
  kind: 'select' as const,
  clearable: false,
  options: [
    { value: true, label: t('storeApplication.common.yes') },
    { value: false, label: t('storeApplication.common.no') },
  ],
})
