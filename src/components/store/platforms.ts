/** The platforms that a store can be listed on: for the profile's panels, their release, and its approval. */
import {
  fetchExternalStaffInfoPage,
  fetchOnlineAddressPage,
  type OnlineStoreAddress,
} from '@/api/beforesaleStore'
import { allRows } from '@/utils/allRows'

const closing = ['addressId', 'platformStoreStatus', 'verificationAccount', 'isPhysicalBusinessLicense']
const payee = ['payeeAccount', 'payeeAccountName', 'loginAccount']
const place = ['addressId', 'platformStoreStatus', 'isPhysicalBusinessLicense']

const table = [
  {
    key: 'jd',
    code: '1',
    module: 'jd',
    payloadKey: 'storeJDInfoDTO',
    titleKey: 'storeOnlinePlatform.platform.jd',
    storeCodeField: 'jdStoreCode',
    storeNameField: 'jdStoreName',
    fields: ['jdStoreCode', 'jdStoreName', 'jdFinanceAccount', ...closing],
  },
  {
    key: 'tm',
    code: '2',
    module: 'tm',
    payloadKey: 'storeTmallInfoDTO',
    titleKey: 'storeOnlinePlatform.platform.tmall',
    storeCodeField: 'tmStoreCode',
    storeNameField: 'tmStoreName',
    fields: ['tmStoreName', 'tmStoreCode', 'alipayAccount', 'paymentName', 'verificationAccount', ...place],
  },
  {
    key: 'dy',
    code: '4',
    module: 'dy',
    payloadKey: 'storeDouyinInfoDTO',
    titleKey: 'storeOnlinePlatform.platform.douyin',
    storeCodeField: 'dyStoreCode',
    storeNameField: 'dyStoreName',
    fields: ['dyStoreName', 'dyStoreCode', ...closing],
  },
  {
    key: 'dyLocal',
    code: '5',
    module: 'dy/local',
    payloadKey: 'storeDouyinLocalInfoDTO',
    titleKey: 'storeOnlinePlatform.platform.douyinLocal',
    storeCodeField: 'dyLocalStoreCode',
    storeNameField: 'dyLocalStoreName',
    fields: ['dyLocalStoreName', 'dyLocalStoreCode', 'dyVisitorLoginMobile', ...payee, ...closing],
    visitorPhoneField: 'dyVisitorLoginMobile',
  },
  {
    key: 'ksLocal',
    code: '7',
    module: 'ks/local',
    payloadKey: 'storeKuaishouLocalInfoDTO',
    titleKey: 'storeOnlinePlatform.platform.kuaishouLocal',
    storeCodeField: 'ksLocalStoreCode',
    storeNameField: 'ksLocalStoreName',
    fields: ['ksLocalStoreName', 'ksLocalStoreCode', 'loginAccount', 'verificationAccount', ...place],
    visitorPhoneField: 'ksVisitorLoginMobile',
  },
  {
    key: 'mt',
    code: '8',
    module: 'mt',
    payloadKey: 'storeMeituanInfoDTO',
    titleKey: 'storeOnlinePlatform.platform.meituan',
    storeCodeField: 'meituanStoreCode',
    storeNameField: 'meituanStoreName',
    fields: ['meituanStoreName', 'meituanStoreCode', ...payee, ...closing],
  },
  {
    key: 'dewu',
    code: '9',
    module: 'dewu',
    payloadKey: 'storeDewuInfoDTO',
    titleKey: 'storeOnlinePlatform.platform.dewu',
    storeCodeField: 'dewuStoreCode',
    storeNameField: 'dewuStoreName',
    fields: ['dewuStoreName', 'dewuStoreCode', ...payee, ...closing],
  },
  {
    key: 'pdd',
    code: '10',
    module: 'pdd',
    payloadKey: 'storePddInfoDTO',
    titleKey: 'storeOnlinePlatform.platform.pdd',
    storeCodeField: 'pddStoreCode',
    storeNameField: 'pddStoreName',
    fields: ['pddStoreName', 'pddStoreCode', ...place],
  },
  {
    key: 'gaode',
    code: '11',
    module: 'gaode',
    payloadKey: 'storeGaodeInfoDTO',
    titleKey: 'storeOnlinePlatform.platform.gaode',
    storeCodeField: 'gaodeStoreId',
    storeNameField: 'gaodeStoreName',
    fields: [
      ...['gaodeStoreName', 'gaodeStoreId', 'alipayAccount', 'alipayAuthName', 'alipayAuthIdcard'],
      ...['verificationAccount', ...place],
    ],
    releasesUnnamed: true,
  },
] as const

export interface PlatformConfig {
  key: (typeof table)[number]['key']
  code: string
  module: (typeof table)[number]['module']
  /** What its record is called in a release. */
  payloadKey: string
  titleKey: string
  /** Where it keeps the code and the name that the platform gave the store. */
  storeCodeField: string
  storeNameField: string
  /** In the order of the screen. */
  fields: readonly string[]
  /** Has to be a mobile number, where it is filled in. */
  visitorPhoneField?: string
  /** The listing can be released without the platform's store code and name. */
  releasesUnnamed?: boolean
}

/** In the order of their codes, of which 3 and 6 are not in use. */
export const platformConfigs: readonly PlatformConfig[] = table

// A platform's record names an online address and the store's staff by their ids.

export const readOnlineAddresses = async (onlineInfoId?: string) =>
  onlineInfoId ? allRows(page => fetchOnlineAddressPage(onlineInfoId, page), 200) : []

export const readStoreStaff = (storeCode: string) =>
  allRows(page => fetchExternalStaffInfoPage(storeCode, page), 200)

export const addressLabel = (address: OnlineStoreAddress) =>
  [
    address.provinceName || address.province,
    address.cityName || address.city,
    address.countyName || address.county,
    address.detailAddress,
  ].join('')
