import { expect, test } from 'vitest'
import type { NodeDetail, TaskCounts, TaskListInstance } from '@/api/beforesaleTask'
import type { PageResult } from '@/signin/request'
import { signIn } from '../../testing'
import { handle, tasks } from '../../world/approvals'
import { headers } from '../../world/buyers'
import { customers } from '../../world/customers'
import { payerOf } from '../../world/deposits'
import { bookingsOf } from '../../world/ledger'
import { people } from '../../world/people'
import { archive, sectionOf } from '../../world/storeArchive'
import { taskLists } from '../../world/taskLists'
import { applications } from '../stores/applications'
import { customerClosures } from './customerClosures'
import { storeClosures } from './storeClosures'

const base = '/zentrik-beforesale'
const [maker, provider, agent, store] = await Promise.all(
  ['maker', 'provider', 'agent', 'store'].map(account => signIn(account)),
)
type Caller = NonNullable<typeof maker>

function decide(number: string | undefined, action: string, data?: object) {
  const task = tasks.rows.find(one => one.instance.bizKey === number && !one.approveStatus)!
  handle(
    task,
    { action, data },
    people.find(({ id }) => id === task.person)!,
  )
}
const taskOf = (refId?: string) => taskLists.rows.find(task => task.refId === refId)
const submit = (user: Caller, id: string, formData = {}) =>
  user.post(`${base}/tasklistinstance/submit`, { taskNodeInstanceId: id, formData })
const work = async (user: Caller, id: string, submitAccount: string) =>
  (await user.post<NodeDetail | null>(`${base}/tasklistinstance/query-node-detail`, { id, submitAccount }))
    .data?.extData

test.each(['1,2', '3,4'])(
  'the tasks of the types %s fill more than two pages, in every status',
  async types => {
    const items = [{ field: 'taskType', fieldQueryType: '10', fieldValue: types }]
    const { data } = await maker!.post<TaskCounts>(`${base}/tasklistinstance/countTaskStatus`, { items })
    expect(data.total).toBeGreaterThan(40)
    expect(Math.min(data.waiting!, data.processing!, data.completed!)).toBeGreaterThan(0)
  },
)

test('an approved store application gets its set-up task, whose deposit is taken once and only from its person', async () => {
  decide('JD2025300101', 'agree')
  const { storeCode } = applications.rows.find(({ applyCode }) => applyCode === 'JD2025300101')!
  const [task] = (await agent!.post<PageResult<TaskListInstance>>(`${base}/tasklistinstance/page`)).data
    .records
  expect(task).toMatchObject({
    taskType: '3',
    refCode: storeCode,
    refId: sectionOf('user', storeCode).rows[0]!.id,
  })

  const id = String(task!.pendingNodes![0])
  expect((await provider!.get(`${base}/tasklistinstance/detail?taskInstanceId=${task!.id}`)).data).toBeNull()
  expect(await work(provider!, id, 'agent')).toBeUndefined()
  expect((await submit(maker!, id, { amount: 5 })).msg).toBe('您不是该节点的负责人')
  expect((await submit(agent!, id, { amount: null })).msg).toBe('请填写扣款金额')
  expect((await submit(agent!, id, { amount: 5 })).success).toBe(true)
  expect((await submit(agent!, id, { amount: 5 })).msg).toContain('请勿重复提交')
  expect(await work(agent!, id, 'agent')).toMatchObject({
    status: '2',
    amount: 5,
    callbackResult: { status: '2' },
  })
  expect(await work(agent!, id, 'agent')).toMatchObject({ status: '3', callbackResult: { status: '3' } })
})

test('a node of two people waits for both, and gives neither what signs the other in', async () => {
  const task = taskOf(sectionOf('user', 'MD330106').rows[0]!.id)!
  const node = task.nodes.find(({ nodeStatus }) => nodeStatus === '2')!
  expect((await submit(provider!, node.id)).msg).toBe('您已提交过该节点，请勿重复提交')
  await submit(store!, node.id, { trainUrl: 'secret' })
  expect(node.nodeStatus).toBe('3')
  expect(await work(store!, node.id, 'store')).toMatchObject({ phone: '13800000004', trainUrl: 'secret' })
  expect(await work(provider!, node.id, 'store')).toEqual({ status: '2' })
})

