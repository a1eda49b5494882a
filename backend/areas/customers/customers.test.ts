/*
 * Drives the customer endpoints as signed-in users and checks what each of them sees before and
 * after an approval. A test submits a profile, reads the `applyCode` that the submission left on
 * the customer, and passes it to `decide`, which settles the waiting task directly instead of
 * through a request. A second read then shows the effect. The order matters, because a customer
 * has no open task to decide on until something was submitted for it.
 */
import { expect, it } from 'vitest'
import type { CustomerFlow, CustomerProfile } from '@/api/beforesaleCustomer'
import type { PageResult } from '@/signin/request'
import { signIn } from '../../testing'
import { handle, tasks } from '../../world/approvals'

const base = '/zentrik-beforesale'
type Caller = Awaited<ReturnType<typeof signIn>>

/**
 * Unwraps the reply to its data, so a profile that the user may not see comes out as null,
 * although the type does not say so.
 */
const read = async (user: Caller, id: string) =>
  (await user.get<CustomerProfile>(`${base}/customerbasicinfo/detail?id=${id}`)).data
const submit = (user: Caller, body: CustomerFlow) => user.post(`${base}/customerbasicinfoflow/submit`, body)
/**
 * Looks for the task of this approval that has no `approveStatus` yet, so a decided one is never
 * picked again. The code must come from a read after the submission. The decision is made in the
 * name of the person the task is assigned to, whoever that is.
 */
function decide(applyCode: string | undefined, action: string, data?: CustomerFlow) {
  const task = tasks.rows.find(
    ({ instance, approveStatus }) => instance.bizKey === applyCode && !approveStatus,
  )!
  handle(task, { action, data }, { id: task.person, name: '' })
}

it('applies a change only once it is approved, with what the approver edited', async () => {
  const [maker, manager, agent] = await Promise.all(['maker', 'manager', 'agent'].map(name => signIn(name)))
  const id = '52002'
  const before = await read(maker!, id)
  // The manager gets null here but can read the same customer further down, once its change is in
  // approval.
  expect([await read(manager!, id), await read(agent!, id)]).toEqual([null, null])

  const [first, second] = before.headerInfoList!
  const licence = first!.customerBasicAttachList!.at(-1) as { id: string }
  // One change with each kind of list entry. The empty `accountDtoList` must not wipe the stored
  // accounts, and the deposit must have no effect; both are checked after the approval.
  const body: CustomerFlow = {
    id,
    detailedAddress: '文三路90号',
    deposit: 1,
    headerInfoList: [
      {
        opType: 'update',
        data: {
          id: first!.id,
          accountDtoList: [],
          customerBasicAttachList: [{ opType: 'delete', data: licence }],
        },
      },
      { opType: 'delete', data: { id: second!.id } },
      { opType: 'create', data: { customerName: '捷行二公司', isDefaultHeader: '0' } },
    ],
    customerDeliveryAddressList: [{ opType: 'update', data: { addressType: '1', county: '320104' } }],
  }
  await submit(maker!, body)
  // The first submission set the status to '2', so this one is refused with a message that the
  // customer is in approval.
  expect((await submit(maker!, body)).msg).toContain('审批中')
  const { applyCode, ...waiting } = await read(manager!, id)
  // While the change waits, only the status and the number may differ. The old number is put back
  // before the comparison, so every other field has to be equal.
  expect({ ...waiting, applyCode: before.applyCode }).toEqual({ ...before, approvalStatus: '2' })
  // A matched array must have the same length, so the address is the only base field with an entry
  // and the deposit has none.
  const entries = await manager!.post(`${base}/customerchangerecord/list/group`, { applyCode })
  expect(entries.data).toMatchObject({
    CustomerBasicInfo: { [id]: [{ fieldName: 'detailedAddress', oldValue: before.detailedAddress }] },
  })

  // `flowEdit: '1'` makes the data count as an edit by the approver. It is laid over the waiting
  // change first, so number 92 wins over the submitted 90.
  decide(applyCode, 'agree', { ...body, detailedAddress: '文三路92号', flowEdit: '1' })
  const after = await read(maker!, id)
  expect(after).toMatchObject({ approvalStatus: '3', detailedAddress: '文三路92号', deposit: before.deposit })
  // The created title is listed first and the deleted one is gone. The flag was sent as the text
  // '0' and comes back as the number 0.
  expect(after.headerInfoList).toMatchObject([
    { customerName: '捷行二公司', isDefaultHeader: 0, sapCustomerCode: expect.any(String) },
    { id: first!.id, accountDtoList: first!.accountDtoList, customerBasicAttachList: { length: 2 } },
  ])

  const forParts = await (
    await signIn('newcomer')
  ).post<PageResult<object>>(`${base}/customerdeliveryaddress/page`, {
    items: [{ field: 'addressLabel', fieldQueryType: 10, fieldValue: '2' }],
  })
  // The county was sent as the code 320104 only; its name is looked up on the server.
  expect(forParts.data.records[0]).toMatchObject({ countyName: '秦淮区', warehouseCode: expect.any(String) })
})

