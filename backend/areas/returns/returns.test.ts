/*
 * Runs the return of old parts, spare parts and batteries through the calls, signed in as several
 * users, and checks what each may see and change. The tests share one set of sample data and
 * change it, so they pick their rows by asking what is still available instead of naming fixed
 * ones. The date is faked, because orders move on as time passes, and moving the clock replaces
 * waiting.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { BatteryReturnOrder, BundledOrder } from '@/api/aftersaleBatteryReturn'
import type { OldPartEntry, OldPartsStatistic } from '@/api/aftersaleOldParts'
import type {
  ReturnableItem,
  ReturnableOrderLine,
  ReturnOrderLine,
  StoredReturnOrder,
} from '@/api/aftersaleReturn'
import type { PageResult } from '@/signin/request'
import { signIn } from '../../testing'
import { handle, tasks } from '../../world/approvals'
import { people } from '../../world/people'
import { stock } from '../../world/stock'

type Someone = Awaited<ReturnType<typeof signIn>>
const [maker, provider, store, direct, newcomer] = await Promise.all([
  signIn('maker'),
  signIn('provider'),
  signIn('store'),
  signIn('direct'),
  signIn('newcomer'),
])

// Faking nothing but `Date` leaves real timers and promises running, so requests still finish
// while the clock can be moved.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => void vi.useRealTimers())
/**
 * Setting the time fires no timers. What has changed by then shows in the next request.
 */
const waitAMinute = () => vi.setSystemTime(Date.now() + 60_000)

const at = (path: string) => `/zentrik-aftersale/${path}`
/**
 * Asks for one page large enough to hold the sample rows. `body` is spread last, so a test can
 * override the page too.
 */
const all = async <Row>(who: Someone, path: string, body = {}) =>
  (await who.post<PageResult<Row>>(at(path), { current: 1, size: 500, ...body })).data.records

/**
 * `more` comes last, so passing an `id` turns the creation into an update, and other fields can be
 * replaced the same way.
 */
const save = (who: Someone, returnCategory: number, detailList: ReturnOrderLine[], more = {}) =>
  who.post<{ id: string }>(at('returnOrder/createOrUpdate'), {
    returnCategory,
    detailList,
    warehouseCode: 'W1',
    receiveAddress: '文三路',
    sapCustomerCode: 'H1',
    ...more,
  })
const submit = (who: Someone, id: string) => who.post(at(`returnOrder/submit?id=${id}`))
const detail = (who: Someone, id: string) => who.post<StoredReturnOrder>(at(`returnOrder/detail?id=${id}`))

/**
 * Turns available parts into lines of a return order: the id of the part moves to `detailRowId`,
 * and one piece is sent.
 */
const oldParts = async (who: Someone, keyPartsType: string) =>
  (await all<ReturnableItem>(who, 'returnOrder/queryAbleToReturnDetail', { returnCategory: 1 }))
    .filter(part => part.keyPartsType === keyPartsType)
    .map(({ id, ...part }) => ({ ...part, detailRowId: id, sendQuantity: 1 }))
/**
 * Looks the status up in the provider's log, even for parts that a store returns.
 */
const statusInLog = async (id: string) =>
  (await all<OldPartEntry>(provider, 'oldPartsReturnFactoryDetail/page')).find(part => part.id === id)
    ?.returnStatus
const bought = async (who: Someone, more = '') =>
  (await who.get<PageResult<ReturnableOrderLine>>(at(`order/availableUsePage?size=500${more}`))).data.records

it.each(Object.entries({ provider, store, direct }))(
  'starts %s with orders of every category in every status',
  async (_name, who) => {
    const orders = await all<StoredReturnOrder>(who, 'returnOrder/page')
    // Category and status are joined into one text, such as "14" for category 1 in status 4, so
    // the set counts distinct pairs.
    expect(new Set(orders.map(order => `${order.returnCategory}${order.orderStatus}`)).size).toBe(18)
    expect(orders.length).toBeGreaterThan(20)
    expect((await bought(who)).some(line => line.availableReturnQty === 0)).toBe(true)
  },
)

