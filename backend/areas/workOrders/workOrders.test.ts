/*
 * Tests the work order calls as a client would use them, through signed-in sessions of five
 * accounts. The sessions and the orders in memory are shared, and what one test changes stays
 * changed for the next. That is why the counts come first, and why the later tests on sample
 * orders each use an order of their own. The small helpers wrap the calls; create builds on
 * ownStore, which picks a store and its slots.
 */
import { expect, it } from 'vitest'
import type { WorkOrderKeys, WorkOrderListRow } from '@/api/aftersaleWorkOrder'
import type { WorkOrderHead } from '@/api/aftersaleWorkOrderDetail'
import type { ServiceStoreRecord } from '@/api/aftersaleWorkOrderSupport'
import { signIn } from '../../testing'
import { vehicles } from '../../world/vehicles'
import { orders } from '../ordering/orders'
import { archiveOf } from '../ordering/vehicles.calls'
import { workOrders } from './orders'

const path = '/zentrik-aftersale/zentrik/workOrder'
type Session = Awaited<ReturnType<typeof signIn>>
/**
 * Promise.all keeps the sequence of the accounts, so the names on the left must stay in step with
 * the list.
 */
const [store, provider, maker, direct, newcomer] = (await Promise.all(
  ['store', 'provider', 'maker', 'direct', 'newcomer'].map(account => signIn(account)),
)) as [Session, Session, Session, Session, Session]

const headOf = (user: Session, key: string) => user.get<WorkOrderHead>(`${path}/detail/head?orderCode=${key}`)
/**
 * The sample orders are addressed by their plain code, although the field is called richOrderCode;
 * orders made by create use the rich one.
 */
const step = (user: Session, name: string, richOrderCode: string, body = {}) =>
  user.post(`${path}/${name}`, { richOrderCode, ...body })
/**
 * The size is large enough to hold all matches on one page, since the tests look at the records as
 * well as the total.
 */
const list = async (user: Session, query = {}) =>
  (
    await user.post<{ records: WorkOrderListRow[]; total: number }>(`${path}/app/list`, {
      size: 200,
      ...query,
    })
  ).data

async function ownStore(user: Session) {
  const { data } = await user.post<{ records: ServiceStoreRecord[] }>(`${path}/support/store/list`)
  const [own] = data.records
  // No region is sent, so the user's own store comes first. Index 1 is the second day on offer, so
  // the store needs at least two days; one without any would break this helper.
  return { storeCode: own!.storeCode, slots: own!.appointmentDateList![1]!.appointmentItemList! }
}

/**
 * slot is an index into the day's slots: 0 is 09:00 and 1 is the 11:00 slot without capacity. The
 * remaining fields come last and so replace the defaults.
 */
async function create(
  user: Session,
  productVin: string,
  { slot = 0, ...base }: Record<string, unknown> = {},
) {
  const { storeCode, slots } = await ownStore(user)
  const { capacityCode } = slots[slot as number]!
  return user.post<WorkOrderKeys & { data: unknown }>(`${path}/create`, {
    orderUser: { userAddress: '学院路58号' },
    orderBase: { productVin, serviceType: '1', serviceMode: '2', storeCode, capacityCode, ...base },
  })
}

it('lists more than two pages in every status, and counts what it lists', async () => {
  const recent = { timeCategoryQuickSearch: '1' }
  const { records, total } = await list(store, recent)
  const { data: counts } = await store.post<Record<string, number>>(`${path}/app/status/statistic`, recent)
  expect(total).toBeGreaterThan(40)
  // Without the filter there must be more, which shows that the samples reach further back than
  // the recent period.
  expect((await list(store)).total).toBeGreaterThan(total)
  expect(counts.all).toBe(total)
  expect(new Set(records.map(row => row.orderStatus)).size).toBe(8)
  expect((await list(provider, { orderStatus: '1' })).total).toBe(3)
  const rescues = await list(store, {
    serviceTypeList: ['2'],
    serviceEvaluationList: ['1', '2', '3', '4', '5'],
  })
  // Compares whole rows, so a second rated rescue among the samples would fail here too.
  expect(rescues.records.map(row => [row.serviceType, row.orderStatus])).toEqual([['2', '4']])
})

it('has every order that an archive or an order of parts names, once', () => {
  const codes = workOrders.rows.map(order => order.orderCode)
  const named = [
    ...vehicles.flatMap(vehicle => archiveOf(vehicle).payedList!.map(change => change.orderNo)),
    ...orders().rows.flatMap(order => order.billNo ?? []),
  ]
  // Checks one direction: every named code has an order, while orders that nothing names are
  // allowed.
  expect(codes).toEqual(expect.arrayContaining(named))
  expect(new Set(codes).size).toBe(codes.length)
})

