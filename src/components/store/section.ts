/**
 * A store's application, profile and change edit the same five sections. Each section has one table of controls, under
 * the field names that an application uses. A `Family` says how one of the three adapts that table.
 */
import type { Choices } from './useChoices'
import type { Field, Fields } from '@/components/form/useForm'
import { t } from '@/locale'

/** A row's texts and rules. Any other property overrides that of the row's control. */
export type Row = Partial<Field> & { label: string }

export interface Family<Key extends string> {
  choices: Choices
  /** The rows that the family has, in their order. */
  rows: Partial<Record<Key, Row | false>>
  /** The family's names for fields that its records do not call by their key. */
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
  options: [
    { value: true, label: t('storeApplication.common.yes') },
    { value: false, label: t('storeApplication.common.no') },
  ],
})
