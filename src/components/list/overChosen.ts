import type { ListState } from './useListPage'
import { ofList } from '@/utils/sources'

/**
 * Options for a `write` to chosen rows: it first reads the list again, and goes on only if each row can still be
 * chosen.
 */
export const overChosen = <Row extends object>(
  state: Pick<ListState<Row>, 'list' | 'chosen' | 'keyOf'>,
  rows: Row[],
) => ({
  over: ofList(() => state.list),
  open: () => rows.every(row => state.chosen.some(one => state.keyOf(one) === state.keyOf(row))),
})

/** The same for a write to one row: it must still be in the list, and `open` must be true for it. */
export const overRow = <Row extends object>(
  state: Pick<ListState<Row>, 'list' | 'keyOf'>,
  row: Row,
  open: (row: Row) => unknown,
) => ({
  over: ofList(() => state.list),
  open: () => state.list.rows.some(one => state.keyOf(one) === state.keyOf(row) && open(one)),
})
