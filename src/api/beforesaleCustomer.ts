import type { CustomerCategory } from './system'
import type { BillingHeader } from './beforesaleHeader'
import type { DeliveryAddress } from './beforesaleAddress'
import { get, post } from '@/signin/request'

/** What is known of a merchant as the maker's customer. */
export interface CustomerBasicInfo {
  id?: string
  /** Of the approval that it went through last. */
  applyCode?: string
  merchantCode?: string
  merchantName?: string
  customerClass?: string
  customerTypeList?: string[]
  customerCategoryList?: string[]
  country?: string
  province?: string
  city?: string
  county?: string
  detailedAddress?: string
  customerStatus?: string
  deposit?: number | string
  approvalStatus?: string
  approvalTime?: string
  createTime?: string
  updateTime?: string
}

/** With all that belongs to it; the sections of its screen know the other lists. */
export interface CustomerProfile extends CustomerBasicInfo {
  headerInfoList?: BillingHeader[]
  customerDeliveryAddressList?: DeliveryAddress[]
  serviceBasicInfo?: ServiceBasicInfo | null
}

export const getCustomerBasicInfo = (params: { id: string } | { applyCode: string }) =>
  get<CustomerProfile>('/zentrik-beforesale/customerbasicinfo/detail', params)

/** Answers with a warning, if there is one. Once the user has accepted it, `userConfirmedVerification` says so. */
export const checkCustomerVerification = (
  customer: CustomerBasicInfo & { userConfirmedVerification?: boolean },
) => post<string | null>('/zentrik-beforesale/customerbasicinfoflow/checkVerification', customer)

export const submitCustomerInfoFlow = (customer: CustomerBasicInfo) =>
  post('/zentrik-beforesale/customerbasicinfoflow/submit', customer)

/** Which post code (`paramValue`) stands for which responsible person. */
export const getPositionInfoByParam = (params: { customerCategory: CustomerCategory }) =>
  get<{ positionDetails: { positionCode: string; paramValue: string }[] }>(
    '/zentrik-beforesale/customerbasicinfo/getPositionInfoByParam',
    params,
  )

/** Who serves a service provider; each organisation and person comes under one of two names. */
export interface ServiceBasicInfo {
  id?: string
  region?: string
  regionId?: string
  regionName?: string
  area?: string
  areaId?: string
  areaName?: string
  regionalManager?: string
  regionalManagerId?: string
  regionalManagerName?: string
  serviceManager?: string
  serviceManagerId?: string
  serviceManagerName?: string
  serviceProviderType?: string
  undertakeProvinceCode?: string
  undertakeCityCode?: string
  undertakeDistrictCodes?: string
  cooperationAgreement?: string
  cooperationAgreementStatus?: string
  customerGroupStatus?: string
  customerStatus?: string
  freezeReason?: string
}

export const getServiceBasicInfo = (params: { customerBasicInfoId: string }) =>
  get<ServiceBasicInfo | null>('/zentrik-beforesale/servicebasicinfo/detail', params)
