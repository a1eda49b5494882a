/** Recognises addresses of the store-operations platform. Its pages may read the user's data through the bridge. */
import { config } from '@/config'

/** The platform's start page, which also signs users in to their training. */
export const platformEntry = () =>
  config.bridgeEntryUrl ||
  `${location.protocol}//stores.localhost:${location.port}/api/oauth/route/zentrik/embed/zentrikapp`

/**
 * The full address, if it belongs to the platform: https on its domain or a subdomain, or the same origin as its start
 * page.
 */
export function platformAddress(text: string, domain = config.storePlatformDomain): string | undefined {
  try {
    const { protocol, hostname, host, href } = new URL(text)
    const entry = new URL(platformEntry())
    const onDomain = protocol === 'https:' && !!domain && `.${hostname}`.endsWith(`.${domain}`)
    return onDomain || (protocol === entry.protocol && host === entry.host) ? href : undefined
  } catch {
    return undefined
  }
}

/** Whether the bridge answers this origin: the platform's, or the app's own, which has the test page. */
export const isServed = (origin: string) => origin === location.origin || !!platformAddress(origin)
