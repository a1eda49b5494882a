import { mapOcrResult, type Licence } from './normalise'
import {
  choose,
  chosen,
  entered,
  fitting,
  invalid,
  label,
  listedKey,
  numbered,
  readingTexts,
  select,
  key,
} from './wording'
import type { Fact, ListLook } from '@/components/dossier/childList'
import { firstFault } from '@/components/store/faults'
import { licenceFields, type LicenceFamily } from '@/components/store/licenceFields'
import { archiveLicenceNames } from '@/components/store/licenceNames'
import { yesOrNo } from '@/components/store/section'
import type { Choices } from '@/components/store/useChoices'
import type { Geocoding } from '@/components/store/useGeocoding'
import { t } from '@/locale'
import { emailPattern, idCardPattern, phonePattern } from '@/utils/patterns'

const day = (name: string) => ({ label: listedKey(name), required: choose(listedKey(name)) })
const signatoryCard = label('electronicSignatureIdcard')

const rows = (): LicenceFamily['rows'] => ({
  businessLicenseUrls: { label: label('businessLicenseOcr'), tip: key('photo.licence') },
  taxIdentificationNumber: entered(listedKey('taxpayerIdentificationNumber')),
  businessLicenseName: entered(listedKey('businessLicenseName')),
  registeredAddress: entered(listedKey('registeredAddress')),
  businessLicenseValidityType: chosen(listedKey('businessLicenseType'), select),
  businessLicenseValidFrom: day('businessLicenseStartDate'),
  businessLicenseValidTo: day('businessLicenseEndDate'),
  registeredCapital: { ...entered(listedKey('registeredCapital')), label: label('capitalInTenThousands') },

  legalPersonIdCardImageUrls: { label: label('legalPersonOcr'), tip: key('photo.bothSides') },
  legalPersonName: entered(listedKey('legalPersonName')),
  legalPersonPhone: fitting(listedKey('legalPersonPhone'), phonePattern),
  legalPersonIdCard: fitting(listedKey('legalPersonIdcard'), idCardPattern),
  legalPersonIdCardValidType: chosen(listedKey('legalPersonIdcardType'), select),
  legalPersonIdCardValidFrom: day('legalPersonIdcardStartDate'),
  legalPersonIdCardValidTo: day('legalPersonIdcardEndDate'),

  registeredEqualsActualBusinessAddress: chosen(listedKey('registeredEqualsActualBusinessAddress'), select),
  actualBusinessAddress: entered(listedKey('actualBusinessAddress')),
  longitude: { label: listedKey('longitude') },
  latitude: { label: listedKey('latitude') },

  electronicSealContactPerson: entered(listedKey('electronicSignatureContact')),
  electronicSealPhone: fitting(listedKey('electronicSignaturePhone'), phonePattern),
  electronicSealIdCard: fitting(signatoryCard, idCardPattern),
  electronicSealEmail: fitting(listedKey('electronicSignatureEmail'), emailPattern),
  currentlyValid: chosen(label('currentlyValid'), select),
})

const order = [
  'taxpayerIdentificationNumber',
  'businessLicenseName',
  'legalPersonName',
  'legalPersonPhone',
  'legalPersonIdcard',
  'legalPersonIdcardType',
  'legalPersonIdcardStartDate',
  'legalPersonIdcardEndDate',
  'registeredAddress',
  'businessLicenseStartDate',
  'businessLicenseType',
  'businessLicenseEndDate',
  'registeredEqualsActualBusinessAddress',
  'actualBusinessAddress',
  'registeredCapital',
]

