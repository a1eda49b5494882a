import { AsyncLocalStorage } from 'node:async_hooks'
import { fail } from './calls'

const accepting = new AsyncLocalStorage<true>()

/** Runs a call as on a backend that does not notice repeated requests. */
export const acceptingRepeats = <Answer>(answer: () => Answer) => accepting.run(true, answer)

/**
 * Refuses a repeated request. With the switch `again` it is accepted instead, as by a backend that does not check, and
 * returns `row`.
 */
export function failAsRepeat<Row = void>(code: number, message: string, row?: Row): Row {
  return accepting.getStore() ? (row as Row) : fail(code, message)
}
