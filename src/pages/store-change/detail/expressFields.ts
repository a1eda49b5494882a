/*
 * Builds the long form for the record of a head, in titled groups that run from basic data to
 * service data and end with the pictures. Small helpers turn a field name into a row with its
 * texts, dictionary or pattern, and `expressFields` puts these rows in order. All of them work on
 * the draft's `change` record, which is called `head` here. Conditions such as a locked archive
 * type are read when the list is built.
 */
import { h } from 'vue'
import { addressesOf } from '../records/draft'
import { autoFilled, looseIdCard, matching, key, type Scene } from './rows'
import TaxQueryLink from './TaxQueryLink.vue'
import { photoField, type Photos } from '@/components/dossier/photoField'
import { validityFields } from '@/components/dossier/validityFields'
import type { Field, Fields } from '@/components/form/useForm'
import { changePhotos } from '@/components/store/useStoreChangeForm'
import { storeChangeOcrResultMapper } from '@/components/store/recognised'
import { yesOrNo, type Values } from '@/components/store/section'
import { t } from '@/locale'
import { listOf } from '@/utils/listOf'
import { sameCode } from '@/utils/sameCode'

/**
 * The rows below build the same names through `one` and `several`, which add the prefix
 * `store_head_` themselves. A new dictionary row needs its code in this list as well.
 */
export const expressDictionaries = [
  'archive_type',
  'freeze_reason',
  'invoice_type',
  'service_functions',
  'service_categories',
  'service_network',
  'authorization_type',
  'after_sales_deposit',
].map(code => `store_head_${code}`)

/** The deposit for parts in yuan, by the key of the after-sales deposit. */
const partsDeposits: Record<string, number | undefined> = { 1: 3000, 2: 5000 }

const keyOf = (name: string) => key(`invoiceTitle.${name}`)
/**
 * Unlike `asked` from `wording`, the texts of a field are nested under its name, as in
 * `invoiceTitle.customerName.label`.
 */
const asked = (name: string) => ({
  name,
  label: keyOf(`${name}.label`),
  placeholder: keyOf(`${name}.placeholder`),
  required: keyOf(`${name}.required`),
})
const locked = (name: string): Field => ({
  name,
  label: keyOf(`${name}.label`),
  placeholder: autoFilled,
  view: true,
})
/**
 * Takes the type and pattern first and the field name later, so one format serves several rows.
 * The value is trimmed before the test, and the complaint is the field's own `pattern` text.
 */
const formed =
  (type: 'tel' | 'idcard' | 'email', pattern: RegExp) =>
  (name: string): Field => ({
    ...asked(name),
    type,
    check: matching(pattern, keyOf(`${name}.pattern`)),
  })
/**
 * Eleven digits that start with 1; a country code, spaces inside or dashes are refused.
 */
const phone = formed('tel', /^1\d{10}$/)
const idCard = formed('idcard', looseIdCard)
const email = formed('email', /^[^\s@]+@[^\s@]+\.[^\s@]+$/)

function pictureFields(head: Values, view: boolean): Fields<Values> {
  const needs = (count: number, name: string, label: string) => ({
    name,
    label: key(label),
    star: true,
    // Counts the addresses held in the record and complains below `count`: one picture where two
    // are needed gives 1 < 2 and the message with the row's label. Enough pictures give false.
    rule: () =>
      listOf(addressesOf(head[name])).length < count && t(key('pleaseUpload'), { name: t(key(label)) }),
  })
  // For pictures that are also read. The row name serves as the list, so the pictures land in the
  // field that the rule of `needs` counts.
  const recognised = (row: ReturnType<typeof needs>, slots: Photos<Values>['slots']) =>
    photoField(head, row, {
      ...changePhotos,
      slots,
      list: row.name,
      read: read => ({ ...storeChangeOcrResultMapper(read, {}) }),
    })
  // For files that are only stored, of any size. The bank card passes 2 both as the needed count
  // and as `max`, so exactly two files fit.
  const plain = (row: ReturnType<typeof needs>, max = 9): Field => ({
    ...row,
    kind: 'files',
    max,
    maxSize: Infinity,
    placeholder: view ? 'storeChange.common.noFiles' : key('attachmentForm.clickUpload'),
    storedText: changePhotos.texts.stored,
  })

  return [
    {
      ...recognised(
        needs(2, 'legalPersonIdCardImageUrls', 'ocr.legalPersonOcr'),
        // recognition depends on the side in the picture, not on this type
        ['idCardFront', 'idCardBack'].map(side => ({ caption: key(side), cardType: 'id-card-front' })),
      ),
      heading: key('attachmentTitle'),
    },
    plain(needs(2, 'legalPersonBankCardImageUrls', 'ocr.legalBankCardOcr'), 2),
    recognised(needs(1, 'businessLicenseUrls', 'businessLicense'), [{ cardType: 'business-license' }]),
    plain(needs(1, 'taxQualificationCertificateUrls', 'ocr.taxQualification')),
    {
      name: 'taxQuery',
      label: key('ocr.taxQualificationLink'),
      kind: 'custom',
      draw: () => h(TaxQueryLink),
    },
    plain(needs(1, 'bankAccountOpeningPermitUrls', 'ocr.accountPermit')),
    plain(needs(1, 'interviewAttachmentUrls', 'ocr.interviewAttachment')),
    plain(needs(1, 'afterSalesCommitmentLetterUrls', 'ocr.afterSalesCommitment')),
  ]
}

