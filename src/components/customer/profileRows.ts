/** Short ways to write the rows of a customer's forms and cards. A row's label is called like its field, unless said. */
import type { Fact } from '@/components/dossier/childList'
import { regionFields } from '@/components/dossier/regionFields'
import type { Option } from '@/components/form/options'
import type { Field } from '@/components/form/useForm'
import { t } from '@/locale'
import { sameCode } from '@/utils/sameCode'
import { placesIn, regionLevels, type Region, type RegionLevel } from '@/utils/useRegionCascade'

export const labelKey = (name: string) => `customerProfile.fields.${name}`

/** A sentence about a field: to enter it, to choose it, or that it must not be blank. */
export const about = (sentence: 'enter' | 'choose' | 'blank', name: string) =>
  t(`customerProfile.sentences.${sentence}`, { label: t(labelKey(name)) })

type More<Kind> = Partial<Omit<Extract<Field, { kind?: Kind }>, 'name'>>

function row<Name extends string>(name: Name, sentence: 'enter' | 'choose', more: Partial<Field>) {
  const { label = name, required } = more
  const prompt = about(sentence, label)
  return {
    placeholder: prompt,
    ...more,
    name,
    label: labelKey(label),
    required: required === true ? prompt : required,
  } as Field<Name>
}

export const text = <Name extends string>(name: Name, more: More<'text'> = {}) => row(name, 'enter', more)

export const select = <Name extends string>(name: Name, options: Option[], more: More<'select'> = {}) =>
  row(name, 'choose', { kind: 'select', options, ...more })

export const country = (more: More<'select'> = {}) =>
  select('country', [{ value: 'CN', label: t('customerProfile.china') }], more)

/** One row where a place is edited, and one for each level where it is read. */
export function placeRows<T extends Region>(
  record: T,
  view: boolean,
  more: More<'region'> = {},
): Field<keyof T & string>[] {
  if (!view) return [{ name: 'county', label: labelKey('place'), kind: 'region', ...more }]
  return regionFields(
    record,
    regionLevels.map(name => ({ name, label: labelKey(name) })),
  )
}

/** What to say of each level of a place that is missing. */
export const missingLevels = (sentence: 'choose' | 'blank') =>
  Object.fromEntries(regionLevels.map(level => [level, about(sentence, level)]))

export const fact = <T>(field: keyof T & string, more: Partial<Fact<T>> = {}): Fact<T> => ({
  field,
  ...more,
  label: labelKey(more.label ?? field),
})

/** A code that is not among the options reads as none, unless `asIs`. */
export const codeFact = <T>(
  field: keyof T & string,
  options: Option[],
  asIs = false,
  more: Partial<Fact<T>> = {},
) =>
  fact<T>(field, {
    value: record =>
      options.find(({ value }) => sameCode(value, record[field]))?.label ?? (asIs ? record[field] : ''),
    ...more,
  })

/**
 * Looks a place's name up under the record's own province and city: the names on the record may be those after a
 * change.
 */
export function placeName(record: Region, level: RegionLevel) {
  if (!record[level]) return ''
  const parent = { province: 'CN', city: record.province, county: record.city }[level]
  return placesIn(parent).find(({ value }) => sameCode(value, record[level]))?.label ?? record[level]
}

/** `trusted`: the names that a record carries are those of its codes, and save a look-up. */
export const placeFacts = <T extends Region>(trusted = true, more: Partial<Fact<T>> = {}) =>
  regionLevels.map(level =>
    fact<T>(level, {
      value: record => (trusted && record[`${level}Name`]) || placeName(record, level),
      ...more,
    }),
  )

export const yesOrNo = (flag: unknown) =>
  t(['1', 'true'].includes(String(flag)) || (typeof flag === 'number' && flag) ? 'app.yes' : 'app.no')

/** The buttons and the toast of most of the profile's sheets. */
export const sheetTexts = {
  saveNew: 'common.save',
  save: 'customerProfile.update',
  added: 'customerProfile.saved',
}
