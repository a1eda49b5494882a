import { expect, it } from 'vitest'
import type { Contract } from '@/api/beforesaleContract'
import type { CustomerProfile } from '@/api/beforesaleCustomer'
import type { BillingHeader } from '@/api/beforesaleHeader'
import type { PageResult } from '@/signin/request'
import { signIn } from '../../testing'

const detail = '/zentrik-beforesale/customerbasicinfo/detail?'

it('keeps a changed customer profile, and shows it to the maker and its merchant only', async () => {
  const [maker, provider, agent] = await Promise.all(['maker', 'provider', 'agent'].map(name => signIn(name)))
  const contracts = await provider!.post<PageResult<Contract & { customerId: string }>>(
    '/zentrik-beforesale/contract/page',
    { current: 1, size: 10 },
  )
  expect(contracts.data.total).toBe(14)
  const id = contracts.data.records[0]!.customerId
  const { data: customer } = await provider!.get<CustomerProfile>(`${detail}id=${id}`)
  expect((await agent!.get(`${detail}id=${id}`)).success).toBe(false)

  const [first, second] = customer.headerInfoList!
  await provider!.post('/zentrik-beforesale/customerbasicinfoflow/submit', {
    id,
    detailedAddress: '文三路90号',
    headerInfoList: [
      { opType: 'delete', data: { id: first!.id } },
      { opType: 'update', data: { id: second!.id, registeredAddress: '文三路90号' } },
      { opType: 'create', data: { customerName: '远途二公司' } },
    ],
  })
  const { data: changed } = await maker!.get<CustomerProfile>(`${detail}id=${id}`)
  expect(changed).toMatchObject({ merchantName: customer.merchantName, approvalStatus: '2' })
  expect(changed.headerInfoList).toHaveLength(customer.headerInfoList!.length)
  expect(changed.headerInfoList![0]).toMatchObject({ id: second!.id, registeredAddress: '文三路90号' })
  expect(changed.headerInfoList!.at(-1)).toMatchObject<Partial<BillingHeader>>({ customerName: '远途二公司' })
  expect((await maker!.get<CustomerProfile>(`${detail}applyCode=${changed.applyCode}`)).data.id).toBe(id)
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
  expect(await check({ userConfirmedVerification: true })).toBeNull()
})

it('knows who answers for the customers of a county', async () => {
  const maker = await signIn('maker')
  const ask = async <Data>(path: string) =>
    (await maker.get<Data>(`/vexor-system/zentrik/dept/region/${path}`)).data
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
  expect(Object.values(staff).map(people => people.length)).toEqual([2, 2])
})
