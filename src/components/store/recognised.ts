/** The fields that a recognised document fills. What was not read is undefined, and is not written. */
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

/** A licence, or a side of its legal person's identity card: the document says which, whatever it was taken for. */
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

/** As an application reads them: the legal person is also the contact for the seal, and the address may be the shop's. */
export function ocrResultMapper(document: Recognised, target: Target): ApplicationLicence {
  const read = licenceRead(document)
  return {
    ...read,
    electronicSealContactPerson: read.legalPersonName,
    electronicSealIdCard: read.legalPersonIdCard,
    actualBusinessAddress: target.registeredEqualsActualBusinessAddress ? read.registeredAddress : undefined,
  }
}

/** As a change reads them: a document that names no end has none. */
export function storeChangeOcrResultMapper(document: Recognised, target: Target) {
  const endless = { longTerm: true, lastDay: longTermDay }
  return ocrResultMapper(document.lastDay ? document : { ...document, ...endless }, target)
}
