/** Opens sheets from a script. Each belongs to the page that was on top, and returns a promise of its answer. */
import { markRaw, shallowReactive, type Component } from 'vue'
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
 * The component has the model `show`, and emits `confirm` with the answer before it closes, so it also works in a
 * template. If it closes without an answer, this throws `Cancelled`.
 */
export function openSheet<C>(
  component: C,
  props: Omit<PropsOf<C>, 'show' | 'onConfirm' | 'onUpdate:show'>,
): Promise<AnswerOf<PropsOf<C>>> {
  return new Promise<AnswerOf<PropsOf<C>>>((resolve, reject) => {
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
}
