/** Applications for a new store, the check before an application, and the authorisation of a store. */
import type { Prospect } from './beforesaleProspect'
import type {
  LicenceCommon,
  Several,
  StoreBankAccount,
  StoreController,
  StoreDecoration,
  StorePremises,
  StoreWarehouse,
} from './beforesaleStore'
import type { PageQuery } from './query'
import type { Region } from './system'
import { get, patient, post, type PageResult } from '@/signin/request'

const external = '/zentrik-beforesale/portal/store/archive/external'

export interface PoolResult extends Prospect {
  /** "1" if the applicant meets the standard. */
  reviewResult?: string
  /** `metricStatus`: "2" means passed. */
  qualificationEvaluationList?: { metricName?: string; metricScore?: number; metricStatus?: string }[] | null
  /** `interviewOpinion`: "1" is in favour. */
  interviewFeedbackList?:
    { businessScope?: string; interviewType?: string; interviewOpinion?: string }[] | null
  storeSpecialApplyRemark?: string
}

export const fetchResourcePoolResult = (body: {
  bossName: string
  bossPhone?: string
  phoneNumber: string
  businessScopeList: string[]
  resourceType: '2'
}) => post<PoolResult | null>(`${external}/resourcePool/result`, body)

export const sendInterviewInvitation = (body: {
  businessScopeList: string[]
  customerResourcePoolId?: string
}) => post(`${external}/cooperation/sendMessage`, body, patient)

export const queryResourcePoolByApplyCode = (params: { applyCode: string }) =>
  get<(PoolResult & { customerResourcePoolVO?: PoolResult; remark?: string }) | null>(
    '/zentrik-beforesale/store/applyflow/queryResourcePoolByApplyCode',
    params,
  )

/** A licence, with the field names of applications. */
export interface ApplicationLicence extends LicenceCommon {
  taxIdentificationNumber?: string
  businessLicenseValidityType?: string
  businessLicenseValidFrom?: string
  businessLicenseValidTo?: string
  legalPersonIdCard?: string
  legalPersonIdCardValidType?: string
  legalPersonIdCardValidFrom?: string
  legalPersonIdCardValidTo?: string
  electronicSealContactPerson?: string
  electronicSealPhone?: string
  electronicSealIdCard?: string
  electronicSealEmail?: string
  businessLicenseUrls?: Several
  businessLicenseImageUrls?: Several
  legalPersonIdCardImageUrls?: Several
}

/** The application is stored flat: the fields of the controller and the licence are its own. */
export interface StoreApplication
  extends Region, StorePremises, StoreDecoration, StoreController, ApplicationLicence {
  applyCode?: string
  code?: string
  /** 1 pending, 2 and 3 in approval, 4 approved, 5 rejected, 6 expired. */
  approvalStatus?: number | string
  instanceId?: string
  nodeId?: string
  /** Sent with an approval's action: "1" if the record has been edited and has to be stored. */
  flowEdit?: string
  createTime?: string

  customerResourcePoolId?: string
  businessScopeList?: string[]
  bossName?: string
  /** The reason for applying without having passed the check. */
  remark?: string

  storeName?: string
  storeAbbrev?: string
  storeType?: string
  /** "2" moves the store named in `originalStore`. */
  applicationType?: string
  originalStore?: string
  originalStoreName?: string
  applyReason?: string
  /** "1" sales, "2" service. */
  businessRange?: Several
  belongCustomerGroupCode?: string
  belongCustomerGroupName?: string
  country?: string
  /** The county, under the name that some records use. */
  district?: string
  agentCustomerName?: string
  agentCustomerCode?: string
  agentSapCode?: string
  serviceCustomerName?: string
  serviceCustomerCode?: string
  serviceSapCode?: string
  serviceRange?: Several
  vehiclesServiceType?: Several
  serviceBrand?: Several

  warehouseAddrList?: StoreWarehouse[] | null
  bankInfoList?: StoreBankAccount[] | null

  competitorPositionImageUrls?: Several
  storeSceneFrontImageUrls?: Several
  storeSceneLeftImageUrls?: Several
  storeSceneRightImageUrls?: Several
  storeSceneInteriorPanoramaImageUrls?: Several
  storeSceneExteriorImageUrls?: Several
  storeProfitModelUrls?: Several
}

export const fetchStoreApplyPage = (query: PageQuery) =>
  post<PageResult<StoreApplication>>('/zentrik-beforesale/store/apply/page', query)

export const fetchStoreApplyDetail = (body: { id?: string; applyCode?: string }) =>
  post<StoreApplication | null>('/zentrik-beforesale/store/apply/detail', body)

export const submitStoreApplyFlow = (application: StoreApplication) =>
  post('/zentrik-beforesale/store/applyflow/submit', application, patient)

export interface Authorisation {
  bizFlowCode?: string
  approvalStatus?: string
  /** The type of letter. It decides which fields the letter has. */
  licenceType?: string
  headerName?: string
  impowerSideName?: string
  impowerRegion?: string
  startTime?: string
  endTime?: string
  productLine?: string
  storeName?: string
  storeLicenceName?: string
  storeAuthCode?: string
  detailedAddress?: string
  address?: string
  addressLabel?: string
  serviceRange?: string
  impowerDate?: string
  impowerYear?: string
}

export const fetchImpowerDetailByFlow = (flowNo: string) =>
  get<Authorisation | null>('/zentrik-beforesale/portal/impower/detail-by-flow', { flowNo })
