import { get } from '@/signin/request'

/** An entry of a dictionary: a stored value and its label. */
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

/** A region in a record: a code and a name for each level. */
export interface Region {
  province?: string
  provinceName?: string
  city?: string
  cityName?: string
  county?: string
  countyName?: string
}

/** Several dictionaries. `codes` is joined by commas. Unknown dictionaries are missing in the reply. */
export const fetchBizDictionaries = (params: { codes: string }) =>
  get<Record<string, DictionaryItem[] | undefined>>('/vexor-system/dict-plugin/dictionary-biz', params)

export const getBizDictionaryByCode = (code: string) =>
  get<DictionaryItem[]>('/vexor-system/dict-biz/dictionary', { code })

export const getSystemDictionary = (code: string) =>
  get<DictionaryItem[]>('/vexor-system/dict/dictionary', { code })

/** The places in a region: provinces for "CN", cities for a province, counties for a city. */
export const fetchRegionChildren = (code: string) =>
  get<RegionItem[]>('/vexor-system/region/select', { code })

/** "1" agents, "2" service providers. */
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

/** The staff of a region, by post code. */
export const fetchRegionOperatorList = (params: {
  parentOrgId: string
  leafOrgId: string
  postCodes: string
}) =>
  get<Record<string, { operId: string | number; operName: string }[]>>(
    '/vexor-system/zentrik/dept/region/operList',
    params,
  )

/** A post for staff. */
export interface PostOption {
  postCode: string
  postName: string
  children?: PostOption[]
}

export const fetchPostOptions = (tenantId?: string) =>
  get<PostOption[]>('/vexor-system/post/select', { tenantId })

/**
 * The posts of merchants (category "2") or stores ("3"), in sales (range "1") or service ("2"). Codes are joined by
 * commas.
 */
export const fetchPostList = (params: { serviceRange: string; categories: string }) =>
  get<PostOption[]>('/vexor-system/zentrik/post/list', params)

export interface StoreNode {
  code: string
  name: string
  /** "2" for a store; all other nodes are groups. */
  type: string
  childList?: StoreNode[]
}

/** The stores that can be assigned to an account. */
export const fetchMerchantStoreList = (account: string) =>
  get<StoreNode[]>('/vexor-system/zentrik/dept/merchantStoreList', { account })

/** A setting of the installation, such as the post that has a certain right ("is_ame", "is_ba"). */
export const getParamDetail = (params: { paramKey: string }) =>
  get<{ paramValue?: string } | null>('/vexor-system/param/detail', params)

/** One of the stores and merchants that the user works for, with their account there. */
export interface DeptAccount {
  deptId: string
  /** Missing for some old departments. */
  deptCode?: string
  deptName: string
  showName?: string
  parentDeptName?: string
  account: string
  /** true for the department that the user is signed in for. */
  current?: boolean
}

export const fetchDeptAccountList = () =>
  get<DeptAccount[] | null>('/vexor-system/zentrik/user/deptAccountList', undefined, {
    headers: { 'X-No-Toast': '1' },
  })

/** The merchants whose data the user can request. */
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

/** The stores of a business range: 2 for service. */
export const fetchStoreListByServiceRange = (params?: { serviceRange: number }) =>
  get<StoreOption[]>('/vexor-system/zentrik/dept/allStoreListByServiceRange', params)
