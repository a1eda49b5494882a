// @vitest-environment node
import { afterEach, expect, test, vi } from 'vitest'
import { config } from '@/config'
import type { ApiResult } from '@/signin/request'
import { digest } from '../../world/people'
import { askToken, call, signIn } from '../../testing'

afterEach(() => void vi.useRealTimers())

const info = '/vexor-system/user/info'

test('signs in with a password or a code, and as somebody of the right kind', async () => {
  const { tokens } = await signIn('store')
  expect(tokens.extraInfo).toMatchObject({
    zentrikType: '3',
    directTrain: '0',
    storeDeptName: '远途西湖文三路店',
  })
  const byCode = await askToken({ grant_type: 'mobile', mobile: '13800000006', smsCode: '123456' })
  expect(byCode.extraInfo).toMatchObject({ zentrikType: '3', directTrain: '1', phone: '13800000006' })
})

test.each<Record<string, string>>([
  { grant_type: 'password', account: 'maker', password: digest('wrong') },
  { grant_type: 'password', account: 'nobody', password: digest('zentrik2026') },
  { grant_type: 'mobile', mobile: '13800000006', smsCode: '654321' },
  { grant_type: 'mobile', mobile: '13900000000', smsCode: '123456' },
  { grant_type: 'refresh_token', refresh_token: 'x.y' },
  { grant_type: 'switch', dept_id: '3001', account: 'store' },
])('gives no token for %o', async params => {
  const reply = await askToken(params)
  expect(reply).toMatchObject({ success: false, msg: expect.any(String) })
  expect(reply.access_token).toBeUndefined()
})

test('an access token expires, and is renewed with the refresh token only', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const { tokens, get } = await signIn('maker')
  expect(await get(info)).toMatchObject({ code: 200, data: { account: 'maker' } })

  vi.setSystemTime(Date.now() + 3600_000)
  expect(await get(info)).toMatchObject({ code: 401 })
  const refresh = (refresh_token: string) =>
    call('/vexor-auth/oauth/token', {
      method: 'POST',
      body: new URLSearchParams({ grant_type: 'refresh_token', refresh_token }),
    }).then(reply => reply.json())
  expect(await refresh(tokens.access_token)).toMatchObject({ code: 401 })

  const renewed = await refresh(tokens.refresh_token)
  const reply = await call(info, {}, renewed.access_token)
  expect(await reply.json()).toMatchObject({ code: 200, data: { account: 'maker' } })
})

test('signing out ends the session for good', async () => {
  const { tokens, get } = await signIn('maker')
  await get('/vexor-auth/oauth/logout')
  expect(await get(info)).toMatchObject({ code: 401 })
  const { refresh_token } = tokens
  expect(await askToken({ grant_type: 'refresh_token', refresh_token })).toMatchObject({ code: 401 })
})

test('refuses callers that are not the app, and tokens that were tampered with', async () => {
  const { tokens } = await signIn('store')
  const stranger = await call(info, { headers: { authorization: 'Basic eA==' } }, tokens.access_token)
  expect(await stranger.json()).toMatchObject({ code: 401 })

  const [text, signature] = tokens.access_token.split('.')
  const claims = { ...JSON.parse(atob(text)), person: '101' }
  const forged = await call(info, {}, `${btoa(JSON.stringify(claims))}.${signature}`)
  expect(await forged.json()).toMatchObject({ code: 401 })
})

test('a person with several departments acts for the one they switch to', async () => {
  const { tokens, get } = await signIn('manager')
  const { data } = await get<{ deptId: string; deptCode: string; current: boolean }[]>(
    '/vexor-system/zentrik/user/deptAccountList',
  )
  expect(new Set(data.map(one => one.deptCode)).size).toBeLessThan(data.length)

  const switchTo = (dept_id: string) =>
    askToken({ grant_type: 'switch', dept_id, account: 'manager' }, tokens.access_token)
  expect((await switchTo('2101')).extraInfo).toMatchObject({ zentrikType: '2', deptCode: 'D320501' })
  expect(await switchTo('1001')).toMatchObject({ success: false })
})

test('a new password counts once it is set with the code', async () => {
  const post = async (path: string, body: object) => {
    const headers = { 'content-type': 'application/json' }
    const reply = await call(path, { method: 'POST', headers, body: JSON.stringify(body) })
    return (await reply.json()) as ApiResult
  }
  expect(await post(config.paths.smsCode, { phone: '13900000000', purpose: '02' })).toMatchObject({
    success: false,
  })
  expect(await post(config.paths.smsCode, { phone: '13800000003', purpose: '02' })).toMatchObject({
    success: true,
  })

  const reset = (code: string) =>
    post('/vexor-auth/oauth/reset-password-by-mobile', { mobile: '13800000003', code, password: 'changed1' })
  expect(await reset('000000')).toMatchObject({ success: false })
  expect(await reset('123456')).toMatchObject({ success: true })
  expect((await signIn('agent')).tokens).toMatchObject({ success: false })
  expect((await signIn('agent', 'changed1')).tokens.access_token).toBeTruthy()
})

test('the puzzle opens to a piece in its place, once', async () => {
  const puzzle = (await (await call(config.paths.captchaGet)).json()).data
  const picture = atob(puzzle.piece.split(',')[1])
  const left = Number(/viewBox="(\d+)/.exec(picture)?.[1])
  const check = async (left: number, token = puzzle.token) => {
    const init = { method: 'POST', headers: { 'content-type': 'application/json' } }
    const reply = await call(config.paths.captchaCheck, { ...init, body: JSON.stringify({ token, left }) })
    return (await reply.json()).success
  }
  expect(await check(left + 3)).toBe(true)
  expect(await check(left + 3)).toBe(false)
  const next = (await (await call(config.paths.captchaGet)).json()).data
  expect(await check(0, next.token)).toBe(false)
})
