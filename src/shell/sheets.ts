/** Sheets opened from a script: each lies on the page that was on top, and answers as a promise. */
import { markRaw, shallowReactive, type Component } from 'vue'
import { goingOn, hasLeft } from './acting'
import { Cancelled } from './message'
import { topPage, type Page } from './pages'

export interface OpenSheet {
  readonly id: number
  readonly page?: Page
  readonly component: Component
  readonly props: object
  show: boolean
  confirm(answer: unknown): void
  dismiss(): void
}

export const openSheets = shallowReactive<OpenSheet[]>([])
let lastId = 0

type PropsOf<C> = C extends new (...args: never[]) => { $props: infer P }
  ? P
  : C extends (props: infer P, ...args: never[]) => unknown
    ? P
    : never
type AnswerOf<P> = P extends { onConfirm?: (answer: infer A) => unknown } ? A : void

/**
 * The component takes `show` as a model and emits `confirm` with the answer before it closes, so that it can stand
 * in a template as well. Closed without an answer, it ends the action by throwing `Cancelled`.
 */
export function openSheet<C>(
  component: C,
  props: Omit<PropsOf<C>, 'show' | 'onConfirm' | 'onUpdate:show'>,
): Promise<AnswerOf<PropsOf<C>>> {
  if (hasLeft()) return Promise.reject(new Cancelled())
  const answered = new Promise<AnswerOf<PropsOf<C>>>((resolve, reject) => {
    const sheet: OpenSheet = shallowReactive({
      id: ++lastId,
      page: topPage.value,
      component: markRaw(component as Component),
      props,
      show: true,
      confirm(answer: unknown) {
        sheet.show = false
        resolve(answer as AnswerOf<PropsOf<C>>)
      },
      dismiss() {
        sheet.show = false
        reject(new Cancelled())
      },
    })
    openSheets.push(sheet)
  })
  return goingOn(answered)
}
