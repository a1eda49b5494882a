import { mapOcrResult, type Licence } from './normalise'
import {
  choose,
  chosen,
  entered,
  fitting,
  invalid,
  label,
  listed,
  numbered,
  readingTexts,
  select,
  text,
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

const day = (name: string) => ({ label: listed(name), required: choose(listed(name)) })
const signatoryCard = label('electronicSignatureIdcard')

const rows = (): LicenceFamily['rows'] => ({
  businessLicenseUrls: { label: label('businessLicenseOcr'), tip: text('photo.licence') },
  taxIdentificationNumber: entered(listed('taxpayerIdentificationNumber')),
  businessLicenseName: entered(listed('businessLicenseName')),
  registeredAddress: entered(listed('registeredAddress')),
  businessLicenseValidityType: chosen(listed('businessLicenseType'), select),
  businessLicenseValidFrom: day('businessLicenseStartDate'),
  businessLicenseValidTo: day('businessLicenseEndDate'),
  registeredCapital: { ...entered(listed('registeredCapital')), label: label('capitalInTenThousands') },

  legalPersonIdCardImageUrls: { label: label('legalPersonOcr'), tip: text('photo.bothSides') },
  legalPersonName: entered(listed('legalPersonName')),
  legalPersonPhone: fitting(listed('legalPersonPhone'), phonePattern),
  legalPersonIdCard: fitting(listed('legalPersonIdcard'), idCardPattern),
  legalPersonIdCardValidType: chosen(listed('legalPersonIdcardType'), select),
  legalPersonIdCardValidFrom: day('legalPersonIdcardStartDate'),
  legalPersonIdCardValidTo: day('legalPersonIdcardEndDate'),

  registeredEqualsActualBusinessAddress: chosen(listed('registeredEqualsActualBusinessAddress'), select),
  actualBusinessAddress: entered(listed('actualBusinessAddress')),
  longitude: { label: listed('longitude') },
  latitude: { label: listed('latitude') },

  electronicSealContactPerson: entered(listed('electronicSignatureContact')),
  electronicSealPhone: fitting(listed('electronicSignaturePhone'), phonePattern),
  electronicSealIdCard: fitting(signatoryCard, idCardPattern),
  electronicSealEmail: fitting(listed('electronicSignatureEmail'), emailPattern),
  currentlyValid: chosen(label('currentlyValid'), select),
})

const order = [
  ...['taxpayerIdentificationNumber', 'businessLicenseName', 'legalPersonName', 'legalPersonPhone'],
  ...['legalPersonIdcard', 'legalPersonIdcardType', 'legalPersonIdcardStartDate', 'legalPersonIdcardEndDate'],
  ...['registeredAddress', 'businessLicenseStartDate', 'businessLicenseType', 'businessLicenseEndDate'],
  ...['registeredEqualsActualBusinessAddress', 'actualBusinessAddress', 'registeredCapital'],
]

function facts(): Fact<Licence>[] {
  const fact = (field: keyof Licence, more?: Partial<Fact<Licence>>) => ({
    field,
    label: listed(field),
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
  const rule = (name: keyof Licence, pattern?: RegExp, what = listed(name)) =>
    [name, t(text('say.empty'), [t(what)]), pattern, invalid(what)] as Parameters<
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
  return fault && t(text('say.ofLicence'), [number, fault])
}

export const licenceTab = (choices: Choices, geocoding: Geocoding, view: boolean): ListLook<Licence> => ({
  name: text('tab.business'),
  texts: { empty: text(view ? 'business.emptyRead' : 'business.empty'), tooMany: text('business.tooMany') },
  max: 1,
  title: (licence, index) =>
    licence.legalPersonName || licence.businessLicenseName || numbered(text('tab.business'), index),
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
        slots: [{ caption: text('tab.business'), cardType: 'business-license' }],
        readsAll: true,
        texts: readingTexts,
      },
      cardPhotos: { readsAll: true, texts: readingTexts },
      rows: rows(),
    }),
  beforeSave: geocoding.settled,
  check(licences) {
    if (!licences.length) return text('business.none')
    return !licences.some(({ currentlyValid }) => currentlyValid === true) && text('business.noneValid')
  },
  checkRow,
})
