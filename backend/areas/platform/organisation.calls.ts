import type { getPositionInfoByParam } from '@/api/beforesaleCustomer'
import type { HeaderNode, queryCustomerHeaderByAccount } from '@/api/beforesaleHeader'
import type { fetchStaffProfileList } from '@/api/beforesaleStaff'
import type {
  fetchMerchantStoreList,
  fetchMilitaryRegionList,
  fetchPostOptions,
  fetchRegionOperatorList,
  getRegionOrgInfo,
  StoreNode,
} from '@/api/system'
import { headers, merchants } from '../../world/buyers'
import { get, post } from '../../kit/calls'
import { holdersOf, positions, posts, regionOf, regions, staff } from '../../world/fieldStaff'
import { accountOf, managedBy, type Account } from '../../world/accounts'
import type { User } from '../../world/people'

/** The merchants for which an account can get rights: those it works for, directly or in a store. */
const merchantsFor = ({ departments }: Account) =>
  merchants.filter(merchant => departments.some(one => one === merchant || one.merchant === merchant))

/** The stores that the user manages, by the account's merchants. */
export const storeTree = (user: User, account: Account): StoreNode[] =>
  merchantsFor(account).map(merchant => ({
    code: merchant.code,
    name: merchant.name,
    type: '1',
    childList: [
      ...managedBy(user)
        .filter(one => one.merchant === merchant)
        .map(({ code, name }) => ({ code, name, type: '2' })),
      { code: `${merchant.code}-CK`, name: '中心仓', type: '3' },
    ],
  }))

export const headerTree = (account: Account): HeaderNode[] =>
  merchantsFor(account).map(({ code, name }) => ({
    code,
    name,
    childList: [
      ...headers.rows
        .filter(({ merchantCode }) => merchantCode === code)
        .map(header => ({ code: header.sapCustomerCode, name: header.customerName ?? '', isHeader: true })),
      { code: `${code}-CW`, name: '财务部' },
    ],
  }))

export default [
  get<typeof fetchPostOptions>('/vexor-system/post/select')(() => posts),
  post<typeof fetchStaffProfileList>('/zentrik-beforesale/staffprofile/list')(({ body: { search = '' } }) =>
    staff.filter(({ staffName, staffCode }) => staffName.includes(search) || staffCode.includes(search)),
  ),

  get<typeof fetchMilitaryRegionList>('/vexor-system/zentrik/dept/region/militaryList')(
    ({ query }) => regions[query.categoryType ?? '1'],
  ),
  get<typeof getRegionOrgInfo>('/vexor-system/zentrik/dept/region/regionOrgInfo')(({ query }) =>
    regionOf(query.distCode, query.categoryType),
  ),
  get<typeof fetchRegionOperatorList>('/vexor-system/zentrik/dept/region/operList')(
    ({ query: { leafOrgId = '', postCodes = '' } }) =>
      Object.fromEntries(postCodes.split(',').map(postCode => [postCode, holdersOf(leafOrgId, postCode)])),
  ),
  get<typeof getPositionInfoByParam>('/zentrik-beforesale/customerbasicinfo/getPositionInfoByParam')(
    ({ query }) => ({
      positionDetails: positions[query.customerCategory ?? '1'],
    }),
  ),

  get<typeof fetchMerchantStoreList>('/vexor-system/zentrik/dept/merchantStoreList')(({ user, query }) =>
    storeTree(user, accountOf(user, query.account)),
  ),
  get<typeof queryCustomerHeaderByAccount>('/zentrik-beforesale/headerinfo/queryCustomerHeaderByAccount')(
    ({ user, query }): HeaderNode => ({
      code: 'ZT1001',
      name: '岚拓营销中心',
      childList: headerTree(accountOf(user, query.account)),
    }),
  ),
]
