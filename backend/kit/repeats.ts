import { AsyncLocalStorage } from 'node:async_hooks'
import { fail } from './calls'

const accepting = new AsyncLocalStorage<true>()

/** Answers like a backend that does not notice when something is asked for a second time. */
export const acceptingRepeats = <Answer>(answer: () => Answer) => accepting.run(true, answer)

/**
 * Refuses what has been done already, as a real backend may not: with the switch `again` it is done once more, to `row`
 * where one is given.
 */
export function failAsRepeat<Row = void>(code: number, message: string, row?: Row): Row {
  return accepting.getStore() ? (row as Row) : fail(code, message)
}
