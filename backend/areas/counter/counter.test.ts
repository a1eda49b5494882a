/*
 * Tests a store's queue through the backend's calls, signed in as different kinds of users. The
 * tests share one set of seeded visits and depend on their order: the first expects the seeded
 * counts, and later ones take numbers and change statuses. Most of them read the result back
 * through `queue`, so they check what a user would see and not only the direct reply.
 */
import dayjs from 'dayjs'
import { expect, it } from 'vitest'
import type { QueueCount, QueueRow, Reservation, TakenNumber } from '@/api/aftersaleQueue'
import { signIn } from '../../testing'

const path = '/zentrik-aftersale/zentrik'
const portal = `${path}/callNumberQueuePortal`
const [store, agentstore] = [await signIn('store'), await signIn('agentstore')]

/**
 * `conditions` are spread after the default, so `yesterday` can replace `isToday`. A page of 99
 * rows holds the whole seeded day of 24 visits and those added by the tests.
 */
async function queue(conditions: Record<string, string> = {}, user = store) {
  const items = Object.entries({ isToday: '0', ...conditions }).map(([field, fieldValue]) => ({
    field,
    fieldQueryType: field === 'queueStatus' ? '10' : '3',
    fieldValue,
  }))
  const page = await user.post<{ records: QueueRow[] }>(`${path}/callNumberQueue/page`, { size: 99, items })
  return page.data.records
}
const codes = (rows: QueueRow[]) => rows.map(row => row.serviceCode)
/**
 * With `isToday` set to '1', the backend reads the day from `arrivalDate`.
 */
const yesterday = { isToday: '1', arrivalDate: dayjs().subtract(1, 'day').format('YYYY-MM-DD') }
const lookUp = (orderCode: string, user = store) =>
  user.get<Reservation>(`${portal}/reservation?orderCode=${orderCode}`)
/**
 * Sends the reservation back as it was loaded, because `takeSvcNumber` compares its store code and
 * `richOrderCode` with the work order.
 */
const take = async (orderCode: string) =>
  store.post<TakenNumber>(`${portal}/takeSvcNumber`, (await lookUp(orderCode)).data)

it('lists a day in the order of arrival, and counts today', async () => {
  const rows = await queue()
  // The numbers are padded to three digits, so sorting them as text gives the order in which they
  // were issued.
  expect(codes(rows)).toEqual(codes(rows).sort())
  expect(rows.filter(row => !row.svcOrderNo)).toEqual([])
  expect(rows.some(row => !row.engineerName)).toBe(true)
  const { data } = await store.get<QueueCount[]>(`${path}/callNumberQueue/queueStatus`)
  // The first number is the total. The others add up to only 23, because one seeded visit has a
  // status that is not in the dictionary.
  expect(data.map(({ count }) => count)).toEqual([24, 8, 2, 4, 3, 6])
  expect(codes(await queue(yesterday))).toEqual(['A001', 'A002', 'A003', 'A004'])
  expect(codes(await queue({ ...yesterday, orderCodeOrSvcCode: 'a002' }))).toEqual(['A002'])
  // The seeds leave GD2561001 to GD2561003 without a number. GD2561004 is the first open order
  // after them, and the fifth visit is the first that needs an open one.
  expect(codes(await queue({ orderCodeOrSvcCode: 'GD2561004' }))).toEqual(['A005'])
  expect(await queue({}, await signIn('newcomer'))).toEqual([])
})

it('gives an order one number, and a new one after it was passed over', async () => {
  expect((await take('GD2561001')).data).toMatchObject({ number: 'A025', isTakeStatus: '0' })
  expect((await take('GD2561001')).data).toMatchObject({ number: 'A025', isTakeStatus: '1' })
  // The list is in the order of arrival, so its last row is the visit that was just added.
  await store.post(`${portal}/crossingNumber`, { ids: [(await queue()).at(-1)!.id] })
  // A visit that was passed over still counts for the numbering, so A025 is not issued again.
  expect((await take('GD2561001')).data).toMatchObject({ number: 'A026', isTakeStatus: '0' })
  expect((await take('GD2561023')).msg).toContain('不能取号')
})

it('ends a visit with its work order, and resumes it when that is reopened', async () => {
  const richOrderCode = 'GD2561012'
  const statusAfter = async (step: string, body: object) => {
    expect(await store.post(`${path}/workOrder/${step}`, { richOrderCode, ...body })).toMatchObject({
      code: 200,
    })
    return (await queue({ orderCodeOrSvcCode: richOrderCode })).map(({ queueStatus }) => queueStatus)
  }
  // The steps are awaited one after the other, as each needs the state that the previous one left.
  expect([
    await statusAfter('complete', { completedMode: 1 }),
    await statusAfter('return', {}),
    await statusAfter('cancel', { cancelReasonCode: 'C01' }),
  ]).toEqual([['4'], ['2'], ['4']])
})

it('changes all rows or none, and only those of today', async () => {
  const [waiting] = await queue({ queueStatus: '0' })
  const [done] = await queue({ queueStatus: '4' })
  const [earlier] = await queue(yesterday)
  // The valid row comes first, so a change made before all rows were checked would show up in the
  // last expectation.
  const arrange = (other: QueueRow) => store.post(`${portal}/arrangeSvc`, { ids: [waiting!.id, other.id] })
  expect((await arrange(done!)).msg).toContain(`${done!.serviceCode}当前为“已完成”`)
  expect((await arrange(earlier!)).msg).toContain('不是今天')
  expect(codes(await queue({ queueStatus: '0' }))).toContain(waiting!.serviceCode)
})

it('keeps everybody to their own store and their rights', async () => {
  const ids = async (user: typeof store) => ({ ids: [(await queue({ queueStatus: '0' }, user))[0]!.id] })
  // The third and fourth replies differ because this user has the right to call but not to
  // arrange. Calling fails only when the other store's visit is not found, while arranging fails
  // even for a visit of their own store.
  const replies = [
    await (await signIn('provider')).get(`${path}/callNumberQueue/queueStatus`),
    await lookUp('GD2561002', await signIn('direct')),
    await agentstore.post(`${portal}/callNumber`, await ids(store)),
    await agentstore.post(`${portal}/arrangeSvc`, await ids(agentstore)),
    await agentstore.post(`${path}/workOrder/storeQrcode/previewQrcode?storeCode=MD330106`),
  ]
  expect(replies.map(({ msg }) => msg)).toEqual([
    '当前账号不属于任何门店',
    '未查询到本门店的该工单',
    '排队记录不存在',
    '没有该操作的权限',
    '只能下载本门店的二维码',
  ])
})
