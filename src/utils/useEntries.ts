import { inject, onBeforeUnmount, provide, type InjectionKey } from 'vue'
import { t } from '@/locale'
import { confirm } from '@/shell/message'
import { usePage } from '@/shell/page'

/** What the user entered somewhere. */
export interface Entries {
  /** Whether any of it would be lost. */
  hasChanged: () => boolean
  /** It was sent, or starts anew. */
  forget: () => void
}

/** Goes on when the user agrees to lose what they entered; else it ends the action by throwing `Cancelled`. */
export const confirmLoss = () =>
  confirm(t('app.drop.question'), {
    confirmText: t('app.drop.agree'),
    cancelText: t('app.drop.stay'),
    danger: true,
  })

const holderKey: InjectionKey<Set<Entries>> = Symbol('entries')

/** For what can be left: knows the entries of all forms in the component. */
export function holdEntries(): Entries {
  const parts = new Set<Entries>()
  provide(holderKey, parts)
  return {
    hasChanged: () => [...parts].some(part => part.hasChanged()),
    forget: () => parts.forEach(part => part.forget()),
  }
}

/** Tells what can be left of something that would be lost. */
export function reportEntries(entries: Entries) {
  const holder = inject(holderKey, undefined)
  holder?.add(entries)
  onBeforeUnmount(() => holder?.delete(entries))
}

/**
 * For a form, whose content `read` gives; none while the user can only look at it. The answer has to be called before each change by the user: what the form was
 * filled with until then is not theirs.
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

/** A field that was filled and emptied again may hold another kind of nothing. */
const isEmpty = (value: unknown) => value === '' || value === null || (Array.isArray(value) && !value.length)

/** For what sends: a page sends all that was entered on it, a part of a page only what was entered in that part. */
export function useSentEntries(): () => void {
  const page = usePage()
  if (!inject(holderKey, undefined)) return () => page?.entries?.forget()
  const own = holdEntries()
  reportEntries(own)
  return own.forget
}
