/** How a call fails, and how the user is told. */
import { t } from '@/locale'
import { hideLoading, toast } from '@/shell/message'
import { openPage, topPage } from '@/shell/pages'

/** The error of every failed call. `code` comes from the server; 0 means that there was no answer. */
export class RequestError extends Error {
  claimed = false
  /** The message is the screen's own and already says what failed. */
  worded = false

  constructor(
    readonly code: number,
    message: string,
    /** The backend's own reply. Missing if nothing came, or only the page of a gateway: then the call may have arrived. */
    readonly reply?: unknown,
  ) {
    super(message)
  }

  /** Call it if the screen shows the error itself. No toast follows then. */
  claim() {
    this.claimed = true
    return this
  }
}

/** The backend did not carry out the call, because the tokens could not be renewed. */
export class NotCarriedOut extends RequestError {}

/** The reply is not from the backend, but for example from the sign-in page of a public network. */
export class UnreadableReply extends RequestError {}

/** Our own messages for a reply code. There are few, because the server's message usually says more. */
export const errorCodeMessages: Record<number, () => string> = {
  429: () => t('common.sessionInvalid'),
}

export const abnormal = (code: number) => `${t('common.systemInterface')} ${code} ${t('common.abnormal')}`

/** For `.catch`: replaces the message by the screen's own, followed by the reason. */
export const failsWith =
  (failure: string) =>
  (error: unknown): never => {
    if (error instanceof RequestError && !error.claimed) {
      const { msg, message } = (error.reply ?? error) as { msg?: string | null; message?: string | null }
      const reason = msg || message
      error.message = reason && reason !== failure ? t('app.failedBecause', { failure, reason }) : failure
      error.worded = true
    }
    throw error
  }

/** For a failure that the screen can do without, also as `.catch(quietly)`: the user is not told. */
export function quietly(error: unknown): undefined {
  if (!(error instanceof RequestError)) throw error
  error.claim()
}

/** For `.catch`: no toast follows, because the screen shows the error in its own way. */
export function failsQuietly(error: unknown): never {
  quietly(error)
  throw error
}

/** For `.catch`: shows a toast even if the screen also shows the error, which may be out of sight. */
export function failsAloud(error: unknown): never {
  if (error instanceof RequestError && !error.claimed) toast(error.claim().message)
  throw error
}

/** Like `Promise.all`, but only the first failure is shown to the user. */
export async function together<Calls extends Promise<unknown>[]>(...calls: Calls) {
  let hasFailed = false
  for (const call of calls)
    call.catch((error: RequestError) => {
      if (hasFailed) error.claim?.()
      hasFailed = true
    })
  return Promise.all(calls)
}

/** Shows the error in a toast one task later, so that the screen can `claim` it first. */
export function tell<Failure extends RequestError>(error: Failure): Failure {
  setTimeout(() => error.claimed || toast(error.message))
  return error
}

const errorPage = '/pages/error-page/500'
const signInPages = ['index', 'user-code', 'sms-login', 'forget-password'].map(name => `/pages/login/${name}`)

/**
 * For an error that no code has caught, so that the screen cannot go on. Without a network, this opens the error page
 * above the current page, which keeps the user's input.
 */
export function giveUp({ code, claimed }: RequestError) {
  if (code || claimed || [errorPage, ...signInPages].includes(topPage.value?.path ?? '')) return
  hideLoading()
  void openPage(errorPage)
}
