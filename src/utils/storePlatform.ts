/** Which addresses are the store-operations platform's. Pages there may read the user's data through the bridge. */
import { config } from '@/app/config'

/** The platform's entry, which also signs people on to their training. */
export const platformEntry = () =>
  config.bridgeEntryUrl ||
  `${location.protocol}//stores.localhost:${location.port}/api/oauth/route/zentrik/embed/zentrikapp`

/** The address in full, when it is the platform's: https on its domain or below, or on the origin of its entry. */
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

/** Whether the bridge answers this origin: the platform's, or the app's own, where the test page lies. */
export const isServed = (origin: string) => origin === location.origin || !!platformAddress(origin)
