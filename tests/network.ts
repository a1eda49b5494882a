// What a weak connection does to a call, and what the phone has sent. A call is named by a part of its address.
import type { Page } from 'playwright-core'

type Call = string | RegExp
const matcher = (call: Call) => (url: URL | string) =>
  typeof call === 'string' ? String(url).includes(call) : call.test(String(url))

/** The bodies that the phone sends with this call from now on; of a call without one, its query. */
export function sentTo<Body = Record<string, unknown>>(phone: Page, call: Call): Body[] {
  const sent: Body[] = []
  phone.on('request', request => {
    if (!matcher(call)(request.url())) return
    sent.push(request.postDataJSON() ?? Object.fromEntries(new URL(request.url()).searchParams))
  })
  return sent
}

/** The next such call does not reach the backend. */
export const loseCall = (phone: Page, call: Call) =>
  phone.route(matcher(call), route => route.abort(), { times: 1 })

/**
 * The backend does what the next such call asks, and the phone never hears of it. From then on it also does once more
 * what it would refuse as a repeat: that the app sends nothing twice must not depend on its refusals.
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

/** The next such call stays on its way until the returned function lets it through: slow, whatever the machine. */
export async function holdCall(phone: Page, call: Call): Promise<() => void> {
  let release!: () => void
  const released = new Promise<void>(resolve => (release = resolve))
  await phone.route(matcher(call), route => released.then(() => route.fallback()), { times: 1 })
  return release
}
