import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { watch } from 'vue'
import { get, post } from './request'
import { can, hasMenu, mayOpen } from './rights'
import { getAccessToken, storage, storageKeys, tokenStorageKey } from './storage'
import { upload } from './upload'
import { startWork, useUserStore } from './user'
import { Cancelled, confirm, declined, notice, question } from '@/shell/message'
import { actions, openPage, openPages, relaunch, returnTo, topPage, type Page } from '@/shell/pages'
import { readStorage, writeStorage } from '@/shell/storage'

vi.mock('@/shell/pages', () => ({
  openPage: vi.fn(async path => !!openPages.value.push({ path } as Page)),
  relaunch: vi.fn(),
  returnTo: vi.fn(),
  openPages: { value: [] },
  topPage: { value: undefined },
  openPopup: () => () => {},
  actions: new Set(),
  isOpen: () => true,
  navigating: { value: false },
}))

const menus = [
  {
    code: 'app_dashboard',
    name: '工作台',
    path: '/pages/index',
    children: [
      {
        code: 'app_application_center',
        name: '应用中心',
        children: [{ code: 'stock', name: '库存', path: '/stock' }],
      },
    ],
  },
]

/** The token that the server accepts at the moment; "" for none. */
let valid: string
/** Replies that differ from the usual ones. */
let answers: Record<string, () => unknown>
/** All calls that arrived, as path and token. */
let calls: string[]

const usual: Record<string, () => unknown> = {
  '/vexor-auth/oauth/token': () => {
    valid = `token${Number(valid.slice(5)) + 1}`
    return { access_token: valid, refresh_token: `refresh of ${valid}`, user_id: '1', user_name: '周明远' }
  },
  '/vexor-system/menu/buttons': () => ({
    code: 200,
    data: [{ code: 'group', children: [] }, { code: 'order:save' }],
  }),
  '/vexor-system/menu/top-menu': () => ({ code: 200, data: [{ id: 'app' }] }),
  '/vexor-system/menu/routes': () => ({ code: 200, data: menus }),
  '/vexor-system/user/info': () => ({ code: 200, data: { realName: '周明远' } }),
}

async function serve(path: string, token = '') {
  calls.push(token ? `${path} ${token}` : path)
  const known = path === '/vexor-auth/oauth/token' || token === `bearer ${valid}`
  const reply =
    known || answers[path]
      ? await (answers[path] ?? usual[path] ?? (() => ({ code: 200, data: path })))()
      : { code: 401 }
  return reply instanceof Response ? reply : new Response(JSON.stringify(reply))
}

vi.stubGlobal('fetch', (address: string, { headers }: { headers: Record<string, string> }) =>
  serve(address.split('?')[0]!, headers['Vexor-Auth']),
)

const user = () => useUserStore()
const settled = () => new Promise(resolve => setTimeout(resolve, 5))
const renewals = () => calls.filter(call => call.startsWith('/vexor-auth/oauth/token')).length
const offline = () => Promise.reject(new TypeError('Failed to fetch'))
const refuse = () => ({ code: 401, msg: '请重新登录' })

/** Opens a page with the user's input. */
function fillIn(path: string, page: Partial<Page> = {}) {
  const form = {
    path,
    query: { id: '7' },
    layers: [],
    entries: new Set([{ hasChanged: () => true }]),
    ...page,
  }
  Object.assign(openPages, { value: [form] })
  Object.assign(topPage, { value: form })
}

beforeEach(async () => {
  Object.assign(openPages, { value: [] })
  Object.assign(topPage, { value: undefined })
  localStorage.clear()
  setActivePinia(createPinia())
  valid = 'token0'
  answers = {}
  calls = []
  await user().Login({ username: ' maker ', password: 'x', type: 'account', tenantId: '000000' })
  await settled()
  calls = []
  notice.value = undefined
  vi.clearAllMocks()
})

test('signing in brings the user, the menus and the rights', () => {
  expect(user().userInfo).toMatchObject({ user_name: '周明远', realName: '周明远' })
  expect([can('order:save'), can('group'), hasMenu('stock'), mayOpen('/stock'), mayOpen('/other')]).toEqual([
    true,
    false,
    true,
    true,
    false,
  ])
  expect(user().routes?.[0]).toMatchObject({ 'zh-CN': '工作台', 'en-US': '工作台' })
  expect(user().appCenterRoutes).toMatchObject([{ code: 'stock' }])
})

