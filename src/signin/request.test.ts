import { beforeEach, expect, test, vi } from 'vitest'
import { giveUp } from './failure'
import { del, exchange, get, post, request, RequestError } from './request'
import { notice } from '@/shell/message'
import { openPage, topPage } from '@/shell/pages'

vi.mock('@/shell/pages', () => ({
  openPage: vi.fn(),
  relaunch: vi.fn(),
  topPage: { value: undefined },
}))

const fetch = vi.fn<typeof globalThis.fetch>()
vi.stubGlobal('fetch', fetch)

const answer = (body: string | object, status = 200) =>
  fetch.mockImplementation(
    async () => new Response(typeof body === 'string' ? body : JSON.stringify(body), { status }),
  )

const onPage = (path: string) => Object.assign(topPage, { value: { path } })
const nextTask = () => new Promise(resolve => setTimeout(resolve))

beforeEach(() => {
  vi.clearAllMocks()
  localStorage.clear()
  notice.value = undefined
  onPage('/pages/todo/index')
})

test('the query holds the fields that have a value', async () => {
  answer({ code: 200 })
  await get('/list', { current: 1, keyword: '', state: undefined, name: '岚 & 拓' })
  await request({ url: '/list', data: { id: 7 } })
  await get('/list', {})
  expect(fetch.mock.calls.map(([address]) => address)).toEqual([
    '/list?current=1&keyword=&name=%E5%B2%9A%20%26%20%E6%8B%93',
    '/list?id=7',
    '/list',
  ])
})

test('a DELETE names its record in the query, and has no body', async () => {
  answer({ code: 200 })
  await del('/remove', { ids: '1' })
  expect(fetch.mock.calls).toMatchObject([['/remove?ids=1', { method: 'DELETE', body: undefined }]])
})

test('a list is sent without the entries that are missing', async () => {
  answer({ code: 200 })
  await post('/list', { current: 1, items: [undefined, { field: 'orderNo' }, undefined], note: null })
  expect(fetch.mock.calls[0]![1]!.body).toBe('{"current":1,"items":[{"field":"orderNo"}],"note":null}')
})

test.each([
  ['a success written as text', 200, '{"code":"200","data":1}', { code: 200, data: 1 }],
  ['a reply without a code, as it came', 200, '{"isOk":false,"msg":"no"}', { isOk: false, msg: 'no' }],
  ['a workflow answer, whatever the status', 500, '{"isOk":false}', { isOk: false }],
  ['nothing at all', 200, '', {}],
])('resolves with %s', async (_, status, body, expected) => {
  answer(body, status)
  expect(await exchange({ url: '/any' })).toEqual(expected)
})

test.each([
  ['the code in the reply', 200, '{"code":"500","msg":"库存不足"}', 500, '库存不足'],
  ['an error page of a proxy', 502, '<h1>Bad Gateway</h1>', 502, expect.stringContaining('502')],
  ['a bare 401', 401, '', 401, expect.any(String)],
  ['the sign-in page of a public network', 200, '<html></html>', 0, '网络错误'],
])('rejects with %s', async (_, status, body, code, message) => {
  answer(body, status)
  await expect(get('/any')).rejects.toMatchObject({ code, message })
  await nextTask()
  expect(notice.value?.text).toEqual(message)
})

test.each([
  ['a refusal', 200, '{"code":500,"msg":"库存不足"}', true],
  ['a refusal without a code', 500, '{"success":false,"msg":"库存不足"}', true],
  ['the error page of a gateway', 500, '<h1>Internal Server Error</h1>', false],
  ['the refusal of a gateway', 403, '{"status":403,"error":"Forbidden"}', false],
  ["a gateway in the backend's form", 200, '{"code":504,"success":false,"msg":"网关超时"}', false],
  ['the sign-in page of a public network', 200, '<html></html>', false],
])('tells whether the backend itself has answered: %s', async (_, status, body, isOwn) => {
  answer(body, status)
  const reply = await post('/save').catch((error: RequestError) => error.claim().reply)
  expect(!!reply).toBe(isOwn)
})

test('who shows the failure claims it, and nothing more is said', async () => {
  fetch.mockRejectedValue(new TypeError('Failed to fetch'))
  await get('/list').catch((error: RequestError) => error.claim())
  await get('/notices', {}, { background: true }).catch(() => undefined)
  await nextTask()
  expect(notice.value).toBeUndefined()
  expect(openPage).not.toHaveBeenCalled()
})

test.each([
  [500, undefined],
  [400, '手机号格式不正确'],
])('a caller with words of its own: code %i says %s', async (code, said) => {
  answer({ code, msg: '手机号格式不正确' })
  await expect(post('/save', {}, { headers: { 'X-No-Toast': '1' } })).rejects.toMatchObject({ code })
  await nextTask()
  expect(notice.value?.text).toBe(said)
})

test('a failure can come as a reply', async () => {
  const options = { headers: { 'X-Resolve-Error': '1', 'X-No-Toast': '1' } }
  answer({ code: 500, success: false, msg: '无法识别', data: { scene: 'x' } })
  expect(await get('/scan', {}, options)).toMatchObject({ code: 500, data: { scene: 'x' } })
  for (const name of ['TimeoutError', 'AbortError']) {
    fetch.mockRejectedValue(new DOMException('', name))
    const reply = await get('/scan', {}, options)
    expect(reply).toEqual({ code: 0, success: false, data: null, msg: '请求超时' })
  }
})

test.each([
  ['/pages/todo/index', ['/pages/error-page/500']],
  ['/pages/login/user-code', []],
  ['/pages/error-page/500', []],
])('a lost network seen on %s', async (path, opened) => {
  onPage(path)
  fetch.mockRejectedValue(new TypeError('Failed to fetch'))
  await get('/any').catch(giveUp)
  await nextTask()
  expect(vi.mocked(openPage).mock.calls.flat()).toEqual(opened)
  expect(notice.value?.text).toBe('网络错误')
})
