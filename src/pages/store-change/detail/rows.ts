/** Shared by the forms of a change. */
import type { ChangeClass } from '../records/classes'
import type { Draft } from '../records/draft'
import type { Words } from '@/components/picker/question'
import { pickHead } from '@/components/store/pickHead'
import type { Values } from '@/components/store/section'
import type { Choices } from '@/components/store/useChoices'
import type { Geocoding } from '@/components/store/useGeocoding'
import { t } from '@/locale'

/** The data that every form needs. */
export interface Scene {
  draft: Draft
  kind?: ChangeClass
  view: boolean
  choices: Choices
  geocoding: Geocoding
  /** Keeps the keyword of a picker while the form is open. */
  kept(picker: string): Words
  pickStore?: () => unknown
  /** Called when one of the five fields of a head change has been chosen. */
  headsChosen(): void
}

export const key = (name: string) => `storeChange.detail.${name}`
export const pleaseSelect = key('relocationForm.pleaseSelect')
export const pleaseInput = key('relocationForm.pleaseInput')
export const autoFilled = key('storeInfoForm.autoFillPlaceholder')
export const searchHint = key('storeInfoForm.selectStorePlaceholder')

/**
 * For a group of texts where the keys of label, placeholder and message all start with the field's name. `keyOf` gives
 * the key of any text in the group, `asked` the texts of a required row.
 */
export const wording = (group: string) => ({
  keyOf: (name: string) => key(`${group}.${name}`),
  asked: (name: string, placeholder = key(`${group}.${name}Placeholder`)) => ({
    label: key(`${group}.${name}`),
    placeholder,
    required: key(`${group}.${name}Required`),
  }),
})

/** A select field with "0" for no and "1" for yes. */
export const noOrYes = () => ({
  kind: 'select' as const,
  options: ['no', 'yes'].map((word, at) => ({ value: String(at), label: t(key(`depositForm.${word}`)) })),
})

export const looseIdCard = /^(\d{15}|\d{17}[\dXx])$/
export const matching = (pattern: RegExp, complaint: string) => (value: string) =>
  !pattern.test(value.trim()) && complaint

/** A row to choose a head of the store's current group. It is stored in `<name>Code` and `<name>Name`. */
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