test('what the user information does not know stays as it was at the sign-in', async () => {
  const data = { user_name: null, extraInfo: null, realName: '周明' }
  answers['/vexor-system/user/info'] = () => ({ code: 200, data })
  user().SET_USER_INFO({ ...user().userInfo, extraInfo: { zentrikType: '3' } })
  await user().FetchSystemUserInfo()
  expect(user().userInfo).toMatchObject({
    user_name: '周明远',
    realName: '周明',
    extraInfo: { zentrikType: '3' },
  })
})

test('a null among the buttons costs no other right', async () => {
  answers['/vexor-system/menu/buttons'] = () => ({
    code: 200,
    data: [null, { code: 'group', children: [null, { code: 'order:ship', children: null }] }],
  })
  await user().GetMenuAndButtons()
  expect(user().permission).toEqual({ 'order:ship': true })
})

test.each([
  ['a wrong password', () => ({ code: 401, msg: '账号或密码错误' }), '账号或密码错误'],
  ['a reply without tokens', () => ({}), '登录失败，请重试'],
])('%s is told, and signs nobody in', async (_, reply, message) => {
  user().clearAllLocalData()
  answers['/vexor-auth/oauth/token'] = reply
  await expect(user().LoginBySmsCode({ phone: '1', smsCode: '2' })).rejects.toMatchObject({ message })
  await settled()
  expect(notice.value?.text).toBe(message)
  expect(getAccessToken()).toBe('')
})

test('menus that cannot be loaded are not the same as none', async () => {
  answers['/vexor-system/menu/top-menu'] = offline
  await user().switchAccount({ deptId: '2', account: 'maker' })
  expect(user().token).toBe(valid)
  expect(user().routes).toBeUndefined()
})

test('a renewal that brings no refresh token keeps the present one', async () => {
  valid = 'token5'
  answers['/vexor-auth/oauth/token'] = () => ({ access_token: valid, user_id: '1', user_name: '周明远' })
  await get('/a')
  expect(user().refreshToken).toBe('refresh of token1')
})

test('calls that meet an expired token share one renewal', async () => {
  valid = 'token5'
  const replies = [get('/a'), get('/b')]
  await vi.waitUntil(() => renewals())
  replies.push(get('/c'))
  expect((await Promise.all(replies)).map(({ data }) => data)).toEqual(['/a', '/b', '/c'])
  await settled()
  expect(renewals()).toBe(1)
  // a call during the renewal waits for the new token
  expect(calls.filter(call => call.startsWith('/c'))).toEqual(['/c bearer token6'])
  expect(user().userInfo.realName).toBe('周明远')
})

test.each(['/vexor-system/user/info', '/vexor-system/menu/buttons'])(
  'a renewal is not followed by another if %s refuses every token',
  async path => {
    valid = 'token5'
    // gives in at last, so that a failure of this test has an end
    answers[path] = () => (renewals() < 5 ? refuse() : { code: 200 })
    await get('/a')
    await settled()
    await settled()
    expect(renewals()).toBe(1)
    expect(relaunch).not.toHaveBeenCalled()
    expect(notice.value).toBeUndefined()
  },
)

test('a refused renewal ends the session once, with one message', async () => {
  valid = ''
  answers['/vexor-auth/oauth/token'] = refuse
  const said = vi.fn()
  watch(notice, said, { flush: 'sync' })
  const results = await Promise.allSettled([get('/a'), post('/b'), user().RefreshToken(), get('/c')])
  await settled()
  expect(results.map(({ status }) => status)).toEqual(Array(4).fill('rejected'))
  expect(renewals()).toBe(1)
  expect(vi.mocked(relaunch).mock.calls).toEqual([['/pages/login/index']])
  expect(said).toHaveBeenCalledOnce()
  expect(notice.value?.text).toBe('请重新登录')
  expect(getAccessToken()).toBe('')
})

test.each([
  ['invalid_grant', 400],
  ['invalid_token', 401],
])('a renewal that OAuth refuses with %s ends the session', async (error, status) => {
  valid = 'token5'
  answers['/vexor-auth/oauth/token'] = () => new Response(JSON.stringify({ error }), { status })
  await expect(get('/a')).rejects.toThrow()
  await settled()
  expect(relaunch).toHaveBeenCalledWith('/pages/login/index')
  expect(notice.value?.text).toBe('登录状态已过期，请重新登录')
})

