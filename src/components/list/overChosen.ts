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