it('changes no row of another customer', async () => {
  const provider = await signIn('provider')
  const [foreign] = (await read(await signIn('maker'), '52003')).customerBankInfoList!
  // The deleted row belongs to 52003, but it is sent under 52001. The approval goes through and
  // still must not reach the other customer's row.
  await submit(provider, { id: '52001', customerBankInfoList: [{ opType: 'delete', data: foreign! }] })
  decide((await read(provider, '52001')).applyCode, 'agree')
  expect((await read(await signIn('maker'), '52003')).customerBankInfoList![0]).toEqual(foreign)
})

it('takes on a new customer once; the approval gives it its codes, and its place in the stock pickers', async () => {
  const maker = await signIn('maker')
  const body: CustomerFlow = {
    merchantName: '湖州晨风',
    customerCategoryList: ['1'],
    headerInfoList: [{ opType: 'create', data: {} }],
  }
  await submit(maker, body)
  // Without an id the repeat is recognised by its name, because the first application is still in
  // approval.
  expect((await submit(maker, body)).success).toBe(false)
  const { id, applyCode } = (await maker.post<PageResult<CustomerProfile>>(`${base}/customerbasicinfo/page`))
    .data.records[0]!
  // New customers have NT0101 in their number, changes of existing ones NT0102.
  expect(applyCode).toContain('NT0101')
  expect((await read(maker, id!)).headerInfoList![0]!.sapCustomerCode).toBeUndefined()
  // Asks the server anew at each call, so the list can be compared before and after the approval.
  const offered = async () =>
    (await maker.get<{ merchantName: string }[]>('/vexor-system/zentrik/dept/merchantList')).data.map(
      ({ merchantName }) => merchantName,
    )
  expect(await offered()).not.toContain('湖州晨风')
  // Category '1' was submitted, which is what puts the customer among the merchants at this point.
  decide(applyCode, 'agree')
  expect(await offered()).toContain('湖州晨风')
  expect(await read(maker, id!)).toMatchObject({
    approvalStatus: '3',
    headerInfoList: [{ sapCustomerCode: expect.any(String) }],
  })
})

it('warns of a second customer with the same name until the user has confirmed it', async () => {
  const maker = await signIn('maker')
  const check = async (more: object) =>
    (
      await maker.post('/zentrik-beforesale/customerbasicinfoflow/checkVerification', {
        merchantName: '南京捷行车辆服务有限公司',
        ...more,
      })
    ).data
  expect(await check({})).toContain('同名客户')
  // The same name passes once the request carries the confirmation.
  expect(await check({ userConfirmedVerification: true })).toBeNull()
})

it('knows who answers for the customers of a county', async () => {
  const maker = await signIn('maker')
  const ask = async <Data>(path: string) =>
    (await maker.get<Data>(`/vexor-system/zentrik/dept/region/${path}`)).data
  // The county leads to a top and a leaf organisation, and both ids are needed for the calls that
  // follow.
  const org = await ask<{ topOrgId: string; leafOrgId: string }>(
    'regionOrgInfo?distCode=330106&categoryType=2',
  )
  const regions = await ask<{ orgId: string; leafOrgList: { orgId: string; orgName: string }[] }[]>(
    'militaryList?categoryType=2',
  )
  const top = regions.find(({ orgId }) => orgId === org.topOrgId)
  expect(top?.leafOrgList.find(({ orgId }) => orgId === org.leafOrgId)?.orgName).toContain('浙江')
  const staff = await ask<Record<string, unknown[]>>(
    `operList?parentOrgId=${org.topOrgId}&leafOrgId=${org.leafOrgId}&postCodes=P1306,P1307`,
  )
  // Two post codes were asked for, so there are two groups, with two people in each.
  expect(Object.values(staff).map(people => people.length)).toEqual([2, 2])
})
