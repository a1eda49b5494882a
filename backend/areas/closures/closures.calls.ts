/*
 * Answers the calls for closing customers and stores: lists, details, submissions, and the store
 * data that a closure form fills in. Each handler limits the records to what the signed-in user
 * may see, through the user's kind, the readable stores or the approvals. Records reached through
 * an approval or a task are the exception to the lists: they open by id for people who don't have
 * them in their own list. Submitting a customer closure stores the record and then starts its
 * approval.
 */
import type * as customerApi from '@/api/beforesaleCustomerClosure'
import type * as storeApi from '@/api/beforesaleStoreClosure'
import { fail, get, post } from '../../kit/calls'
import { pageOf, type PageQuery } from '../../kit/query'
import { approvalRecord, mayRead } from '../../world/approvals'
import { customersOf } from '../../world/customers'
import type { User } from '../../world/people'
import { readableStores, sectionOf, storeRow } from '../../world/storeArchive'
import { worksOnRecord } from '../../world/taskLists'
import {
  askCustomerClosure,
  checkCustomerClosure,
  customerClosures,
  storeCustomerClosure,
} from './customerClosures'
import { seedClosures } from './seeds'
import { assets, saveStoreClosure, storeClosures, storeClosuresOf } from './storeClosures'

// Runs at import, before any request, so these approvals exist by the time the workflow calls add
// samples for the remaining kinds.
seedClosures()

const base = '/zentrik-beforesale'

/**
 * A fixed answer: the request's store or contents have no influence on it.
 */
const equipmentShares: Record<string, { undertakingRatio: number }> = {
  1: { undertakingRatio: 30 },
  2: { undertakingRatio: 20 },
  3: { undertakingRatio: 40 },
}

/**
 * An unknown code and a store outside the user's reach give the same refusal, so the reply doesn't
 * reveal which it was.
 */
const readableStore = (user: User, code?: string) =>
  readableStores(user).rows.find(({ storeCode }) => storeCode === code) ?? fail(500, '门店不存在')

/** A closure that an approval or a task refers to can be read by its id, even if it is not in the user's list. */
function storeClosureById(user: User, id: string) {
  const own = storeClosuresOf(user).rows
  const stored = storeClosures.rows.find(one => one.id === id)
  // The live record comes first, for its owner and for whoever has a task on it.
  if (stored && (own.includes(stored) || worksOnRecord(user, id))) return [stored]
  // Whoever may read it through an approval gets what `approvalRecord` finds for that id; for
  // others the result is an empty list, not an error.
  return mayRead(user, id) ? [approvalRecord(user, id, { rows: storeClosures.rows, field: 'id' })] : []
}

export default [
  post<typeof customerApi.fetchCustomerBasicInfoList>(`${base}/customerbasicinfo/list`)(({ user, body }) => {
    // Without a search text this is empty and matches any customer that has a name or a code.
    const search = (body.search ?? '').toLowerCase()
    return customersOf(user)
      .rows.filter(one =>
        [one.merchantName, one.merchantCode].some(text => text?.toLowerCase().includes(search)),
      )
      .map(({ id, merchantCode, merchantName }) => ({ id, merchantCode, merchantName }))
  }),
  post<typeof customerApi.fetchCustomerClosureApplyPage>(`${base}/customerclosureapply/page`)(
    ({ user, body }) => customerClosures.where(() => user.kind === 'maker').page(body),
  ),
  get<typeof customerApi.fetchCustomerClosureApplyDetail>(`${base}/customerclosureapply/detail`)(
    ({ user, query: { id = '' } }) => {
      // Three ways in: being the maker, an approval, or a task on the record. An unknown id and a
      // refused one both give null.
      const isOpen = user.kind === 'maker' || mayRead(user, id) || worksOnRecord(user, id)
      return customerClosures.rows.find(one => isOpen && one.id === id) ?? null
    },
  ),
  post<typeof customerApi.submitCustomerClosureApplyFlow>(`${base}/customerclosureapplyflow/submit`)(
    ({ user, body }) => {
      if (user.kind !== 'maker') fail(500, '无权发起闭户申请')
      // Has to come before the next line: a refusal here leaves neither a stored closure nor an
      // approval behind.
      checkCustomerClosure(body)
      askCustomerClosure(storeCustomerClosure(body), user)
    },
  ),

  post<typeof storeApi.fetchStoreClosureApplyPage>(`${base}/store/closure/apply/page`)(({ user, body }) => {
    // A filter on `id` switches from the user's own list to the lookup by id, which reaches
    // further. The value is made a string because record ids are compared as text.
    const id = body.items?.find(item => item?.field === 'id')?.fieldValue
    return id ? pageOf(storeClosureById(user, String(id))) : storeClosuresOf(user).page(body)
  }),
  post<typeof storeApi.saveOrUpdateStoreClosureApply>(`${base}/store/closure/apply/saveOrUpdate`)(
    ({ user, body }) => saveStoreClosure(user, body),
  ),
  post<typeof storeApi.fetchStoreAssetApplyPage, PageQuery>(`${base}/store/asset/apply/page`)(
    ({ user, body }) => {
      // Assets carry just a store code, so they are matched against the codes of the readable
      // stores.
      const codes = new Set(readableStores(user).rows.map(({ storeCode }) => storeCode))
      return assets.where(({ storeCode }) => codes.has(storeCode)).page(body)
    },
  ),
  get<typeof storeApi.fetchStoreBelongInfo>(`${base}/store/archive/service/belong-info`)(
    ({ user, query }) => {
      const { storeCode, storeType, headerName } = storeRow(readableStore(user, query.storeCode))
      // Either section may have no row. Each field below falls back from sales to service on its
      // own, so one reply can combine both.
      const [sales] = sectionOf('sales', storeCode).rows
      const [service] = sectionOf('service', storeCode).rows
      return {
        belongSalesCompanyName: sales?.belongSalesCompanyName ?? service?.serviceBelongSalesCompanyName,
        belongSalesCompanyCode: sales?.belongSalesCompanyCode ?? service?.serviceBelongSalesCompanyCode,
        belongHeaderName: headerName,
        belongHeaderCode: sales?.agentBelongingHeaderCode ?? service?.serviceBelongHeaderCode,
        isAuthorizedServiceCenter: storeType === '2',
      }
    },
  ),
  get<typeof storeApi.fetchDecorationStoreInfo>(`${base}/store/archive/decoration/getStoreInfo`)(
    ({ user, query }) => {
      const { storeCode, acreage } = storeRow(readableStore(user, query.storeCode))
      // The default `{}` covers a store without a decoration row: both fields are then undefined
      // while the area is still returned.
      const [{ decorationVersion, storeDecorationLevel } = {}] = sectionOf('decoration', storeCode).rows
      return { declarationArea: acreage, decorationVersion, storeDecorationLevel }
    },
  ),
  post<typeof storeApi.fetchAmountByStoreInfo>(`${base}/contractPolicyRules/getAmountByStoreInfo`)(
    () => equipmentShares,
  ),
]
