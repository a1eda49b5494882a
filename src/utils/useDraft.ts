import { ref, watch, type Ref } from 'vue'
import { copyOf } from './copyOf'
import { layOver } from './layOver'

export type Draft<T> = Ref<T> & {
  /** Whether the user has changed anything. */
  readonly edited: boolean
  /** The initial values, before the user's changes. */
  readonly given: T
}

/**
 * The user's editable copy of loaded data. Only `source` and `takes` reset it, so nothing on one tab can undo edits on
 * another. When the record is reloaded, the user's edits are merged into it. Once `takes` is false, they are dropped: a
 * page that can only be read would show them as if they were stored. `fill` also runs before the record has loaded,
 * without data.
 */
export function useDraft<Source, T extends object>(
  source: () => Source,
  fill: (loaded: Source) => T,
  takes: () => unknown = () => true,
) {
  const draft = ref() as Ref<T>
  let filled = ''
  watch(
    // `takes` may depend on data that loads later, such as the order that a line belongs to
    [source, () => !!takes()] as const,
    ([loaded, isOpen], [before]) => {
      const now = copyOf(fill(loaded))
      const isRenewed = filled && before && loaded && isOpen
      draft.value = isRenewed ? layOver(JSON.parse(filled) as T, copyOf(draft.value), now) : now
      filled = JSON.stringify(now)
    },
    { immediate: true, flush: 'sync' },
  )
  return Object.defineProperties(draft, {
    edited: { get: () => JSON.stringify(draft.value) !== filled },
    given: { get: () => JSON.parse(filled) as T },
  }) as Draft<T>
}
