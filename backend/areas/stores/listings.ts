/*
 * Keeps the applications to list stores on online platforms and runs their approval. `release`
 * writes the sent data to the platform's section of the archive at once, with the status waiting,
 * then inserts a listing and starts the approval. The end of the approval sets the final status.
 * `waiting` is shared between these steps and allows one open application for each store and
 * platform.
 */
import type { PlatformRecord } from '@/api/beforesaleStore'
import type { ListingApplication } from '@/api/beforesaleStoreProfile'
import { failAsRepeat } from '../../kit/repeats'
import { Collection } from '../../kit/collection'
import { now } from '../../kit/sample'
import { startApproval, type Step } from '../../world/approvals'
import type { Person } from '../../world/people'
import { sectionOf } from '../../world/storeArchive'
import { layOver } from './profile'

/**
 * `as const` keeps the literal types, so that the payload keys and field names can index the typed
 * records.
 */
const table = [
  [1, 'jd', 'storeJDInfoDTO', '京东', 'jdStoreCode', 'jdStoreName'],
  [2, 'tm', 'storeTmallInfoDTO', '天猫', 'tmStoreCode', 'tmStoreName'],
  [4, 'dy', 'storeDouyinInfoDTO', '抖音商城', 'dyStoreCode', 'dyStoreName'],
  [5, 'dy/local', 'storeDouyinLocalInfoDTO', '抖音本地生活', 'dyLocalStoreCode', 'dyLocalStoreName'],
  [7, 'ks/local', 'storeKuaishouLocalInfoDTO', '快手本地生活', 'ksLocalStoreCode', 'ksLocalStoreName'],
  [8, 'mt', 'storeMeituanInfoDTO', '美团', 'meituanStoreCode', 'meituanStoreName'],
  [9, 'dewu', 'storeDewuInfoDTO', '得物', 'dewuStoreCode', 'dewuStoreName'],
  [10, 'pdd', 'storePddInfoDTO', '拼多多', 'pddStoreCode', 'pddStoreName'],
  [11, 'gaode', 'storeGaodeInfoDTO', '高德', 'gaodeStoreId', 'gaodeStoreName'],
] as const

export const platforms = table.map(([platformType, module, payloadKey, title, codeField, nameField]) => ({
  platformType,
  module,
  payloadKey,
  title,
  codeField,
  nameField,
}))
type Platform = (typeof platforms)[number]

const status = { notListed: '1', waiting: '2', listed: '3' }

export const listings = new Collection<ListingApplication & { id: string }>([])
const waiting = new Set<string>()

/** A platform's record with the licence from its release, or else with the store's licence. */
export const withLicences = (record: PlatformRecord): PlatformRecord =>
  record.storeBusinessLicenseInfo
    ? record
    : { ...record, storeBusinessLicenseInfoDTOList: sectionOf('business', record.storeCode).rows }

export function release(
  storeCode: string,
  { platformType, module, title, codeField, nameField }: Platform,
  sent: PlatformRecord,
  by: Person,
  { flags = { isEdit: '1' } as Step['values'], createTime = now() } = {},
) {
  // The key joins store and platform, so one store can wait for several platforms at the same
  // time.
  const key = `${storeCode} ${module}`
  if (waiting.has(key)) failAsRepeat(500, `该门店的${title}上架申请正在审批中，请勿重复提交`)
  // The key stays until `onEnd` removes it, whether the approval succeeds or not.
  waiting.add(key)

  const change = (fields: PlatformRecord) => layOver(module, storeCode, fields)
  // Clears these two fields unless `sent` contains them. With no licence of its own, the record
  // then gets the store's licences from `withLicences`. The status comes after `sent`, so a
  // request cannot set it.
  const anew = { storeBusinessLicenseInfo: undefined, jdWalletVerificationAccount: undefined }
  change({ ...anew, ...sent, platformStoreStatus: status.waiting })
  const listing = listings.insert({
    applyCode: `DS2025${500101 + listings.rows.length}`,
    storeCode,
    platformType,
    onlineStoreCode: String(sent[codeField] ?? ''),
    onlineStoreName: String(sent[nameField] ?? ''),
  })

  startApproval<ListingApplication & { flowEdit?: string }>(
    {
      pageKey: 'storeProfileOnlinePlatformApproval',
      urlQuery: { taskId: listing.applyCode },
      subject: `${sectionOf('user', storeCode).rows[0]?.storeName}，上架${title}`,
      by,
      related: [storeCode],
      steps: [{ nodeId: 'review', values: flags }],
      onAction({ result, data }) {
        // The store code and name exist in the listing and, under the platform's own field names,
        // in the archive. An approver's edit must reach both, or they would differ.
        if (result !== 'agree' || data?.flowEdit !== '1') return
        const { onlineStoreCode, onlineStoreName } = data
        Object.assign(listing, { onlineStoreCode, onlineStoreName })
        change({ [codeField]: onlineStoreCode, [nameField]: onlineStoreName })
      },
      onEnd(approved) {
        waiting.delete(key)
        change({ platformStoreStatus: approved ? status.listed : status.notListed })
      },
    },
    { createTime },
  )
}
