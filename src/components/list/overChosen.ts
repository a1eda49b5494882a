import type { ListState } from './useListPage'
import { ofList } from '@/utils/sources'

/** Options for `write`: the list is read again first, and each of these rows has to be one that can be chosen still. */
export const overChosen = <Row extends object>(
  state: Pick<ListState<Row>, 'list' | 'chosen' | 'keyOf'>,
  rows: Row[],
) => ({
  over: ofList(() => state.list),
  open: () => rows.every(row => state.chosen.some(one => state.keyOf(one) === state.keyOf(row))),
})

/** The same for what is done to one row: it has to be there still, and `open` to this. */
export const overRow = <Row extends object>(
  state: Pick<ListState<Row>, 'list' | 'keyOf'>,
  row: Row,
  open: (row: Row) => unknown,
) => ({
  over: ofList(() => state.list),
  open: () => state.list.rows.some(one => state.keyOf(one) === state.keyOf(row) && open(one)),
})