test.each([
  ['code 500', () => ({ code: 500, msg: '系统繁忙' })],
  ['an error page of the backend', () => new Response('{"error":"Internal Server Error"}', { status: 500 })],
  ['no tokens', () => ({ error_description: '令牌已过期' })],
])('after a renewal that brings %s, the user decides whether to sign in again', async (_, reply) => {
  answers['/vexor-auth/oauth/token'] = reply
  // the present token is still good
  await expect(user().RefreshToken()).rejects.toThrow()
  expect(question.value).toBeUndefined()

  valid = 'token5'
  await expect(get('/a')).rejects.toThrow()
  question.value!.answer(declined)
  await settled()
  expect(relaunch).not.toHaveBeenCalled()
  answers = {}
  expect((await get('/a')).data).toBe('/a')
})

test('a renewal that is refused after the user has signed in again ends nothing', async () => {
  let answer = (_: unknown) => {}
  answers['/vexor-auth/oauth/token'] = () => new Promise(resolve => (answer = resolve))
  valid = 'token5'
  const saving = post('/save')
  await vi.waitUntil(renewals)
  answers = {}
  await user().LoginBySmsCode({ phone: '1', smsCode: '2' })
  answer(refuse())
  expect((await saving).data).toBe('/save')
  expect(relaunch).not.toHaveBeenCalled()
})

test('nobody waits for a renewal in good time', async () => {
  let answer = () => {}
  answers['/vexor-auth/oauth/token'] = () => new Promise(resolve => (answer = () => resolve({})))
  const renewal = user()
    .RefreshToken()
    .catch(() => undefined)
  await vi.waitUntil(renewals)
  expect((await get('/a')).data).toBe('/a')
  answer()
  await renewal
})

test('a token refused again right after its renewal ends the session', async () => {
  answers['/a'] = refuse
  await expect(get('/a')).rejects.toMatchObject({ code: 401 })
  await settled()
  expect(relaunch).toHaveBeenCalledOnce()
  expect(getAccessToken()).toBe('')
})

test.each([
  ['a lost network', offline],
  ['a server in trouble', () => new Response('<h1>502</h1>', { status: 502 })],
  ['the refusal of a gateway', () => new Response('<h1>401</h1>', { status: 401 })],
  ['an empty refusal', () => new Response('', { status: 403 })],
  ["a gateway in the backend's form", () => ({ code: 504, success: false, msg: '网关超时' })],
])('%s during the renewal keeps the session', async (_, trouble) => {
  valid = 'token5'
  answers['/vexor-auth/oauth/token'] = trouble
  // the first screen shows its error itself; the error of the second still appears
  const claimed = get('/a').catch(error => error.claim())
  await expect(get('/b')).rejects.toThrow()
  await claimed
  await settled()
  expect(notice.value).toBeDefined()
  expect(relaunch).not.toHaveBeenCalled()
  answers = {}
  calls = []
  expect((await get('/a')).data).toBe('/a')
})

test('without a refresh token nothing is renewed', async () => {
  user().SET_REFRESH_TOKEN('')
  valid = ''
  await expect(get('/a')).rejects.toThrow()
  expect(renewals()).toBe(0)
  expect(relaunch).toHaveBeenCalledOnce()
})

test('tokens that another browser tab has renewed are taken over', async () => {
  valid = 'token5'
  writeStorage(tokenStorageKey, 'token5')
  user().token = 'token1'
  await user().RefreshToken()
  expect(user().token).toBe('token5')
  expect(renewals()).toBe(0)
})

test('another browser tab signs somebody else in', async () => {
  storage.set(storageKeys.userInfo, { user_id: '2' })
  dispatchEvent(new StorageEvent('storage', { key: 'storage_data' }))
  await vi.waitUntil(() => user().userInfo.user_id === '2')
  expect(relaunch).toHaveBeenCalledWith('/pages/index')
})

test('another browser tab chooses another store while a form is half filled in', async () => {
  fillIn('/form')
  storage.set(storageKeys.userInfo, { ...user().userInfo, extraInfo: { storeDeptCode: 'S2' } })
  writeStorage(tokenStorageKey, 'of S2')
  dispatchEvent(new StorageEvent('storage', { key: 'storage_data' }))
  await vi.waitUntil(() => question.value)
  expect(question.value!.text).toMatch('切换了门店或账号')
  question.value!.answer(declined)
  await settled()
  // nothing from the form reaches the other store
  await expect(post('/save')).rejects.toMatchObject({ code: 401 })
  expect(calls).toEqual([])
  expect(relaunch).not.toHaveBeenCalled()
  question.value!.answer(0)
  await settled()
  // the other tab keeps its session
  expect([getAccessToken(), vi.mocked(relaunch).mock.calls]).toEqual(['of S2', [['/pages/index']]])
})

