import type { Source } from './sources'
import { t } from '@/locale'

/** Why a list has no rows yet. */
export interface Late {
  state: 'loading' | 'failed'
  /** Loads the rows again. */
  load: () => unknown
}

/** Options that may still be on their way. */
export type MaybeLate<Row> = Row[] & { late?: Late }

/** In place of the label of a stored value: its code tells the user nothing. */
export const lateText = (late?: Late) =>
  late && t(late.state === 'failed' ? 'common.loadFailed' : 'common.loading')

/** Options from a `useLatest`. */
export const optionsIn = <Row>(loaded: Source & { data?: Row[] }): MaybeLate<Row> =>
  loaded.data ??
  notYet({ state: loaded.state === 'failed' ? 'failed' : 'loading', load: () => loaded.retry?.() })

/**
 * Stands in for a list that has not come, so that fields and pickers can say that, instead of "no data". So does
 * whatever is mapped or filtered from it.
 */
export function notYet(late: Late): MaybeLate<never> {
  const rows = Object.assign([], { late })
  return Object.assign(rows, { map: () => rows, filter: () => rows })
}