function facts(): Fact<Licence>[] {
  const fact = (field: keyof Licence, more?: Partial<Fact<Licence>>) => ({
    field,
    label: listedKey(field),
    ...more,
  })
  const validity = { dict: 'store_document_validity' }
  const date = { as: 'date' } as const
  const { options } = yesOrNo()
  return [
    fact('taxpayerIdentificationNumber'),
    fact('businessLicenseName'),
    fact('registeredAddress'),
    fact('businessLicenseType', validity),
    fact('businessLicenseStartDate', date),
    fact('businessLicenseEndDate', date),
    fact('registeredCapital', {
      value: ({ registeredCapital }) =>
        `${String(registeredCapital ?? '') || '-'} ${t('storeApplication.common.unitTenThousand')}`,
    }),
    fact('legalPersonName'),
    fact('legalPersonPhone', { label: label('legalPersonMobile') }),
    fact('legalPersonIdcard'),
    fact('legalPersonIdcardType', validity),
    fact('legalPersonIdcardStartDate', date),
    fact('legalPersonIdcardEndDate', date),
    fact('registeredEqualsActualBusinessAddress', { options }),
    fact('actualBusinessAddress'),
    fact('electronicSignatureContact'),
    fact('electronicSignaturePhone'),
    fact('electronicSignatureIdcard', { label: signatoryCard }),
    fact('electronicSignatureEmail'),
    fact('currentlyValid', { label: label('currentlyValid'), options }),
    fact('legalPersonOcr', { label: label('legalPersonOcr'), as: 'files' }),
    fact('businessLicenseOcr', { label: label('businessLicenseOcr'), as: 'files' }),
  ]
}

function checkRow(licence: Licence, number: number) {
  const rule = (name: keyof Licence, pattern?: RegExp, what = listedKey(name)) =>
    [name, t(key('say.empty'), [t(what)]), pattern, invalid(what)] as Parameters<
      typeof firstFault<Licence>
    >[1][0]
  const fault = firstFault(licence, [
    rule('taxpayerIdentificationNumber'),
    rule('businessLicenseName'),
    rule('legalPersonName'),
    rule('legalPersonPhone', phonePattern),
    rule('legalPersonIdcard', idCardPattern, label('legalPersonCard')),
    rule('registeredAddress'),
    rule('actualBusinessAddress'),
    rule('registeredCapital'),
    rule('electronicSignatureContact'),
    rule('electronicSignaturePhone', phonePattern),
    rule('electronicSignatureIdcard', idCardPattern, signatoryCard),
    rule('electronicSignatureEmail', emailPattern),
    rule('legalPersonIdcardEndDate'),
    rule('businessLicenseEndDate'),
  ])
  return fault && t(key('say.ofLicence'), [number, fault])
}

export const licenceTab = (choices: Choices, geocoding: Geocoding, view: boolean): ListLook<Licence> => ({
  name: key('tab.business'),
  texts: { empty: key(view ? 'business.emptyRead' : 'business.empty'), tooMany: key('business.tooMany') },
  max: 1,
  title: (licence, index) =>
    licence.legalPersonName || licence.businessLicenseName || numbered(key('tab.business'), index),
  facts: facts(),
  blank: () => ({
    businessLicenseOcr: [''],
    legalPersonOcr: ['', ''],
    businessLicenseType: '1',
    legalPersonIdcardType: '1',
    registeredEqualsActualBusinessAddress: true,
    currentlyValid: true,
  }),
  form: { order },
  fields: licence =>
    licenceFields(licence, {
      choices,
      geocoding,
      names: {
        ...archiveLicenceNames,
        businessLicenseUrls: 'businessLicenseOcr',
        legalPersonIdCardImageUrls: 'legalPersonOcr',
      },
      read: mapOcrResult,
      licencePhoto: {
        slots: [{ caption: key('tab.business'), cardType: 'business-license' }],
        readsAll: true,
        texts: readingTexts,
      },
      cardPhotos: { readsAll: true, texts: readingTexts },
      rows: rows(),
    }),
  beforeSave: geocoding.settled,
  check(licences) {
    if (!licences.length) return key('business.none')
    return !licences.some(({ currentlyValid }) => currentlyValid === true) && key('business.noneValid')
  },
  checkRow,
})
