/** Toasts, the loading indicator and dialogs, one of each at a time. `MessageHost` draws them. */
import { ref, shallowRef, watch } from 'vue'
import { leftSender, navigating, openLayer, topPage } from './pages'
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

/** A user who has left the page knows now what became of what they sent. */
function told(left = leftSender()) {
  if (left) left.isTold = true
  return left
}

/** Shows a toast wherever the user is. For a failure, since they may count on what has failed. */
export function toastAnywhere(text: string, options: Options = {}) {
  if (!text) return
  notice.value = { kind: 'text', duration: 2500, ...options, text }
  told()
}
export const toastError = (text: string) => toastAnywhere(text, { kind: 'fail' })

/** Shows a toast, unless the user has left the page. */
export function toast(text: string, options?: Options) {
  if (!leftSender()) toastAnywhere(text, options)
}

/** If the user has left the page that the text is about, it says which one that is. */
export function named(text: string, left = leftSender()) {
  if (!left) return text
  const about = [left.page?.heading, left.name].filter(Boolean).join(' ')
  return t('app.write.elsewhere', { page: about, text })
}
export const toastSuccess = (text: string) => toastAnywhere(named(text), { kind: 'success' })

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
  /** Closes the question when its answer is no longer needed. */
  signal?: AbortSignal
}

export const question = shallowRef<Question & { id: number; answer(index: number): void }>()
let lastId = 0

/** The answer of the cancel button. */
export const declined = -2

/** Show the questions that wait for the open one, or drop them. */
const waiting: ((isDropped?: boolean) => void)[] = []

/** The last answer may have led to another page, or to a question of its own. */
function showNext() {
  if (navigating.value) watch(navigating, showNext, { once: true })
  else if (!question.value) waiting.shift()?.()
}

/** Closes all questions, as if the user had cancelled them. */
export function dropQuestions() {
  for (const show of waiting.splice(0)) show(true)
  question.value?.answer(-1)
}

/**
 * Always resolves: with `declined` for the cancel button, or with -1 if the back button closed the question or its turn
 * never came. One question waits for another. `isWanted`: whether it still has to be asked by then.
 */
function ask(asked: Question, isWanted = () => true): Promise<number> {
  return new Promise(resolve => {
    function end(index: number) {
      resolve(index)
      setTimeout(showNext)
    }
    function show(isDropped = false) {
      if (isDropped || asked.signal?.aborted || !isWanted()) return end(-1)
      // an earlier toast would lie on the buttons
      if (notice.value?.kind !== 'success') hideMessage()
      const closeLayer = openLayer(topPage.value, () => answer(-1))
      const answer = (index: number) => {
        if (question.value?.answer !== answer) return
        question.value = undefined
        closeLayer()
        end(index)
      }
      question.value = { ...asked, id: ++lastId, answer }
      asked.signal?.addEventListener('abort', () => answer(-1))
    }
    if (question.value) waiting.push(show)
    else show()
  })
}

/** Ends the action that runs now if the user has left its page. */
export function stay() {
  if (leftSender()) throw new Cancelled()
}

/** If the user has left the page that asks, the question is not shown and the action ends. */
async function askHere(asked: Question): Promise<number> {
  stay()
  const page = topPage.value
  return ask(asked, () => page === topPage.value)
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
 * Shows a message that the user has to read wherever they are, such as a refusal, and waits until they close it. If they
 * have left the page, the action ends with it. `wording` as a text is the title.
 */
export async function alert(
  text: string,
  wording?: string | Pick<Question, 'title' | 'confirmText' | 'icon'>,
) {
  const left = told()
  await ask({ ...(typeof wording === 'string' ? { title: wording } : wording), text: named(text) })
  if (left) throw new Cancelled()
}

/** A message that nobody needs any more once they have left the page. */
export const alertHere = (text: string, wording: Pick<Question, 'title' | 'icon'>) =>
  askHere({ ...wording, text })

/** Asks the user to choose one of a few options. Throws `Cancelled` if they close the sheet. */
export async function chooseOption(options: string[], title?: string): Promise<number> {
  const index = await askHere({ options, title })
  if (index < 0) throw new Cancelled()
  return index
}
