import type { ApplicationLicence } from '@/api/beforesaleStoreApply'

export type LicenceNames = Partial<Record<keyof ApplicationLicence, string>>

/** What archive, profile and change call the fields of an application's licence. Each keeps the photos its own way. */
export const archiveLicenceNames = {
  taxIdentificationNumber: 'taxpayerIdentificationNumber',
  businessLicenseValidityType: 'businessLicenseType',
  businessLicenseValidFrom: 'businessLicenseStartDate',
  businessLicenseValidTo: 'businessLicenseEndDate',
  legalPersonIdCard: 'legalPersonIdcard',
  legalPersonIdCardValidType: 'legalPersonIdcardType',
  legalPersonIdCardValidFrom: 'legalPersonIdcardStartDate',
  legalPersonIdCardValidTo: 'legalPersonIdcardEndDate',
  electronicSealContactPerson: 'electronicSignatureContact',
  electronicSealPhone: 'electronicSignaturePhone',
  electronicSealIdCard: 'electronicSignatureIdcard',
  electronicSealEmail: 'electronicSignatureEmail',
} satisfies LicenceNames

export const renamed = (fields: object, names: Record<string, string | undefined> = {}) =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [names[name] ?? name, value as unknown]))
