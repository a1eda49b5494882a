import type { Write } from './overlay'
import type { Field } from '@/components/form/useForm'
import { t } from '@/locale'
import { listOf } from '@/utils/listOf'
import { sameCode } from '@/utils/sameCode'
import { placesIn } from '@/utils/useRegionCascade'

interface Level<T> {
  name: keyof T & string
  label: string
  required?: string
  placeholder?: string
  /** For the last level: several places can be chosen, and are stored as one text with commas. */
  multiple?: boolean
}

/**
 * A row each for province, city and county. For records that show changes, or where several counties can be chosen;
 * otherwise use a `region` field.
 */
export function regionFields<T extends object>(
  record: T,
  levels: Level<T>[],
  write: Write<T> = patch => Object.assign(record, patch),
): Field<keyof T & string>[] {
  return levels.map((level, at) => {
    const parent = at ? String(record[levels[at - 1]!.name] ?? '') : 'CN'
    const below = levels.slice(at + 1).map(({ name }) => [name, ''])
    const options = placesIn(parent)
    const codes = level.multiple ? listOf(record[level.name]) : []
    const isOffered = (code: unknown) => options.late || options.rows.some(one => sameCode(one.value, code))
    return {
      placeholder: t('common.pleaseSelect') + t(level.label),
      ...level,
      kind: 'select',
      options,
      // the number of a place that is not known tells the user nothing, but it stays stored until they choose
      ...(!codes.every(isOffered) && { value: codes.filter(isOffered) }),
      joined: level.multiple || undefined,
      waitsFor: !parent && levels[at - 1]!.label,
      changed: () => write(Object.fromEntries(below) as Partial<T>),
    }
  })
}
