/** Toasts, the loading indicator and dialogs, one of each at a time. `MessageHost` draws them. */
import { ref, shallowRef } from 'vue'
import { hasLeft, leftPage } from './acting'
import { openLayer, topPage } from './pages'
import { t } from '@/locale'

/** The user cancelled. Ends an action without a message, wherever it is thrown. */
export class Cancelled extends Error {
  constructor() {
    super('cancelled')
  }
}

export interface Notice {
  kind: 'text' | 'success' | 'fail' | 'loading'
  text: string
  /** In milliseconds; 0 until it is hidden. */
  duration: number
  /** The user may go back although the app is still waiting. */
  leavable?: boolean
}

export const notice = ref<Notice>()

type Options = Partial<Omit<Notice, 'text'>>

/** Shows a toast wherever the user is. For a failure, since they may count on what has failed. */
export function toastAnywhere(text: string, options: Options = {}) {
  if (text) notice.value = { kind: 'text', duration: 2500, ...options, text }
}
export const toastError = (text: string) => toastAnywhere(text, { kind: 'fail' })

/** Shows a toast, unless the user has left the page. */
export function toast(text: string, options?: Options) {
  if (!hasLeft()) toastAnywhere(text, options)
}

/** If the user has left a page that was still sending, the toast says which one has succeeded. */
export function toastSuccess(text: string) {
  const { heading = '', sent } = leftPage() ?? {}
  if (sent === undefined) toast(text, { kind: 'success' })
  else
    toastAnywhere(t('app.write.elsewhere', { page: `${heading} ${sent}`.trim(), text }), { kind: 'success' })
}

/** A toast replaces the loading indicator. `hideLoading` does not hide a toast. */
export function showLoading(text = '', leavable = false) {
  notice.value = { kind: 'loading', text, duration: 0, leavable }
}
export function hideLoading() {
  if (notice.value?.kind === 'loading') notice.value = undefined
}
export function hideMessage() {
  notice.value = undefined
}

export interface Question {
  title?: string
  text?: string
  /** Adds a cancel button; an empty text uses the usual label. Without it, the dialog only informs. */
  cancelText?: string
  confirmText?: string
  /** Marks the confirm button as dangerous, because something will be lost. */
  danger?: boolean
  /** Shown above the title. */
  icon?: 'warning' | 'success'
  /** Answers to choose from, in a bottom sheet. */
  options?: string[]
}

export const question = shallowRef<Question & { id: number; answer(index: number): void }>()
let lastId = 0

/** The answer of the cancel button. */
export const declined = -2

/**
 * Always resolves: with `declined` for the cancel button, or with -1 if the back button or another question closed it.
 */
function ask(asked: Question): Promise<number> {
  question.value?.answer(-1)
  return new Promise<number>(resolve => {
    const closeLayer = openLayer(topPage.value, () => answer(-1))
    const answer = (index: number) => {
      if (question.value?.answer !== answer) return
      question.value = undefined
      closeLayer()
      resolve(index)
    }
    question.value = { ...asked, id: ++lastId, answer }
  })
}

/** If the user has left the page that asks, the question is not shown and the action ends. */
async function askHere(asked: Question): Promise<number> {
  if (hasLeft()) throw new Cancelled()
  return ask(asked)
}

/** Resolves if the user agrees. Otherwise it throws `Cancelled`, which ends the action. */
export async function confirm(text: string, wording: Omit<Question, 'text' | 'options'> = {}) {
  if ((await askHere({ cancelText: '', ...wording, text })) < 0) throw new Cancelled()
}

/** A question where both buttons do something: true for the right one. The back button throws `Cancelled`. */
export async function decide(text: string, wording: Omit<Question, 'text' | 'options'>): Promise<boolean> {
  const answer = await askHere({ cancelText: '', ...wording, text })
  if (answer === -1) throw new Cancelled()
  return answer !== declined
}

/**
 * Shows a message that the user has to read wherever they are, such as a refusal, and waits until they close it.
 * `wording` as a text is the title.
 */
export async function alert(
  text: string,
  wording?: string | Pick<Question, 'title' | 'confirmText' | 'icon'>,
) {
  await ask({ ...(typeof wording === 'string' ? { title: wording } : wording), text })
}

/** Like `alert`, for a message that matters only on its page. */
export async function inform(...message: Parameters<typeof alert>) {
  if (hasLeft()) throw new Cancelled()
  await alert(...message)
}

/** Asks the user to choose one of a few options. Throws `Cancelled` if they close the sheet. */
export async function chooseOption(options: string[], title?: string): Promise<number> {
  const index = await askHere({ options, title })
  if (index < 0) throw new Cancelled()
  return index
}
