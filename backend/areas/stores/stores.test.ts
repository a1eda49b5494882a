import { expect, it } from 'vitest'
import type { StoreArchiveUserRecord } from '@/api/beforesaleStore'
import type { StoreApplication } from '@/api/beforesaleStoreApply'
import type { PageResult } from '@/signin/request'
import { signIn } from '../../testing'
import { handle, tasks } from '../../world/approvals'
import { customers } from '../../world/customers'
import { people } from '../../world/people'
import { sampleStore } from '../../world/storeSamples'

const path = '/zentrik-beforesale/store'
const agent = await signIn('agent')
const provider = await signIn('provider')
type Session = typeof agent

const rowsOf = async <Row>(who: Session, list: string, items: object[] = []) =>
  (await who.post<PageResult<Row>>(`${path}/${list}/page`, { current: 1, size: 100, items })).data.records!
const section = <Row>(who: Session, module: string, fieldValue?: string) =>
  rowsOf<Row>(who, `archive/${module}`, [{ field: 'storeCode', fieldQueryType: 3, fieldValue }])
const newest = async () => (await rowsOf<StoreApplication>(agent, 'apply'))[0]!

const submit = (i: number, more: StoreApplication = {}) =>
  agent.post(`${path}/applyflow/submit`, {
    ...sampleStore(100 + i, people[2]!.departments[0]!, '320506', '1,2'),
    customerResourcePoolId: '6005',
    ...more,
  })

function decide({ instanceId }: StoreApplication, action: string, data?: object) {
  const task = tasks.rows.find(({ instance }) => instance.id === instanceId)!
  handle(task, { action, data }, people[0]!)
}

it.each<[StoreApplication, string]>([
  [{ customerResourcePoolId: undefined }, '没有该实控人'],
  [{ customerResourcePoolId: '6001' }, '尚未面试'],
  [{ customerResourcePoolId: '6009', remark: ' ' }, '备注'],
  [{ belongCustomerGroupCode: 'F330101' }, '无权'],
])('refuses an application with %o', async (fields, reason) => {
  expect((await submit(0, fields)).msg).toContain(reason)
})

it('refuses an application for a customer that has ended', async () => {
  const { merchantCode } = customers.get(52208)
  const sent = { customerResourcePoolId: '6005', belongCustomerGroupCode: merchantCode }
  expect((await (await signIn('maker')).post(`${path}/applyflow/submit`, sent)).msg).toContain('已终止')
})

it('takes a credit code once while it waits, and again after it was returned', async () => {
  await submit(1, { approvalStatus: 4 })
  const waiting = await newest()
  expect(waiting.approvalStatus).toBe(2)
  expect((await submit(1)).msg).toContain('审批中')

  decide(waiting, 'reject', { ...waiting, flowEdit: '1', storeName: '另一个名字' })
  expect(await newest()).toMatchObject({ approvalStatus: 5, storeName: waiting.storeName })
  expect((await submit(1)).success).toBe(true)
})

it('opens the store as the approver left it, under the names of the archive', async () => {
  await submit(2, { serviceRange: '3' })
  const sent = await newest()
  decide(sent, 'agree', { ...sent, flowEdit: '1', storeName: '新程木渎店' })
  const { storeCode, approvalStatus } = await newest()

  expect(approvalStatus).toBe(4)
  expect(await section(agent, 'user', storeCode)).toMatchObject([
    { storeName: '新程木渎店', serviceRange: '1,2', controllerPhone: sent.controllerPhone },
  ])
  expect(await section(agent, 'service', storeCode)).toMatchObject([
    { serviceRange: '3', serviceBelongHeaderCode: sent.serviceSapCode },
  ])
  expect(await section(agent, 'business', storeCode)).toMatchObject([
    { taxpayerIdentificationNumber: sent.taxIdentificationNumber, legalPersonIdcard: sent.legalPersonIdCard },
  ])
  expect(await section(agent, 'warehouse', storeCode)).toMatchObject([{ defaultAddress: 1 }])
  expect(await section(provider, 'bank', storeCode)).toEqual([])
})

it('keeps applications and archives to those whose they are', async () => {
  const { id, applyCode } = await newest()
  for (const asked of [{ id }, { applyCode }])
    expect((await provider.post(`${path}/apply/detail`, asked)).success).toBe(false)

  const codes = async (who: Session) =>
    (await section<StoreArchiveUserRecord>(who, 'user', 'MD330106')).map(({ storeCode }) => storeCode)
  expect(await codes(provider)).toEqual(['MD3301061', 'MD330106'])
  expect(await codes(await signIn('store'))).toEqual(['MD330106'])
  expect(await rowsOf(await signIn('agentstore'), 'apply')).toEqual([])
})

it('offers an approved store in the stock pickers of its own merchant', async () => {
  const offered = async (who: Session) =>
    (
      await who.get<{ storeName: string }[]>('/vexor-system/zentrik/dept/allStoreListByServiceRange')
    ).data.map(({ storeName }) => storeName)
  const storeName = '新程吴中越溪店'
  await submit(20, { storeName })
  expect(await offered(agent)).not.toContain(storeName)
  decide(await newest(), 'agree')
  expect(await offered(agent)).toContain(storeName)
  expect(await offered(provider)).not.toContain(storeName)
})
