/** A store's record for one online platform: loading it, the right to edit it, and the data for the approval. */
import type {
  OnlineStoreAddress,
  PlatformRecord,
  StoreArchiveUserRecord,
  StoreLicence,
  StoreStaff,
} from '@/api/beforesaleStore'
import { fetchListingApplication, type ListingApplication } from '@/api/beforesaleStoreProfile'
import { licenceFlags, withFlags } from '@/components/store/flags'
import {
  platformConfigs,
  readOnlineAddresses,
  readStoreStaff,
  type PlatformConfig,
} from '@/components/store/platforms'
import { readStoreSection } from '@/components/store/readStoreSection'
import { isYes } from '@/components/store/section'
import { together } from '@/signin/failure'
import { dataOf, withoutNulls } from '@/signin/reply'
import { sameCode } from '@/utils/sameCode'
import { noneIfRefused } from '@/utils/useWrite'

const permissions = ['isCurrentUserCanEdit', 'currentUserCanEdit', 'canEdit', 'editAll']

/** Whether the fields can be edited: only at an editing step, and only if the process allows it for this user. */
export function canEditCurrentPlatformFields(query: Record<string, unknown>) {
  const { taskId, isEdit, edit } = query
  const isEditNode = String(isEdit ?? edit) === '1' || isEdit === true || edit === true
  if (!taskId || !isEditNode) return false
  const said = permissions.filter(key => key in query).map(key => query[key])
  return !said.length || isYes(said.find(value => value !== undefined && value !== null))
}

const firstFilled = (...values: unknown[]) => values.find(value => String(value ?? '').trim())

export function normalizePlatformForm(
  { storeCodeField, storeNameField }: PlatformConfig,
  stored: PlatformRecord,
  { onlineStoreCode, onlineStoreId, onlineStoreName }: ListingApplication,
) {
  const form = withFlags(stored, 'isPhysicalBusinessLicense')
  form[storeCodeField] ||=
    firstFilled(form.onlineStoreCode, onlineStoreCode, onlineStoreId) ?? form[storeCodeField]
  form[storeNameField] ||= firstFilled(form.onlineStoreName, onlineStoreName) ?? form[storeNameField]
  if (typeof form.platformStoreStatus === 'number')
    form.platformStoreStatus = String(form.platformStoreStatus)
  const account = form.verificationAccount || form.jdWalletVerificationAccount || form.tmVerificationAccount
  if (account) {
    form.verificationAccount = account
    form.tmVerificationAccount ||= account
  }
  return form
}

export function normalizeBusinessLicenseList(stored: PlatformRecord): StoreLicence[] {
  const { storeBusinessLicenseInfoDTOList: several, storeBusinessLicenseInfo: one } = stored
  const licences =
    Array.isArray(several) && several.length ? several : one && Object.keys(one).length ? [one] : []
  return licences.filter(Boolean).map(licence => withFlags(licence, ...licenceFlags))
}

async function readApplication(applyCode: string) {
  const data = dataOf(await fetchListingApplication({ applyCode }))
  return data?.data ?? data ?? {}
}

/** The store's record on the platform. Without a `platformType`, the first platform that has one. */
async function readPlatform(storeCode: string, platformType: unknown) {
  const known = platformConfigs.find(({ code }) => sameCode(code, platformType))
  const found = await Promise.all(
    (known ? [known] : platformConfigs).map(async platform => ({
      platform,
      stored: (await readStoreSection(platform.module, storeCode)).at(0),
    })),
  )
  return found.find(({ stored }) => stored) ?? { platform: known, stored: undefined }
}

interface Shown {
  basicInfo: StoreArchiveUserRecord
  addresses: OnlineStoreAddress[]
  staff: StoreStaff[]
}
/**
 * The rows of a part that is only shown. If the backend refuses them, it is drawn with those that it sent before, or
 * without values.
 */
const shown = async <Row>(loading: Promise<Row[]>, before: Row[] = []) =>
  (await loading.catch(noneIfRefused)) ?? before

/**
 * Loads everything that an approval sends back, or fails: an incomplete record would be stored with its gaps. `before` is
 * the listing as it was read last.
 */
export async function readListing(query: Record<string, unknown>, before?: Shown | null) {
  const application = query.taskId ? await readApplication(String(query.taskId)) : undefined
  const { platformType, storeCode: code } = application ?? {
    platformType: query.platformType,
    storeCode: query.storeCode || query.id,
  }
  const storeCode = String(code ?? '')
  if (!storeCode) return null

  const [[basicInfo = {}], addresses, staff, { platform, stored }] = await together(
    shown(readStoreSection('user', storeCode), before ? [before.basicInfo] : []),
    shown(
      readStoreSection('online/info', storeCode).then(([online]) => readOnlineAddresses(online?.id)),
      before?.addresses,
    ),
    shown(readStoreStaff(storeCode), before?.staff),
    readPlatform(storeCode, platformType),
  )
  return {
    application,
    basicInfo,
    addresses,
    staff,
    platform,
    form: platform && stored ? normalizePlatformForm(platform, stored, application ?? {}) : {},
    licences: normalizeBusinessLicenseList(stored ?? {}),
  }
}

export type Listing = NonNullable<Awaited<ReturnType<typeof readListing>>>

export function buildBpmData(
  { application, platform, licences }: Pick<Listing, 'application' | 'platform' | 'licences'>,
  form: PlatformRecord,
  editable: boolean,
) {
  const { verificationAccount } = form
  return {
    ...application,
    ...withoutNulls(form),
    ...(platform?.key === 'jd' &&
      !!verificationAccount && { jdWalletVerificationAccount: verificationAccount }),
    ...(licences[0] && { storeBusinessLicenseInfo: licences[0] }),
    onlineStoreCode: (platform && form[platform.storeCodeField]) ?? '',
    onlineStoreName: (platform && form[platform.storeNameField]) ?? '',
    flowEdit: editable ? '1' : '0',
  }
}
