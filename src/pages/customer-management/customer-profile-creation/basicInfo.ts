import { toRef, watch } from 'vue'
import { readController, readLegalPerson, readLicence } from './readDocuments'
import { fillEmpty, fromLegalPerson, type Records } from './records'
import { atMost, cardTexts, key, photoTexts, rowsOfStep, type Choices } from './rows'
import { trimPunctuation } from './submitData'
import { photoField, type Photos } from '@/components/dossier/photoField'
import type { Step } from '@/components/dossier/useWizard'
import { useForm, type Fields } from '@/components/form/useForm'
import { t } from '@/locale'
import { sameCode } from '@/utils/sameCode'

type Basic = Records['step1Data']

const row = rowsOfStep(1)
const starOnly = { required: false, star: true }
const fromLicence = { placeholder: key('common.autoBusinessLicense') }
const phone = { type: 'tel', maxlength: 11 } as const
const regionMissing = key('step1.validation.region')

/** Step 1: the company, its legal person and its controller. */
export function useBasicInfo(records: Records, { one, several, items }: Choices): Step {
  const { step1Data: basic, step6Data: documents } = records
  const validityTypes = () => items('effective_type')

  /** Copies the registered address to the business address, until the user changes that. */
  function followRegistered(before: unknown) {
    if (!basic.businessAddress || basic.businessAddress === before)
      basic.businessAddress = basic.registeredAddress
  }
  const trim = (name: 'businessLicenseName' | 'registeredAddress' | 'businessAddress') => () => {
    const before = basic[name]
    basic[name] = trimPunctuation(before)
    if (name === 'registeredAddress' && basic[name] !== before) followRegistered(before)
  }

  const controlsItself = () => sameCode(basic.legalRelation, '1')
  function takeAnswer() {
    const self = items('legal_relation').find(one => one.dictValue?.includes('本人') || one.dictKey === '1')
    for (const [own, legal] of fromLegalPerson) basic[own] = controlsItself() ? basic[legal] : ''
    basic.actualControllerLegalRelation = controlsItself() ? (self?.dictKey ?? '1') : ''
  }
  for (const [own, legal] of fromLegalPerson)
    watch(toRef(basic, legal), value => value && controlsItself() && (basic[own] = value))

  /** The photos of a person's identity card, and the two rows that they fill in. */
  function identity(person: 'legalPerson' | 'actualController', photos: Partial<Photos<Basic>>) {
    const [front, back] = [`${person}IdcardFront`, `${person}IdcardBack`] as const
    const rule = () => !basic[back] && key(`step1.validation.${back}`)
    return [
      photoField(
        basic,
        { ...row(front, `${person}IdcardImages`, front), rule },
        {
          slots: [
            { name: front, cardType: 'id-card-front', caption: key('front') },
            { name: back, cardType: 'id-card-back', caption: key('back') },
          ],
          together: true,
          findsSide: true,
          dataId: '1',
          texts: {
            ...cardTexts([basic[front], basic[back]], 'step1.messages.idCardUploadCompleted'),
            filled: read => (read[person] ? 'customerProfile.title.idCardRead' : key('read.validity')),
          },
          ...photos,
        },
      ),
      { ...row(person), ...atMost(20, person), placeholder: key('common.autoIdCard') },
      { ...row(`${person}Idcard`), ...starOnly, type: 'idcard', placeholder: key('common.autoIdCardShort') },
    ] satisfies Fields<Basic>
  }

  const company = (): Fields<Basic> => [
    {
      ...row('filingTypesList', 'filingTypes', 'filingTypesList'),
      ...several('customer_category'),
      heading: key('step1.title'),
      joined: 'filingType',
    },
    photoField(basic, row('businessLicense'), {
      slots: [{ name: 'businessLicense', cardType: 'business-license' }],
      dataId: '1',
      read: licence => readLicence(licence, validityTypes()),
      placed: (_slot, file) => file && (documents.businessLicenseFiles = [file.url]),
      texts: { ...photoTexts, filled: 'customerProfile.title.licenceRead' },
    }),
    {
      ...row('businessLicenseName'),
      ...fromLicence,
      ...atMost(60, 'businessLicenseName'),
      left: trim('businessLicenseName'),
    },
    {
      ...row('customerAbbreviation'),
      ...atMost(5, 'customerAbbreviation'),
      placeholder: key('step1.fields.customerAbbreviation.placeholder'),
    },
    {
      ...row('taxpayerIdentificationNumber'),
      type: 'account',
      ...starOnly,
      ...fromLicence,
      ...atMost(20, 'taxpayerIdentificationNumber'),
    },
    {
      name: 'county',
      label: key('region'),
      kind: 'region',
      missing: { province: regionMissing, city: regionMissing, county: regionMissing },
    },
    {
      ...row('registeredAddress'),
      ...fromLicence,
      ...atMost(100, 'registeredAddress'),
      changed: followRegistered,
      left: trim('registeredAddress'),
    },
    {
      ...row('businessAddress'),
      ...fromLicence,
      ...atMost(100, 'businessAddress'),
      left: trim('businessAddress'),
    },
    { ...row('registeredPhone'), type: 'tel', maxlength: 20, placeholder: key('common.pleaseFill') },
    { ...row('taxpayerQualification', 'billingType'), ...one('taxpayer_qualification_type') },
    photoField(
      basic,
      { ...row('taxQualificationCertificate'), tip: key('step1.tips.taxQuery') },
      {
        slots: [{ name: 'taxQualificationCertificate' }],
        placed: (_slot, file) => file && (documents.taxQualificationFiles = [file.url]),
        texts: photoTexts,
      },
    ),
  ]

  const legalPerson = (): Fields<Basic> => [
    ...identity('legalPerson', {
      read: (card, slot) => readLegalPerson(card, slot, validityTypes()),
      placed(_slot, file) {
        const sides = [basic.legalPersonIdcardFront, basic.legalPersonIdcardBack]
        if (file) documents.legalPersonIdcardFrontFiles = sides.filter(Boolean)
      },
    }),
    { ...row('legalPersonPhone'), ...phone, placeholder: key('common.pleaseFill') },
    { ...row('legalPersonEmail'), type: 'email' },
    {
      ...row('legalRelation'),
      kind: 'choice',
      options: [
        { value: '1', label: t(key('common.yes')) },
        { value: '0', label: t(key('common.no')) },
      ],
      changed: takeAnswer,
    },
  ]

  const controller = (): Fields<Basic> => [
    ...identity('actualController', { read: readController }),
    { ...row('controllerPhone'), ...phone },
    { ...row('actualControllerLegalRelation'), ...one('legal_relation') },
  ]

  return {
    title: key('steps.basicInfo'),
    form: useForm(
      toRef(basic),
      () => [...company(), ...legalPerson(), ...(sameCode(basic.legalRelation, '0') ? controller() : [])],
      { toast: true },
    ),
    enter: () => fillEmpty(basic, { businessAddress: basic.registeredAddress }),
  }
}
