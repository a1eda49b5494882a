import type { DeliveryAddress } from './beforesaleAddress'
import type { Contract } from './beforesaleContract'
import type { Attachments, InvoiceTitleRecord } from './beforesaleHeader'
import type { ChangeData, ChangeRecord } from './changeRecord'
import type { PageQuery } from './query'
import type { CustomerCategory, Region } from './system'
import { get, patient, post, type PageResult } from '@/signin/request'

/** The basic data of a merchant as the maker's customer. */
export interface CustomerBasicInfo {
  id?: string
  /** The number of the latest approval. */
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
  /** "2" is frozen, for the reasons in the next field. */
  customerStatus?: string
  freezeReasonList?: string[]
  deposit?: number | string
  /** "2" in approval, "3" approved, "4" returned. */
  approvalStatus?: string
  approvalTime?: string
  createTime?: string
  updateTime?: string
}

/** A list row. The status and the scopes are each in one of several fields. */
export interface CustomerRow extends CustomerBasicInfo {
  cityName?: string
  customerGroupStatus?: string
  status?: string
  customerGroupStatusName?: string
  customerGroupStatusDesc?: string
  customerStatusName?: string
  statusName?: string
  businessScopeList?: string[]
  customerCategory?: string
  businessScope?: string
}

interface Child {
  id?: string
  customerBasicInfoId?: string
  customerName?: string
}

export interface ActualController extends Child {
  actualController?: string
  actualControllerIdcard?: string
  controllerPhone?: string
  legalRelation?: string
  actualControllerStatus?: string
}

export interface CustomerBankAccount extends Child {
  sapCustomerCode?: string
  unionPayNumber?: string
  /** "1" is a company's account, which needs a licence. */
  bankCardType?: string
  bankName?: string
  paymentBankAccount?: string
  cardholderName?: string
  customerBasicAttachList?: Attachments
}

export interface CustomerAddress extends DeliveryAddress {
  basicInfoId?: string
  addressType?: string
  /** The goods delivered there: "1" vehicles, "2" parts. */
  addressLabel?: string | string[]
  area?: string | number
  country?: string
}

export interface ChannelStaff extends Child, Region {
  basicInfoId?: string
  staffName?: string
  staffCode?: string
  staffType?: string
  mobilePhone?: string
  enterpriseWechatAccount?: string
  approvalStatus?: string
  country?: string
}

export interface PlatformAccount extends Child {
  /** A key of a dictionary. */
  platformName?: string
  accountCode?: string
  accountName?: string
}

/** A list, or a text with commas. */
type Codes = string | string[]

export interface AgentBasicInfo {
  id?: string
  agentBusinessCustomerId?: string
  authorizedProvinceCode?: string
  authorizedCityCode?: string
  authorizedDistrictCodes?: Codes
  authorizedRegionText?: string
  priceIncreaseLevel?: string
  authorizedAreaLevel?: string
  orderAvailableRebate?: string | number
  cooperationAgreement?: string
  createTime?: string
  updateTime?: string
  agentBusinessCustomerStatus?: string
  agentBusinessFreezeReasonList?: string[]
  agentBusinessCustomerApprovalStatus?: string
  agentApprovalTime?: string
}

type ChannelPost =
  'militaryRegionManager' | 'warZoneManager' | 'regionalManager' | 'salesperson' | 'channelCustomerService'

/** An agent's place in the maker's sales organisation, and the people in charge. */
export type ChannelInfo = Partial<
  Record<'id' | 'militaryRegion' | 'lastLevelRegion' | ChannelPost | `${ChannelPost}Name`, string>
>

/** The people in charge of a service provider. Each organisation and person is in one of two fields. */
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
  serviceProviderType?: Codes | null
  serviceProviderTypeList?: string[]
  undertakeProvinceCode?: string
  undertakeCityCode?: string
  undertakeDistrictCodes?: Codes
  cooperationAgreement?: string
  cooperationAgreementStatus?: string
  customerGroupStatus?: string
  customerStatus?: string
  freezeReason?: Codes
  freezeReasonList?: string[]
}

