import { expect, it } from 'vitest'
import type { PartChangeLine } from '@/api/aftersalePartChange'
import type { WorkOrderListRow } from '@/api/aftersaleWorkOrder'
import type { VehicleArchive } from '@/api/productRecord'
import type { PageResult } from '@/signin/request'
import { signIn } from '../../testing'
import { oldParts } from '../../world/oldParts'
import { pastRepairs } from '../../world/pastRepairs'
import { transactions } from '../../world/stock'
import { settlements } from '../fees/settlements'
import { reverseItems } from '../returns/returnable'
import { workOrders } from '../workOrders/orders'

const path = '/zentrik-aftersale/zentrik/workOrder'
const [store, newcomer] = await Promise.all([signIn('store'), signIn('newcomer')])

const search = async (keyword: string, user = store) =>
  (await user.post<PageResult<WorkOrderListRow>>(`${path}/app/list`, { keyword })).data.records
const isOwn = ({ owner }: { owner: { code: string } }) => owner.code === 'MD330106'
const jobs = settlements.rows.flatMap(({ shares }) =>
  shares.flatMap(({ store: owner, jobs }) => jobs.map(job => ({ ...job, owner }))),
)

it('knows every work order that stock logs, old parts and settlements name, at the store or provider that they say', () => {
  const named = [
    ...transactions.rows
      .filter(({ transactionType }) => transactionType === 4 || transactionType === 5)
      .map(({ owner, relatedDocumentCode }) => ({ owner, code: relatedDocumentCode! })),
    ...[...oldParts.rows, ...reverseItems.rows].map(({ owner, workOrderCode }) => ({
      owner,
      code: workOrderCode,
    })),
    ...jobs.map(({ owner, workOrderId }) => ({ owner, code: workOrderId! })),
  ]
  const astray = named.filter(({ owner, code }) => {
    const { store } = pastRepairs.get(code) ?? workOrders.rows.find(order => order.orderCode === code) ?? {}
    return store !== owner && store?.merchant !== owner
  })
  expect(named.length).toBeGreaterThan(100)
  expect(astray.map(({ code }) => code)).toEqual([])
})

it.each([
  ['an old battery', oldParts.rows.find(part => isOwn(part) && part.goods.isBattery)!, '1'],
  ['a part out of warranty', reverseItems.rows.find(isOwn)!, '2'],
])('finds the repair that left %s, once, and only for its store', async (_case, part, warrantyStatus) => {
  const { workOrderCode, goods, snCode, createTime } = part
  expect(await search(workOrderCode, newcomer)).toEqual([])
  await search(workOrderCode)
  const found = await search(workOrderCode)
  expect(found).toMatchObject([{ orderStatus: '4' }])

  const lines = await store.get<PartChangeLine[]>(`${path}/partChange/list?orderNo=${workOrderCode}`)
  expect(lines.data).toMatchObject([{ oldPartCode: goods.code, warrantyStatus }])
  expect(lines.data[0]!.oldPartSn).toBe(snCode)
  const archive = await store.get<VehicleArchive>(
    `/zentrik-product-record/zentrik/vehicleActivationInfo/getAppVehicleActivationInfo?vinSn=${found[0]!.productVin}`,
  )
  expect(archive.data.payedList).toMatchObject([{ orderNo: workOrderCode }])
  expect(workOrders.rows.find(order => order.orderCode === workOrderCode)!.orderCompletedTime).toBe(
    createTime,
  )
})

it("finds a settlement's oldest repair, done by the engineer whom it names", async () => {
  const { workOrderId, engineer } = jobs.findLast(isOwn)!
  expect(await search(workOrderId!)).toHaveLength(1)
  expect(workOrders.rows.find(order => order.orderCode === workOrderId)!.engineer!.engineerName).toBe(
    engineer,
  )
})
