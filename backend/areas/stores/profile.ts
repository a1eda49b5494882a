import type {
  OnlineStoreAddress,
  StoreArchiveUserRecord,
  StoreBankAccount,
  StoreController,
  StoreLicence,
  StorePlatformAccount,
  StorePremises,
  StoreSales,
  StoreService,
  StoreStaff,
  StoreWarehouse,
} from '@/api/beforesaleStore'
import { fail } from '../../kit/calls'
import { Collection } from '../../kit/collection'
import { now, rows } from '../../kit/sample'
import { people, type User } from '../../world/people'
import { place } from '../../world/places'
import { archive, newCode, sectionOf, storesOf } from '../../world/storeArchive'

export interface SentArchive {
  storeUserBasicInfoDTO?: StoreArchiveUserRecord
  storeBasicInfoDTO?: StorePremises
  storeSalesInfoDTO?: StoreSales
  storeServiceInfoDTO?: StoreService
  storeActualControllerInfoDTOList?: StoreController[]
  storeBusinessLicenseInfoDTOList?: (StoreLicence & {
    businessLicenseOcr?: string[]
    legalPersonOcr?: string[]
  })[]
  storeWarehouseAddressInfoDTOList?: StoreWarehouse[]
  storeBankInfoDTOList?: StoreBankAccount[]
  storeOnlinePlatformAccountInfoDTOList?: StorePlatformAccount[]
}

type Store = StoreArchiveUserRecord & { id: string }
type Row = { id?: string }

export const onlineAddresses = new Collection<OnlineStoreAddress & { id: string; storeCode?: string }>([])

/** Finds the store to change it. Fails for users of a store, who can only read its archive. */
export function writableStore(user: User, storeCode: unknown) {
  const store = storesOf(user).rows.find(one => one.storeCode === storeCode) ?? fail(500, '门店不存在')
  return user.store ? fail(500, '门店账号无权修改门店档案') : store
}

/** The staff of a store: the people who can sign in there, and three without an account. */
export function staffOf({ storeCode, storeId, county }: Store): StoreStaff[] {
  const signedUp = people.filter(({ departments }) => departments.some(({ code }) => code === storeCode))
  const others = rows(3, i => ({
    name: ['钱小峰', '朱丽娜', '马国强'][i],
    phone: `1370${storeId}${101 + i}`,
  }))
  return [...signedUp, ...others].map(({ name, phone }, i) => ({
    id: `7${storeId}${i}`,
    storeCode,
    staffName: name,
    staffCode: `YG${storeId}0${i + 1}`,
    mobilePhone: phone,
    idCard: `${county}199${i}0815${storeId}`,
  }))
}

/**
 * Checks a complete list, and returns a function that stores it: rows with an id are updated, rows without one are
 * added, and missing rows are deleted.
 */
export function replacing<Sent extends Row>(
  stored: Pick<Collection<{ id: string }>, 'rows' | 'remove'> & { save(row: never): unknown },
  sent: Sent[] | undefined,
  what: string,
  complete: (row: Sent) => object,
) {
  const gone = sent?.findIndex(({ id }) => id && !stored.rows.some(row => row.id === String(id))) ?? -1
  if (gone >= 0) fail(500, `第${gone + 1}条${what}已被他人删除，请重新打开门店档案`)
  return () => {
    if (!sent) return
    stored.remove(
      stored.rows.filter(({ id }) => !sent.some(row => String(row.id) === id)).map(({ id }) => id),
    )
    for (const row of sent) stored.save({ ...row, ...complete(row) } as never)
  }
}

/** Updates a section that has only one record for each store, whatever id is sent. */
export function layOver(module: keyof typeof archive, storeCode: string | undefined, sent?: object) {
  const section = sectionOf(module, storeCode) as unknown as Collection<{ id: string; storeCode?: string }>
  return sent && section.save({ ...sent, storeCode, id: section.rows[0]?.id })
}

