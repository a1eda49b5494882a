/** Converts the archive's rows, which come in several formats, to the format of the tabs. */
import type {
  OnlineStoreInfo,
  PlatformRecord,
  StoreArchiveUserRecord,
  StoreController,
  StoreDecoration,
  StoreLicence,
  StorePremises,
  StoreSales,
  StoreService,
  StoreWarehouse,
} from '@/api/beforesaleStore'
import type { Recognised } from '@/components/dossier/recognition'
import { isEmpty } from '@/components/form/field'
import { licenceFlags, withFlags } from '@/components/store/flags'
import type { PlatformConfig } from '@/components/store/platforms'
import { camelCased } from '@/components/store/readStoreSection'
import { businessLicenceRead, licenceRead } from '@/components/store/recognised'
import { isYes, type Values } from '@/components/store/section'
import { listOf } from '@/utils/listOf'

export type Premises = StorePremises & StoreDecoration
export interface Licence extends StoreLicence {
  businessLicenseOcr?: string[]
  /** The front of the card (with the portrait), then the back. A missing side is an empty text. */
  legalPersonOcr?: string[]
}

/** A copy where these fields are converted, unless they are empty. */
function converted<Row extends object>(row: Row, convert: (value: unknown) => unknown, names: (keyof Row)[]) {
  const changes = names.filter(name => !isEmpty(row[name])).map(name => [name, convert(row[name])])
  return { ...row, ...Object.fromEntries(changes) } as Row
}

export function normalizeMultiValue(value: unknown): string[] {
  if (typeof value !== 'string') return listOf(value).map(String)
  try {
    if (/^\s*\[.*\]\s*$/s.test(value)) return normalizeMultiValue(JSON.parse(value))
  } catch {
    // not valid JSON, so it is read as plain text below
  }
  return listOf(value.replace(/[;，]/g, ','))
}

/** "1" a retail store, "2" a service store, "3" both. */
export function resolveStoreKind(serviceRange: unknown) {
  const range = normalizeMultiValue(serviceRange)
  if (!range.includes('2')) return '1'
  return range.includes('1') ? '3' : '2'
}

const within = (pattern: RegExp) => (value: unknown) => pattern.exec(String(value))?.[0] ?? value

export function normaliseUser(user: StoreArchiveUserRecord) {
  const timed = converted(user, within(/\d\d:\d\d:\d\d/), ['businessStartTime', 'businessEndTime'])
  return converted(timed, normalizeMultiValue, ['serviceRange'])
}

export const normaliseSales = (sales: StoreSales) =>
  converted(sales, String, ['storeGrade', 'serviceStarLevel'])

export function normaliseService(service: StoreService) {
  const listed = converted(service, normalizeMultiValue, [
    'serviceRange',
    'vehiclesServiceType',
    'serviceBrand',
  ])
  return withFlags(converted(listed, String, ['gradeServices', 'storeServiceGrade']), 'isExpressStore')
}

/** The premises and the decoration as one record. It is saved as "basic", so it keeps only that id. */
export const mergePremises = (basic: StorePremises, decoration: StoreDecoration): Premises =>
  withFlags({ ...decoration, ...basic, id: basic.id, ownStore: basic.ownStore }, 'ownStore')

/** The addresses of pictures. They may be a text with commas, or a list of addresses or uploads. */
export const addressesOf = (pictures: unknown) =>
  listOf<string | Values>(pictures)
    .map(one => (typeof one === 'string' ? [one] : [one.url, one.link, one.data, one.fileUrl, one.path]))
    .map(candidates => candidates.find(address => typeof address === 'string'))
    .filter(address => typeof address === 'string')
    .filter(Boolean)

export const normaliseController = (
  row: StoreController & { actualControllerOcr?: unknown },
): StoreController => ({
  ...converted(row, String, ['relationshipWithLegalPerson', 'statusType']),
  actualControllerIdCardImageUrls: addressesOf(
    row.actualControllerIdCardImageUrls ?? row.actualControllerOcr,
  ),
})

function toFourDecimals(value: unknown) {
  const figure = parseFloat(String(value))
  return Number.isNaN(figure) ? String(value) : String(Math.round(Number((figure * 1e4).toFixed(4))) / 1e4)
}

export function normaliseLicence(row: StoreLicence): Licence {
  const nested = (row as Values).storeBusinessLicenseInfo as StoreLicence | null | undefined
  const licence: StoreLicence & Values = { ...row, ...camelCased(nested ?? {}) }
  const { businessLicenseUrl, idCardFrontUrl, idCardBackUrl } = nested ? camelCased(nested) : row
  const firstOf = (...lists: unknown[]) => lists.map(addressesOf).find(list => list.length) ?? []

  const dated = converted<StoreLicence>(licence, within(/^\d{4}-\d\d-\d\d/), [
    ...(['businessLicenseStartDate', 'businessLicenseEndDate'] as const),
    ...(['legalPersonIdcardStartDate', 'legalPersonIdcardEndDate'] as const),
  ])
  const typed = converted(dated, String, ['businessLicenseType', 'legalPersonIdcardType'])
  return {
    ...withFlags(converted(typed, toFourDecimals, ['registeredCapital']), ...licenceFlags),
    businessLicenseOcr: firstOf(businessLicenseUrl, licence.businessLicenseUrls, licence.businessLicenseOcr),
    legalPersonOcr:
      idCardFrontUrl || idCardBackUrl
        ? [idCardFrontUrl ?? '', idCardBackUrl ?? '']
        : firstOf(licence.legalPersonIdCardImageUrls, licence.legalPersonOcr),
  }
}

export const normaliseWarehouse = (row: StoreWarehouse) =>
  withFlags(converted(row, normalizeMultiValue, ['addrServiceRange']), 'defaultAddress')

export const normaliseOnline = (row: OnlineStoreInfo) =>
  converted(row, normalizeMultiValue, ['onlineBusinessScope'])

export const blankPlatform = ({ key, fields }: PlatformConfig): PlatformRecord => ({
  ...Object.fromEntries(fields.map(name => [name, ''])),
  isPhysicalBusinessLicense: key === 'tm' ? '' : true,
})

export function normalisePlatform({ key }: PlatformConfig, stored: PlatformRecord): PlatformRecord {
  const record = converted(stored, String, ['platformStoreStatus'])
  if ('isPhysicalBusinessLicense' in record)
    record.isPhysicalBusinessLicense = isYes(record.isPhysicalBusinessLicense)
  if (key === 'jd' && String(record.jdWalletVerificationAccount ?? '').trim())
    record.verificationAccount = record.jdWalletVerificationAccount
  return record
}

/** The registered capital in 10,000 yuan, the unit on most licences. */
function capitalOf(printed = '') {
  const inHundredMillions = /^\D*(\d+(?:\.\d+)?)\s*亿\D*$/.exec(printed)?.[1]
  const figure = inHundredMillions ? Number(inHundredMillions) * 1e4 : printed.replace(/[^\d.]/g, '')
  return figure === '' ? undefined : toFourDecimals(figure)
}

/**
 * The fields to fill in from a licence or its legal person's card. The signatory and the shop's address do not change.
 */
export const mapOcrResult = (document: Recognised) =>
  document.creditCode || document.company || document.capital
    ? { ...businessLicenceRead(document), registeredCapital: capitalOf(document.capital) }
    : licenceRead({ ...document, side: document.side ?? 'both' })
