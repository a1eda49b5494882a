/** The data that CITIC Bank needs about a store, in its format. */
import { choose, enter, invalid, label, listedKey, key } from './wording'
import type {
  OnlineStoreAddress,
  OnlineStoreInfo,
  StoreBankAccount,
  StoreLicence,
} from '@/api/beforesaleStore'
import { t } from '@/locale'
import { listOf } from '@/utils/listOf'
import { phonePattern } from '@/utils/patterns'

export interface Merchant {
  storeCode: string
  storeName?: string
  online: OnlineStoreInfo
  licence?: StoreLicence
  /** The first online address, of any type. */
  address?: OnlineStoreAddress
  /** The id of the account that the bank has on record. */
  onboardedAccount: string
}

export type Account = StoreBankAccount & { bankBranchCode?: string; cardName?: string; cardNo?: string }

const said = (value: unknown) => String(value ?? '')

export const isOnboarded = ({ online }: Merchant) => !!said(online.merchantNo).trim()
export const isBankChanged = ({ online, onboardedAccount }: Merchant) =>
  said(online.storeBankInfoId) !== onboardedAccount

const ofLicence = [
  'legalPersonName',
  'legalPersonIdcard',
  'legalPersonIdcardStartDate',
  'legalPersonIdcardEndDate',
  'businessLicenseName',
  'taxpayerIdentificationNumber',
  'businessLicenseStartDate',
  'businessLicenseEndDate',
  'registeredAddress',
  'actualBusinessAddress',
] as const

type Need = [met: unknown, message: string]

function accountNeeds(merchant: Merchant): Need[] {
  const { online } = merchant
  const account: Need = [online.storeBankInfoId, choose(label('storeBankInfoId'))]
  if (isOnboarded(merchant))
    return isBankChanged(merchant)
      ? [[merchant.onboardedAccount, t(key('sync.noFirstAccount'))], account]
      : []
  return [
    account,
    [online.accountType, choose(label('accountType'))],
    [online.bankCardBoundMobile, enter(label('bankCardBoundMobile'))],
  ]
}

/** The reason why the store cannot be registered with the bank, or undefined. */
export function syncProblem(merchant: Merchant) {
  const { online, licence, address } = merchant
  const needs: Need[] = [
    [said(merchant.storeName).trim(), t(key('sync.noStoreName'))],
    [merchant.storeCode.trim(), t(key('sync.noStoreCode'))],
    [online.merchantType, choose(label('merchantType'))],
    [online.adminPhone, enter(label('adminPhone'))],
    [phonePattern.test(said(online.adminPhone)), invalid(label('mobile'))],
    [online.adminName, enter(label('adminName'))],
    ...ofLicence.map((name): Need => [licence?.[name], t(key('say.complete'), [t(listedKey(name))])]),
    [address?.province && address.city && address.county, t(key('sync.noAddress'))],
    ...accountNeeds(merchant),
  ]
  return needs.find(([met]) => !met)?.[1]
}

const location = ({ address }: Merchant) => ({
  provinceCode: said(address?.province),
  cityCode: said(address?.city),
  districtCode: said(address?.county),
})

const validity = (type: unknown) => (said(type) === '1' ? '1' : '0')

const identityCard = (licence: StoreLicence = {}) => ({
  certType: '01',
  certNo: said(licence.legalPersonIdcard),
  certValidityType: validity(licence.legalPersonIdcardType),
  certBeginDate: said(licence.legalPersonIdcardStartDate),
  certEndDate: said(licence.legalPersonIdcardEndDate),
})

const businessLicence = (licence: StoreLicence = {}) => ({
  certType: '03',
  certNo: said(licence.taxpayerIdentificationNumber),
  certValidityType: validity(licence.businessLicenseType),
  certBeginDate: said(licence.businessLicenseStartDate),
  certEndDate: said(licence.businessLicenseEndDate),
})

/** `operateType`: "1" registers the account with the bank, "2" removes it. */
export const bankInfoOf = (merchant: Merchant, account: Account, operateType: '1' | '2') => ({
  operateType,
  bankBranchCode: said(account.unionPayNumber || account.bankBranchCode),
  cardName: said(account.cardholderName || account.cardName),
  bankName: said(account.bankName),
  cardType: said(merchant.online.accountType),
  cardNo: said(account.paymentBankAccount || account.cardNo),
  ...location(merchant),
  phone: said(merchant.online.bankCardBoundMobile),
  ...(said(account.bankType) === '1' ? businessLicence : identityCard)(merchant.licence),
})

export function merchantBody(merchant: Merchant) {
  const { online, licence } = merchant
  const { certType, certNo, certValidityType, certBeginDate, certEndDate } = businessLicence(licence)
  return {
    userRole: '006001',
    storeName: said(merchant.storeName),
    storeCode: merchant.storeCode,
    mchNo: said(online.merchantNo).trim(),
    subjectType: said(online.merchantType),
    phone: said(online.adminPhone),
    name: said(online.adminName),
    address: said(licence?.actualBusinessAddress),
    legalInfo: { name: said(licence?.legalPersonName), ...identityCard(licence) },
    businessLicenseInfo: {
      name: said(licence?.businessLicenseName),
      licenseCode: certNo,
      licenseType: certType,
      licenseValidityType: certValidityType,
      licenseBeginDate: certBeginDate,
      licenseEndDate: certEndDate,
      ...location(merchant),
      address: said(licence?.registeredAddress),
    },
  }
}

const kept = [
  'id',
  'adminAccount',
  'adminName',
  'adminPhone',
  'merchantNo',
  'onboardingMessage',
  'storeBankInfoId',
  'bankCardBoundMobile',
  'accountType',
  'merchantType',
] as const

export const onlineRecordBody = ({ online, storeCode }: Merchant): OnlineStoreInfo => ({
  ...Object.fromEntries(kept.map(name => [name, online[name] ?? ''])),
  storeCode,
  onlineBusinessScope: listOf(online.onlineBusinessScope).join(),
})