test('what an earlier user asked for reaches nobody', async () => {
  let reply = (_: unknown) => {}
  answers['/late'] = () => new Promise(resolve => (reply = resolve))
  const late = post('/late', { order: 1 })
  await vi.waitUntil(() => calls.length)
  await user().LogOut()
  await user().LoginBySmsCode({ phone: '1', smsCode: '2' })
  calls = []
  reply(refuse())
  await expect(late).rejects.toMatchObject({ claimed: true })
  await settled()
  expect(calls).toEqual([])
  expect(relaunch).not.toHaveBeenCalled()
})

test('signing out leaves nothing behind, even without a network', async () => {
  user().SET_SAP_CODE('K100')
  writeStorage('draft', { step: 2 })
  answers['/vexor-auth/oauth/logout'] = offline
  await user().LogOut()
  await settled()
  expect(Object.keys(localStorage)).toEqual([])
  expect(user().$state).toMatchObject({ token: '', userInfo: {}, sapCustomerCode: '', routes: undefined })
  expect(openPage).not.toHaveBeenCalled()
})

test('a change of store keeps drafts, and nothing that belongs to the old one', async () => {
  user().SET_SAP_CODE('K100')
  user().SET_NOTICE_COUNT(3)
  writeStorage('selectedHeader', { id: 1 })
  writeStorage('customer_profile_creation_draft', { step: 2 })
  answers['/vexor-system/menu/routes'] = () => ({ code: 200, data: [] })
  await user().switchAccount({ deptId: '2', account: 'maker' })
  expect(readStorage('selectedHeader')).toBeUndefined()
  expect(readStorage('customer_profile_creation_draft')).toEqual({ step: 2 })
  expect(user().$state).toMatchObject({ token: valid, sapCustomerCode: '', noticeCount: 0, routes: [] })
  expect(user().loginType).toBe('loginByUsername')
})

/** Replaces the browser's `XMLHttpRequest` and gets the fake server's answers. */
class FakeUpload {
  upload: { onprogress?: (event: object) => void } = {}
  headers: Record<string, string> = {}
  address = ''
  status = 0
  responseText = ''
  onload?: () => void
  onloadend?: () => void
  open = (_: string, address: string) => void (this.address = address)
  setRequestHeader = (name: string, value: string) => void (this.headers[name] = value)
  async send() {
    this.upload.onprogress?.({ loaded: 1, total: 4 })
    const response = await serve(this.address, this.headers['Vexor-Auth'])
    this.status = response.status
    this.responseText = await response.text()
    this.onload?.()
    this.onloadend?.()
  }
}

test('an upload renews an expired token too', async () => {
  vi.stubGlobal('XMLHttpRequest', FakeUpload)
  valid = 'token5'
  const onProgress = vi.fn()
  expect(await upload({ url: '/put-file', file: new Blob(['x']), onProgress })).toMatchObject({ code: 200 })
  expect(onProgress).toHaveBeenCalledWith(25)
  expect(renewals()).toBe(1)
})

test('an upload leaves it to the user when to sign in again', async () => {
  vi.stubGlobal('XMLHttpRequest', FakeUpload)
  const send = () => upload({ url: '/put-file', file: new Blob(['x']) })
  const staysWhen = async (...calls: Promise<unknown>[]) => {
    const sent = Promise.allSettled(calls)
    await vi.waitUntil(() => question.value)
    expect(question.value!.text).toBe('登录状态已过期，您可以继续留在该页面，或者重新登录?')
    question.value!.answer(declined)
    await sent
    await settled()
    expect(question.value).toBeUndefined()
    expect(relaunch).not.toHaveBeenCalled()
  }
  valid = ''
  answers['/vexor-auth/oauth/token'] = refuse
  await staysWhen(send(), send(), get('/notices', {}, { background: true }))
  // the next write asks the same question, and the user's input stays
  await staysWhen(post('/save'))

  await expect(send()).rejects.toMatchObject({ code: 401, claimed: true })
  question.value!.answer(0)
  await settled()
  expect(openPage).toHaveBeenCalledWith('/pages/login/index')
  // a guest may apply to join from there
  await get('/areas').catch(() => undefined)
  expect(calls.at(-1)).toBe('/areas')
  // whoever goes back instead is asked again
  openPages.value.pop()
  await staysWhen(post('/save'))
})

