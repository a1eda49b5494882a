import { inject, onBeforeUnmount, provide, type InjectionKey } from 'vue'
import { t } from '@/locale'
import { confirm, question } from '@/shell/message'
import { usePage } from '@/shell/page'

/** The user's unsaved input in some part of the app. */
export interface Entries {
  /** Whether there is input to lose. */
  hasChanged: () => boolean
  /** Call it when the input has been sent, or the form starts again. */
  forget: () => void
}

/** Asks the user whether to lose their input. Throws `Cancelled` if not. */
export const confirmLoss = () =>
  confirm(t('app.drop.question'), {
    confirmText: t('app.drop.agree'),
    cancelText: t('app.drop.stay'),
    danger: true,
  })

const holderKey: InjectionKey<Set<Entries>> = Symbol('entries')

/** For a page or sheet that can be closed: collects the input of all forms in it. */
export function holdEntries(): Entries {
  const parts = new Set<Entries>()
  provide(holderKey, parts)
  return {
    hasChanged: () => [...parts].some(part => part.hasChanged()),
    forget: () => parts.forEach(part => part.forget()),
  }
}

/** Reports a form's input to the page or sheet around it. */
export function reportEntries(entries: Entries) {
  const holder = inject(holderKey, undefined)
  holder?.add(entries)
  onBeforeUnmount(() => holder?.delete(entries))
}

/**
 * Tracks the input of a form. `read` returns the form's content, or undefined while it is read-only. Call the returned
 * function before each change by the user: anything filled in before the first such call is not the user's input.
 */
export function useEntries(read: () => unknown): () => void {
  let before: string | undefined
  const now = (): string | undefined =>
    JSON.stringify(read(), (_name, value: unknown) => (isEmpty(value) ? undefined : value))
  reportEntries({
    hasChanged: () => before !== undefined && ![undefined, before].includes(now()),
    forget: () => (before = undefined),
  })
  return () => (before ??= now())
}

/** A field that was filled and then cleared may be "" instead of null. */
const isEmpty = (value: unknown) => value === '' || value === null || (Array.isArray(value) && !value.length)

/**
 * Returns a function that marks input as sent. For a page this means all its input; for a component on the page, only
 * the forms inside the component.
 */
export function useSentEntries(): () => void {
  const page = usePage()
  const own = inject(holderKey, undefined) && holdEntries()
  if (own) reportEntries(own)
  return () => {
    ;(own ?? page?.entries)?.forget()
    // the user went back while it was being sent, and has not answered yet
    if (question.value?.text === t('app.drop.question') && !page?.entries?.hasChanged())
      question.value.answer(-1)
  }
}
