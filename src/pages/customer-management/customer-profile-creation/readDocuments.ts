import type { Records } from './records'
import { toMidnightDateTime, trimPunctuation } from './submitData'
import type { DictionaryItem } from '@/api/system'
import type { Recognised } from '@/components/dossier/recognition'

/** The fields of step 1 that recognition fills in. Undefined ones were not read and do not change. */
type Read = Partial<Records['step1Data']>

const trimmed = (text?: string) => trimPunctuation(text) || undefined
const midnight = (day?: string) => toMidnightDateTime(day) || undefined

/**
 * The key of `effective_type`. The name of the fixed term ("非长期") contains the long-term one, so it is checked first.
 */
function validityType(longTerm: boolean | undefined, types: DictionaryItem[]) {
  if (longTerm === undefined) return undefined
  const isFixed = ({ dictValue }: DictionaryItem) => dictValue?.includes('非长期')
  if (!longTerm) return types.find(isFixed)?.dictKey ?? '1'
  return types.find(type => !isFixed(type) && type.dictValue?.includes('长期有效'))?.dictKey ?? '2'
}

export const readLicence = (licence: Recognised, types: DictionaryItem[]): Read => ({
  businessLicenseName: trimmed(licence.company),
  taxpayerIdentificationNumber: licence.creditCode,
  registeredAddress: trimmed(licence.address),
  businessAddress: trimmed(licence.address),
  businessLicenseStartDate: midnight(licence.firstDay),
  businessLicenseEndDate: midnight(licence.lastDay),
  businessLicenseType: validityType(licence.longTerm, types),
})

const isBack = ({ side }: Recognised, slot: number) => (side ? side === 'back' : slot === 1)

export function readLegalPerson(card: Recognised, slot: number, types: DictionaryItem[]): Read {
  if (!isBack(card, slot)) return { legalPerson: trimmed(card.name), legalPersonIdcard: card.number }
  return {
    legalPersonIdcardStartDate: midnight(card.firstDay),
    legalPersonIdcardEndDate: midnight(card.lastDay),
    legalPersonIdcardLicenseType: validityType(card.longTerm ?? (card.firstDay ? false : undefined), types),
  }
}

export const readController = (card: Recognised, slot: number): Read =>
  isBack(card, slot) ? {} : { actualController: trimmed(card.name), actualControllerIdcard: card.number }
