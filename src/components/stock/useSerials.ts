import { computed, ref } from 'vue'

/** The serial numbers of a line's units while they are entered, each in its own place. */
export function useSerials(known: readonly string[], needed: number) {
  // the quantity may have changed since the known ones were entered
  const places = Math.max(known.length, Math.trunc(needed) || 0)
  const serials = ref(Array.from({ length: places }, (_, i) => known[i] ?? ''))

  return { serials, entered: computed(() => serials.value.filter(Boolean).length) }
}
