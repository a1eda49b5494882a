import type { Listing } from './listing'
import type {
  OnlineStoreAddress,
  PlatformRecord,
  StoreArchiveUserRecord,
  StoreLicence,
  StoreStaff,
} from '@/api/beforesaleStore'
import type { RecordField } from '@/components/record/fields'
import { addressLabel } from '@/components/store/platforms'
import { t } from '@/locale'
import { sameCode } from '@/utils/sameCode'

export const labelKey = (name: string) => `storeOnlinePlatform.field.${name}`
const fact = <Name extends string>(field: Name, dict?: string) => ({ field, label: labelKey(field), dict })

function flag<Name extends string>(field: Name) {
  const word = (value: unknown) =>
    typeof value === 'boolean'
      ? t(value ? 'storeOnlinePlatform.status.yes' : 'storeOnlinePlatform.status.no')
      : ''
  return { ...fact(field), value: (record: object) => word((record as Record<Name, unknown>)[field]) }
}

export const basicFields: RecordField<StoreArchiveUserRecord>[] = [
  fact('storeName'),
  fact('serviceRange', 'store_service_range'),
  fact('storeCode'),
  fact('businessStartTime'),
  fact('businessEndTime'),
]

export const addressTypes = 'store_online_address_type'
const region: RecordField<OnlineStoreAddress>[] = [
  fact('addressType', addressTypes),
  fact('poiId'),
  ...(['province', 'city', 'county'] as const).map(level => ({
    label: labelKey(level),
    value: (address: OnlineStoreAddress) => address[`${level}Name`] || address[level],
  })),
]
export const addressColumns: typeof region = [
  ...region,
  { label: 'storeOnlinePlatform.table.address', field: 'detailAddress' },
]
export const addressCardFields: typeof region = [
  ...region,
  fact('detailAddress'),
  { label: labelKey('fullAddress'), value: addressLabel },
]

function licenceFact(field: keyof StoreLicence): RecordField<StoreLicence> {
  if (field === 'currentlyValid' || field === 'registeredEqualsActualBusinessAddress') return flag(field)
  if (field !== 'businessLicenseType' && field !== 'legalPersonIdcardType') return fact(field)
  const value = (licence: StoreLicence) =>
    t(`storeOnlinePlatform.status.${sameCode(licence[field], '1') ? 'longTermValid' : 'nonLongTerm'}`)
  return { ...fact(field), value }
}

const person = ['legalPersonName', 'legalPersonPhone', 'legalPersonIdcard'] as const
const validity = [
  ...(['legalPersonIdcardStartDate', 'legalPersonIdcardEndDate', 'legalPersonIdcardType'] as const),
  ...(['businessLicenseStartDate', 'businessLicenseEndDate', 'businessLicenseType'] as const),
]
const place = [
  ...(['registeredAddress', 'registeredEqualsActualBusinessAddress', 'actualBusinessAddress'] as const),
  ...(['longitude', 'latitude'] as const),
]
const signatory = [
  ...(['electronicSignatureContact', 'electronicSignaturePhone', 'electronicSignatureIdcard'] as const),
  ...(['electronicSignatureEmail', 'currentlyValid'] as const),
]

export const licenceColumns = (
  [
    ...person,
    ...validity,
    'registeredCapital',
    'taxpayerIdentificationNumber',
    'businessLicenseName',
    ...place,
    ...signatory,
  ] as const
).map(licenceFact)

export const businessLicenseFields = (
  [
    'businessLicenseName',
    'taxpayerIdentificationNumber',
    ...person,
    ...validity,
    ...place,
    'registeredCapital',
    ...signatory,
  ] as const
).map(licenceFact)

/** The value to show for a field that contains the id of a staff member. */
const ofStaff: Record<string, (one: StoreStaff) => string | undefined> = {
  verificationAccount: one => one.mobilePhone,
  loginAccount: one => one.mobilePhone,
  alipayAuthName: one => one.staffName || one.staffCode,
  alipayAuthIdcard: one => one.idCard,
}

export function platformFact(
  field: string,
  { platform, staff, addresses }: Listing,
  typeName: (addressType: unknown) => string,
): RecordField<PlatformRecord> {
  if (field === 'isPhysicalBusinessLicense') return flag(field)
  if (field === 'platformStoreStatus') return fact(field, 'store_online_platform_status')

  function shown(value: unknown) {
    const isNamed = ({ id }: { id?: string }) => sameCode(id, value)
    const address = field === 'addressId' && addresses.find(isNamed)
    if (address) return [typeName(address.addressType), addressLabel(address)].filter(Boolean).join(' ')
    const member = staff.find(isNamed)
    return (member && ofStaff[field]?.(member)) || value
  }
  const isTmallAccount = platform?.key === 'tm' && field === 'verificationAccount'
  return {
    label: labelKey(isTmallAccount ? 'tmallVerificationAccount' : field),
    value: form => shown(form[field]),
  }
}
