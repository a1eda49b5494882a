import { ref, watch, type Ref } from 'vue'
import { copyOf } from '@/utils/copyOf'

export type Draft<T> = Ref<T> & {
  /** Whether it differs from how it was filled. */
  readonly edited: boolean
}

/**
 * A section's own copy of what was loaded. It is filled when `source` gives another record, and by nothing else, so what
 * happens on one tab cannot undo the edits of another. Before there is a record, `fill` gets none.
 */
export function useDraft<Source, T extends object>(source: () => Source, fill: (loaded: Source) => T) {
  const draft = ref() as Ref<T>
  const filled = ref('')
  watch(
    source,
    loaded => {
      draft.value = copyOf(fill(loaded))
      filled.value = JSON.stringify(draft.value)
    },
    { immediate: true, flush: 'sync' },
  )
  const get = () => JSON.stringify(draft.value) !== filled.value
  return Object.defineProperty(draft, 'edited', { get }) as Draft<T>
}
