// @vitest-environment node
import { expect, test, vi } from 'vitest'
import { askToken, call, signIn } from './testing'

const info = '/vexor-system/user/info'
const path = '/vexor-resource/message'

test('somebody’s notices are counted, read and deleted by them alone', async () => {
  // `store` and `agent` are separate sign-ins, so the test can show that one cannot delete what
  // belongs to the other.
  const store = await signIn('store')
  const other = await signIn('agent')
  const before = (await store.get<number>(`${path}/statistic`)).data
  // Fetches one page, newest first, so that `records[0]` and `records[14]` stand for the same
  // notices in each comparison below.
  const list = async (current = 1) => {
    const query = { current, size: 15, sortField: 'send_time', sortOrder: 'desc', items: [] }
    const { data } = await store.post<{ records: { id: string }[]; total: number }>(
      `${path}/notification/page`,
      query,
    )
    return data
  }
  const { records, total } = await list()
  // A full page is needed here because the last check reads `records[14]`.
  expect(records).toHaveLength(15)
  const [first, second] = records

  expect(await other.post(`${path}/remove`, { ids: first.id })).toMatchObject({ success: false })
  // Reading one unread notice and deleting another each lower the count by one, hence `before -
  // 2`. The total falls by just one, because a notice that was read stays in the list.
  await store.post(`${path}/markRead`, { id: first.id, is_read: '1' })
  await store.post(`${path}/remove`, { ids: second.id })
  expect((await store.get(`${path}/statistic`)).data).toBe(before - 2)
  expect((await list()).total).toBe(total - 1)
  // With the second notice gone, the fifteenth moves up to fourteenth place and stays on page one.
  // Finding it on page two would mean that the order had changed between the calls.
  expect((await list(2)).records).not.toContainEqual(records[14])
})

test('a call goes wrong when its header or query asks for it', async () => {
  const { tokens } = await signIn('store')
  const ask = (sample: string) => call(info, { headers: { 'x-sample': sample } }, tokens.access_token)

  expect((await ask('fail')).status).toBe(502)
  // The message is percent-encoded because a header value cannot carry Chinese characters as they
  // are.
  expect(await (await ask(`refuse=429:${encodeURIComponent('太快了')}`)).json()).toMatchObject({
    code: 429,
    msg: '太快了',
  })
  // Fake timers must be in place before the slow call starts, or its delay would run on the real
  // clock. The reply is still open after 1999 ms and arrives with the 2000th.
  vi.useFakeTimers()
  const slow = ask('slow=2000')
  const done = vi.fn()
  void slow.then(done)
  await vi.advanceTimersByTimeAsync(1999)
  expect(done).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect((await slow).status).toBe(200)
  // Real timers come back before the next call, so nothing after this waits on a clock that stands
  // still.
  vi.useRealTimers()
  // The same sample works as a query parameter. Without a code of its own, `refuse` answers with
  // 500.
  const refused = await call(`${info}?x-sample=refuse`, {}, tokens.access_token)
  expect(await refused.json()).toMatchObject({ code: 500 })
})

test('a session’s following calls go wrong as often as it was told to', async () => {
  const store = await signIn('store')
  const other = await signIn('store')
  // The switch holds for this session, for paths under `/vexor-system`, and for one call. The
  // other session and the `/vexor-resource` call pass without using it up, so the third call below
  // is the one refused and the fourth succeeds.
  await store.post('/vexor-sample/switch', { sample: 'refuse=500', path: '/vexor-system', times: 1 })
  expect(await other.get(info)).toMatchObject({ code: 200 })
  expect(await store.get(`${path}/statistic`)).toMatchObject({ code: 200 })
  expect(await store.get(info)).toMatchObject({ code: 500 })
  expect(await store.get(info)).toMatchObject({ code: 200 })

  // No count or path is given this time, and a further switch ends the refusals.
  await store.post('/vexor-sample/switch', { sample: 'refuse=500' })
  expect(await store.get(info)).toMatchObject({ code: 500 })
  await store.post('/vexor-sample/switch', { sample: '' })
  expect(await store.get(info)).toMatchObject({ code: 200 })
})

test.each([
  ['expire', true],
  ['end', false],
])('after "%s" the token counts no more; it can be renewed: %s', async (sample, renewable) => {
  const { tokens, get, post } = await signIn('store')
  await post('/vexor-sample/switch', { sample })
  expect(await get(info)).toMatchObject({ code: 401 })
  const { refresh_token } = tokens
  // After `end` the renewal yields no access token, so the last call goes out without a valid one
  // and has to fail as well.
  const renewed = await askToken({ grant_type: 'refresh_token', refresh_token })
  expect(!!renewed.access_token).toBe(renewable)
  expect((await (await call(info, {}, renewed.access_token)).json()).success).toBe(renewable)
})

test('sparse replies keep their ids, their paging and the menus', async () => {
  const { get, post } = await signIn('provider')
  await post('/vexor-sample/switch', { sample: 'sparse' })
  const id = expect.any(String)

  // Status fields turn null, while order numbers, page size and total stay usable.
  expect(await post('/zentrik-aftersale/order/merchant/page', { size: 1 })).toMatchObject({
    code: 200,
    data: { size: 1, total: expect.any(Number), records: [{ orderNo: id, orderStatus: null }] },
  })
  expect(await post('/vexor-vexorbpm/bpm/my/todoTaskList?offset=0&limit=1')).toMatchObject({
    isOk: true,
    rows: [{ taskId: id, subject: null }],
  })
  expect((await get<object[]>('/zentrik-aftersale/order/headerList')).data[0]).toMatchObject({
    id,
    accountDtoList: null,
  })
  expect((await get(`${path}/statistic`)).data).toBeNull()
  // Menu entries keep their paths even in sparse replies.
  expect((await get('/vexor-system/menu/routes')).data).toContainEqual(
    expect.objectContaining({ path: '/pages/index' }),
  )
})

test('regions lie in each other', async () => {
  const { get } = await signIn('maker')
  const inside = async (code: string) =>
    (await get<{ code: string; name: string }[]>(`/vexor-system/region/select?code=${code}`)).data.map(
      one => one.name,
    )
  expect(await inside('CN')).toContain('浙江省')
  expect(await inside('330000')).toContain('杭州市')
  expect(await inside('330100')).toContain('西湖区')
  // Beijing holds a single city of its own name. A district has nothing below it and gives an
  // empty list, not an error.
  expect(await inside('110000')).toEqual(['北京市'])
  expect(await inside('330106')).toEqual([])
})
