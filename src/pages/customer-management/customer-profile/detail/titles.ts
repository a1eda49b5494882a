import type { Profile } from './profile'
import { prepareTitle, titleFields, titleParts } from './titleSheet'
import { useCustomerList } from './useCustomerList'
import { fetchHeaderInfoPage, getHeaderInfoDetail, type InvoiceTitleRecord } from '@/api/beforesaleHeader'
import { codeFact, fact, sheetTexts, yesOrNo } from '@/components/customer/profileRows'
import type { Fact, ListLook } from '@/components/dossier/childList'
import { t } from '@/locale'
import { dataOf, needed } from '@/signin/reply'

type Title = InvoiceTitleRecord

const plain = (...fields: (keyof Title)[]) => fields.map(field => fact<Title>(field))
const legal = plain(
  'taxpayerIdentificationNumber',
  'registeredPhone',
  'registeredAddress',
  'legalPerson',
  'legalPersonPhone',
  'legalPersonIdcard',
)

const profileFacts = ({ dict }: Profile): Fact<Title>[] => [
  ...plain('customerCode', 'sapCustomerCode', 'customerName', 'customerAbbreviation'),
  fact('customerCategoryList', {
    value: title => dict.label('customer_category', title.customerCategoryList),
  }),
  ...legal,
  codeFact('billingType', dict.options('billing_type')),
  fact('isDefaultHeader', { value: title => yesOrNo(title.isDefaultHeader) }),
  codeFact('saleDeposit', dict.options('sales_deposit'), true),
  codeFact('afterSalesDeposit', dict.options('after_sales_deposit'), true),
]

const countFiles = ({ attachmentList: files }: Title) =>
  Array.isArray(files)
    ? t('customerProfile.title.files', { count: files.length })
    : t('customerProfile.title.noFiles')

function changeFacts({ dict }: Profile): Fact<Title>[] {
  const always = ['sapCustomerCode', 'customerName', 'billingType']
  const facts: Fact<Title>[] = [
    fact('customerCode'),
    fact('sapCustomerCode', { label: 'sapCode', labelAfter: 'customerProfile.sapCodeAfter' }),
    ...plain('customerName', 'customerAbbreviation'),
    {
      field: 'customerCategoryList',
      label: 'customerClosureApply.detail.customerCategoryList.label',
      value: title => dict.label('customer_category', title.customerCategoryList),
    },
    ...legal,
    codeFact('billingType', dict.options('billing_type'), true),
    fact('isDefaultHeader', {
      value: ({ isDefaultHeader }) => ((isDefaultHeader ?? '') !== '' ? yesOrNo(isDefaultHeader) : ''),
    }),
    ...plain('invoiceContact', 'invoiceContactPhone'),
    fact('invoiceMailingAddress', { label: 'invoicePostalAddress' }),
    fact('invoiceEmail', { label: 'invoiceMailbox' }),
    fact('registeredCapital'),
    fact('attachmentList', { value: countFiles }),
  ]
  return facts.map(one => ({ ...one, onlyMarked: !always.includes(one.field!) }))
}

/** Fields with lists. In change entries, their names have no "List" at the end. */
const lists = [
  'customerCategory',
  'serviceFunction',
  'serviceCategory',
  'serviceNetwork',
  'authorizationType',
  'rebateType',
]

/** Fields that the sheet takes from the list's row, since the details may not have them. */
const listedFields = [
  'customerCode',
  'customerName',
  'customerAbbreviation',
  'sapCustomerCode',
  'customerCategoryList',
  'filingType',
  'isDefaultHeader',
  'isDefaultAgentHeader',
  'saleDeposit',
  'afterSalesDeposit',
]

async function withDetail(title: Title, { mode }: Profile): Promise<Title> {
  const detail = needed(dataOf(await getHeaderInfoDetail(title.id!)))
  const listed = Object.entries(title).filter(([name]) => mode !== 'view' && listedFields.includes(name))
  return { ...title, ...detail, ...Object.fromEntries(listed) }
}

export function useTitles(profile: Profile) {
  const { isChange } = profile
  const look = (): ListLook<Title> => ({
    name: 'customerProfile.lists.title',
    texts: sheetTexts,
    title: title => title.customerName,
    facts: isChange ? changeFacts(profile) : profileFacts(profile),
    parts: titleParts,
    complete: isChange ? undefined : title => withDetail(title, profile),
    prepare: title => prepareTitle(title, isChange),
    fields: title => titleFields(profile, title),
  })
  return useCustomerList(
    profile,
    {
      name: 'headerInfoList',
      fetch: fetchHeaderInfoPage,
      change: {
        type: 'HeaderInfo',
        anyKey: true,
        marks: 'named',
        lists: Object.fromEntries(lists.map(name => [name, `${name}List`])),
      },
    },
    look,
  )
}
