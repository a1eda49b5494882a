import { computed, ref } from 'vue'

/** The serial numbers of a line's units while they are entered, each in its own place. */
export function useSerials(known: readonly string[], needed: number) {
  // the quantity may have changed since the known ones were entered
  const places = Math.max(known.length, Math.trunc(needed) || 0)
  const serials = ref(Array.from({ length: places }, (_, i) => known[i] ?? ''))

  /** Puts them into the free places, the next ones first, and gives back those that it did not. */
  function enter(codes: string[], next = 0) {
    const isKnown = (code: string, i: number) => serials.value.includes(code) || codes.indexOf(code) < i
    const added = codes.filter((code, i) => !isKnown(code, i))
    const twice = codes.filter(isKnown)
    const free = serials.value.flatMap((serial, i) => (serial ? [] : i))
    const places = [...free.filter(i => i >= next), ...free.filter(i => i < next)]
    added.splice(0, places.length).forEach((code, i) => (serials.value[places[i]!] = code))
    return { twice, left: added }
  }

  return {
    serials,
    enter,
    entered: computed(() => serials.value.filter(Boolean).length),
    isFull: computed(() => !serials.value.includes('')),
    /** For each place the one further up that has the same number, counted from 1; 0 for none. */
    twins: computed(() => {
      const first = new Map([['', 0]])
      return serials.value.map((serial, i) => {
        const place = first.get(serial)
        if (place === undefined) first.set(serial, i + 1)
        return place ?? 0
      })
    }),
  }
}
