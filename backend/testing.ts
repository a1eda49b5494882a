/*
 * Sends requests to the backend within the test's own process, and offers ready-made calls for a
 * signed-in user. `signIn` gets tokens through `askToken`, and `callsWith` binds the access token
 * to the functions it returns, so a test can use several users side by side. `signInFor` signs in
 * first and then exchanges that token for one of another department.
 */
import type { ApiResult } from '@/signin/request'
import type { TokenResponse } from '@/signin/tokens'
import app from './app'
import { digest } from './world/people'
import { client } from './kit/settings'

/** Calls the backend as the app does, without a network. */
export async function call(path: string, init: RequestInit = {}, token?: string) {
  const headers = new Headers(init.headers)
  // Set only if the test has not chosen its own, so that a test can also send wrong credentials.
  if (!headers.has('authorization')) headers.set('authorization', `Basic ${btoa(client)}`)
  if (token) headers.set('vexor-auth', `bearer ${token}`)
  return app.request(path, { ...init, headers })
}

export async function askToken(params: Record<string, string>, token?: string) {
  const reply = await call(
    `/vexor-auth/oauth/token?${new URLSearchParams(params)}`,
    { method: 'POST' },
    token,
  )
  // The status is not checked, so a refused request returns normally too, and the test has to look
  // at the content.
  return (await reply.json()) as Required<TokenResponse> & ApiResult<null>
}

/** Signs in a sample user, and returns functions for calls by this user. */
export async function signIn(account: string, password = 'zentrik2026') {
  const tokens = await askToken({ grant_type: 'password', account, password: digest(password) })
  return callsWith(tokens)
}

/** Like `signIn`, but for another of the person's departments. */
export async function signInFor(account: string, dept_id: string) {
  // Uses the default password, so the account must still have it.
  const { tokens } = await signIn(account)
  return callsWith(await askToken({ grant_type: 'switch', dept_id, account }, tokens.access_token))
}

function callsWith(tokens: Awaited<ReturnType<typeof askToken>>) {
  const send = async <Data>(path: string, init?: RequestInit) => {
    const reply = await call(path, init, tokens.access_token)
    return (await reply.json()) as ApiResult<Data>
  }
  return {
    tokens,
    send,
    get: <Data = unknown>(path: string) => send<Data>(path),
    del: <Data = unknown>(path: string) => send<Data>(path, { method: 'DELETE' }),
    post: <Data = unknown>(path: string, body: unknown = {}) =>
      send<Data>(path, {
        method: 'POST',
        headers: { 'content-type': 'application/json' },
        body: JSON.stringify(body),
      }),
  }
}
