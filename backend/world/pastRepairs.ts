import type { Goods } from './goods'
import { departments, type Department } from './people'

/**
 * A repair that a sample stock log, old part or settlement speaks of. There are far too many for the list of work
 * orders: one becomes a work order when somebody first searches for its number.
 */
export interface PastRepair {
  store: Department
  /** When it was completed. */
  time: string
  engineerName?: string
  part?: { goods: Goods; isCovered: boolean; oldSerial?: string; newSerial?: string }
}

/** By the number of the work order. */
export const pastRepairs = new Map<string, PastRepair>()

/** Where the owner's repairs are done: a provider's in its first store. Agents and their stores do none. */
export const workshopOf = (owner: Department) =>
  departments.find(
    one => ['store', 'directStore'].includes(one.kind) && (one === owner || one.merchant === owner),
  )

let lastNumber = 2400000

/** Remembers the repair, and returns the number that its work order will have. */
export function notePastRepair(repair: PastRepair) {
  const orderCode = `GD${++lastNumber}`
  pastRepairs.set(orderCode, repair)
  return orderCode
}
