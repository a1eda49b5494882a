import type { Source } from './sources'
import { t } from '@/locale'

/** Why a list has no rows yet. */
export interface Late {
  state: 'loading' | 'failed'
  /** Loads the rows again. */
  load: () => unknown
}

/** Rows that may still be on their way: then fields and pickers say so, because of `late`. */
export interface Offer<Row> {
  rows: Row[]
  late?: Late
}

/** Plain rows are never late. */
export type MaybeLate<Row> = Row[] | Offer<Row>

export const offerOf = <Row>(given: MaybeLate<Row> = []): Offer<Row> =>
  Array.isArray(given) ? { rows: given } : given

/** The offer with other rows, such as only some of its own. */
export const withRows = <Row, Other>(
  { rows, late }: Offer<Row>,
  change: (rows: Row[]) => Other[],
): Offer<Other> => ({ rows: change(rows), late })

/** In place of the label of a stored value: its code tells the user nothing. */
export const lateText = (late?: Late) =>
  late && t(late.state === 'failed' ? 'common.loadFailed' : 'common.loading')

/** Options from a `useLatest`. */
export const optionsIn = <Row>({ data, state, retry }: Source & { data?: Row[] | null }): Offer<Row> =>
  data || state === 'ready'
    ? { rows: data ?? [] }
    : { rows: [], late: { state: state === 'failed' ? 'failed' : 'loading', load: () => retry?.() } }
