/** The user's unsaved input. A page or sheet asks before closing it would lose any. */
import { getCurrentInstance, inject, onBeforeUnmount, provide, type InjectionKey } from 'vue'
import { confirm } from './message'
import { t } from '@/locale'

/** Input in some part of a page or sheet. `useDraft` reports its own. */
export interface Entry {
  /** Called at each touch, before it changes anything. */
  begin?(): void
  hasChanged(): boolean
}
/** All input of a page or sheet. */
export type Entries = Set<Entry>

export const haveChanged = (entries: Entries) => [...entries].some(entry => entry.hasChanged())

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
  const entries: Entries = new Set()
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
  const entries = getCurrentInstance() && inject(key, undefined)
  if (!entries) return
  entries.add(entry)
  all.add(entry)
  onBeforeUnmount(() => entries.delete(entry) && all.delete(entry))
}
