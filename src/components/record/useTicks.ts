/*
 * Keeps the ticks in the caller's ref and derives a set of keys from it, which answers whether a
 * row is ticked. `tick` replaces the array instead of changing it.
 */
import { computed, toRaw, type Ref } from 'vue'

interface Options<Row> {
  rows: () => Row[]
  rowKey: () => keyof Row | ((row: Row) => unknown) | undefined
  single: () => boolean
}

/** The ticked rows. They are compared by key, so a reloaded row stays ticked. */
export function useTicks<Row extends object>(
  ticked: Ref<Row[] | undefined>,
  { rows, rowKey, single }: Options<Row>,
) {
  function keyOf(row: Row) {
    const field = rowKey() ?? ('id' as keyof Row)
    // A row without a key stands for itself; `toRaw` makes its reactive proxy and the plain object
    // count as one.
    return (typeof field === 'function' ? field(row) : row[field]) ?? toRaw(row)
  }
  const keys = computed(() => new Set(ticked.value?.map(keyOf)))
  const isTicked = (row: Row) => keys.value.has(keyOf(row))
  // `every` is true for an empty list, so the length is checked first.
  const areAllTicked = computed(() => rows().length > 0 && rows().every(isTicked))

  function tick(some: Row[], on: boolean) {
    const changed = new Set(some.map(keyOf))
    // With 1 and 2 ticked, ticking 2 and 3 gives 1, 2, 3, with the new object for 2. In single
    // mode the earlier ticks are dropped.
    const others = single() ? [] : (ticked.value ?? []).filter(row => !changed.has(keyOf(row)))
    ticked.value = on ? [...others, ...some] : others
  }

  return { isTicked, areAllTicked, tick }
}