it('books a slot, and refuses a twin, a full slot and the wrong kind of vehicle', async () => {
  const vin = 'LZTM52AB5RA100789'
  const before = (await ownStore(store)).slots[0]!.remainingAmount
  const { data } = await create(store, vin)
  expect(data.data).toEqual({ autoDispatchWorker: false })
  // The slots are fetched again, because the number left is worked out for each request.
  expect((await ownStore(store)).slots[0]!.remainingAmount).toBe(before - 1)
  // The refusal names the existing order, so the user can find it.
  expect((await create(store, vin)).msg).toContain(data.orderCode)
  expect((await create(store, 'LZTM32AB5RA100826', { slot: 1 })).msg).toContain('预约已满')
  // The same vehicle and the same full slot as before; the mode alone makes the difference.
  expect((await create(store, 'LZTM32AB5RA100826', { slot: 1, serviceMode: '3' })).success).toBe(true)
  // This vehicle is refused for service type 1. The next test books it with type 4.
  expect((await create(store, 'LZTL72AB5RA200001')).msg).toContain('未激活')
})

it('assigns an engineer at once at the store that is supplied directly', async () => {
  const { data } = await create(direct, 'LZTL72AB5RA200001', { serviceType: '4' })
  expect(data.data).toEqual({ autoDispatchWorker: true })
  // Status 0 shows that the order has gone past 2, since assign moves it on.
  expect((await headOf(direct, data.richOrderCode)).data.orderStatus).toBe('0')
})

it('takes a towing through its steps in their order only', async () => {
  const key = 'GD2561005'
  const plate = { dispatchVehicleNumber: '浙A12345' }
  const save = (pullRepairMethod: string) => ({
    orderBaseSaveDTO: { serviceMode: '3', pullRepairMethod },
    orderProcessSaveDTO: plate,
    consumerBillSummaryDTO: {},
  })
  // Each row is a call, its body and the status expected afterwards, with false for a refusal. The
  // rows build on each other, so their sequence matters. The first three try later steps too
  // early. The same dispatch works once pull method 2 has been saved, the method can't be saved
  // again after pickup, and status 5 can't be returned while status 4 can.
  const road: [string, object, string | false][] = [
    ['process', {}, false],
    ['pickedUp', { isRepairLocation: '1' }, false],
    ['dispatched', plate, false],
    ['processSave', save('2'), '0'],
    ['dispatched', plate, '11'],
    ['cancel', { cancelReasonCode: 'C01' }, false],
    ['pickedUp', { isRepairLocation: '1' }, '12'],
    ['processSave', save('1'), false],
    ['complete', { completedMode: 1 }, false],
    ['process', {}, '3'],
    ['complete', { completedMode: 1 }, '4'],
    ['return', {}, '3'],
    ['complete', { completedMode: 2 }, '5'],
    ['return', {}, false],
  ]
  for (const [name, body, status] of road) {
    const { success } = await step(store, name, key, body)
    // A refused call gives false without reading the order. The name is compared as well, so that
    // a failure tells which call it was.
    expect([name, success && (await headOf(store, key)).data.orderStatus]).toEqual([name, status])
  }
})

it('keeps a confirmed fee as it is', async () => {
  const rescue = `${path}/detail/roadRescueDetail?richOrderCode=GD2561009`
  // The answer isn't checked, because what counts is the fee read back below: 120 and not the 999
  // sent here.
  await step(store, 'processSave', 'GD2561009', {
    orderBaseSaveDTO: { serviceMode: '3', pullRepairMethod: '1' },
    orderProcessSaveDTO: { repairFeeType: '2', repairFee: 999 },
    consumerBillSummaryDTO: {},
  })
  expect((await store.get(rescue)).data).toMatchObject({ thirdPartProof: { repairFee: 120 } })
})

it('shows an order to those it concerns, and lets only read whoever has passed it on', async () => {
  const key = 'GD2561001'
  expect((await headOf(newcomer, key)).success).toBe(false)
  expect((await headOf(maker, key)).success).toBe(true)
  // The maker can see the order but has no right to cancel it, unlike the store further down,
  // which loses that right by passing the order on.
  expect((await step(maker, 'cancel', key, { cancelReasonCode: 'C01' })).msg).toContain('权限')

  const { storeCode, slots } = await ownStore(newcomer)
  await step(store, 'dispatchOrder', key, { storeCode, capacityCode: slots[0]!.capacityCode })
  expect((await headOf(store, key)).data.storeCode).toBe(storeCode)
  expect((await step(store, 'cancel', key, { cancelReasonCode: 'C01' })).msg).toContain('只能查看')
  // The account that couldn't even read the order at first may now cancel it, because its store
  // has received it.
  expect((await step(newcomer, 'cancel', key, { cancelReasonCode: 'C01' })).success).toBe(true)
})
