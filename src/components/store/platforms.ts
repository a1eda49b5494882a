/** The online platforms for stores: used by the profile, the release and its approval. */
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
      'gaodeStoreName',
      'gaodeStoreId',
      'alipayAccount',
      'alipayAuthName',
      'alipayAuthIdcard',
      'verificationAccount',
      ...place,
    ],
    releasesUnnamed: true,
  },
] as const

export interface PlatformConfig {
  key: (typeof table)[number]['key']
  code: string
  module: (typeof table)[number]['module']
  /** The key of its record in a release. */
  payloadKey: string
  titleKey: string
  /** The fields for the store's code and name on the platform. */
  storeCodeField: string
  storeNameField: string
  /** In the order of the screen. */
  fields: readonly string[]
  /** The field that has to be a mobile number if it is filled in. */
  visitorPhoneField?: string
  /** The store can be released without a code and name on the platform. */
  releasesUnnamed?: boolean
}

/** Sorted by code. The codes 3 and 6 are not in use. */
export const platformConfigs: readonly PlatformConfig[] = table

// A platform's record contains the ids of an online address and of staff; these calls load their names.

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