/** In another browser tab. */
async function signInElsewhere() {
  valid = 'token7'
  writeStorage(tokenStorageKey, valid)
  storage.set(storageKeys.token, valid)
  dispatchEvent(new StorageEvent('storage', { key: 'storage_data' }))
  await vi.waitUntil(() => user().token === valid)
  await settled()
}

test.each([
  ['is still asked', undefined, []],
  ['stays', declined, []],
  ['is signing in', 0, [['/form', { id: '7' }]]],
])('a user who %s goes on when another browser tab has signed them in', async (_, answer, opened) => {
  fillIn('/form')
  valid = ''
  answers['/vexor-auth/oauth/token'] = refuse
  await expect(post('/save')).rejects.toMatchObject({ code: 401, claimed: true })
  if (answer !== undefined) question.value!.answer(answer)
  await settled()

  await signInElsewhere()
  expect(question.value).toBeUndefined()
  expect(vi.mocked(returnTo).mock.calls).toEqual(opened)
  expect((await post('/save')).data).toBe('/save')
})

test('a sign-in in another browser tab answers no question but its own', async () => {
  fillIn('/form')
  const asked = confirm('删除?')
  valid = ''
  answers['/vexor-auth/oauth/token'] = refuse
  await expect(post('/save')).rejects.toMatchObject({ code: 401 })

  await signInElsewhere()
  expect(question.value?.text).toBe('删除?')
  question.value!.answer(0)
  await asked
  await settled()
  expect(question.value).toBeUndefined()
})

test('an action of the user ends with the same question, though the page has no form', async () => {
  const action = {}
  actions.add(action)
  valid = ''
  answers['/vexor-auth/oauth/token'] = refuse
  await expect(post('/order/submit')).rejects.toMatchObject({ code: 401, claimed: true })
  expect(question.value).toBeDefined()
  expect(relaunch).not.toHaveBeenCalled()
  actions.delete(action)
})

const returned = [[['/form', { id: '7' }]], [], { step: 2 }]
const startedAfresh = [[], [['/pages/index']], undefined]
const inStore = (storeDeptId: string) => ({ extraInfo: { storeDeptId, storeDeptCode: `S${storeDeptId}` } })
test.each([
  ['the same user returns to', '1', () => inStore('2'), returned],
  ['a user who no longer works there never sees', '1', refuse, startedAfresh],
  ['another user never sees', '2', refuse, startedAfresh],
])('%s the form on which the session ended', async (_, user_id, switched, expected) => {
  user().SET_USER_INFO({ ...user().userInfo, ...inStore('2') })
  fillIn('/form')
  writeStorage('draft', { step: 2 })
  valid = ''
  answers['/vexor-auth/oauth/token'] = refuse
  await expect(post('/save')).rejects.toMatchObject({ code: 401, claimed: true })
  question.value!.answer(0)
  await settled()

  valid = 'token7'
  calls = []
  answers['/vexor-auth/oauth/token'] = () => ({
    access_token: valid,
    refresh_token: 'new',
    user_id,
    // a sign-in leads to the first store, and only the switch to another one sends a token
    ...(calls.at(-1)!.includes('bearer') ? switched() : inStore('1')),
  })
  await user().LoginBySmsCode({ phone: '1', smsCode: '2' })
  expect(calls).toContain(`/vexor-system/menu/buttons bearer ${valid}`)
  await startWork()
  expect([vi.mocked(returnTo).mock.calls, vi.mocked(relaunch).mock.calls, readStorage('draft')]).toEqual(
    expected,
  )
})

test('a question of an earlier user cannot be answered by the next', async () => {
  const asked = confirm('发货?')
  user().clearAllLocalData()
  await expect(asked).rejects.toBeInstanceOf(Cancelled)
})

test.each([
  [{ code: 0, data: 1 }, 'resolves'],
  [{ code: 0, success: false, msg: '文件过大' }, 'rejects'],
] as const)('an upload answered with %j %s', async (reply, outcome) => {
  vi.stubGlobal('XMLHttpRequest', FakeUpload)
  answers['/put-file'] = () => reply
  await expect(upload({ url: '/put-file', file: new Blob(['x']) }))[outcome].toBeDefined()
})

test('an upload that a busy server turns away says so', async () => {
  vi.stubGlobal('XMLHttpRequest', FakeUpload)
  answers['/put-file'] = () => ({ code: 429, msg: '请稍后再试' })
  await expect(upload({ url: '/put-file', file: new Blob(['x']) })).rejects.toMatchObject({ code: 429 })
  expect(notice.value?.text).toBe('请稍后再试')
})
