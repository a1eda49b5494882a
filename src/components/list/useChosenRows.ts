import { computed, shallowRef } from 'vue'
import type { ListRecord } from './listRecord'

/** The checkboxes of a list. They are stored by key, so they survive a reload of the rows. */
export function useChosenRows<Row extends object>(
  rows: () => Row[],
  keyOf: (row: Row) => unknown,
  { canChoose, chooseOne }: Pick<ListRecord<Row>, 'canChoose' | 'chooseOne'>,
) {
  // rows without a key must not be taken for the same row
  const markOf = (row: Row) => keyOf(row) || row
  const marks = shallowRef(new Set<unknown>())
  const offered = computed(() => rows().filter(row => canChoose?.(row)))
  const chosen = computed(() => offered.value.filter(row => marks.value.has(markOf(row))))

  const chooseOnly = (these: Row[]) => void (marks.value = new Set(these.map(markOf)))
  function choose(row: Row) {
    const others = chosen.value.filter(one => markOf(one) !== markOf(row))
    if (others.length < chosen.value.length) chooseOnly(others)
    else chooseOnly(chooseOne ? [row] : [...others, row])
  }

  return { chosen, choose, chooseOnly }
}
