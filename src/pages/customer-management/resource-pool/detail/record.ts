/*
 * Converts a prospect between the backend's record and the form that the steps edit. formOf fills
 * the form from a record, and buildSubmitData makes the payload from the form. Both go through
 * factsOf, so a field listed there is loaded and sent alike, with null or missing values replaced
 * and 0 kept. Place names and the links to single documents exist only in the form.
 */
import { sanitizeFeedbackForSubmit } from './feedback'
import { isStep3Disabled } from './rules'
import type {
  Brand,
  Prospect,
  ProspectAttachment,
  ProspectSubmission,
  StoredFeedback,
  TeamMember,
} from '@/api/beforesaleProspect'
import { listOf } from '@/utils/listOf'
import { sameCode } from '@/utils/sameCode'

/** The catalogue key of a text on this page. */
export const key = (name: string) => `resourcePoolDetail.${name}`

/** The fields of step 2 in the payload. */
const factsOf = (from: Prospect) => ({
  companyName: from.companyName ?? '',
  province: from.province ?? '',
  city: from.city ?? '',
  county: from.county ?? '',
  address: from.address ?? '',
  bossName: from.bossName ?? '',
  phoneNumber: from.phoneNumber ?? '',
  education: from.education ?? '',
  birthDate: from.birthDate ?? '',
  electricVehicleExperience: from.electricVehicleExperience ?? '',
  accountBalance: from.accountBalance ?? '',
  startupFunds: from.startupFunds ?? '',
  agentWarehouseArea: from.agentWarehouseArea ?? '',
  sparePartsArea: from.sparePartsArea ?? '',
  nearbySalesStoresCount: from.nearbySalesStoresCount ?? '',
  storeLocationLevel: from.storeLocationLevel ?? '',
  storeArea: from.storeArea ?? '',
  isOwnStore: from.isOwnStore ?? null,
  leaseExpirationDate: from.leaseExpirationDate ?? '',
  isRoadAssistance: from.isRoadAssistance ?? null,
  isZentrikAfterSalesExperience: from.isZentrikAfterSalesExperience ?? null,
  resourcePoolAttachList: listOf<ProspectAttachment>(from.resourcePoolAttachList),
})

/**
 * The form for a stored prospect, or for a new one if `stored` is empty. Its three lists are loaded by separate calls.
 */
export function formOf(stored: Prospect) {
  const facts = factsOf(stored)
  // Keeps the stored order, on which the choices by position below rely.
  const links = (type: string) =>
    facts.resourcePoolAttachList.filter(one => sameCode(one.attachType, type)).map(one => one.attachLink)
  // Of several licences or credit reports the last is shown. For type 2 the position decides: with
  // "front", "back" and "third", the first two become the sides and the third remains only in
  // resourcePoolAttachList.
  return {
    resourceType: String(stored.resourceType ?? ''),
    businessScopeList: listOf(stored.businessScopeList).map(String),
    ...facts,
    provinceName: stored.provinceName ?? '',
    cityName: stored.cityName ?? '',
    countyName: stored.countyName ?? '',
    businessLicense: links('1').at(-1) ?? '',
    idCardFront: links('2')[0] ?? '',
    idCardBack: links('2')[1] ?? '',
    idCardValidStartDate: '',
    idCardValidEndDate: '',
    creditReport: links('3').at(-1) ?? '',
    localRelationRemark: stored.localRelationRemark ?? '',
  }
}

/**
 * An empty record gives each field its default. The arrays are made anew at each call, so no two
 * forms share one.
 */
export const blankProspect = () => ({
  ...formOf({}),
  operatingBrandsList: [] as Brand[],
  teamMembersList: [] as TeamMember[],
  interviewFeedbackList: [] as StoredFeedback[],
})

/**
 * Derived, so that a field added to formOf or factsOf joins the type by itself.
 */
export type ProspectForm = ReturnType<typeof blankProspect>

/**
 * Brands of a skipped step are dropped from the payload but not from the form, so they are still
 * there if the user changes the type or scopes back.
 */
export const buildSubmitData = (
  form: ProspectForm,
  id: string | null,
  maxReachedStep: number,
): ProspectSubmission => ({
  resourceType: form.resourceType,
  businessScopeList: form.businessScopeList,
  ...factsOf(form),
  operatingBrandsList: isStep3Disabled(form) ? [] : form.operatingBrandsList,
  teamMembersList: form.teamMembersList,
  interviewFeedbackList: form.interviewFeedbackList.map(sanitizeFeedbackForSubmit),
  localRelationRemark: form.localRelationRemark,
  agreementChecked: true,
  submitTime: new Date().toISOString(),
  formVersion: '1.0',
  maxReachedStep,
  id,
})
