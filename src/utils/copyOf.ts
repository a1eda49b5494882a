/** A deep copy of plain values. `structuredClone` does not accept reactive objects. */
export const copyOf = <T>(record: T): T => JSON.parse(JSON.stringify(record)) as T
