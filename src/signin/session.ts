/**
 * Sends calls as the signed-in user: with the access token, one shared renewal, and no replies from an earlier sign-in.
 */
import { t } from '@/locale'
import { NotCarriedOut, RequestError } from './failure'
import { getAccessToken, storageDelay } from './storage'

/**
 * What this file needs of the user store. The store makes calls itself, so it registers here instead of being imported.
 */
interface Keeper {
  /** Gets a new access token after this one was refused. */
  renew(refusedToken: string): Promise<void>
  /** Signs the user out, because the server no longer accepts them. */
  end(message: string): void
  /** Whether the user would lose input if the open pages closed. */
  hasInput(): boolean
  /** Asks the user whether to sign in again now. Resolves after the answer. */
  offerSignIn(): Promise<void>
}

let keeper: Keeper
export const keepSession = (by: Keeper) => void (keeper = by)

/** The server refuses to renew the user's tokens. */
export class SessionOver extends NotCarriedOut {}

let session = 0
/** The token that the server refused. Until it is replaced, other calls do not try it. */
let refusedToken: string | undefined
/** The session is over, but the user stays on the page to keep their input. */
let staying = false
let asking = false
/** How often the user has been asked to sign in again, and has answered. */
let answers = 0

/** Call it after a sign-in or sign-out: replies to earlier calls are then dropped. */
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

/** Renews the tokens once for all calls that wait for it. Other browser tabs wait too. */
function renew(token: string): Promise<void> {
  renewal ??= oneTabAtATime(() => keeper.renew(token))
    .then(() => void (staying = false))
    .finally(() => (renewal = undefined))
  return renewal
}

/** Renews the tokens before they expire. Calls can still use the old ones meanwhile. */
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
      // gives the next browser tab time to see the new tokens, so that it does not renew them again
      await new Promise(done => setTimeout(done, storageDelay))
    })
  })
}

interface Manner {
  /** false: the call signs a user in and sends no token. */
  isToken: boolean
  /** The user did not start the call, so it never ends their session. */
  background?: boolean
  /**
   * An upload belongs to a form that the user is filling in, so the user decides when to leave it and sign in again.
   */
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
    if (session !== started) throw new SessionOver(401, t('common.sessionInvalid')).claim()
  }
  const attempt = (token: string) => send(token).finally(checkSession)
  const isRefused = (error: unknown) =>
    session === started && error instanceof RequestError && error.code === 401

  function end(message: string): never {
    // a user who has answered since this call began is not asked again
    const isQuiet = background || (staying && answered !== answers)
    if (!isQuiet && (isUpload || staying || keeper.hasInput())) offerSignIn()
    else if (!isQuiet) keeper.end(message)
    throw new SessionOver(401, message).claim()
  }
  // an error for each waiting call, since each screen may claim its own
  const renewed = (running?: Promise<void>) =>
    running?.then(checkSession, (error: RequestError) => {
      checkSession()
      if (error instanceof SessionOver) end(error.message)
      throw error.claimed ? error : new NotCarriedOut(error.code, error.message)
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
