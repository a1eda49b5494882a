/*
 * Creates three sample authorisations, each with an approval started by the agent, and serves
 * their details by flow code. Both are made when the module loads, and the shared code links the
 * approval to its record.
 */
import type { Authorisation, fetchImpowerDetailByFlow } from '@/api/beforesaleStoreApply'
import { get } from '../../kit/calls'
import { hoursAgo } from '../../kit/sample'
import { approvalRecord, startApproval } from '../../world/approvals'
import { people } from '../../world/people'

const agent = people.find(({ account }) => account === 'agent')!
/**
 * A negative number of hours lies in the future: 8760 hours are 365 days, so the term runs for a
 * year from today. The slice keeps only the date.
 */
const term = { startTime: hoursAgo(0).slice(0, 10), endTime: hoursAgo(-8760).slice(0, 10) }
const store = { storeName: '新程姑苏观前街店', storeAuthCode: 'SQ880029' }

const kinds: Authorisation[] = [
  { licenceType: '1', ...term, impowerRegion: '江苏省苏州市', productLine: '1' },
  {
    licenceType: '2',
    ...term,
    ...store,
    storeLicenceName: '苏州姑苏观前电动车商行',
    impowerRegion: '江苏省苏州市姑苏区',
    detailedAddress: '观前街88号',
  },
  {
    ...store,
    address: '江苏省苏州市姑苏区',
    addressLabel: '观前街88号',
    serviceRange: 'L 系列、M 系列',
    impowerDate: hoursAgo(30),
    impowerYear: hoursAgo(30).slice(0, 4),
  },
]

const authorisations = kinds.map((kind, i): Authorisation => {
  // Gives MS2025400101 to MS2025400103. The approval carries the code as `taskId`, and the query
  // finds the record by it, so both must use the same value.
  const bizFlowCode = `MS2025${400101 + i}`
  const headerName = agent.departments[0]!.name
  startApproval(
    {
      pageKey: 'applyAuthorizationDetail',
      urlQuery: { taskId: bizFlowCode },
      subject: kind.storeName ?? headerName,
      by: agent,
    },
    { createTime: hoursAgo(52 + i * 5) },
  )
  // `kind` is spread last, so a sample can replace any of the defaults before it.
  return { bizFlowCode, approvalStatus: '2', headerName, impowerSideName: '岚拓华东销售有限公司', ...kind }
})

export default [
  get<typeof fetchImpowerDetailByFlow>('/zentrik-beforesale/portal/impower/detail-by-flow')(
    ({ user, query }) => approvalRecord(user, query.flowNo, { rows: authorisations, field: 'bizFlowCode' }),
  ),
]
