/** Toasts, the loading indicator and dialogs, one of each at a time. `MessageHost` draws them. */
import { ref, shallowRef, watch } from 'vue'
import { navigating, openPopup, topPage } from './pages'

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
}

export const notice = ref<Notice>()

type Options = Partial<Omit<Notice, 'text'>>

export function toast(text: string, options: Options = {}) {
  if (text) notice.value = { kind: 'text', duration: 2500, ...options, text }
}
export const toastError = (text: string) => toast(text, { kind: 'fail' })
export const toastSuccess = (text: string) => toast(text, { kind: 'success' })

/** A toast replaces the loading indicator. `hideLoading` does not hide a toast. */
export function showLoading(text = '') {
  notice.value = { kind: 'loading', text, duration: 0 }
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

/** Resolves when no question is open, nor a page on its way to which the last answer may have led. */
export async function allAnswered() {
  while (question.value || navigating.value)
    await new Promise(resolve => watch([question, navigating], () => setTimeout(resolve), { once: true }))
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
      const closeLayer = openPopup(topPage.value, () => answer(-1))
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

/** If the user leaves the page before it is the question's turn, it is not shown, and the action ends. */
async function askHere(asked: Question): Promise<number> {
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
 * Shows a message that the user has to read wherever they are, such as a refusal, and waits until they close it.
 * `wording` as a text is the title.
 */
export async function alert(
  text: string,
  wording?: string | Pick<Question, 'title' | 'confirmText' | 'icon'>,
) {
  await ask({ ...(typeof wording === 'string' ? { title: wording } : wording), text })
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
