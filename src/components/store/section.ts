/**
 * A store's application, profile and change have the same five sections. Each section has one table of controls, with
 * the field names of an application. A `Family` adapts the table to one of the three.
 */
import type { Choices } from './useChoices'
import type { Field, Fields } from '@/components/form/useForm'
import { t } from '@/locale'

/** The texts and rules of a row. Other properties override those of the control. */
export type Row = Partial<Field> & { label: string }

export interface Family<Key extends string> {
  choices: Choices
  /** The rows to show, in their order. */
  rows: Partial<Record<Key, Row | false>>
  /** The record's field names, where they differ from the keys. */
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
