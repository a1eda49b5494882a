/*
 * Takes requests to list a store on an online platform and serves the resulting applications by
 * code. `release` does the work, and this code finds the platform and checks access.
 */
import type { PlatformRecord } from '@/api/beforesaleStore'
import type { fetchListingApplication, submitOnlinePlatformApproval } from '@/api/beforesaleStoreProfile'
import { fail, get, post } from '../../kit/calls'
import { approvalRecord } from '../../world/approvals'
import { storesOf } from '../../world/storeArchive'
import { listings, platforms, release } from './listings'
import { writableStore } from './profile'

const path = '/zentrik-beforesale/store/archive'

export default [
  post<typeof submitOnlinePlatformApproval>(`${path}/online-platform/approval`)(({ user, body }) => {
    // Has to precede `release`, which does not look at the user's rights to the store.
    writableStore(user, body.storeCode)
    // The platform is recognised by which payload the body contains. If there are several, the
    // first in the order of `platforms` is taken.
    const platform = platforms.find(({ payloadKey }) => body[payloadKey]) ?? fail(500, '缺少平台资料')
    release(body.storeCode, platform, body[platform.payloadKey] as PlatformRecord, user)
  }),
  get<typeof fetchListingApplication>(`${path}/store-online/info/getStoreOnlineStoreInfoByApplyCode`)(
    ({ user, query }) =>
      approvalRecord(user, query.applyCode, {
        rows: listings.rows,
        field: 'applyCode',
        // A listing records no owner, so it counts as the user's own if its store is among theirs.
        isOwn: listing => storesOf(user).rows.some(({ storeCode }) => storeCode === listing.storeCode),
      }),
  ),
]
