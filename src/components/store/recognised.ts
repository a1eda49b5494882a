/** Maps recognised documents to fields. Values that were not read are undefined and are not written. */
import type { ApplicationLicence } from '@/api/beforesaleStoreApply'
import type { Recognised } from '@/components/dossier/recognition'
import { longTermDay } from '@/utils/showTime'

type Target = Pick<ApplicationLicence, 'registeredEqualsActualBusinessAddress'>

const validityType = (longTerm?: boolean) => (longTerm === undefined ? undefined : longTerm ? '1' : '2')

export const bankRead = ({ cardNumber }: Recognised) => ({ paymentBankAccount: cardNumber })

export const controllerRead = ({ name, number }: Recognised) => ({
  actualControllerName: name,
  actualControllerIdcard: number,
})

export const businessLicenceRead = (document: Recognised): ApplicationLicence => ({
  taxIdentificationNumber: document.creditCode,
  businessLicenseName: document.company,
  registeredAddress: document.address,
  businessLicenseValidityType: validityType(document.longTerm),
  businessLicenseValidFrom: document.firstDay,
  businessLicenseValidTo: document.lastDay,
})

/**
 * Reads a licence or a side of the legal person's identity card. The document itself tells which, even if it is in the
 * wrong slot.
 */
export function licenceRead(document: Recognised): ApplicationLicence {
  const { creditCode, side, firstDay, lastDay, longTerm } = document
  if (creditCode) return businessLicenceRead(document)
  return {
    ...(side && side !== 'back' && { legalPersonName: document.name, legalPersonIdCard: document.number }),
    ...(side &&
      side !== 'front' && {
        legalPersonIdCardValidType: validityType(longTerm),
        legalPersonIdCardValidFrom: firstDay,
        legalPersonIdCardValidTo: lastDay,
      }),
  }
}

/**
 * For an application: the legal person also becomes the contact for the seal, and the licence's address may become the
 * shop's.
 */
export function ocrResultMapper(document: Recognised, target: Target): ApplicationLicence {
  const read = licenceRead(document)
  return {
    ...read,
    electronicSealContactPerson: read.legalPersonName,
    electronicSealIdCard: read.legalPersonIdCard,
    actualBusinessAddress: target.registeredEqualsActualBusinessAddress ? read.registeredAddress : undefined,
  }
}

/** For a change: a document without a last day is long-term. */
export function storeChangeOcrResultMapper(document: Recognised, target: Target) {
  const endless = { longTerm: true, lastDay: longTermDay }
  return ocrResultMapper(document.lastDay ? document : { ...document, ...endless }, target)
}
