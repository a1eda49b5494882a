/**
 * Sends calls as the signed-in user: with the access token, one shared renewal, and no replies from an earlier sign-in.
 */
import { NotCarriedOut, RequestError } from './failure'
import { getAccessToken, hasDrafts, storageDelay, timeToRenewal } from './storage'
import { t } from '@/locale'
import { haveChanged } from '@/shell/entries'
import { confirm } from '@/shell/message'
import { actions, isOpen, openPages, topPage, type Page } from '@/shell/pages'

/**
 * What this file needs of the user store. The store makes calls itself, so it registers here instead of being imported.
 */
interface Keeper {
  /** Gets a new access token after this one was refused. Throws `SessionOver` if the user has to sign in again. */
  renew(refusedToken: string): Promise<void>
  /** Signs the user out. */
  end(message: string): void
  /** What to ask a user with input whose session is over. */
  question(): string
  /** Opens the sign-in page above the current one. */
  signInAgain(): Promise<void>
}

let keeper: Keeper
export const keepSession = (by: Keeper) => void (keeper = by)

/** The user has to sign in again. */
export class SessionOver extends NotCarriedOut {
  constructor(
    message = t('common.sessionInvalid'),
    /** false: the backend may only be in trouble, so the user decides. */
    readonly isSure = true,
  ) {
    super(401, message)
  }
}

interface Session {
  state:
    | 'valid'
    /** The backend has refused the access token. Calls wait for the new one. */
    | 'renewing'
    /** The session is over, and the user is asked whether to sign in again. */
    | 'asking'
    /** The session is over, but the open pages keep the user's input. Their next call asks again. */
    | 'over'
  /** Where the user was when it ended. They go on there if they sign in again. */
  page?: Page
  renewal?: Promise<void>
  /** Closes the question whether to sign in again. It may still wait for another one. */
  asking?: AbortController
}
export const signInPage = '/pages/login/index'
/** Whoever reloads the sign-in page still has to sign in again. */
const isReloaded = location.pathname === signInPage && !!getAccessToken()
let session: Session = { state: isReloaded ? 'over' : 'valid' }

/** Call it when the user changes: replies to earlier calls are then dropped. */
export const startSession = () => void (session = { state: 'valid' })

export const isSigningIn = () => openPages.value.some(page => page.path === signInPage && isOpen(page))

/** Call it when the same user has signed in again, also in another browser tab. */
export function resumeSession() {
  session.state = 'valid'
  session.asking?.abort()
}

/** For the end of a sign-in: the page on which the user goes on, if there is one. */
export function takeInterruptedPage() {
  const { page } = session
  session.page = undefined
  return page
}

/** Whether a sign-out would lose input. An open sheet may have some, and an action is about to send it. */
const hasInput = () =>
  actions.size > 0 ||
  hasDrafts() ||
  openPages.value.some(page => haveChanged(page.entries) || page.layers.length)

/** Signs the user out, or lets them decide when to sign in again if they have input. */
export async function endSession(message: string, asks = false) {
  const own = session
  if (own.state !== 'valid') return
  if (!asks && !hasInput()) return keeper.end(message)
  own.state = 'asking'
  own.asking = new AbortController()
  const agrees = await confirm(keeper.question(), { signal: own.asking.signal }).then(
    () => true,
    () => false,
  )
  // the user has signed in meanwhile, in another browser tab
  if (own.state !== 'asking') return
  // an action that has ended meanwhile may have led to the sign-in page itself
  own.page = isSigningIn() ? undefined : topPage.value
  if (agrees) await keeper.signInAgain()
  own.state = 'over'
}

/** Renews the tokens once for all calls that wait for it. Other browser tabs wait too. */
function renew(own: Session, token: string): Promise<void> {
  own.renewal ??= oneTabAtATime(() => keeper.renew(token)).finally(() => {
    own.renewal = undefined
    if (own.state === 'renewing') own.state = 'valid'
  })
  return own.renewal
}

/** Renews the tokens before they expire. Calls can still use the old ones meanwhile. */
export async function renewInTime(token: string) {
  const own = session
  try {
    await renew(own, token)
  } catch (error) {
    if (error instanceof SessionOver && error.isSure && own === session) void endSession(error.message)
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
  /** An upload belongs to a form that the user is filling in, which may be in a frame. */
  isUpload: boolean
}

/** Only the backend itself can refuse a token. The page of a gateway says nothing about it. */
const isRefused = (error: unknown): error is RequestError =>
  error instanceof RequestError && error.code === 401 && !!error.reply

/** Sends a call with the access token. */
export async function inSession<T>(
  send: (token: string) => Promise<T>,
  { isToken, background, isUpload }: Manner,
): Promise<T> {
  const own = session
  const checkSession = () => {
    if (own !== session) throw new SessionOver().claim()
  }
  const attempt = (token: string) => send(token).finally(checkSession)
  const isOver = own.state === 'over'

  function end({ message, isSure }: SessionOver): never {
    if (!background) void endSession(message, isUpload || isOver || !isSure)
    // an error for each waiting call, since each screen may claim its own
    throw new SessionOver(message).claim()
  }
  async function renewed(token: string) {
    if (own.state === 'valid') own.state = 'renewing'
    try {
      await renew(own, token)
    } catch (error) {
      checkSession()
      if (error instanceof SessionOver) end(error)
      const { claimed, code, message } = error as RequestError
      const failure = new NotCarriedOut(code, message)
      throw claimed ? failure.claim() : failure
    }
    checkSession()
  }

  // whoever has to sign in again is a stranger until then, who may apply to join from there
  if (!isToken || (isOver && isSigningIn())) return attempt('')
  if (isOver && !background) own.state = 'renewing'
  if (own.state === 'renewing') await renewed(getAccessToken())
  if (own.state === 'asking' || own.state === 'over') throw new SessionOver().claim()
  const token = getAccessToken()
  try {
    return await attempt(token)
  } catch (error) {
    // A renewal makes background calls itself. If one of them is refused all the same, it must not begin another.
    const isFresh = background && !own.renewal && timeToRenewal() > 0
    if (!token || !isRefused(error) || isFresh) throw error
  }
  await renewed(token)
  try {
    return await attempt(getAccessToken())
  } catch (error) {
    if (isRefused(error)) end(new SessionOver())
    throw error
  }
}
