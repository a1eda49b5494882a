/*
 * Answers the detail and line calls behind the approval forms from a fixed set of samples. On
 * loading, it starts an approval for each sample and remembers the sample under its number in
 * `started`. A call then goes through `find`, which looks for the approval among those the user
 * can see and adds its sample. `record` turns the result into the head of a form and `lines` into
 * a page of rows, so both refuse a number that the user cannot see.
 */
import type { fetchNonRepairProductsByApprovalNo, NonRepairProduct } from '@/api/aftersaleNonRepair'
import type { fetchContractByFlowNo, SubmittedContract } from '@/api/beforesaleContract'
import type { CreditLimitApplication, fetchCreditLimitApplication } from '@/api/finance'
import type * as price from '@/api/goodsPrice'
import type {
  CustomerRebate,
  fetchCustomerRebatePage,
  fetchRebateApplication,
  RebateApplication,
} from '@/api/rebate'
import { approvalsOf, processes, startApproval } from '../../world/approvals'
import { samples, type Sample } from './approvalSamples'
import { fail, get, post } from '../../kit/calls'
import { people, type User } from '../../world/people'
import { pageOf, type PageQuery } from '../../kit/query'
import { hoursAgo } from '../../kit/sample'

/**
 * The first person is left out and never appears as the applicant of a sample.
 */
const others = people.slice(1)
/**
 * Filled once on loading and keyed by the number that `find` later reads as `bizKey`.
 */
const started = new Map<string, Sample>()

