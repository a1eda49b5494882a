import { expect, test } from 'vitest'
import type { AbnormalReport } from '@/api/beforesaleAbnormal'
import type { PageResult } from '@/signin/request'
import { signIn } from '../../testing'
import { newlyActivated } from '../../world/vehicles'

const problem = '/zentrik-beforesale/beforesale/problem'
const abnormal = '/zentrik-beforesale/store/operate/abnormal/app'

test.each([
  ['store', 'QM3001011', '操作成功'],
  ['store', 'QM0', '不存在'],
  ['store', 'QM3001031', '已核销'],
  ['store', 'QM3001052', '已过期'],
  ['store', 'QM3002011', '不属于当前门店'],
  ['store', 'QM3002021', '操作成功'],
  ['agentstore', 'QM3001021', '不属于当前门店'],
  ['provider', 'QM3001011', '门店账号'],
])('%s checks the coupon %s: %s', async (account, couponCode, words) => {
  const reply = await (await signIn(account)).post('/toc-order/coupon/verifyPreCheck', { couponCode })
  expect(reply).toMatchObject({ code: 200, data: words === '操作成功', msg: expect.stringContaining(words) })
})

test.each([
  ['LZTL72AB5RA100123', '车辆功能故障类', '已激活'],
  ['LZTM32AB5RA400004', '车辆功能故障类', '尚未签收'],
  ['LZTL52AB5RA400002', '运损外观类、缺整个附件包', '超出处理时效'],
  ['LZTL52AB5RA400002', '车辆/附件包内-缺件错件类', '操作成功'],
  ['LZTM52AB5RA400003', '车辆/附件包内-缺件错件类', '超出处理时效'],
])('a problem of %s, %s: %s', async (vin, problemType, words) => {
  const store = await signIn('store')
  expect((await store.post(`${problem}/submit`, { vin, problemType, approvalStatus: 2 })).msg).toContain(
    words,
  )
})

test("a submitted report can no longer be changed or deleted, and is not another store's to read", async () => {
  const [store, other] = [await signIn('store'), await signIn('agentstore')]
  const sent = { vin: 'LZTL72AB5RA400001', approvalStatus: 2 }
  const { reportNo } = (await store.post<{ reportNo: string }>(`${problem}/submit`, sent)).data
  expect((await store.post(`${problem}/submit`, { ...sent, reportNo })).msg).toContain('已提交')
  expect((await store.del(`${problem}/delete?reportNo=${reportNo}`)).msg).toContain('已提交')
  expect((await other.get(`${problem}/detail?reportNo=${reportNo}`)).msg).toContain('不存在')
  expect((await store.get(`${problem}/detail?reportNo=SQ260039`)).msg).toContain('selectOne')
})

test('a closure is reported only for an own store, and a draft is not voided', async () => {
  const store = await signIn('store')
  expect((await store.post(`${abnormal}/add`, { storeCode: 'MD320571' })).success).toBe(false)
  const [draft] = (await store.post<PageResult<AbnormalReport>>(`${abnormal}/page`)).data.records
  expect(draft!.handleStatus).toBe(1)
  expect((await store.get(`${abnormal}/voided?id=${draft!.id}`)).success).toBe(false)
  expect((await (await signIn('agentstore')).get(`${abnormal}/delete?id=${draft!.id}`)).success).toBe(false)
})

test('a vehicle that a store has lately activated can be returned, once; one in a showroom cannot', async () => {
  const store = await signIn('store')
  const apply = async (productVin: string) =>
    (await store.post('/zentrik-aftersale/vehicleResturns/submit', { productVin })).msg
  expect(await apply(newlyActivated[0]!.vin)).toBe('操作成功')
  expect(await apply(newlyActivated[0]!.vin)).toContain('已有退货申请')
  expect(await apply('LZTL72AB5RA400001')).toContain('尚未激活')
})
