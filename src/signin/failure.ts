/** How a call fails, and how the user learns of it. */
import { t } from '@/locale'
import { hideMessage, toast } from '@/shell/message'
import { openPage, topPage } from '@/shell/pages'

/** Every call that fails rejects with this. The code is the server's; 0 means that no answer came. */
export class RequestError extends Error {
  claimed = false
  /** The message is a screen's own, and says what failed. */
  worded = false

  constructor(
    readonly code: number,
    message: string,
    /** What the server answered. */
    readonly reply?: unknown,
  ) {
    super(message)
  }

  /** For a screen that shows the failure itself: no toast or error page follows. */
  claim() {
    this.claimed = true
    return this
  }

  /** For a screen that goes on with what it has: a lost network does not lead away from it. */
  tellHere() {
    if (!this.claimed) toast(this.claim().message)
  }
}

/** What came is not the backend's answer: the sign-in page of a public network, for one. */
export class UnreadableReply extends RequestError {}

/** Words of our own for a reply code. Nearly empty, because the server's message says more. */
export const errorCodeMessages: Record<number, () => string> = {
  429: () => t('common.sessionInvalid'),
}

export const abnormal = (code: number) => `${t('common.systemInterface')} ${code} ${t('common.abnormal')}`

/** For `.catch`: the failure is told in the screen's own words, followed by the reason. */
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

/** For `.catch`, on a call that the screen can do without: a toast tells of the failure, and the user stays. */
export function failsHere(error: unknown): never {
  if (error instanceof RequestError) error.tellHere()
  throw error
}

interface Wording {
  /** The caller has words of its own. Not for 400: what is wrong with the input, only the server knows. */
  noToast?: boolean
  /** Whether a lost network leads to a page of its own. */
  errorPage?: boolean
}

/** One task later, so that whoever catches the failure can claim it first. */
export function tell(error: RequestError, { noToast, errorPage }: Wording = {}) {
  setTimeout(() => {
    if (error.claimed) return
    if (error.code === 0 && errorPage) openErrorPage()
    if (!noToast || error.code === 400) toast(error.message)
  })
}

const errorPagePath = '/pages/error-page/500'
const signInPages = ['index', 'user-code', 'sms-login', 'forget-password'].map(name => `/pages/login/${name}`)

/** Opens the error page above the current one, which keeps what the user was filling in. */
function openErrorPage() {
  hideMessage()
  if (![errorPagePath, ...signInPages].includes(topPage.value?.path ?? '')) void openPage(errorPagePath)
}
