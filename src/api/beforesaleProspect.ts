import type { PageQuery } from './query'
import type { Region } from './system'
import { exchange, get, patient, post, type ApiResult, type PageResult } from '@/signin/request'

const path = '/zentrik-beforesale/customerresourcepool'

/** Sent as typed; may come back as a number. */
type Figure = string | number

export interface ProspectAttachment {
  id?: string | number
  /** "1" licence, "2" identity card, "3" credit report, "4" photo of an interview. */
  attachType?: string
  attachLink?: string
  attachName?: string
  originalName?: string
  extension?: string
}

/** The data that a prospect enters. */
export interface ProspectFacts extends Region {
  /** "1" merchant, "2" store. */
  resourceType?: string
  businessScopeList?: string[]
  companyName?: string
  address?: string
  bossName?: string
  phoneNumber?: string
  education?: string
  birthDate?: string
  electricVehicleExperience?: string
  accountBalance?: Figure
  startupFunds?: Figure
  agentWarehouseArea?: Figure
  sparePartsArea?: Figure
  nearbySalesStoresCount?: Figure
  storeLocationLevel?: string
  storeArea?: Figure
  isOwnStore?: string | null
  leaseExpirationDate?: string
  isRoadAssistance?: string | null
  isZentrikAfterSalesExperience?: string | null
  /** The front of the identity card comes before its back. */
  resourcePoolAttachList?: ProspectAttachment[]
  localRelationRemark?: string
}

/** A company or person that wants to join the network. */
export interface Prospect extends ProspectFacts {
  id?: string
  /** The codes of `businessScopeList`, joined by commas. */
  businessScope?: string
}

export interface ProspectRow extends Prospect {
  /** Codes of the dictionary `cooperation_status`. */
  status?: string
  cooperationStatus?: string
}

export interface Brand {
  brandName?: string
  marketShare?: Figure
  storeCount?: Figure
  marketRanking?: string
}

export interface TeamMember {
  /** The code of a post. */
  memberType: string
  memberCount: Figure
  memberTypeName?: string
}

export interface Attendee {
  staffCode: string
  staffName: string
}

export interface Feedback {
  interviewAttendeeList?: Attendee[]
  interviewType?: string
  /** Codes joined by commas. */
  businessScope?: string
  interviewOpinion?: string
  agentInterviewScore?: Figure
  serviceInterviewScore?: Figure
  remark?: string
  resourcePoolAttachList?: ProspectAttachment[]
}

export interface StoredFeedback extends Feedback {
  businessScopeValue?: string | string[]
  /** For an entry created by a meeting: the prospect in the meeting. */
  customerName?: string
}

export interface ProspectSubmission extends ProspectFacts {
  operatingBrandsList: Brand[]
  teamMembersList: TeamMember[]
  interviewFeedbackList: Feedback[]
  agreementChecked: boolean
  submitTime: string
  formVersion: string
  maxReachedStep: number
  /** null for a new record. */
  id: string | null
}

export interface Review {
  /** "1" meets the standard, "2" does not. */
  reviewResult?: string
  /** `metricStatus`: "2" means passed. */
  qualificationEvaluationList?: { metricName?: string; metricScore?: Figure; metricStatus?: string }[] | null
}

interface Invitation {
  customerResourcePoolId: string
  customerName: string
  phoneNumber: string
  businessScopeList: string[]
}

export interface MeetingInvitation extends Invitation {
  meetingName: string
  startTime: string
  /** In minutes. */
  duration: number
  description: string
  interviewAttendeeList: Attendee[]
}

export interface DataInvitation extends Invitation, Review {
  resourceType: string
  interviewFeedbackList: Feedback[]
  remark: string
}

export const fetchResourcePoolPage = (query: PageQuery) =>
  post<PageResult<ProspectRow>>(`${path}/page`, query)

export const getResourcePoolDetail = (id: string) => get<Prospect>(`${path}/detail`, { id })

export const fetchOperatingBrandsPage = (query: PageQuery) =>
  post<PageResult<Brand>>('/zentrik-beforesale/operatingbrands/page', query)

export const fetchTeamMembersPage = (query: PageQuery) =>
  post<PageResult<TeamMember>>('/zentrik-beforesale/teammembers/page', query)

export const fetchFeedbackPage = (query: PageQuery) =>
  post<PageResult<StoredFeedback>>(`${path}/feedbackPage`, query)

export const submitResourcePool = (prospect: ProspectSubmission) => post(`${path}/submit`, prospect, patient)

export const removeResourcePool = (ids: string[]) => post(`${path}/remove`, ids)

export const queryKeyIndicatorsAndInterviewResult = (body: {
  customerResourcePoolId: string
  businessScopeList: string[]
}) => post<Review | null>(`${path}/queryKeyIndicatorsAndInterviewResult`, body)

/** `exchange` leaves the reply unchanged, because an invitation counts as failed if the reply has no code. */
const invite = <Data>(action: string, data: Invitation) =>
  exchange<ApiResult<Data>>({
    url: `${path}/${action}`,
    method: 'POST',
    data,
    ...patient,
    headers: { 'X-No-Toast': '1' },
  })

/** Returns the id of the meeting. */
export const submitInterviewInvitation = (invitation: MeetingInvitation) =>
  invite<string>('submitInterviewInvitation', invitation)

export const submitInvitationRecord = (invitation: DataInvitation) =>
  invite<unknown>('submitInvitationRecord', invitation)
