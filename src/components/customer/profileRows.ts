/** Short ways to define rows of a customer's forms and cards. By default, the label's key is the name of the field. */
import type { Fact } from '@/components/dossier/childList'
import { regionFields } from '@/components/dossier/regionFields'
import { labelOfValue, type Option } from '@/components/form/options'
import type { Field } from '@/components/form/useForm'
import { t } from '@/locale'
import { offerOf, type MaybeLate } from '@/utils/late'
import { sameCode } from '@/utils/sameCode'
import { placesIn, regionLevels, type Region, type RegionLevel } from '@/utils/useRegionCascade'

export const labelKey = (name: string) => `customerProfile.fields.${name}`

/** A sentence about a field: "enter …", "choose …" or "… is missing". */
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

export const select = <Name extends string>(
  name: Name,
  options: MaybeLate<Option>,
  more: More<'select'> = {},
) => row(name, 'choose', { kind: 'select', options, ...more })

export const country = (more: More<'select'> = {}) =>
  select('country', [{ value: 'CN', label: t('customerProfile.china') }], more)

/** A single row to edit a region; a row for each level to read it. */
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

/** The messages for missing levels of a region. */
export const missingLevels = (sentence: 'choose' | 'blank') =>
  Object.fromEntries(regionLevels.map(level => [level, about(sentence, level)]))

export const fact = <T>(field: keyof T & string, more: Partial<Fact<T>> = {}): Fact<T> => ({
  field,
  ...more,
  label: labelKey(more.label ?? field),
})

/** A code's label. An unknown code is shown as "-", or as it is with `asIs`. */
export const codeFact = <T>(
  field: keyof T & string,
  options: MaybeLate<Option>,
  asIs = false,
  more: Partial<Fact<T>> = {},
) =>
  fact<T>(field, {
    value: record =>
      asIs
        ? labelOfValue(options, record[field])
        : (offerOf(options).rows.find(({ value }) => sameCode(value, record[field]))?.label ?? ''),
    ...more,
  })

/** The name of a region by its code. The names stored in the record may already be the new ones of a change. */
export function placeName(record: Region, level: RegionLevel) {
  if (!record[level]) return ''
  const parent = { province: 'CN', city: record.province, county: record.city }[level]
  return labelOfValue(placesIn(parent), record[level])
}

/** `trusted`: the record's names match its codes, so no look-up is needed. */
export const placeFacts = <T extends Region>(trusted = true, more: Partial<Fact<T>> = {}) =>
  regionLevels.map(level =>
    fact<T>(level, {
      value: record => (trusted && record[`${level}Name`]) || placeName(record, level),
      ...more,
    }),
  )

export const yesOrNo = (flag: unknown) =>
  t(['1', 'true'].includes(String(flag)) || (typeof flag === 'number' && flag) ? 'app.yes' : 'app.no')

/** The texts of most edit sheets in the profile. */
export const sheetTexts = {
  saveNew: 'common.save',
  save: 'customerProfile.update',
  added: 'customerProfile.saved',
}
