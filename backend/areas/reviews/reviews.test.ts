/*
 * Checks evaluations and task orders through the calls, from the search and the appeal to the
 * approval of a task. The users are signed in once and the sample data is shared, so a test sees
 * what earlier ones changed, and the order of the tests matters. Approvals are partly handled
 * directly on their tasks, without a call.
 */
import { expect, it, vi } from 'vitest'
import type { EvaluationListRow, ServiceEvaluationRecord } from '@/api/aftersaleEvaluation'
import type { TaskOrderRecord } from '@/api/aftersaleTaskOrder'
import type { PageResult } from '@/signin/request'
import { signIn } from '../../testing'
import { checkAction, handle, tasks } from '../../world/approvals'
import { people } from '../../world/people'
import { workOrders } from '../workOrders/orders'
import { complete } from '../workOrders/steps'

const service = '/zentrik-aftersale/zentrik'
const evaluation = `${service}/workOrder/service/evaluation`
const [store, maker, provider, newcomer, agentstore] = await Promise.all(
  ['store', 'maker', 'provider', 'newcomer', 'agentstore'].map(account => signIn(account)),
)
type Caller = Awaited<ReturnType<typeof signIn>>

const ofOrder = async (orderNo: string) =>
  (await store!.get<ServiceEvaluationRecord[]>(`${evaluation}/list?orderNo=${orderNo}`)).data
/**
 * Takes pairs instead of an object, so that one field can be given twice.
 */
const search = async (user: Caller, ...items: [string, string][]) =>
  (
    await user.post<PageResult<EvaluationListRow>>(`${evaluation}/service/evaluation/search/page`, {
      items: items.map(([field, fieldValue]) => ({ field, fieldQueryType: '10', fieldValue })),
    })
  ).data
const task = (user: Caller, taskNo: string) =>
  user.get<TaskOrderRecord>(`${service}/taskwork/detail?taskNo=${taskNo}`)
/**
 * One appeal may have several tasks, so this takes the one that has not been handled yet.
 */
const waiting = (bizKey: string) =>
  tasks.rows.find(one => one.instance.bizKey === bizKey && !one.approveStatus)!

it('finds evaluations by their quick codes, and counts them as the workbench does', async () => {
  const all = await search(store!)
  // The totals are the same on each row, so the first one will do.
  const { totalNegativeEvaluation, totalPendingAppeal } = all.records[0]!
  expect(all.total).toBeGreaterThan(40)
  // Code 6 sets no condition, so the result must match the count for code 3 alone.
  expect((await search(store!, ['quickSearch', '6,3'])).total).toBe(totalPendingAppeal)
  expect((await search(store!, ['quickSearch', '1'])).total).toBeLessThan(all.total)
  expect((await search(store!, ['isFollowUp', '1'], ['isFollowUp', '0'])).total).toBe(all.total)
  // The newcomer searches for an order that exists, and must find nothing.
  expect((await search(newcomer!, ['keyword', 'GD2561021'])).total).toBe(0)
  expect((await store!.get(`${service}/workOrder/list/home/statistic`)).data).toMatchObject({
    negativeCount: totalNegativeEvaluation,
    negativeToAppealCount: totalPendingAppeal,
  })
})

it('takes one appeal, from its own store, and two reviews, from the maker', async () => {
  // The appeal needs the `id` and the review the evaluation number, so both are kept.
  const [{ id, evaluationNo }] = (await ofOrder('GD2561021')) as [ServiceEvaluationRecord]
  const codes = []
  // The newcomer and the maker are refused. The store succeeds once, and its second attempt is
  // refused as a repeat.
  for (const user of [newcomer, maker, store, store])
    codes.push((await user!.post(`${evaluation}/submitAppeal`, { id, appealReason: '缺货' })).code)
  // The store may not review. The maker does so twice, which ends the appeal, so the third attempt
  // fails.
  for (const user of [store, maker, maker, maker])
    codes.push(
      (await user!.post(`${evaluation}/svcEvaluationApproval`, { taskNo: evaluationNo, isResponsible: '0' }))
        .code,
    )
  expect(codes).toEqual([500, 500, 200, 500, 500, 200, 200, 500])
  // Both reviews found the store not responsible, so the appeal ends without a fine.
  expect((await ofOrder('GD2561021'))[0]).toMatchObject({ appealApprovalStatus: '2', hasRewardPunish: '0' })
})

