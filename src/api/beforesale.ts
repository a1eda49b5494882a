import type { PageQuery } from './query'
import type { CustomerCategory, Region } from './system'
import { get, post, type PageResult } from '@/signin/request'

export interface StaffProfile {
  staffName: string
  mobilePhone?: string
  account?: string
  orgInfoList?: { orgCode: string; orgName: string }[]
  postInfoList?: { postCode: string; postName: string }[]
}

export const getCurrentUserProfile = () =>
  get<StaffProfile>('/zentrik-beforesale/staffprofile/getCurrentUserProfile')

export interface HeaderNode {
  code: string
  name: string
  /** Set on billing headers; the other nodes group them. */
  isHeader?: boolean
  childList?: HeaderNode[]
}

export const queryCustomerHeaderByAccount = (account: string) =>
  get<HeaderNode>('/zentrik-beforesale/headerinfo/queryCustomerHeaderByAccount', { account })

/** Whom the maker invoices. */
export interface BillingHeader {
  id: string
  sapCustomerCode?: string
  customerCode?: string
  customerName?: string
  registeredAddress?: string
  /** Types: "40" pays for spare parts, "50" is a store's quota, "60" holds rebates. */
  accountDtoList?: HeaderAccount[] | null
  accountDto?: HeaderAccount | null
  /** 1 for the merchant's default. */
  isDefaultHeader?: number | string
}

interface HeaderAccount {
  accountType: string
  accountBalance: number | string
}

export const fetchHeaderInfoPage = (query: PageQuery) =>
  post<PageResult<BillingHeader>>('/zentrik-beforesale/headerinfo/page', query)

/** Where goods go: a merchant's delivery address, or a store's warehouse. */
export interface DeliveryAddress extends Region {
  id?: string
  warehouseCode?: string
  warehouseName?: string
  detailedAddress?: string
  /** All of the above in one text. */
  addressFullName?: string
  /** Merchants' addresses have the first name, stores' the second. */
  contactPerson?: string
  contactName?: string
  contactPhone?: string
  isDefaultDeliveryAddress?: number | string | boolean
  defaultAddress?: number | string | boolean
  /** Stores only: the kinds of business that the warehouse serves, "1,2". */
  addrServiceRange?: string | string[]
}

export const fetchCustomerDeliveryAddressPage = (query: PageQuery) =>
  post<PageResult<DeliveryAddress>>('/zentrik-beforesale/customerdeliveryaddress/page', query)

export const fetchStoreWarehouseAddressList = (query: { current: number; size: number; storeCode: string }) =>
  post<PageResult<DeliveryAddress> | DeliveryAddress[]>(
    '/zentrik-beforesale/client/store/warehouse/address/info/list',
    query,
  )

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
  serviceBasicInfo?: ServiceBasicInfo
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

export interface Contract {
  id: string
  contractNo?: string
  contractNoOa?: string
  contractName?: string
  templateName?: string
  signDate?: string
  contractStatus?: string
  contractAmount?: number | string
  province?: string
  city?: string
  county?: string
  contractDescribe?: string
  startTime?: string
  endTime?: string
  approvalTime?: string
}

export const fetchContractPage = (query: PageQuery) =>
  post<PageResult<Contract>>('/zentrik-beforesale/contract/page', query)

/** A contract that waits for approval. */
export interface SubmittedContract extends Contract {
  applicantName?: string
  submissionTime?: string
  customerName?: string
  /** Whom the maker invoices. */
  headerName?: string
}

export const fetchContractByFlowNo = (flowNo: string) =>
  get<SubmittedContract | null>('/zentrik-beforesale/contract/detail-by-flowno', { flowNo })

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

/** Somebody who wants to join the network. */
export interface Prospect extends Region {
  id?: string
  resourceType?: string
  /** Codes, once joined by commas and once as a list. */
  businessScope?: string
  businessScopeList?: string[]
  companyName?: string
  address?: string
  bossName?: string
  phoneNumber?: string
  education?: string
  birthDate?: string
  startupFunds?: number | string
  storeArea?: number | string
  localRelationRemark?: string
}

export const getResourcePoolDetail = (id: string) =>
  get<Prospect>('/zentrik-beforesale/customerresourcepool/detail', { id })

export const fetchStaffProfileList = (query: { staffType: '1'; search: string }) =>
  post<{ id: string; staffCode: string; staffName: string }[]>('/zentrik-beforesale/staffprofile/list', query)
