import { expect, it, vi } from 'vitest'
import type { PartChangeLine } from '@/api/aftersalePartChange'
import type { EquityUsage } from '@/api/aftersalePartChange'
import { call, signIn } from '../../testing'
import { oldParts } from '../../world/oldParts'
import { stockOf } from '../../world/stock'
import { allOf, orders, ship, sign } from '../ordering/orders'
import { archiveOf } from '../ordering/vehicles.calls'
import { workOrders } from '../workOrders/orders'
import { partOf } from './catalogue'
import { customerRights } from './rights'
import { gifts } from './services'

const path = '/zentrik-aftersale/zentrik/workOrder'
type Session = Awaited<ReturnType<typeof signIn>>
const [store, maker, newcomer, direct] = (await Promise.all(
  ['store', 'maker', 'newcomer', 'direct'].map(account => signIn(account)),
)) as [Session, Session, Session, Session]

const write = (name: string, order: string, body: object = {}, user = store) =>
  user.post(`${path}/${name}`, { richOrderNo: order, richOrderCode: order, ...body })
const linesOf = async (order: string, user = store) =>
  (await user.get<PartChangeLine[]>(`${path}/partChange/list?orderNo=${order}`)).data
const usagesOf = async (order: string) =>
  (await store.get<EquityUsage[]>(`${path}/equityUsage/list?orderNo=${order}`)).data
const give = (richOrderCode: string, ...gifts: [partCode: string, quantity: number][]) =>
  store.post('/zentrik-aftersale/zentrik/giftdistribution/saveBatch', {
    richOrderCode,
    giftDistributionOutSvcList: gifts.map(([partCode, quantity]) => ({ partCode, quantity })),
  })
const line = (code: string, more = {}) => ({
  newPartCode: code,
  oldPartCode: code,
  repairActionCode: 'WX101',
  ...more,
})
const voucher = { usedEquity: '1', equityUsageDTO: { equityId: 'QY1005671' } }

it('takes a submitted part from the stock, into archive and old parts, and undoes that with its line', async () => {
  const order = workOrders.rows.find(({ orderCode }) => orderCode === 'GD2561013')!
  const state = () => [
    stockOf(order.store!, partOf('BT7245-G3')!)!.serials.includes('BT72450001'),
    archiveOf(order.vehicle).payedList!.some(({ orderNo }) => orderNo === order.orderCode),
    oldParts.rows.some(({ snCode }) => snCode === 'BAT25100567'),
    order.oldPartCode,
  ]
  const battery = line('BT7245-G3', { newPartSn: 'BT72450001', oldPartSn: 'BAT25100567' })
  await write('partChange/submit', 'GD2561013', battery)
  expect(state()).toEqual([false, true, true, 'BT7245-G3'])
  expect((await write('partChange/save', 'GD2561013', battery)).msg).toContain('已用于')

  const { id } = (await linesOf('GD2561013'))[0]!
  expect((await write('partChange/save', 'GD2561013', { ...battery, id })).msg).toContain('已提交')
  await write('partChange/remove', 'GD2561013', { idList: [id] })
  expect(state()).toEqual([true, false, false, undefined])
})

it('undoes all lines of an order that is cancelled, or none if one of them cannot be undone', async () => {
  const order = workOrders.rows.find(({ orderCode }) => orderCode === 'GD2561008')!
  const isOwn = ({ workOrderCode }: { workOrderCode: string }) => workOrderCode === order.orderCode
  const state = async () => [
    ...['LG1101-F', 'TY3013-N'].map(code => stockOf(order.store!, partOf(code)!)!.totalQty),
    oldParts.rows.filter(isOwn).length,
    archiveOf(order.vehicle).payedList!.some(({ orderNo }) => orderNo === order.orderCode),
    (await usagesOf(order.orderCode)).length,
    (await linesOf(order.orderCode)).length,
  ]
  const before = await state()
  const { benefitsCode: equityId } = customerRights(order)[0]!
  await write('partChange/submit', order.orderCode, line('LG1101-F'))
  await write('saveNonRepairOtherDetail', order.orderCode, { itemCode: 'NR-102', usedEquity: '1', equityId })
  await give(order.orderCode, ['TY3013-N', 3])
  const during = await state()
  expect(during).toEqual([Number(before[0]) - 1, Number(before[1]) - 3, 1, true, 1, 1])

  const cancel = async () => (await write('cancel', order.orderCode, { cancelReasonCode: 'C04' })).msg
  const old = oldParts.rows.find(isOwn)!
  old.returnOrderCode = 'FC1'
  expect([await cancel(), order.orderStatus, await state()]).toEqual([
    expect.stringContaining('返厂单'),
    '3',
    during,
  ])
  old.returnOrderCode = undefined
  expect([await cancel(), order.orderStatus, await state()]).toEqual(['操作成功', '6', before])
})

it('completes no repair before its saved parts have been submitted', async () => {
  const complete = async () => (await write('complete', 'GD2561012', { completedMode: 1 })).msg
  await write('partChange/save', 'GD2561012', line('LG1101-F'))
  expect(await complete()).toContain('未提交')
  await write('partChange/submit', 'GD2561012', (await linesOf('GD2561012'))[0])
  expect(await complete()).toBe('操作成功')
})

