/** How a call fails, and how the user is told. */
import { t } from '@/locale'
import { hideMessage, toastAnywhere } from '@/shell/message'
import { openPage, topPage } from '@/shell/pages'

/** When a screen has last dealt with a missing network itself. */
let noNetworkClaimed = -Infinity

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

  /** Call it if the screen shows the error itself. No toast or error page follows then. */
  claim() {
    this.claimed = true
    if (!this.code) noNetworkClaimed = Date.now()
    return this
  }

  /** Shows the error in a toast. Without a network, the user stays on the screen instead of going to the error page. */
  tellHere() {
    if (!this.claimed) toastAnywhere(this.claim().message)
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

/** For `.catch` on a call that the screen can do without: shows neither a message nor the error page. */
export function quietly(error: unknown): undefined {
  if (!(error instanceof RequestError)) throw error
  error.claim()
}

/** For `.catch` on a call that the screen can do without: shows a toast, and the user stays on the screen. */
export function failsHere(error: unknown): never {
  if (error instanceof RequestError) error.tellHere()
  throw error
}

interface Wording {
  /** The caller shows its own message. Does not apply to 400: only the server knows what is wrong with the input. */
  noToast?: boolean
  /** Opens the error page if there is no network. */
  errorPage?: boolean
}

/** Shows the error one task later, so that the caller can `claim` it first. */
export function tell(error: RequestError, { noToast, errorPage }: Wording = {}) {
  setTimeout(() => {
    if (error.claimed) return
    // A screen that loads several things at once claims only the first failure. The error page would hide its retry
    // button, so a toast has to do for the others. They fail at the latest when their time is up.
    if (error.code === 0 && errorPage && Date.now() - noNetworkClaimed > 11_000) openErrorPage()
    if (!noToast || error.code === 400) toastAnywhere(error.message)
  })
}

const errorPagePath = '/pages/error-page/500'
const signInPages = ['index', 'user-code', 'sms-login', 'forget-password'].map(name => `/pages/login/${name}`)

/** Opens the error page above the current page, which keeps the user's input. */
function openErrorPage() {
  hideMessage()
  if (![errorPagePath, ...signInPages].includes(topPage.value?.path ?? '')) void openPage(errorPagePath)
}
