// Simulates a weak connection, and records sent calls. A call is identified by part of its address.
import type { Page } from 'playwright-core'

type Call = string | RegExp
const matcher = (call: Call) => (url: URL | string) =>
  typeof call === 'string' ? String(url).includes(call) : call.test(String(url))

/** Collects the bodies that the phone sends with this call, or the queries if there is no body. */
export function sentTo<Body = Record<string, unknown>>(phone: Page, call: Call): Body[] {
  const sent: Body[] = []
  phone.on('request', request => {
    if (!matcher(call)(request.url())) return
    sent.push(request.postDataJSON() ?? Object.fromEntries(new URL(request.url()).searchParams))
  })
  return sent
}

/** Stops the next call of this kind before it reaches the backend. */
export const loseCall = (phone: Page, call: Call) =>
  phone.route(matcher(call), route => route.abort(), { times: 1 })

/** The next call of this kind does not reach the backend, but a colleague's does, which differs in these fields. */
export const overtake = (phone: Page, call: Call, theirs: object = {}) =>
  phone.route(
    matcher(call),
    async route => {
      await route.fetch({ postData: { ...route.request().postDataJSON(), ...theirs } })
      await route.abort()
    },
    { times: 1 },
  )

/** Has the backend refuse these calls with this reason, until `phone.unrouteAll()`. */
export const refuse = (phone: Page, call: Call, msg: string) =>
  phone.route(matcher(call), route => route.fulfill({ json: { code: 500, success: false, msg, data: null } }))

/**
 * Lets the next call of this kind reach the backend, but drops the reply. From then on, the backend also accepts
 * repeated requests that it would normally refuse, because the app must not depend on refusals to avoid repetitions.
 */
export const loseAnswer = (phone: Page, call: Call) =>
  phone.route(
    matcher(call),
    async route => {
      await route.fetch()
      await phone.context().setExtraHTTPHeaders({ 'x-sample': 'again' })
      await route.abort()
    },
    { times: 1 },
  )

/** Lets the next call of this kind reach the backend, and cuts the network before the reply. */
export const loseNetwork = (phone: Page, call: Call) =>
  phone.route(
    matcher(call),
    async route => {
      await route.fetch()
      await phone.context().setOffline(true)
      await route.abort()
    },
    { times: 1 },
  )

/** Delays the next call of this kind until the returned function is called. */
export async function holdCall(phone: Page, call: Call): Promise<() => void> {
  let release!: () => void
  const released = new Promise<void>(resolve => (release = resolve))
  await phone.route(matcher(call), route => released.then(() => route.fallback()), { times: 1 })
  return release
}
