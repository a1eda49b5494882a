// @vitest-environment node
import { expect, test } from 'vitest'
import { signIn } from '../testing'
import { del, openTo } from './calls'
import { failAsRepeat } from './repeats'
import { serve } from './serve'
import { client } from './settings'

const authorization = `Basic ${btoa(client)}`
/**
 * The reply shows what the handler was given, such as '7 false' for `ids=7` from a caller with a
 * token.
 */
const removal = del<string>('/thing')(({ query, isGuest }) => `${query.ids} ${isGuest}`)

async function ask(routes: (typeof removal)[], headers: Record<string, string>) {
  const app = serve({ things: { default: routes } })
  return (await app.request('/thing?ids=7', { method: 'DELETE', headers })).json()
}

// Each list has the codes in the order of `callers`. An expired token is worse than none for
// 'guests', because a token that is sent has to be valid, while 'app' looks only at the client's
// credentials.
test.each([
  // without credentials, without a token, with an invalid token, with a valid one
  ['users', [401, 401, 401, 200]],
  ['guests', [401, 200, 401, 200]],
  ['app', [401, 200, 200, 200]],
  ['browser', [200, 200, 200, 200]],
] as const)('who gets through to a call for %s', async (access, codes) => {
  const routes = access === 'users' ? [removal] : openTo(access, [removal])
  // The token comes from another instance of the backend, but the ones made by `ask` accept it
  // too, since a token is checked by its signature and content.
  const { access_token } = (await signIn('store')).tokens
  const callers: Record<string, string>[] = [
    { 'vexor-auth': `bearer ${access_token}` },
    { authorization },
    { authorization, 'vexor-auth': 'bearer expired' },
    { authorization, 'vexor-auth': `bearer ${access_token}` },
  ]
  const replies = await Promise.all(callers.map(headers => ask(routes, headers)))
  expect(replies.map(({ code }) => code)).toEqual(codes)
  expect(replies[3].data).toBe('7 false')
})

test('a handler knows a guest', async () => {
  expect(await ask(openTo('guests', [removal]), { authorization })).toMatchObject({ data: '7 true' })
})

// With `again`, `failAsRepeat` returns its third argument instead of refusing, so the reply's data
// is '7'.
test('does once more what it would refuse as a repeat, if told to', async () => {
  const again = del<string>('/thing')(({ query }) => failAsRepeat(500, '已删除', query.ids))
  const codes = [{}, { 'x-sample': 'again' }].map(asked =>
    ask(openTo('browser', [again]), asked as Record<string, string>),
  )
  // Both calls run at the same time. The switch is kept in the async context of its own call, so
  // the other one still gets 500.
  expect(await Promise.all(codes)).toMatchObject([{ code: 500 }, { code: 200, data: '7' }])
})
