import { toValue, type InjectionKey, type MaybeRefOrGetter } from 'vue'
import type { CopyTexts } from '@/shell/clipboard'
import { t } from '@/locale'
import { sameCode } from '@/utils/sameCode'
import { showTime } from '@/utils/showTime'
import { useDict } from '@/utils/useDict'

/** A fact of a record: a row of `InfoRows` or a column of `DataTable`. */
export interface RecordField<T> {
  /** A text's key, or the text itself. */
  label: string
  /** The record's field. Also the name of the slot that can draw it. */
  field?: keyof T & string
  /** Computes the value, if it is not just a field. */
  value?: (record: T) => unknown
  /**
   * `money`: "¥1,234.50". `amount`: "1,234.50", with a currency only if it has its own. `code`: a count, a percentage or a
   * code, which never breaks. `copy`: a code with a copy button.
   */
  as?: 'date' | 'time' | 'money' | 'amount' | 'code' | 'copy' | 'phone' | 'files'
  /** The value is a code of this dictionary. */
  dict?: string
  /** The value is a code of this table. */
  options?: { value: unknown; label: string }[]
  /** Shown without a value, instead of "-". */
  fallback?: string
  /** Shows the number 0 as no value. By default, the table around it decides. */
  dashZero?: boolean
}

/** A page provides this to replace the usual messages after copying. */
export const copiedText: InjectionKey<CopyTexts> = Symbol('copiedText')

/** The values of fields as texts, in the current language. */
export function useFields<T>(fields: MaybeRefOrGetter<RecordField<T>[]>, dashZero?: () => boolean) {
  const dict = useDict(() => toValue(fields).flatMap(field => field.dict ?? []))

  function valueOf(field: RecordField<T>, record: T | null | undefined): unknown {
    const value = record && (field.value ? field.value(record) : field.field && record[field.field])
    // 0 may be a valid code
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
