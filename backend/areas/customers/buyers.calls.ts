/*
 * Answers the calls that a buyer needs around an order: headers and their balance, the sales
 * organisation, the store's quota, delivery addresses, and the merchants and stores to choose
 * from. What a user gets depends on their kind, merchant and store, and the maker's staff see all
 * merchants and stores. The data comes from `world/buyers`, and small converters give departments
 * the field names that each call expects.
 */
import type { fetchStoreAccountInfo } from '@/api/aftersaleCart'
import type { fetchOrderHeaderList, setDefaultHeader } from '@/api/aftersaleHeader'
import type {
  fetchAvailableBalance,
  getOrderHeader,
  getSaleOrg,
  SalesOrganisation,
} from '@/api/aftersaleOrder'
import type { fetchStoreWarehouseAddressList } from '@/api/beforesaleAddress'
import type { fetchAllStoreList, fetchMerchantList, fetchStoreListByServiceRange } from '@/api/system'
import { addressesOf, defaultHeader, headersOf, merchants, quotaOf, stores } from '../../world/buyers'
import { fail, get, post } from '../../kit/calls'
import type { Department, User } from '../../world/people'

/**
 * The merchant's code decides the sales company: one that starts with F51 belongs to N135, and any
 * other to N129. A user without a merchant also gets N129, with an empty merchant.
 */
const saleOrgOf = ({ merchant }: User): SalesOrganisation => ({
  merchantCode: merchant?.code ?? '',
  merchantName: merchant?.name ?? '',
  salesCompanyCode: merchant?.code.startsWith('F51') ? 'N135' : 'N129',
  salesCompanyName: merchant?.code.startsWith('F51') ? '岚拓西南销售有限公司' : '岚拓华东销售有限公司',
  distributionChannelCode: '20',
  sellCode: '2000',
  shippingTerms: '01',
})

const asMerchant = ({ id, code, name }: Department) => ({
  merchantId: id,
  merchantCode: code,
  merchantName: name,
})
/**
 * Both store lists use this but differ in reach. `allStoreList` gives a user who belongs to a
 * store only that store, while `allStoreListByServiceRange` gives all stores of the user's
 * merchant.
 */
const asStore = ({ id, code, name }: Department) => ({ storeId: id, storeCode: code, storeName: name })

export default [
  // the oldest first: a cart starts with the first header, which must not change when a new one is added
  get<typeof fetchOrderHeaderList>('/zentrik-aftersale/order/headerList')(({ user }) =>
    headersOf(user).rows.sort((a, b) => Number(a.id) - Number(b.id)),
  ),
  get<typeof getOrderHeader>('/zentrik-aftersale/order/header')(({ user, query }) =>
    // the maker's staff can load anybody's header
    user.kind === 'maker' || query.merchantCode === user.merchant?.code
      ? (defaultHeader(query.merchantCode) ?? null)
      : null,
  ),
  get<typeof fetchAvailableBalance>('/zentrik-aftersale/order/availableBalance')(({ user, query }) => {
    // Searches only the user's own headers, so the code of somebody else's header is treated as
    // unknown.
    const header = headersOf(user).rows.find(one => one.sapCustomerCode === query.sapCustomerCode)
    // A header without accounts fails in the same way as a missing one. A balance of 0 is a valid
    // result, because `??` replaces only null and undefined.
    return Number(header?.accountDtoList?.[0]?.accountBalance ?? fail(500, '抬头不存在'))
  }),
  post<typeof setDefaultHeader>('/zentrik-aftersale/order/defaultHeaderSet')(({ user, query }) => {
    const chosen = headersOf(user).get(query.headerId)
    // Clears the flag on all other headers in the same pass, so that one default remains. The
    // comparison is by object, so `chosen` must be the stored row and not a copy.
    for (const header of headersOf(user).rows) header.isDefaultHeader = header === chosen ? 1 : 0
  }),
  get<typeof getSaleOrg>('/zentrik-aftersale/order/saleOrg')(({ user }) => saleOrgOf(user)),
  get<typeof fetchStoreAccountInfo>('/zentrik-aftersale/cart/store/account')(({ user }) => {
    const quota = quotaOf(user.store)
    // Null means that no quota is defined for the store. A quota of 0 still returns an account,
    // with a balance of 0.
    return quota === undefined ? null : { accountDtoList: [{ accountType: '50', accountBalance: quota }] }
  }),

  post<typeof fetchStoreWarehouseAddressList>('/zentrik-beforesale/client/store/warehouse/address/info/list')(
    ({ user, body }) => addressesOf(user.store).page(body),
  ),

  // merchants can load their own stores; stores can load those of the same merchant
  get<typeof fetchMerchantList>('/vexor-system/zentrik/dept/merchantList')(({ user }) =>
    merchants
      .filter(
        // an agent can request goods from any other agent
        one =>
          user.kind === 'maker' || one === user.merchant || (user.kind === 'agent' && one.kind === 'agent'),
      )
      .map(asMerchant),
  ),
  get<typeof fetchAllStoreList>('/vexor-system/zentrik/dept/allStoreList')(({ user }) =>
    stores
      .filter(
        one => user.kind === 'maker' || one === user.store || (!user.store && one.merchant === user.merchant),
      )
      .map(asStore),
  ),
  get<typeof fetchStoreListByServiceRange>('/vexor-system/zentrik/dept/allStoreListByServiceRange')(
    ({ user }) => stores.filter(one => user.kind === 'maker' || one.merchant === user.merchant).map(asStore),
  ),
]
