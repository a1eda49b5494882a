import { blankLicence } from './record'
import { asks, key } from './wording'
import type { ApplicationLicence } from '@/api/beforesaleStoreApply'
import type { Fact, ListLook } from '@/components/dossier/childList'
import { firstFault, fits } from '@/components/store/faults'
import { licenceFields, type LicenceFamily } from '@/components/store/licenceFields'
import { ocrResultMapper } from '@/components/store/recognised'
import type { Choices } from '@/components/store/useChoices'
import type { Geocoding } from '@/components/store/useGeocoding'
import { t } from '@/locale'
import { emailPattern, idCardPattern, phonePattern } from '@/utils/patterns'

type Name = keyof ApplicationLicence

const own = (name: string) => key(`license.${name}`)
const entered = (key: string) => asks(`license.${key}`)
const named = (label: string, ask: string) => asks(`license.${label}`, `license.${ask}`)
const day = (name: Name) => asks(`license.${name}`, 'placeholders.selectDate', `license.${name}`)
const chosen = (label: string, message: string) =>
  asks(`license.${label}`, 'placeholders.pleaseSelect', `license.${message}`)

const rows = (): LicenceFamily['rows'] => ({
  businessLicenseUrls: {
    heading: own('businessLicenseInfo'),
    label: own('businessLicensePhoto'),
    tip: own('uploadClearBusinessLicensePhoto'),
  },
  taxIdentificationNumber: entered('enterTaxIdentificationNumber'),
  businessLicenseName: entered('enterBusinessLicenseName'),
  registeredAddress: entered('enterRegisteredAddress'),
  businessLicenseValidityType: chosen(
    'selectBusinessLicenseValidityType',
    'selectBusinessLicenseValidityType',
  ),
  businessLicenseValidFrom: day('businessLicenseValidFrom'),
  businessLicenseValidTo: day('businessLicenseValidTo'),
  registeredCapital: { ...entered('enterRegisteredCapital'), unit: t(own('registeredCapitalUnit')) },

  legalPersonIdCardImageUrls: {
    heading: own('legalPersonIdCardInfo'),
    label: own('legalPersonIdCardPhoto'),
    tip: own('uploadIdCardFrontBack'),
  },
  legalPersonName: asks('placeholders.pleaseEnterBossName'),
  legalPersonPhone: {
    ...asks('placeholders.pleaseEnterPhone'),
    ...fits(phonePattern, own('enterLegalPersonPhoneInvalid')),
  },
  legalPersonIdCard: {
    ...entered('enterLegalPersonIdCard'),
    ...fits(idCardPattern, own('enterLegalPersonIdCardInvalid')),
  },
  legalPersonIdCardValidType: named('legalPersonIdCardValidType', 'selectDocumentValidityType'),
  legalPersonIdCardValidFrom: day('legalPersonIdCardValidFrom'),
  legalPersonIdCardValidTo: day('legalPersonIdCardValidTo'),

  registeredPhone: {
    heading: own('actualBusinessAddressInfo'),
    ...named('registeredPhone', 'enterRegisteredPhone'),
  },
  registeredEqualsActualBusinessAddress: chosen(
    'actualBusinessAddressWithLicenseEqual',
    'selectRegisteredEqualsActual',
  ),
  actualBusinessAddress: named('actualBusinessAddress', 'enterActualBusinessAddress'),
  longitude: { label: own('longitude') },
  latitude: { label: own('latitude') },

  electronicSealContactPerson: {
    heading: own('electronicSealContactInfo'),
    ...named('electronicSealContactPerson', 'enterElectronicSealContactPerson'),
  },
  electronicSealPhone: {
    ...named('electronicSealPhone', 'enterElectronicSealPhone'),
    ...fits(phonePattern, own('enterElectronicSealPhoneInvalid')),
  },
  electronicSealIdCard: {
    ...named('electronicSealIdCard', 'enterElectronicSealIdCard'),
    ...fits(idCardPattern, own('enterElectronicSealIdCardInvalid')),
  },
  electronicSealEmail: {
    ...named('electronicSealEmail', 'enterElectronicSealEmail'),
    ...fits(emailPattern, own('enterElectronicSealEmailInvalid')),
  },

  currentlyValid: { heading: own('status'), ...chosen('currentlyValid', 'selectCurrentlyValid') },
})

const ruleOrder = [
  'taxIdentificationNumber',
  'businessLicenseName',
  'legalPersonName',
  'legalPersonPhone',
  'legalPersonIdCard',
  'legalPersonIdCardValidType',
  'legalPersonIdCardValidFrom',
  'legalPersonIdCardValidTo',
  'registeredAddress',
  'businessLicenseValidFrom',
  'businessLicenseValidityType',
  'businessLicenseValidTo',
  'registeredPhone',
  'registeredEqualsActualBusinessAddress',
  'actualBusinessAddress',
  'registeredCapital',
]

