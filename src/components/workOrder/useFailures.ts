import { computed, reactive, watch } from 'vue'
import type { Latest } from '@/utils/useLatest'

/** For further data of a screen. If it fails to load, the screen stays, with one `LoadFailed` for all failures. */
export function useFailures(loads: Latest<unknown, never[]>[]) {
  const failed = computed(() => loads.filter(load => load.error))
  watch(failed, now => now.forEach(load => load.error!.claim()), { flush: 'sync' })
  return reactive({
    error: computed(() => failed.value[0]?.error),
    retry: () => Promise.all(failed.value.map(load => load.retry())),
  })
}
