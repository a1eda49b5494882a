/** What has to hold before a platform's record goes to the listing approval, and what is sent then. */
import { enter, label, listedKey, key } from './wording'
import type { PlatformRecord, StoreLicence } from '@/api/beforesaleStore'
import type { ListingRequest } from '@/api/beforesaleStoreProfile'
import type { PlatformConfig } from '@/components/store/platforms'
import { t } from '@/locale'
import { phonePattern } from '@/utils/patterns'

/** JD takes the store's licence along when the listing is said not to use that of the shop. */
export const sendsLicence = ({ key }: PlatformConfig, record: PlatformRecord) =>
  key === 'jd' && record.isPhysicalBusinessLicense === false

const validOf = (licences: StoreLicence[]) => licences.find(({ currentlyValid }) => currentlyValid === true)

export function visitorPhoneProblem(
  { key: platform, visitorPhoneField }: PlatformConfig,
  record: PlatformRecord,
) {
  const phone = String((visitorPhoneField && record[visitorPhoneField]) ?? '')
  return (
    phone && !phonePattern.test(phone) && t(key('release.visitorPhone'), [t(key(`platform.${platform}`))])
  )
}

export function validatePlatform(platform: PlatformConfig, record: PlatformRecord, licences: StoreLicence[]) {
  const needed = platform.releasesUnnamed ? [] : [platform.storeCodeField, platform.storeNameField]
  const missing = needed.find(name => !String(record[name] ?? '').trim())
  if (missing) return enter(missing === 'jdStoreCode' ? label('jdStoreId') : listedKey(missing))
  if (sendsLicence(platform, record) && !validOf(licences)) return t(key('release.noLicence'))
  return visitorPhoneProblem(platform, record) || undefined
}

export function releasePayload(
  storeCode: string,
  platform: PlatformConfig,
  record: PlatformRecord,
  licences: StoreLicence[],
): ListingRequest {
  const sent: PlatformRecord = { ...record, isListed: true }
  // a record that was read back has the licences of its last release
  delete sent.storeBusinessLicenseInfo
  delete sent.storeBusinessLicenseInfoDTOList
  if (platform.key === 'jd') {
    delete sent.verificationAccount
    delete sent.jdWalletVerificationAccount
    if (record.verificationAccount) sent.jdWalletVerificationAccount = record.verificationAccount
  }
  if (sendsLicence(platform, record)) sent.storeBusinessLicenseInfo = validOf(licences) ?? licences[0]
  return { storeCode, [platform.payloadKey]: sent }
}