describe('old parts', () => {
  it('follow their order, and cannot be on two', async () => {
    const waiting = async () =>
      Number(
        (
          await store.post<OldPartsStatistic>(
            at('oldPartsReturnFactoryDetail/oldPartsReturnFactoryStatistics'),
          )
        ).data.quantity,
      )
    // The count is compared with its own earlier value, since the sample data decides where it
    // starts.
    const before = await waiting()
    const [first, second] = await oldParts(store, '0')
    const { id } = (await save(store, 1, [first!, second!])).data
    // A saved order holds its parts even before it is submitted. The refusal names the order that
    // has the part.
    expect((await save(provider, 1, [first!])).msg).toContain((await detail(store, id)).data.returnOrderCode)

    // Saving with an id replaces the list of lines, which releases the second part. It is then the
    // first one on offer, as the first part is still held.
    await save(store, 1, [first!], { id })
    expect((await oldParts(store, '0'))[0]).toEqual(second)
    await submit(store, id)
    // Submitting moves the part to status 2 and lowers the count by one, not two, because the
    // second part was released.
    expect([await statusInLog(first!.detailRowId), await waiting()]).toEqual([2, before - 1])
    expect((await save(store, 1, [first!], { id })).msg).toContain('已提交')

    waitAMinute()
    // A minute later the part has status 3 and the order status 4, with the part among the signed
    // lines.
    expect(await statusInLog(first!.detailRowId)).toBe(3)
    expect((await detail(store, id)).data).toMatchObject({ orderStatus: 4, signDetailList: [first] })
  })

  it('are read by the writer, its provider and the maker, and changed by the writer alone', async () => {
    const lines = (await oldParts(store, '0')).slice(0, 1)
    const { id } = (await save(store, 1, lines, { remark: '易碎' })).data
    const read = await Promise.all([provider, maker, newcomer].map(who => detail(who, id)))
    expect(read.map(({ success }) => success)).toEqual([true, true, false])
    // Being allowed to read does not allow submitting: the provider has just read this order.
    expect((await submit(provider, id)).success).toBe(false)
    // Naming another merchant in the request must not widen what the newcomer sees. The answer is
    // an empty list, not an error.
    expect(await all(newcomer, 'returnOrder/page', { merchantCode: 'F330101' })).toEqual([])
    expect(await bought(newcomer, '&queryType=1&queryCode=F330101')).toEqual([])

    // This update leaves the remark out, and the stored one must survive.
    await save(store, 1, lines, { id })
    expect((await detail(store, id)).data.remark).toBe('易碎')
  })
})

it('takes spare parts out of the stock, at most what is left and with their serial numbers', async () => {
  // Needs a line with serial numbers and something left, as the checks below cover both limits.
  const row = (await bought(provider)).find(one => one.snControl === '1' && Number(one.availableReturnQty))!
  const left = Number(row.availableReturnQty)
  const serials = row.snCode!.split(',')
  // The serial numbers default to those of the whole row, so a line is valid unless a test passes
  // others.
  const line = (sendQuantity: number, snInfoList = serials) => [
    { afterSaleOrderCode: row.orderNo, sparePartsCode: row.pctCode, sendQuantity, snInfoList },
  ]
  // Keeps the stock row itself, not a copy, so that its quantity can be read again after the order
  // is submitted.
  const inStock = stock.rows.find(one => one.owner.code === 'F330101' && one.goodsCode === row.pctCode)!
  const before = inStock.totalQty
  // The `vin` parameter also finds a line by one of its serial numbers.
  expect(await bought(provider, `&vin=${serials[0]}`)).toEqual([row])
  expect((await save(provider, 2, line(left + 1))).msg).toContain('剩余可退')
  expect((await save(provider, 2, line(left, ['']))).msg).toContain('SN')

  // Both drafts ask for everything that is left and both are saved. The quantity is checked again
  // on submission, so the first one submitted gets it and the second is refused with the name of
  // the part.
  const [one, other] = [await save(provider, 2, line(left)), await save(provider, 2, line(left))]
  await submit(provider, one.data.id)
  expect((await submit(provider, other.data.id)).msg).toContain(row.pctName)
  // The stock falls once, by the quantity of the accepted order.
  expect(inStock.totalQty).toBe(before - left)
  expect(await bought(provider, `&vin=${serials[0]}`)).toEqual([])
})

it('holds batteries until their demand is approved, and frees them when it is returned', async () => {
  // The battery has to be on a submitted return order first, because a battery return bundles such
  // orders, not single parts.
  const { id: orderId } = (await save(provider, 1, (await oldParts(provider, '1')).slice(0, 1))).data
  await submit(provider, orderId)
  const isOffered = async () =>
    (await all<BundledOrder>(provider, 'batteryReturnFactory/queryOldPartsReturnFactory')).some(
      ({ id }) => id === orderId,
    )
  const bundle = () =>
    provider.post<string>(at('batteryReturnFactory/createOrUpdate'), { id: '', returnOrderIdList: [orderId] })
  const read = (who: Someone, by: object) =>
    who.post<BatteryReturnOrder>(at('batteryReturnFactory/detail'), by)

  // The rejection has to come first: it leaves the order in status 2 and on offer, so the same
  // order can be bundled again. The agreement then takes it to status 4.
  for (const [action, approvalStatus, orderStatus] of [
    ['reject', 3, 2],
    ['agree', 4, 4],
  ] as const) {
    expect(await isOffered()).toBe(true)
    const { data: id } = await bundle()
    await provider.post(at(`batteryReturnFactory/batchSubmit?ids=${id}`))
    const taskId = (await read(provider, { id })).data.batteryReturnFactoryCode!
    // While the demand waits for approval the order is no longer offered, and a second bundle is
    // refused with the code of the one that holds it.
    expect([await isOffered(), (await bundle()).msg]).toEqual([false, expect.stringContaining(taskId)])
    expect([(await read(newcomer, { id })).success, (await read(store, { taskId })).success]).toEqual([
      false,
      false,
    ])

    // The approval task is found by the code of the battery return, which is its `bizKey`, and
    // handled directly instead of through a call.
    handle(
      tasks.rows.find(task => task.instance.bizKey === taskId)!,
      { action },
      people[0]!,
    )
    // The clock moves on before the outcome is read, since the agreed order is expected in its
    // final status.
    waitAMinute()
    expect((await read(maker, { taskId })).data.approvalStatus).toBe(approvalStatus)
    expect((await detail(provider, orderId)).data.orderStatus).toBe(orderStatus)
  }
})