const sides = (photos?: string | string[]) => {
  const [idCardFrontUrl = '', idCardBackUrl = ''] = String(photos).split(',')
  return photos !== undefined && { idCardFrontUrl, idCardBackUrl }
}

export const withRegionNames = ({ county }: { county?: string }) => (county ? place(String(county)) : {})

let lastWarehouse = 50

function lists({ storeCode, storeId }: Store, sent: SentArchive) {
  const of = <Module extends keyof typeof archive>(module: Module) => sectionOf(module, storeCode)
  return [
    replacing(of('actual'), sent.storeActualControllerInfoDTOList, '实控人', row => ({
      storeCode,
      ...sides(row.actualControllerIdCardImageUrls),
    })),
    replacing(of('business'), sent.storeBusinessLicenseInfoDTOList, '营业执照', row => ({
      storeCode,
      ...(row.businessLicenseOcr && { businessLicenseUrl: row.businessLicenseOcr.join() }),
      ...sides(row.legalPersonOcr),
      businessLicenseOcr: undefined,
      legalPersonOcr: undefined,
    })),
    replacing(of('warehouse'), sent.storeWarehouseAddressInfoDTOList, '仓库地址', row => ({
      storeCode,
      owner: storeCode,
      ...withRegionNames(row),
      ...('defaultAddress' in row && { defaultAddress: Number(row.defaultAddress) ? 1 : 0 }),
      ...(row.addrServiceRange && { addrServiceRange: String(row.addrServiceRange) }),
      ...(!row.id && { warehouseCode: `W${storeId}${++lastWarehouse}`, approvalStatus: '3', country: 'CN' }),
    })),
    // saving a profile does not change the accounts for direct supply
    replacing(
      of('bank').where(({ bankCardTab }) => bankCardTab === 1),
      sent.storeBankInfoDTOList,
      '银行信息',
      () => ({ storeCode, bankCardTab: 1 }),
    ),
    replacing(of('online/account'), sent.storeOnlinePlatformAccountInfoDTOList, '线上平台账号', () => ({
      storeCode,
    })),
  ]
}

function checkGroup(user: User, group?: string) {
  if (user.store || (user.kind !== 'maker' && group !== user.merchant?.code))
    fail(500, '无权将门店归入该客户组')
}

/** Checks everything, and returns a function that stores it. */
function save(store: Store, sent: SentArchive) {
  const { storeCode, storeAuthCode } = store
  const changes = lists(store, sent)
  return () => {
    layOver('user', storeCode, { ...sent.storeUserBasicInfoDTO, storeAuthCode })
    layOver('basic', storeCode, sent.storeBasicInfoDTO)
    layOver('sales', storeCode, sent.storeSalesInfoDTO)
    layOver('service', storeCode, sent.storeServiceInfoDTO)
    for (const change of changes) change()
  }
}

export function updateArchive(user: User, sent: SentArchive) {
  const store = writableStore(user, sent.storeUserBasicInfoDTO?.storeCode)
  checkGroup(user, sent.storeUserBasicInfoDTO?.belongCustomerGroupCode ?? store.belongCustomerGroupCode)
  save(store, sent)()
}

/** Creates a store. `serviceRange` is used if the sent archive has none. */
export function createArchive(user: User, sent: SentArchive, serviceRange: string) {
  const { storeName, belongCustomerGroupCode } = sent.storeUserBasicInfoDTO ?? {}
  checkGroup(user, belongCustomerGroupCode)
  if (!storeName) fail(500, '门店名称不能为空')
  const number = archive.user.rows.length + 1
  const store = {
    storeCode: newCode(sent.storeWarehouseAddressInfoDTOList?.[0]?.county),
    storeId: String(3500 + number),
    storeAuthCode: `SQ${880000 + number}`,
    storeCreateTime: now(),
    serviceRange,
  }
  const fill = save({ ...store, id: '' }, sent)
  archive.user.insert(store)
  fill()
}

/** The store's merchant number at the bank. It stays the same if the store is registered again. */
export const merchantNumberOf = ({ storeId }: Store) => `82210000${storeId}`
