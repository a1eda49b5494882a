import dayjs from 'dayjs'
import {
  blankRecords,
  documentGroups,
  fromLegalPerson,
  hasServiceScope,
  regionNames,
  textsOf,
  type Records,
} from './records'
import type { CustomerFlow } from '@/api/beforesaleCustomer'
import { fileAddress, fileExtension, type FileEntry } from '@/utils/fileEntry'
import { listOf } from '@/utils/listOf'
import { sameCode } from '@/utils/sameCode'
import { longTermDay } from '@/utils/showTime'

/** White space, punctuation and full-width characters. */
const edge = /[\s!-/:-@[-`{-~\u00a0-\u00bf\u2000-\u206f\u2e00-\u2e7f\u3000-\u303f\uff00-\uffef]/
const opening = '(（[【［{｛《〈「『〔“‘'
const closing = ')）]】］}｝》〉」』〕”’'

/** The positions of matching brackets. Users mix full-width and half-width ones, so any kind can close any other. */
function bracketPairs(text: string) {
  const open: number[] = []
  const pairs: [number, number][] = []
  text.split('').forEach((sign, at) => {
    if (opening.includes(sign)) open.push(at)
    else if (closing.includes(sign) && open.length) pairs.push([open.pop()!, at])
  })
  return pairs
}

/**
 * Removes punctuation from both ends of a text, as left by recognition or typing errors. A bracket stays if its partner
 * does.
 */
export function trimPunctuation(value?: string | null) {
  const text = String(value ?? '')
  const isKept = text.split('').map(sign => !edge.test(sign))
  const [first, last] = [isKept.indexOf(true), isKept.lastIndexOf(true)]
  if (first < 0) return ''
  const partners = bracketPairs(text).filter(pair => pair.some(at => at > first && at < last))
  return text.slice(Math.min(first, ...partners.flat()), Math.max(last, ...partners.flat()) + 1)
}

export function toMidnightDateTime(value?: string | null) {
  if (!value) return ''
  const parsed = dayjs(new Date(value))
  const day = /^\d{4}-\d\d-\d\d/.exec(value)?.[0] ?? (parsed.isValid() && parsed.format('YYYY-MM-DD'))
  return day ? `${day} 00:00:00` : value
}

export const validateEmail = (value: unknown) =>
  typeof value === 'string' && /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(value.trim())

const created = <Data>(data: Data) => ({ opType: 'create' as const, data })
const lastDay = (value: string) => toMidnightDateTime(value || longTermDay)
const numberOf = (value: unknown) => Number(value) || 0

export const toAttachmentRecords = (files: FileEntry[] | null | undefined, attachType: string) =>
  (files ?? []).map(fileAddress).map(attachLink => {
    const name = attachLink.split('/').pop()!
    const extension = fileExtension(name).toLowerCase()
    return created({ attachLink, attachName: name, originalName: name, attachType, extension })
  })

function controllers({ step1Data: basic }: Records) {
  const isLegalPerson = sameCode(basic.legalRelation, '1')
  if (!isLegalPerson && !basic.actualController) return []
  const person = Object.fromEntries(
    fromLegalPerson.map(([own, legal]) => [own, basic[isLegalPerson ? legal : own] || '']),
  )
  return [
    {
      ...person,
      actualControllerIdcardStartDate: toMidnightDateTime(person.actualControllerIdcardStartDate),
      actualControllerIdcardEndDate: lastDay(person.actualControllerIdcardEndDate!),
      legalRelation: isLegalPerson ? '1' : basic.actualControllerLegalRelation || '',
      actualControllerStatus: '1',
    },
  ]
}

function titles(records: Records) {
  const { step1Data: basic, step4Data: invoice, step6Data: documents } = records
  // if the service scope was removed after the contract was filled in, the contract is not sent
  const contract = (hasServiceScope(records) ? records : blankRecords()).step3Data
  const title = {
    customerCode: '',
    customerName: trimPunctuation(basic.businessLicenseName),
    ...textsOf(basic, 'customerAbbreviation'),
    sapCustomerCode: '',
    customerCategoryList: listOf(basic.filingTypesList),
    filingType: '6',
    isDefaultHeader: '1',
    ...textsOf(basic, 'legalPerson', 'legalPersonPhone', 'legalPersonIdcard', 'legalPersonIdcardLicenseType'),
    legalPersonIdcardStartDate: toMidnightDateTime(basic.legalPersonIdcardStartDate),
    legalPersonIdcardEndDate: lastDay(basic.legalPersonIdcardEndDate),
    ...textsOf(basic, 'legalRelation', 'taxpayerIdentificationNumber'),
    businessLicenseName: trimPunctuation(basic.businessLicenseName),
    businessLicenseStartDate: toMidnightDateTime(basic.businessLicenseStartDate),
    businessLicenseEndDate: lastDay(basic.businessLicenseEndDate),
    ...textsOf(basic, 'businessLicenseType'),
    businessAddress: trimPunctuation(basic.businessAddress),
    registeredAddress: trimPunctuation(basic.registeredAddress),
    ...textsOf(basic, 'registeredPhone'),
    registeredCapital: 0,
    billingType: invoice.billingType || basic.taxpayerQualification || '',
    isMailed: numberOf(invoice.isMailed),
    isSelfInvoice: numberOf(invoice.isSelfInvoice),
    ...textsOf(invoice, 'invoiceContact', 'invoiceContactPhone'),
    invoiceEmail: validateEmail(invoice.invoiceEmail) ? invoice.invoiceEmail : '',
    ...textsOf(invoice, 'invoiceMailingAddress', 'electronicSignatureContact', 'electronicSignaturePhone'),
    ...textsOf(invoice, 'electronicSignatureIdcard', 'electronicSignatureEmail'),
    serviceFunctionList: listOf(contract.serviceFunctionList),
    serviceCategoryList: listOf(contract.serviceCategoryList),
    serviceNetworkList: listOf(contract.serviceNetworkList),
    authorizationTypeList: listOf(contract.authorizationTypeList),
    sparePartsDeposit: numberOf(contract.sparePartsDeposit),
    rebateTypeList: listOf(contract.rebateTypeList),
    afterSalesDeposit: numberOf(contract.afterSalesDeposit),
    customerBasicAttachList: documentGroups.flatMap(({ name, attachType }) =>
      toAttachmentRecords(documents[name], attachType),
    ),
  }
  const signs = [
    title.customerAbbreviation,
    title.legalPerson,
    title.invoiceContact,
    title.electronicSignatureContact,
    title.serviceNetworkList,
    title.customerBasicAttachList,
  ]
  return signs.some(({ length }) => length) ? [title] : []
}

/** Sends both accounts if both were entered, whichever type was chosen. */
function accounts({ step1Data: basic, step2Data: bank, step6Data: documents }: Records) {
  const customerName = trimPunctuation(basic.businessLicenseName)
  const ofCompany = {
    customerName,
    ...textsOf(bank, 'bankName', 'unionPayNumber'),
    cardholderName: bank.legalRepresentative || '',
    ...textsOf(bank, 'paymentBankAccount', 'accountOpeningPermit'),
    bankCardType: '1',
    customerBasicAttachList: toAttachmentRecords(documents.accountOpeningPermitFiles, '5'),
  }
  const ofLegalPerson = {
    customerName,
    bankName: bank.legalPersonBankName || '',
    unionPayNumber: bank.legalPersonUnionPayNumber || '',
    cardholderName: bank.cardholderName || '',
    paymentBankAccount: bank.bankAccount || '',
    bankCardType: '2',
    customerBasicAttachList: toAttachmentRecords(documents.legalPersonBankCardFiles, '2'),
  }
  return [ofCompany, ofLegalPerson].filter(account => account.bankName || account.paymentBankAccount)
}

function addresses({ step5Data: address }: Records) {
  if (!address.addressType || !address.detailedAddress) return []
  return [
    {
      ...textsOf(address, 'addressType', 'addressFullName'),
      addressLabel: listOf(address.addrServiceRangeList).join(),
      warehouseCode: '',
      area: numberOf(address.area),
      country: 'CN',
      countryName: '中国',
      ...textsOf(address, ...regionNames, 'detailedAddress', 'contactPerson', 'contactPhone'),
      isDefaultDeliveryAddress: address.isDefaultDeliveryAddress || '1',
    },
  ]
}

/** An empty list is left out. */
const entries = <Data>(rows: Data[]) => (rows.length ? rows.map(created) : undefined)

/** The body to verify and submit a new customer. */
export function buildSubmitData(records: Records) {
  const { step1Data: basic, step2Data: bank } = records
  const application = {
    country: 'CN',
    ...textsOf(basic, ...regionNames),
    detailedAddress: basic.registeredAddress || '',
    deposit: 0,
    merchantName: (basic.cityName || '') + (basic.customerAbbreviation || '').slice(0, 5),
    merchantType: '1',
    customerTypeList: ['1'],
    customerClass: '1',
    bankCardType: bank.bankCardType || '',
    actualControllerInfoList: entries(controllers(records)),
    headerInfoList: entries(titles(records)),
    customerBankInfoList: entries(accounts(records)),
    customerDeliveryAddressList: entries(addresses(records)),
    flowType: 'NT0101' as const,
    h5SubmitFlag: true,
  }
  return application satisfies CustomerFlow
}