const fact = (field: Name, label: string = field, more?: Partial<Fact<ApplicationLicence>>) => ({
  field,
  label: own(label),
  ...more,
})
const validity = { dict: 'store_document_validity' }
const flag = (field: Name, label: string) =>
  fact(field, label, { value: licence => t(key(licence[field] ? 'common.yes' : 'common.no')) })

const facts: Fact<ApplicationLicence>[] = [
  fact('taxIdentificationNumber', 'enterTaxIdentificationNumber'),
  fact('businessLicenseName', 'enterBusinessLicenseName'),
  { field: 'legalPersonName', label: key('placeholders.pleaseEnterBossName') },
  { field: 'legalPersonPhone', label: key('placeholders.pleaseEnterPhone') },
  fact('legalPersonIdCard', 'enterLegalPersonIdCard'),
  fact('legalPersonIdCardValidType', undefined, validity),
  fact('legalPersonIdCardValidFrom', undefined, { as: 'date' }),
  fact('legalPersonIdCardValidTo', undefined, { as: 'date' }),
  fact('registeredAddress', 'enterRegisteredAddress'),
  fact('businessLicenseValidFrom', undefined, { as: 'date' }),
  fact('businessLicenseValidityType', 'selectBusinessLicenseValidityType', validity),
  fact('businessLicenseValidTo', undefined, { as: 'date' }),
  fact('registeredPhone', 'enterRegisteredPhone'),
  flag('registeredEqualsActualBusinessAddress', 'actualBusinessAddressWithLicenseEqual'),
  fact('actualBusinessAddress', 'enterActualBusinessAddress'),
  fact('registeredCapital', 'enterRegisteredCapital', {
    value: ({ registeredCapital }) => `${registeredCapital ?? ''} ${t(own('registeredCapitalUnit'))}`,
  }),
  fact('electronicSealContactPerson'),
  fact('electronicSealPhone'),
  fact('electronicSealIdCard'),
  fact('electronicSealEmail'),
  flag('currentlyValid', 'currentlyValid'),
  fact('legalPersonIdCardImageUrls', 'legalPersonIdCardPhoto', { as: 'files' }),
  fact('businessLicenseUrls', 'businessLicensePhoto', { as: 'files' }),
]

const fault = (what: string, number?: number) => t(key(`validation.${what}`), [number])

function check(licences: ApplicationLicence[]) {
  const codes = licences.map(licence => licence.taxIdentificationNumber).filter(Boolean)
  if (!licences.length) return fault('atLeastOneLicense')
  if (!licences.some(({ currentlyValid }) => currentlyValid === true)) return fault('mustSetActiveLicense')
  return new Set(codes).size < codes.length && fault('unifiedSocialCreditCodeDuplicate')
}

const photos = { texts: { failed: key('upload.uploadFailed'), readFailed: key('upload.uploadFailed') } }

export const licenceTab = (choices: Choices, geocoding: Geocoding): ListLook<ApplicationLicence> => ({
  name: own('businessLicenseInfo'),
  texts: {
    add: own('addLicense'),
    empty: key('emptyStates.noLicenseInfo'),
    tooMany: own('onlyOneLicenseSupported'),
    ask: own('confirmDelete'),
    askTitle: key('common.confirmDelete'),
    added: '',
    updated: '',
    removed: '',
  },
  max: 1,
  title: licence => licence.legalPersonName,
  facts,
  blank: blankLicence,
  form: { order: ruleOrder },
  fields: licence =>
    licenceFields(licence, {
      choices,
      geocoding,
      read: ocrResultMapper,
      licencePhoto: photos,
      cardPhotos: photos,
      rows: rows(),
    }),
  beforeSave: geocoding.settled,
  check,
  checkRow: (licence, n) =>
    firstFault(licence, [
      ['taxIdentificationNumber', fault('unifiedSocialCreditCodeRequired', n)],
      ['businessLicenseName', fault('businessLicenseNameRequired', n)],
      ['legalPersonName', fault('legalPersonNameRequired', n)],
      [
        'legalPersonPhone',
        fault('legalPersonPhoneRequired', n),
        phonePattern,
        fault('legalPersonPhoneInvalid', n),
      ],
      [
        'legalPersonIdCard',
        fault('legalPersonIdCardRequired', n),
        idCardPattern,
        fault('legalPersonIdCardInvalid', n),
      ],
    ]),
})
