import { describe, expect, it } from 'vitest'
import { readLegalPerson, readLicence } from './readDocuments'
import { blankRecords, type Records } from './records'
import { buildSubmitData, toMidnightDateTime, trimPunctuation, validateEmail } from './submitData'
import type { DictionaryItem } from '@/api/system'
import { normaliseRecognition } from '@/components/dossier/recognition'
import { copyOf } from '@/utils/copyOf'

const forEver = '9999-12-31 00:00:00'

function build(given: { [Name in keyof Records]?: Partial<Records[Name]> }) {
  const records = blankRecords()
  for (const [name, values] of Object.entries(given)) Object.assign(records[name as keyof Records], values)
  return copyOf(buildSubmitData(records))
}

it.each([
  [' 晓风, 电动车。', '晓风, 电动车'],
  ['文三路12-3号-', '文三路12-3号'],
  ['晓风车行（个体工商户）', '晓风车行（个体工商户）'],
  ['晓风车行(个体工商户）。', '晓风车行(个体工商户）'],
  ['·（北京）晓风', '（北京）晓风'],
  ['（甲）', '甲'],
  ['（甲（乙））', '甲（乙）'],
  ['甲（', '甲'],
  ['Ａ甲１', '甲'],
  ['。。', ''],
  [null, ''],
])('trims %j to %j', (text, trimmed) => expect(trimPunctuation(text)).toBe(trimmed))

it.each([
  ['2020-05-01', '2020-05-01 00:00:00'],
  ['2020-05-01T23:30:00Z', '2020-05-01 00:00:00'],
  ['2020/5/1', '2020-05-01 00:00:00'],
  ['不详', '不详'],
  ['', ''],
])('gives the day %j as %j', (day, sent) => expect(toMidnightDateTime(day)).toBe(sent))

it('takes an e-mail address with one at-sign and a dot behind it', () => {
  const addresses = [' a@b.cn ', 'a@b', 'a@@b.cn', 'a b@c.cn', 'a@.cn', '', 1]
  expect(addresses.filter(validateEmail)).toEqual([' a@b.cn '])
})

describe('the application', () => {
  it('has no list for which nothing was entered', () => {
    const sent = build({ step1Data: { legalRelation: '0' }, step5Data: { addressType: '1' } })
    expect(Object.keys(sent).filter(name => name.endsWith('List'))).toEqual(['customerTypeList'])
    expect(sent).toMatchObject({ merchantName: '', deposit: 0, flowType: 'NT0101', h5SubmitFlag: true })
  })

  it('has a title for documents alone, each under its code', () => {
    const [title] = build({
      step6Data: {
        afterSalesCommitmentFiles: [{ url: '/a.b/letter' }],
        legalPersonIdcardFrontFiles: ['/a/photo.JPG'],
      },
    }).headerInfoList!
    expect(title!.data.customerBasicAttachList.map(({ data }) => Object.values(data))).toEqual([
      ['/a/photo.JPG', 'photo.JPG', 'photo.JPG', '1', 'jpg'],
      ['/a.b/letter', 'letter', 'letter', '7', ''],
    ])
    expect(title!.data).toMatchObject({
      businessLicenseStartDate: '',
      businessLicenseEndDate: forEver,
      isMailed: 0,
      invoiceEmail: '',
    })
  })

  it.each([
    [['1', '2'], { serviceNetworkList: ['1'], rebateTypeList: ['2'], sparePartsDeposit: 3000.5 }],
    [['1'], { serviceNetworkList: [], rebateTypeList: [], sparePartsDeposit: 0 }],
  ])('with the scopes %j has the contract %j', (filingTypesList, contract) => {
    const sent = build({
      step1Data: {
        filingTypesList,
        cityName: '杭州市',
        customerAbbreviation: '一二三四五六',
        businessLicenseName: '晓风。',
        taxpayerQualification: '2',
      },
      step3Data: { serviceNetworkList: ['1'], rebateTypeList: ['2'], sparePartsDeposit: '3000.50' },
    })
    expect(sent.merchantName).toBe('杭州市一二三四五')
    expect(sent.headerInfoList![0]!.data).toMatchObject({
      ...contract,
      customerName: '晓风',
      billingType: '2',
    })
  })

  it.each([
    [
      '1',
      { actualController: '法人', legalRelation: '1', actualControllerIdcardEndDate: '2038-03-16 00:00:00' },
    ],
    ['0', { actualController: '配偶', legalRelation: '2', actualControllerIdcardEndDate: forEver }],
  ])('takes the controller by the answer %j', (legalRelation, controller) => {
    const people = { legalPerson: '法人', actualController: '配偶', actualControllerLegalRelation: '2' }
    const sent = build({ step1Data: { ...people, legalRelation, legalPersonIdcardEndDate: '2038-03-16' } })
    expect(sent.actualControllerInfoList).toMatchObject([{ opType: 'create', data: controller }])
  })

  it('has both accounts when both were typed, each with its own documents', () => {
    const sent = build({
      step2Data: { bankCardType: '2', bankName: '工行', legalRepresentative: '公司', bankAccount: '6222' },
      step6Data: { accountOpeningPermitFiles: ['/permit'], legalPersonBankCardFiles: ['/card'] },
    })
    const has = (attachLink: string, attachType: string) => [{ data: { attachLink, attachType } }]
    expect(sent.customerBankInfoList!.map(({ data }) => data)).toMatchObject([
      { bankCardType: '1', cardholderName: '公司', customerBasicAttachList: has('/permit', '5') },
      { bankCardType: '2', paymentBankAccount: '6222', customerBasicAttachList: has('/card', '2') },
    ])
  })
})

describe('what is read from documents', () => {
  const types = [
    { dictKey: 'fixed', dictValue: '非长期有效' },
    { dictKey: 'long', dictValue: '长期有效' },
  ] as DictionaryItem[]

  it.each([
    ['长期', types, forEver, 'long'],
    ['2038-03-15', types, '2038-03-15 00:00:00', 'fixed'],
    ['29991231', [], forEver, '2'],
    ['', types, undefined, undefined],
  ])(
    'a licence that is valid until %j',
    (vaildPeriod, known, businessLicenseEndDate, businessLicenseType) => {
      const licence = normaliseRecognition({ vaildPeriod }, 'business-license')
      expect(readLicence(licence, known)).toEqual({ businessLicenseEndDate, businessLicenseType })
    },
  )

  it('takes a card with only a first day for a fixed term, and no name from its back', () => {
    expect(readLegalPerson({ side: 'back', name: '公安局', firstDay: '2018-03-16' }, 0, types)).toEqual({
      legalPersonIdcardStartDate: '2018-03-16 00:00:00',
      legalPersonIdcardLicenseType: 'fixed',
    })
  })
})
