/** Why a list has no rows yet. */
export interface Late {
  state: 'loading' | 'failed'
  /** Loads the rows again. */
  load: () => unknown
}

/** Options that may still be on their way. */
export type MaybeLate<Row> = Row[] & { late?: Late }

/** Stands in for a list that has not come, so that fields and pickers can say that, instead of "no data". */
export const notYet = (late: Late): MaybeLate<never> => Object.assign([], { late })
