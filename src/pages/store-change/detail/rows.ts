/** What the field tables of a change are written with. */
import type { ChangeClass } from '../records/classes'
import type { Draft } from '../records/draft'
import type { Words } from '@/components/picker/question'
import { pickHead } from '@/components/store/pickHead'
import type { Values } from '@/components/store/section'
import type { Choices } from '@/components/store/useChoices'
import type { Geocoding } from '@/components/store/useGeocoding'
import { t } from '@/locale'

/** What every table is made from. */
export interface Scene {
  draft: Draft
  kind?: ChangeClass
  view: boolean
  choices: Choices
  geocoding: Geocoding
  /** The keyword of a picker, which lasts as long as the form. */
  kept(picker: string): Words
  pickStore?: () => unknown
  /** One of the five values of a head change was chosen. */
  headsChosen(): void
}

export const key = (name: string) => `storeChange.detail.${name}`
export const pleaseSelect = key('relocationForm.pleaseSelect')
export const pleaseInput = key('relocationForm.pleaseInput')
export const autoFilled = key('storeInfoForm.autoFillPlaceholder')
export const searchHint = key('storeInfoForm.selectStorePlaceholder')

/** For a group of texts in which a field's name begins the keys of its label, its prompt and its complaint. */
export const wording = (group: string) => ({
  say: (name: string) => key(`${group}.${name}`),
  asked: (name: string, placeholder = key(`${group}.${name}Placeholder`)) => ({
    label: key(`${group}.${name}`),
    placeholder,
    required: key(`${group}.${name}Required`),
  }),
})

/** A question that is answered with "0" or "1". */
export const noOrYes = () => ({
  kind: 'select' as const,
  options: ['no', 'yes'].map((word, at) => ({ value: String(at), label: t(key(`depositForm.${word}`)) })),
})

export const looseIdCard = /^(\d{15}|\d{17}[\dXx])$/
export const matching = (pattern: RegExp, complaint: string) => (value: string) =>
  !pattern.test(value.trim()) && complaint

/** One of the heads of the store's present group, kept as `<name>Code` and `<name>Name`. */
export function headRow({ draft, kept }: Scene, record: Values, name: string) {
  return {
    name: `${name}Code`,
    kind: 'tap' as const,
    text: record[`${name}Name`] as string,
    async onOpen() {
      const head = await pickHead(draft.store.belongCustomerGroupCode as string, {
        chosen: record[`${name}Code`] as string,
        kept: kept(name),
      })
      Object.assign(record, { [`${name}Code`]: head.code, [`${name}Name`]: head.name })
    },
  }
}
