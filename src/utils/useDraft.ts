import { ref, watch, type Ref } from 'vue'
import { copyOf } from './copyOf'
import { layOver } from './layOver'

export type Draft<T> = Ref<T> & {
  /** Whether it differs from how it was filled. */
  readonly edited: boolean
  /** How it was filled. */
  readonly given: T
}

/**
 * The user's own copy of what was loaded. It follows `source`, and by nothing else, so what happens on one tab cannot
 * undo the edits of another. When the record comes anew, the edits stay, laid over it, unless it no longer `takes` any:
 * then it shows as it is. Before there is one, `fill` gets none.
 */
export function useDraft<Source, T extends object>(
  source: () => Source,
  fill: (loaded: Source) => T,
  takes: () => unknown = () => true,
) {
  const draft = ref() as Ref<T>
  let filled = ''
  watch(
    source,
    (loaded, before) => {
      const now = copyOf(fill(loaded))
      const isRenewed = filled && before && loaded && takes()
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
