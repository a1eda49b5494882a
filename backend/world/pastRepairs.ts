import type { Goods } from './goods'
import { departments, type Department } from './people'

/**
 * A repair that sample stock logs, old parts or settlements refer to. There are too many for the list of work orders,
 * so the work order is only created when its number is searched for.
 */
interface PastRepair {
  store: Department
  /** The time of its completion. */
  time: string
  engineerName?: string
  part?: { goods: Goods; isCovered: boolean; oldSerial?: string; newSerial?: string }
}

/** By the number of the work order. */
export const pastRepairs = new Map<string, PastRepair>()

/** The store that does the owner's repairs: for a provider, its first store. Undefined for agents and their stores. */
export const workshopOf = (owner: Department) =>
  departments.find(
    one => ['store', 'directStore'].includes(one.kind) && (one === owner || one.merchant === owner),
  )

let lastNumber = 2400000

/** Stores the repair and returns the number of its work order. */
export function notePastRepair(repair: PastRepair) {
  const orderCode = `GD${++lastNumber}`
  pastRepairs.set(orderCode, repair)
  return orderCode
}
