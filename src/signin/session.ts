/** Whose calls these are: they carry the access token, renew it together, and belong to one sign-in only. */
import { t } from '@/locale'
import { RequestError } from './failure'
import { getAccessToken, storageDelay } from './storage'

/**
 * The user store, as far as calls need it. The store makes calls itself, so it registers here instead of being
 * imported.
 */
interface Keeper {
  /** Gets a new access token in place of the refused one. */
  renew(refusedToken: string): Promise<void>
  /** The server no longer takes this user. */
  end(message: string): void
}

let keeper: Keeper
export const keepSession = (by: Keeper) => void (keeper = by)

let session = 0
/** After a sign-in or sign-out: replies to calls that were made before it are dropped. */
export const startSession = () => void session++

let renewal: Promise<void> | undefined

/** One renewal, which everybody who needs it shares; other browser tabs wait for it too. */
export function renewSession(refusedToken: string): Promise<void> {
  renewal ??= oneTabAtATime(() => keeper.renew(refusedToken)).finally(() => (renewal = undefined))
  return renewal
}

function oneTabAtATime(run: () => Promise<void>): Promise<void> {
  if (!navigator.locks) return run()
  return new Promise((resolve, reject) => {
    void navigator.locks.request('token-renewal', async () => {
      await run().then(resolve, reject)
      // the next tab is to find the new tokens, and not to ask for others
      await new Promise(done => setTimeout(done, storageDelay))
    })
  })
}

/** Sends a call with the access token, or without one when it is to sign somebody in. */
export async function inSession<T>(send: (token: string) => Promise<T>, withToken: boolean): Promise<T> {
  const started = session
  const checkSession = () => {
    if (session !== started) throw new RequestError(401, t('common.sessionInvalid')).claim()
  }
  const attempt = (token: string) => send(token).finally(checkSession)
  const isRefused = (error: unknown) =>
    session === started && error instanceof RequestError && error.code === 401
  // each call that waited in vain has a failure of its own, which its screen may claim
  const renewed = (running?: Promise<void>) =>
    running?.then(checkSession, (error: RequestError) => {
      checkSession()
      throw error.claimed ? error : new RequestError(error.code, error.message)
    })

  if (!withToken) return attempt('')
  await renewed(renewal)
  const token = getAccessToken()
  try {
    return await attempt(token)
  } catch (error) {
    if (!token || !isRefused(error)) throw error
  }
  await renewed(renewSession(token))
  try {
    return await attempt(getAccessToken())
  } catch (error) {
    if (isRefused(error)) {
      keeper.end(t('common.sessionInvalid'))
      checkSession()
    }
    throw error
  }
}
