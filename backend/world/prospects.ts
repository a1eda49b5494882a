import type {
  Brand,
  DataInvitation,
  ProspectFacts,
  StoredFeedback,
  TeamMember,
} from '@/api/beforesaleProspect'
import type { PoolResult } from '@/api/beforesaleStoreApply'
import { Collection } from '../kit/collection'
import { picture } from '../kit/pictures'
import { hoursAgo, rows } from '../kit/sample'
import { staff } from './fieldStaff'
import { place } from './places'

/** Prospects who want to join the network, with the results of their interviews. */

export interface StoredProspect extends ProspectFacts {
  id: string
  /** A code of `cooperation_status`. */
  status: string
  createTime: string
  brands: Brand[]
  team: TeamMember[]
  feedback: StoredFeedback[]
  invitations?: DataInvitation[]
  /** The code of the merchant that created it. */
  createdBy?: string
  /** Replaces the conclusion from the scores, in the check of a store application. */
  reviewResult?: string
  /** The list returns this prospect without its scopes, as for old records. */
  listedBare?: boolean
}

const attachment = (attachType: string, name: string) => ({
  attachType,
  attachLink: picture('document', name),
  attachName: `${name}.svg`,
  originalName: `${name}.svg`,
  extension: 'svg',
})

const interview = (businessScope: string, passed: boolean): StoredFeedback => ({
  businessScope,
  interviewType: '1',
  interviewOpinion: passed ? '1' : '2',
  interviewAttendeeList: staff.slice(0, 2).map(({ staffCode, staffName }) => ({ staffCode, staffName })),
  agentInterviewScore: businessScope.includes('1') ? (passed ? '82' : '48') : '',
  serviceInterviewScore: passed ? '82' : '48',
  remark: passed ? '店面位置好，有固定客源。' : '启动资金不足，团队尚未到位。',
})

const brand = (i: number): Brand => ({
  brandName: String(2 + (i % 2)),
  marketShare: String(24 - i),
  storeCount: String(1 + (i % 5)),
  marketRanking: String(1 + (i % 4)),
})

/** Special cases by their position in the list. areas/customers/README.md lists them. */
const special: Record<number, Partial<StoredProspect>> = {
  0: { brands: rows(23, brand) },
  2: { status: '3' },
  3: { status: '6', businessScopeList: ['1'] },
  4: {
    status: '2',
    resourcePoolAttachList: [
      attachment('1', '营业执照'),
      ...['身份证正面', '身份证反面', '旧身份证'].map(name => attachment('2', name)),
      attachment('3', '征信报告'),
      attachment('9', '租赁合同'),
    ],
    feedback: [
      {
        ...interview('1,2', true),
        resourcePoolAttachList: [attachment('4', '面谈'), attachment('4', '门头')],
      },
    ],
  },
  5: { status: '2', feedback: [interview('2', true)] },
  6: { status: '4' },
  7: { status: '5' },
  8: { status: '2', feedback: [interview('1,2', false)] },
  9: { status: '9' },
  10: { businessScopeList: ['1'] },
  11: { resourceType: '' },
  13: { businessScopeList: ['3', '4'] },
  14: { listedBare: true },
  15: { businessScopeList: [] },
  16: { status: '2', feedback: [interview('1,2', true)], reviewResult: '2' },
}

