/** The checks before a store is released on a platform, and the request body. */
import { enter, label, listedKey, key } from './wording'
import type { PlatformRecord, StoreLicence } from '@/api/beforesaleStore'
import type { ListingRequest } from '@/api/beforesaleStoreProfile'
import type { PlatformConfig } from '@/components/store/platforms'
import { t } from '@/locale'
import { phonePattern } from '@/utils/patterns'

/** JD needs the store's licence if the record says that the shop's own licence is not used. */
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
  // a reloaded record contains the licences of its last release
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
