/** A record of plain values, copied to its depth. `structuredClone` refuses reactive ones. */
export const copyOf = <T extends object>(record: T): T => JSON.parse(JSON.stringify(record)) as T
