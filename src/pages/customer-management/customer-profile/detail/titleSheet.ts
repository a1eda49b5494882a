/*
 * Prepares a billing header for editing and describes its sheet, which is divided into tabs.
 * `prepareTitle` must run before `titleFields`, because the document rows find their files by the
 * `type` it sets. Each tab is a function that returns its fields for a profile and a title, and
 * `titleFields` joins them into one list marked by tab. A change gets a reduced sheet with longer
 * limits and without the photo fields.
 */
import { attachmentRow, readAttachments } from './attachments'
import type { Profile } from './profile'
import { blanks, filled } from './values'
import type { InvoiceTitleRecord } from '@/api/beforesaleHeader'
import { labelKey, select, text } from '@/components/customer/profileRows'
import { photoField } from '@/components/dossier/photoField'
import type { Fields } from '@/components/form/useForm'
import { listOf } from '@/utils/listOf'
import { sameCode } from '@/utils/sameCode'

type Title = InvoiceTitleRecord

/** The groups of documents by code, in the order of the screen. The backend expects the names in `type`. */
const groups = [
  ['1', '法人身份证'],
  ['4', '法人银行卡'],
  ['3', '营业执照'],
  ['5', '销售资质证明'],
  ['6', '开户许可证'],
  ['7', '售后承诺书'],
] as const
/** "2" is the back of the identity card. */
const groupOf = (code: unknown) =>
  groups.find(([own]) => sameCode(own, sameCode(code, '2') ? '1' : code))?.[1]

/**
 * Text fields of the sheet that start out blank; the three numeric ones and the pictures get their
 * own defaults in `prepareTitle`.
 */
const blankTexts = blanks(
  ...(['customerCode', 'customerName', 'customerAbbreviation', 'sapCustomerCode', 'filingType'] as const),
  ...(['legalPerson', 'legalPersonPhone', 'legalPersonIdcard', 'taxpayerIdentificationNumber'] as const),
  ...([
    'businessLicenseName',
    'businessAddress',
    'registeredAddress',
    'registeredPhone',
    'billingType',
  ] as const),
  ...(['invoiceContact', 'invoiceContactPhone', 'invoiceEmail', 'invoiceMailingAddress'] as const),
  ...(['electronicSignatureContact', 'electronicSignaturePhone', 'electronicSignatureIdcard'] as const),
  'electronicSignatureEmail',
)

/** A billing header with all fields of its sheet. In a change, the deposits stay as they are. */
export function prepareTitle(title: Title, isChange: boolean): Title {
  // The second name is used only if the first is null or undefined; an empty list counts as
  // present.
  const documents = readAttachments(title.customerBasicAttachList ?? title.attachmentList)
  // Takes the first document with this code that is not marked as deleted, and an empty text if
  // there is none.
  const picture = (code: string) =>
    documents.find(({ attachType, opType }) => sameCode(attachType, code) && opType !== 'delete')
      ?.attachLink ?? ''
  // Later spreads win, so the original title comes first and only supplies what the following
  // lines do not set. The pictures found among the documents are the defaults for the photo
  // fields. The two default flags become texts, a missing one `0`. A document with code 2 gets the
  // type of group 1, and one with an unknown code keeps its own type.
  return {
    ...title,
    ...filled({ ...blankTexts, registeredCapital: 0, isMailed: 0, isSelfInvoice: 0 }, title),
    ...filled(
      {
        legalPersonIdcardFront: picture('1'),
        legalPersonIdcardBack: picture('2'),
        businessLicense: picture('3'),
      },
      title,
    ),
    ...(!isChange && {
      saleDeposit: String(title.saleDeposit ?? ''),
      afterSalesDeposit: String(title.afterSalesDeposit ?? ''),
    }),
    customerCategoryList: listOf(title.customerCategoryList),
    isDefaultHeader: String(title.isDefaultHeader ?? 0),
    isDefaultAgentHeader: String(title.isDefaultAgentHeader ?? 0),
    customerBasicAttachList: documents.map(item => ({
      ...item,
      type: groupOf(item.attachType) ?? item.type ?? '',
    })),
  }
}

/**
 * Shortens the keys of the texts that belong to this sheet.
 */
const key = (name: string) => `customerProfile.title.${name}`

/**
 * Entries that do not apply are `false` and stay in the list, so the deposits simply vanish in a
 * change. Limits differ too: a customer name may have 100 characters there, otherwise 60.
 */
function basic({ isChange, dict }: Profile): Fields<Title> {
  const chosen = { placeholder: 'common.pleaseSelect' }
  return [
    text('customerName', { required: true, maxlength: isChange ? 100 : 60 }),
    text('customerAbbreviation', { star: true, maxlength: isChange ? 50 : 20 }),
    text('sapCustomerCode', {
      maxlength: 50,
      ...(isChange && { placeholder: 'customerProfile.sapFollows' }),
    }),
    text('customerCode', { maxlength: 50 }),
    select('customerCategoryList', dict.options('customer_category'), {
      multiple: true,
      ...(isChange && { placeholder: key('enterScope') }),
    }),
    select('isDefaultHeader', dict.options('is_true'), chosen),
    !isChange && select('saleDeposit', dict.options('sales_deposit'), chosen),
    !isChange && select('afterSalesDeposit', dict.options('after_sales_deposit'), chosen),
  ]
}