/** The lists of a customer, with the type of their rows. */
export interface CustomerChildren {
  actualControllerInfoList: ActualController
  headerInfoList: InvoiceTitleRecord
  customerBankInfoList: CustomerBankAccount
  customerDeliveryAddressList: CustomerAddress
  channelStaffProfileList: ChannelStaff
  contractInfoList: Contract
  platformAccountsList: PlatformAccount
}

/** Records that a customer has at most once. */
export interface CustomerSingles {
  agentBasicInfo?: AgentBasicInfo | null
  agentCustomerChannelInfo?: ChannelInfo | null
  serviceBasicInfo?: ServiceBasicInfo | null
}

/** A customer with all its lists and single records. */
export type CustomerProfile = CustomerBasicInfo &
  CustomerSingles & { [List in keyof CustomerChildren]?: CustomerChildren[List][] | null }

/** A profile as it is submitted, and as it is stored until the approval. */
export type CustomerFlow = CustomerBasicInfo &
  CustomerSingles & { [List in keyof CustomerChildren]?: ChangeRecord<CustomerChildren[List]>[] | null } & {
    freezeReason?: string
    /** A new customer, a change, or a returned application that is submitted again. */
    flowType?: 'NT0101' | 'NT0102' | 'RESUBMIT'
    /** "1" if the approver may have edited the record. */
    flowEdit?: '0' | '1'
    /** The customer was created with the six-step form, which uses other codes for document types. */
    h5SubmitFlag?: boolean
  }

export const fetchCustomerBasicInfoPage = (query: PageQuery) =>
  post<PageResult<CustomerRow>>('/zentrik-beforesale/customerbasicinfo/page', query, { timeout: 20_000 })

export const getCustomerBasicInfo = (params: { id: string } | { applyCode: string }) =>
  get<CustomerProfile>('/zentrik-beforesale/customerbasicinfo/detail', params)

export const fetchActualControllerPage = (query: PageQuery) =>
  post<PageResult<ActualController>>('/zentrik-beforesale/actualcontrollerinfo/page', query)

/** Fails if the controller cannot use this phone number. */
export const verifyControllerPhoneChanged = (controller: ActualController) =>
  get('/zentrik-beforesale/actualcontrollerinfo/verifyControllerPhoneChanged', { ...controller })

export const fetchCustomerBankPage = (query: PageQuery) =>
  post<PageResult<CustomerBankAccount>>('/zentrik-beforesale/customerbankinfo/page', query)

export const fetchPlatformAccountPage = (query: PageQuery) =>
  post<PageResult<PlatformAccount>>('/zentrik-beforesale/platformaccounts/page', query)

export const getAgentBasicInfo = (params: { customerBasicInfoId: string }) =>
  get<AgentBasicInfo | null>('/zentrik-beforesale/agentbasicinfo/detail', params)

export const getCustomerChannelInfo = (params: { customerBasicInfoId: string }) =>
  get<ChannelInfo | null>('/zentrik-beforesale/agentcustomerchannelinfo/detail', params)

export const getServiceBasicInfo = (params: { customerBasicInfoId: string }) =>
  get<ServiceBasicInfo | null>('/zentrik-beforesale/servicebasicinfo/detail', params)

/** The post code (`paramValue`) for each type of person in charge. */
export const getPositionInfoByParam = (params: { customerCategory: CustomerCategory }) =>
  get<{ positionDetails: { positionCode: string; paramValue: string }[] }>(
    '/zentrik-beforesale/customerbasicinfo/getPositionInfoByParam',
    params,
  )

/** Returns a warning or nothing. `userConfirmedVerification`: the user has accepted the warning. */
export const checkCustomerVerification = (customer: CustomerFlow & { userConfirmedVerification?: boolean }) =>
  post<string | null>('/zentrik-beforesale/customerbasicinfoflow/checkVerification', customer)

export const submitCustomerInfoFlow = (customer: CustomerFlow) =>
  post('/zentrik-beforesale/customerbasicinfoflow/submit', customer, patient)

export const queryChangeFlowData = (applyCode: string) =>
  get<CustomerFlow>('/zentrik-beforesale/customerbasicinfoflow/queryChangeFlowData', {
    applyCode,
    changeType: 'update',
  })

/** The fields that a change modifies. */
export const fetchCustomerChanges = (body: { changeTypeList: string[]; applyCode: string }) =>
  post<ChangeData>('/zentrik-beforesale/customerchangerecord/list/group', body)
