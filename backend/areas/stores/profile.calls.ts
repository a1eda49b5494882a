import type * as api from '@/api/beforesaleStore'
import type * as profile from '@/api/beforesaleStoreProfile'
import { fail, get, post } from '../../kit/calls'
import { pageOf, type PageQuery } from '../../kit/query'
import { customers } from '../../world/customers'
import { staff } from '../../world/fieldStaff'
import type { User } from '../../world/people'
import { readableStores, storeRow, storesOf } from '../../world/storeArchive'
import {
  createArchive,
  layOver,
  onlineAddresses,
  replacing,
  staffOf,
  updateArchive,
  withRegionNames,
  writableStore,
  type SentArchive,
} from './profile'
import { seedProfiles } from './profileSeeds'

seedProfiles()

const service = '/zentrik-beforesale'
const path = `${service}/store/archive`
const portal = `${service}/portal/store/archive`

/** The customer group with this code, if the user can read it or one of its stores. */
function groupOf(user: User, code?: string) {
  const isOpen =
    user.kind === 'maker' || readableStores(user).rows.some(store => store.belongCustomerGroupCode === code)
  return customers.rows.find(({ merchantCode }) => isOpen && merchantCode === code)
}
const nameOf = (id?: string) => staff.find(one => one.id === id)?.staffName

export default [
  post<typeof profile.fetchStoreProfilePage>(`${portal}/user/page`)(({ user, body }) =>
    pageOf(storesOf(user).rows.map(storeRow), body),
  ),
  post<typeof api.updateExperienceStoreArchive, SentArchive>(`${portal}/experience/update`)(
    ({ user, body }) => updateArchive(user, body),
  ),
  post<typeof api.createExperienceStoreArchive, SentArchive>(`${portal}/experience/create`)(
    ({ user, body }) => createArchive(user, body, '1'),
  ),
  post<typeof api.createServiceStoreArchive, SentArchive>(`${portal}/service/create`)(({ user, body }) =>
    createArchive(user, body, '2'),
  ),

  post<null, profile.SectionUpdates['min/program']>(`${path}/min/program/update`)(({ user, body }) => {
    layOver('min/program', writableStore(user, body.storeCode).storeCode, body)
  }),
  post<null, profile.SectionUpdates['online/info']>(`${path}/online/info/update`)(({ user, body }) => {
    const { onlineStoreDetailAddressList, ...record } = body
    const { storeCode, storeId } = writableStore(user, record.storeCode)
    const stored = onlineAddresses.where(address => address.storeCode === storeCode)
    const saveAddresses = replacing(stored, onlineStoreDetailAddressList, '线上地址', address => ({
      storeCode,
      onlineInfoId: online!.id,
      poiId: address.poiId ?? `B0${storeId}${Date.now() % 1e5}`,
      ...withRegionNames(address),
    }))
    const online = layOver('online/info', storeCode, record)
    saveAddresses()
  }),

  post<typeof api.fetchOnlineAddressPage, PageQuery>(`${path}/online/address/page`)(({ user, body }) => {
    const codes = readableStores(user).rows.map(({ storeCode }) => storeCode)
    // the oldest first, because the bank gets the region of the first address
    return pageOf(onlineAddresses.rows.filter(({ storeCode }) => codes.includes(storeCode)).reverse(), body)
  }),
  post<typeof profile.deleteOnlineAddress>(`${path}/online/address/delete`)(({ user, body }) => {
    // also succeeds if the address has already been deleted
    const address = onlineAddresses.rows.find(({ id }) => id === String(body.id))
    if (address && writableStore(user, address.storeCode)) onlineAddresses.remove([address.id])
  }),
  post<typeof api.fetchExternalStaffInfoPage, PageQuery & { storeCode?: string }>(
    `${path}/external/staff/info/page`,
  )(({ user, body }) => {
    if (!body.storeCode) fail(400, '门店编码不能为空')
    return pageOf(
      readableStores(user)
        .rows.filter(store => store.storeCode === body.storeCode)
        .flatMap(staffOf),
      body,
    )
  }),

  get<typeof profile.fetchAgentChannelInfo>(`${service}/agentcustomerchannelinfo/queryByMerchantCode`)(
    ({ user, query }) => {
      const salesperson = groupOf(user, query.merchantCode)?.agentCustomerChannelInfo?.salesperson
      return salesperson ? { salesperson, salespersonName: nameOf(salesperson) } : null
    },
  ),
  get<typeof profile.fetchCustomerTypeRegionInfo>(
    `${service}/client/customer-type-region-info-by-merchant-code`,
  )(({ user, query }) => {
    const serviceManager = groupOf(user, query.merchantCode)?.serviceBasicInfo?.serviceManager
    return serviceManager ? { serviceManager, serviceManagerName: nameOf(serviceManager) } : null
  }),
]
