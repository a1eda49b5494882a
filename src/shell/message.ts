/** Toasts, the loading indicator and dialogs: one of each at a time, drawn by MessageHost. */
import { ref, shallowRef } from 'vue'
import { goingOn, hasLeft } from './acting'
import { openLayer, topPage } from './pages'

/** The user cancelled. Ends an action quietly, wherever it is thrown. */
export class Cancelled extends Error {
  constructor() {
    super('cancelled')
  }
}

export interface Notice {
  kind: 'text' | 'success' | 'fail' | 'loading'
  text: string
  /** In milliseconds; 0 stays until it is hidden. */
  duration: number
}

export const notice = ref<Notice>()

export function toast(text: string, options: Partial<Omit<Notice, 'text'>> = {}) {
  if (text) notice.value = { kind: 'text', duration: 2500, ...options, text }
}
export const toastSuccess = (text: string) => toast(text, { kind: 'success' })
export const toastError = (text: string) => toast(text, { kind: 'fail' })

/** A toast takes the place of the indicator; hiding the indicator never hides a toast. */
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
  /** Empty takes the usual word; without it there is nothing to decide, only to read. */
  cancelText?: string
  confirmText?: string
  /** Something is lost when the user agrees. */
  danger?: boolean
  /** Stands above the title. */
  icon?: 'warning' | 'success'
  /** Answers to choose from, in a sheet at the bottom. */
  options?: string[]
}

export const question = shallowRef<Question & { id: number; answer(index: number): void }>()
let lastId = 0

/** The answer of a dialog's left button. */
export const declined = -2

/** Always settles: with `declined`, or with -1 when the phone's back or another question has dismissed it. */
function ask(asked: Question): Promise<number> {
  question.value?.answer(-1)
  const answered = new Promise<number>(resolve => {
    const closeLayer = openLayer(topPage.value, () => answer(-1))
    const answer = (index: number) => {
      if (question.value?.answer !== answer) return
      question.value = undefined
      closeLayer()
      resolve(index)
    }
    question.value = { ...asked, id: ++lastId, answer }
  })
  return goingOn(answered)
}

/** Whoever has left the page that asks does not hear of it, and the action ends there. */
async function askHere(asked: Question): Promise<number> {
  if (hasLeft()) throw new Cancelled()
  return ask(asked)
}

/** Goes on when the user agrees; else it ends the action by throwing `Cancelled`. */
export async function confirm(text: string, wording: Omit<Question, 'text' | 'options'> = {}) {
  if ((await askHere({ cancelText: '', ...wording, text })) < 0) throw new Cancelled()
}

/** A question whose two buttons both do something: true for the right one. The phone's back throws `Cancelled`. */
export async function decide(text: string, wording: Omit<Question, 'text' | 'options'>): Promise<boolean> {
  const answer = await askHere({ cancelText: '', ...wording, text })
  if (answer === -1) throw new Cancelled()
  return answer !== declined
}

/** Tells something that has to be read, and waits until it was. A text in place of the wording is the title. */
export async function alert(
  text: string,
  wording?: string | Pick<Question, 'title' | 'confirmText' | 'icon'>,
) {
  await ask({ ...(typeof wording === 'string' ? { title: wording } : wording), text })
}

/** One of a few ways to go on; dismissing them throws `Cancelled`. */
export async function chooseOption(options: string[], title?: string): Promise<number> {
  const index = await askHere({ options, title })
  if (index < 0) throw new Cancelled()
  return index
}
