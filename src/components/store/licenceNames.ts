import type { ApplicationLicence } from '@/api/beforesaleStoreApply'

type LicenceNames = Partial<Record<keyof ApplicationLicence, string>>

/**
 * The names of the licence fields in the archive, the profile and a change. The keys are the names in an application.
 */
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
