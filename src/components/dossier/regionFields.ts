import type { Write } from './overlay'
import type { Field } from '@/components/form/useForm'
import { t } from '@/locale'
import { placesIn } from '@/utils/useRegionCascade'

interface Level<T> {
  name: keyof T & string
  label: string
  required?: string
  placeholder?: string
  /** The last level may be several places, kept as one text with commas. */
  multiple?: boolean
}

/** Province, city and county as a row each: where they are read or marked, or where several counties are chosen. */
export function regionFields<T extends object>(
  record: T,
  levels: Level<T>[],
  write: Write<T> = patch => Object.assign(record, patch),
): Field<keyof T & string>[] {
  return levels.map((level, at) => {
    const parent = at ? String(record[levels[at - 1]!.name] ?? '') : 'CN'
    const below = levels.slice(at + 1).map(({ name }) => [name, ''])
    return {
      placeholder: t('common.pleaseSelect') + t(level.label),
      ...level,
      kind: 'select',
      options: placesIn(parent),
      joined: level.multiple || undefined,
      waitsFor: !parent && levels[at - 1]!.label,
      // what could not be loaded is asked for again
      onOpen: () => placesIn(parent),
      changed: () => write(Object.fromEntries(below) as Partial<T>),
    }
  })
}
