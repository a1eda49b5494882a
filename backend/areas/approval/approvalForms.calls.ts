import { approvalsOf, processes, startApproval } from '../../world/approvals'
import { samples, type Sample } from './approvalSamples'
import { fail, get, post } from '../../kit/calls'
import { people, type User } from '../../world/people'
import { pageOf, type PageQuery } from '../../kit/query'
import { hoursAgo } from '../../kit/sample'

const others = people.slice(1)
const started = new Map<string, Sample>()

/** The maker's staff find each of them. */
Object.entries(samples).forEach(([pageKey, kinds], k) => {
  const [, prefix, subject] = processes[pageKey]!
  kinds.forEach((one, i) => {
    const taskId = `${prefix}2025${String(800101 + i)}`
    started.set(taskId, one)
    startApproval(
      {
        pageKey,
        urlQuery: { taskId },
        subject: one.subject ?? subject,
        by: others[(k + i) % others.length]!,
        steps: i % 2 ? [] : [{ nodeId: 'review' }, { nodeId: 'finance' }],
      },
      { createTime: hoursAgo(2.3 + k * 3.1 + i * 21) },
    )
  })
})

function find(user: User, number: unknown, field: 'bizKey' | 'id' = 'bizKey') {
  const instance = approvalsOf(user).rows.find(one => one[field] === number)
  const sample = instance && started.get((instance.standIn ?? instance).bizKey)
  return sample ? { instance, ...sample } : fail(500, '单据不存在或已删除')
}

const record = (...wanted: Parameters<typeof find>) => {
  const { instance, facts } = find(...wanted)
  const { id, bizKey, creator, createTime } = instance
  return { ...facts, id, flowNo: bizKey, applicantName: creator.name, submissionTime: createTime }
}

/** What a list query asks for: lines of one approval, and of one type where it has several. */
function lines(user: User, query: PageQuery, kind?: string) {
  const asked = (field: string) => query.items?.find(item => item.field === field)?.fieldValue
  const flowNo = asked('flowNo') ?? asked('rebateApplicationCode')
  const applyType = String(asked('applyType') ?? 3)
  const found = find(user, flowNo).lines?.[kind ?? applyType] ?? []
  return pageOf(
    found.map(line => ({ flowNo, applyType, ...line })),
    { ...query, items: [], sortField: undefined },
  )
}

const priceService = '/zentrik-goods-price'

export const approvalFormCalls = [
  get(`${priceService}/priceapproval/detail`, ({ user, query: { flowNo, id } }) =>
    flowNo ? record(user, flowNo) : record(user, id, 'id'),
  ),
  ...['guide-priceapproval', 'activity-price-approval', 'raise-price-approval'].map(kind =>
    get(`${priceService}/${kind}/detail`, ({ user, query }) => record(user, query.flowNo)),
  ),
  ...[
    'pricedetail',
    'maintainpricedetail',
    'guide-pricedetail',
    'activity-price-detail',
    'raise-price-detail',
  ].map(kind => post(`${priceService}/${kind}/page`, ({ user, body }) => lines(user, body))),
  post(
    '/zentrik-aftersale/zentrik/workOrder/nonrepairproduct/getListByApprovalNo',
    ({ user, query }) =>
      lines(user, { ...query, items: JSON.parse(query.items ?? '[]') }, 'products').records,
  ),
  post<{ applyCode: string }>('/zentrik-rebate/rebate/apply/flow-data', ({ user, body }) => ({
    ...record(user, body.applyCode),
    rebateApplicationCode: body.applyCode,
  })),
  post('/zentrik-rebate/customer-rebate/apply-customer/apply-customer-page', ({ user, body }) =>
    lines(user, body, 'customers'),
  ),
  post<{ flowNo: string }>('/zentrik-finance/credit-limit/flow-deta', ({ user, body }) => ({
    ...record(user, body.flowNo),
    creditLimitCode: body.flowNo,
  })),
  get('/zentrik-beforesale/contract/detail-by-flowno', ({ user, query }) => record(user, query.flowNo)),
]
