import { expect, test } from 'vitest'
import type { AbnormalReport } from '@/api/beforesaleAbnormal'
import type { RetailRow } from '@/api/stockRetail'
import type { PageResult } from '@/signin/request'
import { signIn } from '../../testing'
import { stockOf } from '../../world/stock'
import { newlyActivated } from '../../world/vehicles'
import { units } from '../vehicles/units'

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

test('a vehicle that is handed over for a coupon leaves the stock, and cannot be handed over or sold again', async () => {
  const store = await signIn('agentstore')
  const verify = (item: string, vehicleSn: string, who = store) =>
    who.post('/toc-order/coupon/verify', { couponCode: `QM${item}`, vehicleSn })
  const [unit, foreign] = ['MD320571', 'MD320508'].map(code =>
    [...units.values()].find(({ holder, place }) => holder.code === code && place === 'store')!,
  )
  const vin = unit!.code
  const held = () => stockOf(unit!.holder, unit!.article)!.totalQty
  const before = held()

  expect((await verify('3101011', foreign!.code)).msg).toContain('不属于当前门店')
  expect((await verify('3101011', vin)).success).toBe(true)
  expect(held()).toBe(before - 1)
  expect((await verify('3101021', vin)).msg).toBe(`${vin} 已售出`)
  const sale = { saveType: 2, detailList: [{ vin, totalQty: 1 }] }
  const sales = '/zentrik-stock/zentrik/stockOutIn'
  expect((await store.post(`${sales}/retailOutSave`, sale)).msg).toContain('已售出')
  const [newest] = (await store.post<PageResult<RetailRow>>(`${sales}/retailOutPage`)).data.records
  const detail = await store.post(`${sales}/retailOutDetail?outInBoundCode=${newest!.outInBoundCode}`)
  expect(detail.data).toMatchObject({ relatedOrderNo: 'O2O263101100', detailList: [{ vin }] })

  // the vehicles of a service store are in no stock
  const service = await signIn('store')
  expect((await verify('3001011', 'ZTL7400001', service)).success).toBe(true)
  expect((await verify('3001021', 'LZTL72AB5RA400001', service)).msg).toContain('已用于其他券码')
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