const bosses = ['郑国华', '何丽萍', '潘志远', '范晓东', '石玉梅', '姚建平']
const counties = ['330105', '330212', '320106', '320505', '340104', '510105']
export const prospects = new Collection<StoredProspect>(
  rows(26, (i): StoredProspect => {
    const region = place(counties[i % counties.length]!)
    const businessScopeList = special[i]?.businessScopeList ?? (i % 4 ? ['2'] : ['1', '2'])
    return {
      id: String(6001 + i),
      status: '1',
      createTime: hoursAgo(5 + i * 235),
      resourceType: i % 3 ? '2' : '1',
      businessScopeList,
      companyName: `${region.cityName?.slice(0, 2)}${['众行', '捷安', '绿驰', '联骑', '顺达'][i % 5]}电动车有限公司`,
      ...region,
      address: `解放路${26 + i * 8}号`,
      bossName: bosses[i % bosses.length],
      phoneNumber: `1390571${String(2001 + i * 37)}`,
      education: String(1 + (i % 4)),
      birthDate: `19${78 + (i % 18)}-0${1 + (i % 9)}-16`,
      electricVehicleExperience: String(4 - (i % 4)),
      accountBalance: 80 + i * 6,
      startupFunds: 30 + i * 5,
      agentWarehouseArea: 300 + i * 20,
      sparePartsArea: 40 + i * 2,
      nearbySalesStoresCount: i % 7,
      storeLocationLevel: String(1 + (i % 3)),
      storeArea: 60 + i * 8,
      isOwnStore: String(i % 2),
      leaseExpirationDate: i % 2 ? '' : hoursAgo(-24 * (400 + i * 20)).slice(0, 10),
      isRoadAssistance: i % 5 ? '1' : '0',
      isZentrikAfterSalesExperience: i % 4 ? '0' : '1',
      resourcePoolAttachList: [],
      localRelationRemark: i % 5 ? '' : '与当地交管部门有长期合作。',
      brands: businessScopeList.includes('1') ? rows(2, brand) : [],
      team: [{ memberType: businessScopeList.includes('2') ? 'P3003' : 'P3002', memberCount: 2 + (i % 4) }],
      feedback: [],
      ...special[i],
    }
  }),
  { coopStatus: ({ status }) => status },
)

/** The prospect's interviews. An entry created by a meeting only counts when it has an opinion. */
const interviewsOf = ({ feedback }: StoredProspect) => feedback.filter(one => one.interviewOpinion)

const metricNames: Record<string, string> = { 1: '代理能力', 2: '服务能力', 3: '租车能力', 4: '二手车能力' }

/**
 * The review of a prospect. Each scope uses the latest interview with a score for it. All scopes except service use the
 * score for agency.
 */
export function reviewOf(prospect: StoredProspect, scopes: string[]) {
  const qualificationEvaluationList = scopes.map(scope => {
    const score = String(scope) === '2' ? 'serviceInterviewScore' : 'agentInterviewScore'
    const metricScore = Number(interviewsOf(prospect).findLast(one => one[score])?.[score]) || 0
    return { metricName: metricNames[scope], metricScore, metricStatus: metricScore >= 60 ? '2' : '1' }
  })
  const isMet = qualificationEvaluationList.every(({ metricStatus }) => metricStatus === '2')
  return { reviewResult: isMet ? '1' : '2', qualificationEvaluationList }
}

/** The data for the check of a store application: name, contact and result, without documents and figures. */
export function checkOf(prospect: StoredProspect): PoolResult {
  const { id, companyName, bossName, phoneNumber, resourceType, businessScopeList = [] } = prospect
  const interviewFeedbackList = interviewsOf(prospect).map(
    ({ businessScope, interviewType, interviewOpinion }) => ({
      businessScope,
      interviewType,
      interviewOpinion,
    }),
  )
  return {
    id,
    companyName,
    bossName,
    phoneNumber,
    resourceType,
    businessScopeList,
    businessScope: businessScopeList.join(),
    ...(interviewFeedbackList.length && { interviewFeedbackList, ...reviewOf(prospect, businessScopeList) }),
    ...(prospect.reviewResult && { reviewResult: prospect.reviewResult }),
  }
}

/** Starts the cooperation at the first invitation. */
export function startCooperation(prospect: StoredProspect) {
  if (prospect.status === '1') prospect.status = '2'
}

/** Makes the prospect a partner after the approval of its store. Does nothing if it has been deleted. */
export function becomePartner(id: unknown) {
  const prospect = prospects.rows.find(one => one.id === String(id))
  if (prospect) prospect.status = '3'
}