/**
 * Both sides belong to one field with two slots, front first; the order matters because `read`
 * goes by the slot index.
 */
const idCard = (title: Title) =>
  photoField(
    title,
    { label: labelKey('idCardPhotos'), star: true },
    {
      slots: [
        { name: 'legalPersonIdcardFront', cardType: 'id-card-front', caption: key('front') },
        { name: 'legalPersonIdcardBack', cardType: 'id-card-back', caption: key('back') },
      ],
      dataId: '1',
      together: true,
      // Name and number are taken from the first slot, or from any picture recognised as a front.
      // A back side in the second slot yields an empty object and so supplies no values for these
      // fields.
      read: ({ side, name, number }, slot) =>
        slot === 0 || side === 'front' ? { legalPerson: name, legalPersonIdcard: number } : {},
      texts: { filled: key('idCardRead'), stored: 'customerProfile.uploaded', full: key('idCardComplete') },
    },
  )

/**
 * Works like the identity card, but with a single slot.
 */
const licence = (title: Title) =>
  photoField(
    title,
    { label: labelKey('businessLicense'), star: true },
    {
      slots: [{ name: 'businessLicense', cardType: 'business-license' }],
      dataId: '1',
      // Translates the recognised values into fields of the title: the company, the credit code
      // and the address each fill a row of the same tab.
      read: ({ company, creditCode, address }) => ({
        businessLicenseName: company,
        taxpayerIdentificationNumber: creditCode,
        registeredAddress: address,
      }),
      texts: {
        filled: key('licenceRead'),
        unread: key('licenceUnread'),
        stored: 'customerProfile.uploaded',
      },
    },
  )

/**
 * A change leaves out both photo fields and the business address, and with them the placeholders
 * that offer a photo as an alternative to typing.
 */
const business = ({ isChange }: Profile, title: Title): Fields<Title> => [
  text('legalPerson', { star: true, maxlength: isChange ? 50 : 20 }),
  text('legalPersonPhone', { type: 'tel', maxlength: 11 }),
  !isChange && idCard(title),
  text('legalPersonIdcard', {
    type: 'idcard',
    maxlength: 18,
    ...(!isChange && { placeholder: key('enterOrIdCard') }),
  }),
  text('taxpayerIdentificationNumber', { type: 'account', star: true, maxlength: isChange ? 50 : 20 }),
  !isChange && licence(title),
  text('businessLicenseName', { maxlength: 200, ...(!isChange && { placeholder: key('enterOrLicence') }) }),
  text('registeredAddress', { maxlength: isChange ? 200 : 100 }),
  !isChange && text('businessAddress', { maxlength: 100 }),
  text('registeredPhone', { type: 'tel', maxlength: 20 }),
  text('registeredCapital', { type: 'digit' }),
]

/**
 * The same fields and limits for a profile and a change; only the dictionary is needed.
 */
const invoice = ({ dict }: Profile): Fields<Title> => [
  select('billingType', dict.options('billing_type')),
  text('invoiceContact', { maxlength: 50 }),
  text('invoiceContactPhone', { type: 'tel', maxlength: 11 }),
  text('invoiceMailingAddress', { maxlength: 200 }),
  text('invoiceEmail', { type: 'email', maxlength: 100 }),
]

/**
 * Needs neither the profile nor the title, so it takes no arguments; the ones `titleFields` passes
 * are ignored.
 */
const signature = (): Fields<Title> => [
  text('electronicSignatureContact', { maxlength: 50 }),
  text('electronicSignaturePhone', { type: 'tel', maxlength: 11 }),
  text('electronicSignatureIdcard', { type: 'idcard', maxlength: 18 }),
  text('electronicSignatureEmail', { type: 'email', maxlength: 100 }),
]

const accept = ['.rar', '.zip', '.doc', '.docx', '.pdf', '.jpg', '.jpeg', '.png', '.webp']

/**
 * One row for each group, in the order of `groups`. The profile is unused but holds its place,
 * since all tabs are called with the same two arguments.
 */
const documents = (_: Profile, title: Title): Fields<Title> =>
  groups.map(([attachType, type]) =>
    attachmentRow(
      title,
      { label: key(`documents.${attachType}`), tip: key('formats') },
      {
        marks: { attachType, type },
        // Compares the type, not the code, so that both sides of the identity card, codes 1 and 2,
        // appear in the row of group 1.
        holds: item => item.type === type,
        files: {
          accept,
          maxSize: Infinity,
          askToRemove: true,
          placeholder: 'storeApplication.upload.uploadFile',
        },
      },
    ),
  )

/**
 * The order of the names is the order of the tabs. Each name is also the `part` of its fields and
 * the end of its text key, so renaming one needs a new text under `tabs`.
 */
const tabs = Object.entries({ basic, business, invoice, signature, documents })

/**
 * The `key` of a part equals the `part` set on the fields below, which ties each field to its tab.
 */
export const titleParts = tabs.map(([part]) => ({ key: part, title: key(`tabs.${part}`) }))

/**
 * Entries that are `false` are passed on untouched; only real fields are copied and given their
 * tab.
 */
export const titleFields = (profile: Profile, title: Title): Fields<Title> =>
  tabs.flatMap(([part, rows]) => rows(profile, title).map(field => field && { ...field, part }))