it('has a service rated half a minute after it was completed', async () => {
  complete(
    workOrders.rows.find(({ orderCode }) => orderCode === 'GD2561013')!,
    true,
  )
  // The half minute has not passed yet, so reading must not create the evaluation.
  expect(await ofOrder('GD2561013')).toHaveLength(0)
  // One second more than the delay. The real clock comes back in `finally`, even if the request
  // fails, so later tests do not run in the future.
  vi.setSystemTime(Date.now() + 31_000)
  const rated = await ofOrder('GD2561013').finally(vi.useRealTimers)
  expect(rated).toHaveLength(1)
})

it('has a task read only by whoever handles it, and hides it from other stores', async () => {
  expect((await task(newcomer!, 'RW2570001')).code).toBe(500)
  // The number of the flow must not be a way round the check on the task.
  expect((await newcomer!.get(`${service}/taskwork/detailByFlowNo?flowNo=RWS2570013`)).code).toBe(500)
  // The same task has status 2 for the maker and 3 for the provider, so the status depends on who
  // reads it.
  expect((await task(maker!, 'RW2570001')).data.taskStatus).toBe('2')
  expect((await task(provider!, 'RW2570001')).data.taskStatus).toBe('3')
})

// A blank reason, a second appeal and a task that needs none each have their own message.
it.each([
  ['RW2570007', ' ', '请填写申诉理由或上传图片'],
  ['RW2570008', '不服', '该任务单已申诉，不能重复申诉'],
  ['RW2570006', '不服', '该任务单无需申诉'],
])('refuses to appeal %s with "%s"', async (taskNo, approvalComments, msg) => {
  const reply = await store!.post(`${service}/taskresponsibilityrecord/complaint`, {
    taskNo,
    approvalComments,
  })
  expect(reply.msg).toBe(msg)
})

it('has an approval waiting at each node, and a large amount at "8"', () => {
  // The numbers become RWS2570013 to RWS2570018. The first must still be waiting here, so this has
  // to run before the next test, which handles it.
  const nodes = [13, 14, 15, 16, 17, 18].map(number => waiting(`RWS25700${number}`).step.values?.node)
  expect(nodes).toEqual(['4', '10', '5', '6', '7', '8'])
})

it('agrees only with a judgement; a returned appeal leaves the first one standing', async () => {
  const step = waiting('RWS2570013')
  // Asks for the check alone, so the step is still open for the rejection that follows.
  expect(() => checkAction(step, { action: 'agree' }, people[0]!)).toThrow('请先进行判责')
  handle(step, { action: 'reject' }, people[0]!)
  // The appeal was returned, so the first judgement and its charge of 800 still stand.
  expect((await task(agentstore!, 'RW2570013')).data).toMatchObject({
    taskAppealLiabilityResultVO: { approvalStatus: '3', isPunished: '1' },
    payChange: { isGenerated: '1', changeAmount: -800 },
  })
})

it('tells the vehicles in stock to those who handle a delivery case', async () => {
  // Owner and model come from the task itself, so the question is about exactly the vehicles of
  // this case.
  const { merchantCode, productModel } = (await task(agentstore!, 'RW2570011')).data
  const path = `/zentrik-stock/zentrik/stock/stockQuantity?ownerCode=${merchantCode}&applicableModel=${productModel}`
  expect((await agentstore!.get<{ stockQuantity: number }>(path)).data.stockQuantity).toBeGreaterThan(0)
  // The same question from a store that does not handle the case is refused.
  expect((await store!.get(path)).code).toBe(500)
})
