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
import { headers, merchants, stores } from '../../world/buyers'
import { get, post } from '../../kit/calls'
import { holdersOf, positions, posts, regionOf, regions, staff } from '../../world/fieldStaff'
import { people } from '../../world/people'

/** The merchants that an account may be given rights for: its own, or all of them for the maker's staff. */
function merchantsFor(account?: string) {
  const departments = people.find(one => one.account === account)?.departments ?? []
  const isMaker = departments.some(({ kind }) => kind === 'maker')
  return merchants.filter(
    merchant => isMaker || departments.some(one => one === merchant || one.merchant === merchant),
  )
}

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

  get<typeof fetchMerchantStoreList>('/vexor-system/zentrik/dept/merchantStoreList')(
    ({ query }): StoreNode[] =>
      merchantsFor(query.account).map(({ code, name }) => ({
        code,
        name,
        type: '1',
        childList: stores
          .filter(({ merchant }) => merchant?.code === code)
          .map(store => ({ code: store.code, name: store.name, type: '2' })),
      })),
  ),
  get<typeof queryCustomerHeaderByAccount>('/zentrik-beforesale/headerinfo/queryCustomerHeaderByAccount')(
    ({ query }): HeaderNode => ({
      code: 'ZT1001',
      name: '岚拓营销中心',
      childList: merchantsFor(query.account).map(({ code, name }) => ({
        code,
        name,
        childList: headers.rows
          .filter(({ merchantCode }) => merchantCode === code)
          .map(header => ({
            code: header.sapCustomerCode,
            name: header.customerName ?? '',
            isHeader: true,
          })),
      })),
    }),
  ),
]
