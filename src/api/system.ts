import { get } from '@/signin/request'

/** One entry of a dictionary: the value that records hold, and what it is called. */
export interface DictionaryItem {
  dictKey: string
  dictValue: string
  sort?: number
  /** English is "en" here, not "en-US". */
  dictLanguageList?: { languageType: string; languageValue: string }[]
}

export interface RegionItem {
  code: string
  name: string
}

/** As records keep it: each level as a code, its name beside it. */
export interface Region {
  province?: string
  provinceName?: string
  city?: string
  cityName?: string
  county?: string
  countyName?: string
}

/** Several dictionaries at once, their codes joined by commas; unknown ones are missing from the reply. */
export const fetchBizDictionaries = (params: { codes: string }) =>
  get<Record<string, DictionaryItem[] | undefined>>('/vexor-system/dict-plugin/dictionary-biz', params)

export const getBizDictionaryByCode = (code: string) =>
  get<DictionaryItem[]>('/vexor-system/dict-biz/dictionary', { code })

export const getSystemDictionary = (code: string) =>
  get<DictionaryItem[]>('/vexor-system/dict/dictionary', { code })

/** "CN" has the provinces, a province its cities, a city its counties. */
export const fetchRegionChildren = (code: string) =>
  get<RegionItem[]>('/vexor-system/region/select', { code })

/** Agents are category "1", service providers "2". */
export type CustomerCategory = '1' | '2'

/** The sales organisations in charge of a county. */
export const getRegionOrgInfo = (params: { distCode: string; categoryType: CustomerCategory }) =>
  get<{ topOrgId: string; leafOrgId: string } | null>(
    '/vexor-system/zentrik/dept/region/regionOrgInfo',
    params,
  )

export interface RegionOrg {
  orgId: string
  orgName: string
  leafOrgList?: RegionOrg[]
}

export const fetchMilitaryRegionList = (params: { categoryType: CustomerCategory }) =>
  get<RegionOrg[]>('/vexor-system/zentrik/dept/region/militaryList', params)

/** Who holds which post in a region, by post code. */
export const fetchRegionOperatorList = (params: {
  parentOrgId: string
  leafOrgId: string
  postCodes: string
}) =>
  get<Record<string, { operId: string | number; operName: string }[]>>(
    '/vexor-system/zentrik/dept/region/operList',
    params,
  )

/** A post that somebody may hold. */
export interface PostOption {
  postCode: string
  postName: string
  children?: PostOption[]
}

export const fetchPostOptions = (tenantId?: string) =>
  get<PostOption[]>('/vexor-system/post/select', { tenantId })

/** The posts of merchants (category "2") or stores ("3"), in sales ("1") or service ("2"); codes joined by commas. */
export const fetchPostList = (params: { serviceRange: string; categories: string }) =>
  get<PostOption[]>('/vexor-system/zentrik/post/list', params)

export interface StoreNode {
  code: string
  name: string
  /** "2" for a store; anything else groups them. */
  type: string
  childList?: StoreNode[]
}

/** The stores that an account may be given. */
export const fetchMerchantStoreList = (account: string) =>
  get<StoreNode[]>('/vexor-system/zentrik/dept/merchantStoreList', { account })

/** A parameter of the installation, such as the post whose holders may do something ("is_ame", "is_ba"). */
export const getParamDetail = (params: { paramKey: string }) =>
  get<{ paramValue?: string } | null>('/vexor-system/param/detail', params)

/** A store or merchant that the signed-in person works for, with their account there. */
export interface DeptAccount {
  deptId: string
  /** Absent in some old departments. */
  deptCode?: string
  deptName: string
  showName?: string
  parentDeptName?: string
  account: string
  /** The department that the person acts for now. */
  current?: boolean
}

export const fetchDeptAccountList = () =>
  get<DeptAccount[] | null>('/vexor-system/zentrik/user/deptAccountList', undefined, {
    headers: { 'X-No-Toast': '1' },
  })

/** The merchants that the user may ask about. */
export const fetchMerchantList = () =>
  get<{ merchantId: string; merchantCode: string; merchantName: string }[]>(
    '/vexor-system/zentrik/dept/merchantList',
  )

export interface StoreOption {
  storeId: string
  storeCode: string
  storeName: string
}

export const fetchAllStoreList = () => get<StoreOption[]>('/vexor-system/zentrik/dept/allStoreList')

/** The stores of one kind of business: 2 for service. */
export const fetchStoreListByServiceRange = (params?: { serviceRange: number }) =>
  get<StoreOption[]>('/vexor-system/zentrik/dept/allStoreListByServiceRange', params)