/** Every sample approval is a task for the maker's staff. */
Object.entries(samples).forEach(([pageKey, kinds], k) => {
  // Each key of `samples` needs an entry in `processes`, or loading stops here with an error.
  const [, prefix, subject] = processes[pageKey]!
  kinds.forEach((one, i) => {
    // With the prefix `JG`, the first two samples become `JG2025800101` and `JG2025800102`. Kinds
    // need different prefixes, or one sample would replace another in `started`.
    const taskId = `${prefix}2025${String(800101 + i)}`
    started.set(taskId, one)
    // Applicants rotate by kind and position. Samples at even positions get two steps, those at
    // odd positions none. The start times are spread out: the second sample of the second kind
    // began 2.3 + 3.1 + 21 = 26.4 hours ago.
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

/**
 * Searches only the approvals of this user, so a stranger's number and an unknown one fail alike.
 */
function find(user: User, number: unknown, field: 'bizKey' | 'id' = 'bizKey') {
  const instance = approvalsOf(user).rows.find(one => one[field] === number)
  // An approval without its own sample borrows that of its `standIn`, but `instance` stays the one
  // asked for, so number and applicant remain its own.
  const sample = instance && started.get((instance.standIn ?? instance).bizKey)
  return sample ? { instance, ...sample } : fail(500, '单据不存在或已删除')
}

/** The sample's record. Its type depends on the kind of approval. */
const record = <Facts>(...wanted: Parameters<typeof find>) => {
  const { instance, facts } = find(...wanted)
  const { id, bizKey, creator, createTime } = instance
  // The approval's values come after the facts, so they win if a sample holds a field of the same
  // name.
  return { ...(facts as Facts), id, flowNo: bizKey, applicantName: creator.name, submissionTime: createTime }
}

/** The lines of an approval that match the query, and the requested type if there are several. */
function lines<Line extends object>(user: User, query: PageQuery, kind?: string) {
  // Reads a value out of the query's filter list, where the forms send the number and the type.
  const asked = (field: string) => query.items?.find(item => item.field === field)?.fieldValue
  // Rebate queries name the number differently. With neither field present this becomes the text
  // `undefined`, which matches no approval and is refused.
  const flowNo = String(asked('flowNo') ?? asked('rebateApplicationCode'))
  // Queries without a type get the lines of type 3.
  const applyType = String(asked('applyType') ?? 3)
  // A fixed `kind` goes before the requested type. A type for which the sample has no lines gives
  // an empty page, not an error.
  const found = find(user, flowNo).lines?.[kind ?? applyType] ?? []
  // The filters have done their work above and are not passed on, nor is a sort field. Number and
  // type are added to each row, where a line's own value would win.
  return pageOf(
    found.map(line => ({ flowNo, applyType, ...(line as Line) })),
    { ...query, items: [], sortField: undefined },
  )
}

const priceService = '/zentrik-goods-price'

/**
 * Price approvals can be asked for by number or by id, and the field to search has to change along
 * with the value. The non-repair call gets its filters as JSON text in the query and returns the
 * bare rows without paging. The rebate and credit calls repeat the number under the names that
 * their forms read.
 */
export default [
  get<typeof price.fetchPriceApprovalDetail>(`${priceService}/priceapproval/detail`)(
    ({ user, query: { flowNo, id } }) =>
      record<price.PriceApproval>(user, flowNo || id, flowNo ? 'bizKey' : 'id'),
  ),
  get<typeof price.fetchGuidePriceApprovalDetail>(`${priceService}/guide-priceapproval/detail`)(
    ({ user, query }) => record<price.GuidePriceApproval>(user, query.flowNo),
  ),
  get<typeof price.fetchActivityPriceApprovalDetail>(`${priceService}/activity-price-approval/detail`)(
    ({ user, query }) => record<price.ActivityPriceApproval>(user, query.flowNo),
  ),
  get<typeof price.fetchRaisePriceApprovalDetail>(`${priceService}/raise-price-approval/detail`)(
    ({ user, query }) => record<price.RaisePriceApproval>(user, query.flowNo),
  ),
  post<typeof price.fetchPriceDetailPage>(`${priceService}/pricedetail/page`)(({ user, body }) =>
    lines<price.PriceLine>(user, body),
  ),
  post<typeof price.fetchMaintainPriceDetailPage>(`${priceService}/maintainpricedetail/page`)(
    ({ user, body }) => lines<price.MaintainPriceLine>(user, body),
  ),
  post<typeof price.fetchGuidePriceDetailPage>(`${priceService}/guide-pricedetail/page`)(({ user, body }) =>
    lines<price.GuidePriceLine>(user, body),
  ),
  post<typeof price.fetchActivityPriceDetailPage>(`${priceService}/activity-price-detail/page`)(
    ({ user, body }) => lines<price.ActivityPriceLine>(user, body),
  ),
  post<typeof price.fetchRaisePriceDetailPage>(`${priceService}/raise-price-detail/page`)(({ user, body }) =>
    lines<price.RaisePriceLine>(user, body),
  ),
  post<typeof fetchNonRepairProductsByApprovalNo>(
    '/zentrik-aftersale/zentrik/workOrder/nonrepairproduct/getListByApprovalNo',
  )(
    ({ user, query }) =>
      lines<NonRepairProduct>(user, { ...query, items: JSON.parse(query.items ?? '[]') }, 'products').records,
  ),
  post<typeof fetchRebateApplication, { applyCode: string }>('/zentrik-rebate/rebate/apply/flow-data')(
    ({ user, body }) => ({
      ...record<RebateApplication>(user, body.applyCode),
      rebateApplicationCode: body.applyCode,
    }),
  ),
  post<typeof fetchCustomerRebatePage>('/zentrik-rebate/customer-rebate/apply-customer/apply-customer-page')(
    ({ user, body }) => lines<CustomerRebate>(user, body, 'customers'),
  ),
  post<typeof fetchCreditLimitApplication, { flowNo: string }>('/zentrik-finance/credit-limit/flow-deta')(
    ({ user, body }) => ({
      ...record<CreditLimitApplication>(user, body.flowNo),
      creditLimitCode: body.flowNo,
    }),
  ),
  get<typeof fetchContractByFlowNo>('/zentrik-beforesale/contract/detail-by-flowno')(({ user, query }) =>
    record<SubmittedContract>(user, query.flowNo),
  ),
]
