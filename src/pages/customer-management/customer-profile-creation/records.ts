import type { FileEntry } from '@/utils/fileEntry'
import { listOf } from '@/utils/listOf'
import { sameCode } from '@/utils/sameCode'

const texts = <Name extends string>(...names: Name[]) =>
  Object.fromEntries(names.map(name => [name, ''])) as Record<Name, string>
const lists = <Name extends string>(...names: Name[]) =>
  Object.fromEntries(names.map(name => [name, [] as string[]])) as Record<Name, string[]>

export const regionNames = ['province', 'provinceName', 'city', 'cityName', 'county', 'countyName'] as const

/** The fields to copy if the legal person is also the controller. */
export const fromLegalPerson = [
  ['actualController', 'legalPerson'],
  ['controllerPhone', 'legalPersonPhone'],
  ['actualControllerIdcardFront', 'legalPersonIdcardFront'],
  ['actualControllerIdcardBack', 'legalPersonIdcardBack'],
  ['actualControllerIdcard', 'legalPersonIdcard'],
  ['actualControllerIdcardStartDate', 'legalPersonIdcardStartDate'],
  ['actualControllerIdcardEndDate', 'legalPersonIdcardEndDate'],
  ['actualControllerIdcardLicenseType', 'legalPersonIdcardLicenseType'],
] as const

/** The groups of documents, with the `attachType` for the backend. */
export const documentGroups = [
  { name: 'legalPersonIdcardFrontFiles', text: 'legalPersonId', max: 2, attachType: '1' },
  { name: 'legalPersonBankCardFiles', text: 'legalPersonBankCard', max: 2, attachType: '2' },
  { name: 'businessLicenseFiles', text: 'businessLicense', max: 2, attachType: '3' },
  { name: 'taxQualificationFiles', text: 'taxQualification', max: 1, attachType: '4' },
  { name: 'accountOpeningPermitFiles', text: 'accountOpeningPermit', max: 2, attachType: '5' },
  { name: 'afterSalesCommitmentFiles', text: 'afterSalesCommitment', max: 1, attachType: '7' },
] as const
type Documents = Record<(typeof documentGroups)[number]['name'], FileEntry[]>

/** The empty records of the steps. Drafts on users' phones have the same names, so they must not change. */
export const blankRecords = () => ({
  step1Data: {
    ...lists('filingTypesList'),
    ...texts('filingType', 'businessLicense', 'businessLicenseName', 'customerAbbreviation'),
    ...texts('businessLicenseStartDate', 'businessLicenseEndDate', 'businessLicenseType'),
    ...texts('taxpayerIdentificationNumber', 'taxpayerQualification', 'taxQualificationCertificate'),
    ...texts(...regionNames, 'registeredAddress', 'businessAddress', 'registeredPhone'),
    ...texts(...fromLegalPerson.flat(), 'legalPersonEmail', 'legalRelation', 'actualControllerLegalRelation'),
  },
  step2Data: {
    ...texts('bankCardType', 'accountOpeningPermit', 'bankName', 'unionPayNumber'),
    ...texts('legalRepresentative', 'paymentBankAccount'),
    ...texts('legalPersonBankCardFront', 'legalPersonBankCardBack', 'cardholderName', 'bankAccount'),
    ...texts('legalPersonBankId', 'legalPersonBankName', 'legalPersonUnionPayNumber'),
    // the search does not know every bank's code, which is required, so the user has to type it then
    unionPayNumberIsTyped: false,
    legalPersonUnionPayNumberIsTyped: false,
  },
  step3Data: {
    ...lists('serviceNetworkList', 'serviceFunctionList', 'serviceCategoryList'),
    ...lists('authorizationTypeList', 'rebateTypeList'),
    ...texts('serviceNetwork', 'serviceFunction', 'serviceCategory', 'authorizationType', 'rebateType'),
    ...texts('afterSalesDeposit', 'sparePartsDeposit'),
  },
  step4Data: {
    ...texts('billingType', 'isMailed'),
    isSelfInvoice: '0',
    ...texts('invoiceContact', 'invoiceContactPhone', 'invoiceEmail', 'invoiceMailingAddress'),
    ...texts('electronicSignatureContact', 'electronicSignaturePhone'),
    ...texts('electronicSignatureIdcard', 'electronicSignatureEmail'),
  },
  step5Data: {
    ...texts('addressType', 'addressFullName', 'area', ...regionNames),
    ...texts('detailedAddress', 'contactPerson', 'contactPhone'),
    ...lists('addrServiceRangeList'),
    country: 'CN',
    countryName: '中国',
    isDefaultDeliveryAddress: '1',
  },
  step6Data: { ...(lists(...documentGroups.map(({ name }) => name)) as Documents), agreedToTerms: false },
})

export type Records = ReturnType<typeof blankRecords>

export const hasServiceScope = ({ step1Data }: Records) =>
  listOf(step1Data.filingTypesList).some(scope => sameCode(scope, '2'))

/** These fields of a record as texts, even if a draft contains null. */
export const textsOf = <T, Name extends keyof T>(record: T, ...names: Name[]) =>
  Object.fromEntries(names.map(name => [name, record[name] || ''])) as Record<Name, string>

/** Fills in defaults, but never replaces a value. */
export function fillEmpty<T extends object>(record: T, defaults: Partial<T>) {
  for (const name in defaults) if (defaults[name] && !record[name]) record[name] = defaults[name]
}