test('a store closure is refused for a foreign store, for itself as taker, and while another is open', async () => {
  const save = async (user: Caller, more = {}) =>
    (
      await user.post(`${base}/store/closure/apply/saveOrUpdate`, {
        storeCode: 'MS330111001',
        closureBusinessScopeList: ['1'],
        ...more,
      })
    ).msg
  expect(await save(agent!)).toBe('无权为该门店申请闭店')
  expect(await save(provider!, { acceptStoreCode: 'MS330111001' })).toBe('接受门店不能是关闭的门店')
  await save(provider!)
  const closure = storeClosures.rows[0]!
  expect(await save(provider!)).toBe('该门店已有进行中的闭店申请')
  expect(await save(provider!, { id: closure.id })).toContain('不能修改')
  const items = [{ field: 'id', fieldQueryType: 10, fieldValue: closure.id }]
  expect((await agent!.post(`${base}/store/closure/apply/page`, { items })).data).toMatchObject({
    records: [],
  })

  decide(closure.applyNo, 'agree', { ...closure, remark: 'unasked', flowEdit: '0' })
  expect(closure.remark).toBeUndefined()
  await submit(provider!, taskOf(closure.id)!.nodes[0]!.id, { otherBusinessScope: [] })
  expect(sectionOf('user', 'MS330111001').rows[0]).toMatchObject({ serviceRange: '2', storeStatus: '1' })
})

test('a returned customer closure loses its task; a rejected node is submitted again, and ends the customer', async () => {
  const customer = customers.get(52216)
  const { merchantCode } = customer
  const headerIdList = [headers.rows.find(one => one.merchantCode === merchantCode)!.id]
  const apply = (user = maker!) =>
    user.post(`${base}/customerclosureapplyflow/submit`, {
      merchantCode,
      headerIdList,
      customerCategoryList: ['1'],
    })
  expect((await apply(provider)).msg).toBe('无权发起闭户申请')
  await apply()
  expect((await apply()).msg).toBe('该抬头已有进行中的闭户申请')
  decide(customerClosures.rows[0]!.applyNo, 'reject')
  expect(taskOf(customerClosures.rows[0]!.id)).toBeUndefined()

  await apply()
  decide(customerClosures.rows[0]!.applyNo, 'agree')
  const node = taskOf(customerClosures.rows[0]!.id)!.nodes[0]!
  for (const action of ['reject', 'agree']) {
    expect(customer.customerCategoryList).toEqual(['1', '2'])
    expect((await submit(maker!, node.id, { otherBusinessScope: ['2'] })).success).toBe(true)
    expect((await submit(maker!, node.id)).success).toBe(false)
    decide(node.own!.data.applyCode, action)
  }
  expect(customer).toMatchObject({
    customerCategoryList: [],
    customerStatus: '3',
    agentBasicInfo: { agentBusinessCustomerStatus: '3' },
    serviceBasicInfo: { customerGroupStatus: '3' },
  })
})

test.each([
  ['MD330108', '1', '2000.00', [2000], 0],
  // never more than the deposit
  ['MD330110', '1', '99999.00', [10000], 0],
  ['MD330106', '0', '0.00', [], 10000],
])(
  'the closure of %s, with renovation settlement %s and %s refundable, pays back %j',
  async (storeCode, decorationSettlement, refundableDepositAmount, refunds, depositLeft) => {
    await provider!.post(`${base}/store/closure/apply/saveOrUpdate`, {
      storeCode,
      decorationSettlement,
      closureBusinessScopeList: ['2'],
      renovationOverview: { refundableDepositAmount },
    })
    const { id, applyNo } = storeClosures.rows[0]!
    const booked = () =>
      bookingsOf(`${payerOf(storeCode).header!.sapCustomerCode}40`)
        .filter(({ documentNumber }) => documentNumber === applyNo)
        .map(({ amount }) => amount)
    decide(applyNo, 'agree')
    expect(booked()).toEqual([])
    await submit(provider!, taskOf(id)!.nodes[0]!.id)
    expect(booked()).toEqual(refunds)
    expect(sectionOf('decoration', storeCode).rows[0]!.decorationDeposit).toBe(depositLeft)
  },
)

test.each([
  ['D310101', '1', '1', 'D310101'],
  ['F510101', '2', '2', 'F320101'],
])(
  'when %s closes its scope %s by the method %s, its stores belong to %s',
  async (merchantCode, scope, closureMethod, owner) => {
    const headerOf = (code: string) => headers.rows.find(one => one.merchantCode === code)!
    const own = archive.user.rows.filter(one => one.belongCustomerGroupCode === merchantCode)
    await maker!.post(`${base}/customerclosureapplyflow/submit`, {
      merchantCode,
      closureMethod,
      customerCategoryList: [scope],
      headerIdList: [headerOf(merchantCode).id],
      successorMerchantCode: 'F320101',
      successorHeaderId: headerOf('F320101').id,
    })
    const { id, applyNo } = customerClosures.rows[0]!
    decide(applyNo, 'agree')
    const node = taskOf(id)!.nodes[0]!
    await submit(maker!, node.id)
    decide(node.own!.data.applyCode, 'agree')

    expect(own.length).toBeGreaterThan(0)
    for (const { belongCustomerGroupCode, storeCode } of own)
      expect([belongCustomerGroupCode, payerOf(storeCode).header!.merchantCode]).toEqual([owner, owner])
    expect(payerOf('MD330106').header!.merchantCode).toBe('F330101')
  },
)
