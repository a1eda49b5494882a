/** The user's unsaved input. A page or sheet asks before closing it would lose any. */
import { getCurrentInstance, inject, onBeforeUnmount, provide, type InjectionKey } from 'vue'
import { confirm, question } from './message'
import { t } from '@/locale'

/** Input in some part of a page or sheet. `useDraft` reports its own. */
export interface Entry {
  /** Called at each touch, before it changes anything. */
  begin?(): void
  hasChanged(): boolean
  /** Called when what the user has entered in the component has been sent. */
  forget?(): void
}
type Owner = ReturnType<typeof getCurrentInstance>
/** All input of a page or sheet, and the components that it belongs to. */
export type Entries = Map<Entry, Owner>

export const haveChanged = (entries: Entries) => [...entries.keys()].some(entry => entry.hasChanged())

/** Asks the user whether to lose their input. Throws `Cancelled` if not. */
export const confirmLoss = () =>
  confirm(t('app.drop.question'), {
    confirmText: t('app.drop.agree'),
    cancelText: t('app.drop.stay'),
    danger: true,
  })

const all = new Set<Entry>()
for (const type of ['pointerdown', 'keydown', 'input'])
  window.addEventListener(type, () => all.forEach(entry => entry.begin?.()), true)

const key: InjectionKey<Entries> = Symbol('entries')
const sheetKey: InjectionKey<Entries | undefined> = Symbol('entries of the sheet')

/** For the host of a page. */
export const holdEntries = (entries: Entries) => provide(key, entries)

/** For the host of a sheet that is removed when it is closed. */
export function holdSheetEntries() {
  const entries: Entries = new Map()
  provide(key, entries)
  provide(sheetKey, entries)
}

/** The input that is lost when this sheet is closed. A sheet that stays on its page keeps its input. */
export function useSheetEntries() {
  const entries = inject(sheetKey, undefined)
  // other sheets inside this one can be closed without losing it
  provide(sheetKey, undefined)
  return entries
}

export function reportEntry(entry: Entry) {
  const owner = getCurrentInstance()
  const entries = owner && inject(key, undefined)
  if (!entries) return
  entries.set(entry, owner)
  all.add(entry)
  onBeforeUnmount(() => entries.delete(entry) && all.delete(entry))
}

function isWithin(owner: Owner | undefined, component: Owner): boolean {
  return !!owner && (owner === component || isWithin(owner.parent, component))
}

/** Returns a function that marks the input in this component as sent. */
export function useSentEntries(): () => void {
  const component = getCurrentInstance()
  const entries = component && inject(key, undefined)
  return () => {
    if (!entries) return
    for (const [entry, owner] of entries) if (isWithin(owner, component)) entry.forget?.()
    // the user went back while it was being sent, and has not answered yet
    if (question.value?.text === t('app.drop.question') && !haveChanged(entries)) question.value.answer(-1)
  }
}
