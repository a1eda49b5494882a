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
  /** Leaves it to the user when to sign in again. Resolves once they have answered. */
  offerSignIn(): Promise<void>
}

let keeper: Keeper
export const keepSession = (by: Keeper) => void (keeper = by)

/** The server gives this user no more tokens. */
export class SessionOver extends RequestError {}

let session = 0
/** The token that a call was refused with. Until it is replaced, further calls would be refused too. */
let refusedToken: string | undefined
/** The session is over, and the user stays all the same, with what they are filling in. */
let staying = false
let asking = false
/** How often the user has chosen to stay. */
let answers = 0

/** After a sign-in or sign-out: replies to calls that were made before it are dropped. */
export function startSession() {
  session++
  refusedToken = undefined
  staying = false
}

function offerSignIn() {
  if (asking) return
  asking = staying = true
  void keeper.offerSignIn().finally(() => {
    asking = false
    answers++
  })
}

let renewal: Promise<void> | undefined

/** One renewal, which everybody who needs it shares; other browser tabs wait for it too. */
function renew(token: string): Promise<void> {
  renewal ??= oneTabAtATime(() => keeper.renew(token))
    .then(() => void (staying = false))
    .finally(() => (renewal = undefined))
  return renewal
}

/** New tokens before the old ones end. Calls go on with the old ones meanwhile. */
export async function renewInTime(token: string) {
  const started = session
  try {
    await renew(token)
  } catch (error) {
    if (error instanceof SessionOver && session === started) keeper.end(error.message)
    throw error
  }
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

interface Manner {
  /** false: the call is to sign somebody in, and carries no token. */
  isToken: boolean
  /** The user did not ask for the call, so it never ends their session. */
  background?: boolean
  /** An upload comes from a form that is being filled in: whether to leave that for the sign-in page is the user's choice. */
  isUpload: boolean
}

/** Sends a call with the access token. */
export async function inSession<T>(
  send: (token: string) => Promise<T>,
  { isToken, background, isUpload }: Manner,
): Promise<T> {
  const started = session
  const answered = answers
  const checkSession = () => {
    if (session !== started) throw new RequestError(401, t('common.sessionInvalid')).claim()
  }
  const attempt = (token: string) => send(token).finally(checkSession)
  const isRefused = (error: unknown) =>
    session === started && error instanceof RequestError && error.code === 401

  function end(message: string): never {
    // whoever has answered since this call began is not asked again
    const isQuiet = background || (staying && answered !== answers)
    if (!isQuiet && (isUpload || staying)) offerSignIn()
    else if (!isQuiet) keeper.end(message)
    throw new SessionOver(401, message).claim()
  }
  // each call that waited in vain has a failure of its own, which its screen may claim
  const renewed = (running?: Promise<void>) =>
    running?.then(checkSession, (error: RequestError) => {
      checkSession()
      if (error instanceof SessionOver) end(error.message)
      throw error.claimed ? error : new RequestError(error.code, error.message)
    })

  if (!isToken) return attempt('')
  if (getAccessToken() === refusedToken) await renewed(renewal)
  const token = getAccessToken()
  try {
    return await attempt(token)
  } catch (error) {
    if (!token || !isRefused(error)) throw error
  }
  refusedToken = token
  await renewed(renew(token))
  try {
    return await attempt(getAccessToken())
  } catch (error) {
    if (isRefused(error)) end(t('common.sessionInvalid'))
    throw error
  }
}