it('takes gifts from the stock, all or none, and puts back those of a deleted line', async () => {
  const valves = stockOf(
    workOrders.rows.find(one => one.orderCode === 'GD2561010')!.store!,
    partOf('TY3013-N')!,
  )!
  const held = valves.totalQty
  expect((await give('GD2561010', ['TY3013-N', 1], ['TY3013-N', held])).msg).toContain('库存不足')
  expect(valves.totalQty).toBe(held)
  await give('GD2561010', ['TY3013-N', 2], ['HN4403-K', 0])
  expect(valves.totalQty).toBe(held - 2)
  const gift = gifts.rows.find(({ goods }) => goods.code === 'TY3013-N')!
  await store.del(`/zentrik-aftersale/zentrik/giftdistribution/remove?ids=${gift.id}`)
  expect(valves.totalQty).toBe(held)
})

it.each([
  ['without stock', 'GD2561013', 'HN4403-K', store, '库存不足'],
  ['before the work has begun', 'GD2561002', 'TY3010-14', store, '不能执行'],
  ['on a completed order', 'GD2562001', 'TY3010-14', store, '不能执行'],
  ['by the maker', 'GD2561013', 'TY3010-14', maker, '权限'],
  ['by another store', 'GD2561013', 'TY3010-14', newcomer, '无权'],
])('refuses a line %s, and keeps nothing of it', async (_case, order, code, user, words) => {
  const before = await linesOf(order)
  expect((await write('partChange/submit', order, line(code, voucher), user)).msg).toContain(words)
  expect(await linesOf(order)).toEqual(before)
})

it('believes no verdict or price of the app, and lets only the maker decide, once', async () => {
  const claimed = { approvalWarrantyStatus: '1', approvalStatus: '1', warrantyChangeType: '1', userCost: 1 }
  await write(
    'partChange/toInWarranty',
    'GD2562003',
    line('TY3010-14', { ...claimed, approvalReason: '批次问题' }),
  )
  const [waiting] = await linesOf('GD2562003')
  expect(waiting).toMatchObject({ approvalStatus: '0', approvalWarrantyStatus: '2', userPay: 108.8 })
  const decide = (user: Session) =>
    write('partChange/toInWarrantyApprove', 'GD2562003', { id: waiting!.id, approvalStatus: '1' }, user)
  expect((await write('partChange/submit', 'GD2562003', waiting)).msg).toContain('正在审批')
  expect([(await decide(store)).code, (await decide(maker)).code, (await decide(maker)).code]).toEqual([
    500, 200, 500,
  ])
  expect((await linesOf('GD2562003'))[0]!.userPay).toBe(0)
})

it('reserves a right for one line, and redeems it with a code that lasts ten minutes', async () => {
  await write('partChange/submit', 'GD2561013', line('TY3010-14', voucher))
  expect((await write('partChange/save', 'GD2561013', line('LG1101-F', voucher))).msg).toContain('占用')
  const idList = (await usagesOf('GD2561013')).map(({ id }) => id)
  const redeem = async (verifyCode: string) =>
    (await write('equityUsage/verify', 'GD2561013', { verifyCode })).msg
  await write('equityUsage/verifyCode/generate', 'GD2561013', { idList })
  vi.setSystemTime(Date.now() + 11 * 60_000)
  expect(await redeem('123456')).toContain('过期')
  vi.useRealTimers()
  expect([await redeem('1234'), await redeem('123456')]).toEqual(['核销码错误', '操作成功'])
  expect((await write('equityUsage/remove', 'GD2561013', { idList })).msg).toContain('已核销')
  expect((await linesOf('GD2561013'))[0]).toMatchObject({ usedEquity: '1', userPay: 58.8 })
})

it('gives a line its full price again when its right is removed', async () => {
  const usage = (await usagesOf('GD2560311')).find(({ recordStatus }) => recordStatus === '1')!
  await write('equityUsage/remove', 'GD2560311', { idList: [usage.id] })
  const freed = (await linesOf('GD2560311')).find(
    ({ partChangeCode }) => partChangeCode === usage.relatedCode,
  )
  expect(freed).toMatchObject({ usedEquity: '0', userPay: 204.8, equityUsageDetailVO: null })
})

it('orders from the maker for a store that is supplied directly, once, and follows the order', async () => {
  const order = workOrders.rows.find(one => one.store?.kind === 'directStore' && one.orderStatus === '3')!
  await write('partChange/save', order.orderCode, line('HN4402-S'), direct)
  const convert = async () => (await write('partChange/toPartOrder', order.orderCode, {}, direct)).code
  const status = async () => (await linesOf(order.orderCode, direct))[0]!.partOrderStatus
  expect([await status(), await convert(), await status(), await convert()]).toEqual(['1', 200, '2', 500])
  const placed = orders().rows.find(({ billNo }) => billNo === order.orderCode)!
  expect(placed.orderType).toBe('Z004')
  ship(placed, allOf(placed))
  sign(placed, placed.shipped)
  expect(await status()).toBe('3')
})

it('makes a statement that the browser can fetch', async () => {
  const { data } = await store.post<{ fileUrl: string }>(
    `${path}/consumerbilldetail/exportSummaryPDF?richOrderNo=GD2562001`,
  )
  const file = await (await call(data.fileUrl)).text()
  expect(file.slice(Number(/startxref\n(\d+)/.exec(file)![1]))).toMatch(/^xref/)
})