export function expressFields({ draft: { change: head }, kind, choices, view }: Scene): Fields<Values> {
  const one = (name: string, code: string) => ({ ...asked(name), ...choices(`store_head_${code}`) })
  // `true as const` keeps the literal type, which would otherwise widen to boolean in the returned
  // object.
  const several = (name: string, code: string) => ({
    ...one(name, code),
    multiple: true,
    joined: true as const,
  })
  const question = (name: string) => ({ ...asked(name), ...yesOrNo() })
  // `days` is the common start of two field names: "businessLicenseValid" gives
  // `businessLicenseValidFrom` and `businessLicenseValidTo`.
  const validity = (type: string, days: string) =>
    validityFields(head, {
      type: { ...asked(type), ...choices('store_document_validity') },
      first: asked(`${days}From`),
      last: asked(`${days}To`),
      longTerm: '1',
    })
  // The type row is the first in the result. It is split off so that the days of the identity card
  // can stand before it, while the business licence keeps the returned order.
  const [cardType, ...cardDays] = validity('legalPersonIdCardValidType', 'legalPersonIdCardValid')
  // Deposit 1 sets 3000 and deposit 2 sets 5000; any other code leaves the amount as it is. The
  // amount can still be edited afterwards, until the deposit is changed again.
  const followDeposit = () =>
    (head.sparePartsDeposit =
      partsDeposits[String(head.afterSalesGuaranteeDeposit)] ?? head.sparePartsDeposit)

  // The archive type is locked only if the kind asks for it and a stored type exists, so a head
  // without one can still get it. The freeze reason is required only for archive type "1".
  return [
    { ...locked('customerCode'), heading: keyOf('basicInfo') },
    ...['customerName', 'customerAbbrev'].map(asked),
    ...['sapCode', 'customerSystemCode', 'customerSystemName'].map(locked),
    { ...one('archiveType', 'archive_type'), disabled: kind?.locksArchiveType && !!head.storedArchiveType },
    {
      ...one('serviceFreezeReason', 'freeze_reason'),
      ...(!sameCode(head.archiveType, '1') && { required: false }),
    },
    locked('agencyBusinessAuditTime'),
    { ...question('currentlyValid'), required: key('relocationForm.currentlyValidRequired') },

    { ...asked('legalPersonName'), heading: keyOf('industryInfo') },
    phone('legalPersonPhone'),
    idCard('legalPersonIdCard'),
    ...cardDays,
    cardType,
    { ...asked('taxIdentificationNumber'), type: 'account' },
    asked('businessLicenseName'),
    phone('registeredPhone'),
    ...['registeredAddress', 'businessAddress'].map(asked),
    ...validity('businessLicenseValidityType', 'businessLicenseValid'),

    { ...one('invoiceType', 'invoice_type'), heading: keyOf('invoiceInfo') },
    asked('invoiceContactPerson'),
    phone('invoiceContactPhone'),
    asked('invoiceMailingAddress'),
    email('invoiceEmail'),
    ...['isInvoiceMailed', 'isSelfIssuingInvoice'].map(question),

    { ...asked('electronicSealContactPerson'), heading: keyOf('electronicSealInfo') },
    phone('electronicSealPhone'),
    idCard('electronicSealIdCard'),
    email('electronicSealEmail'),

    { ...several('serviceFunctions', 'service_functions'), heading: keyOf('serviceInfo') },
    several('serviceCategories', 'service_categories'),
    several('serviceNetwork', 'service_network'),
    several('authorizationType', 'authorization_type'),
    question('isServiceCenterBuilt'),
    { ...one('afterSalesGuaranteeDeposit', 'after_sales_deposit'), changed: followDeposit },
    { ...asked('sparePartsDeposit'), type: 'digit' },
    ...pictureFields(head, view),
  ]
}
