import { toValue, type InjectionKey, type MaybeRefOrGetter } from 'vue'
import type { CopyTexts } from '@/shell/clipboard'
import { t } from '@/locale'
import { sameCode } from '@/utils/sameCode'
import { showTime } from '@/utils/showTime'
import { useDict } from '@/utils/useDict'

/** One fact of a record: a row of `InfoRows`, a column of `DataTable`. */
export interface RecordField<T> {
  /** The text's key, or the text itself. */
  label: string
  /** Where the value stands; also the name of the slot that can show it. */
  field?: keyof T & string
  /** For what takes more than reading one field. */
  value?: (record: T) => unknown
  /**
   * `money`: "¥1,234.50"; `amount`: "1,234.5", with the decimals and the currency that it came with. `code`: a number or
   * code, which never breaks; `copy`: one that people need elsewhere.
   */
  as?: 'date' | 'time' | 'money' | 'amount' | 'code' | 'copy' | 'phone' | 'files'
  /** The value is a code of this dictionary ... */
  dict?: string
  /** ... or of this table. */
  options?: { value: unknown; label: string }[]
  /** Stands where there is no value. */
  fallback?: string
  /** The number 0 counts as no value. Where the field says nothing, its table decides. */
  dashZero?: boolean
}

/** A page provides this to replace the usual messages after copying. */
export const copiedText: InjectionKey<CopyTexts> = Symbol('copiedText')

/** How the fields of a screen read, in the language of the moment. */
export function useFields<T>(fields: MaybeRefOrGetter<RecordField<T>[]>, dashZero?: () => boolean) {
  const dict = useDict(() => toValue(fields).flatMap(field => field.dict ?? []))

  function valueOf(field: RecordField<T>, record: T | null | undefined): unknown {
    const value = record && (field.value ? field.value(record) : field.field && record[field.field])
    // as a code, 0 is a value like any other
    if (value !== 0 || field.dict || field.options) return value
    return (field.dashZero ?? dashZero?.()) ? undefined : value
  }

  function textOf(field: RecordField<T>, record: T | null | undefined): string {
    const value = valueOf(field, record)
    return value === '' || value === null || value === undefined
      ? (field.fallback ?? '-')
      : word(field, value)
  }

  function word({ as, dict: code, options }: RecordField<T>, value: unknown): string {
    if (code) return dict.label(code, value)
    if (as === 'date')
      return String(value).startsWith('9999') ? t('app.longTerm') : showTime(value, 'YYYY-MM-DD')
    if (as === 'time') return showTime(value)
    return options?.find(option => sameCode(option.value, value))?.label ?? String(value)
  }

  return { valueOf, textOf }
}
