import { computed, ref } from 'vue'

/** The serial numbers of a line's units during the input, one field each. */
export function useSerials(known: readonly string[], needed: number) {
  // the quantity may have changed since the known numbers were entered
  const places = Math.max(known.length, Math.trunc(needed) || 0)
  const serials = ref(Array.from({ length: places }, (_, i) => known[i] ?? ''))

  return { serials, entered: computed(() => serials.value.filter(Boolean).length) }
}
