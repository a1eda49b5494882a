type Values = Record<string, unknown>

const isRecord = (value: unknown): value is Values =>
  !!value && typeof value === 'object' && !Array.isArray(value)
const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/**
 * Merges the user's changes into a record that a colleague may have changed too. `shown` is the record that the user
 * started from, `edited` their version, `now` the current record. If both changed the same value, the user's wins.
 */
export function layOver<T>(shown: T, edited: T, now: T): T {
  if (isSame(shown, edited)) return now
  if (isSame(shown, now)) return edited
  if (isRecord(edited) && isRecord(now)) return recordOver(shown, edited, now) as T
  if (isListOfStored(shown) && isListOfStored(now) && Array.isArray(edited))
    return rowsOver(shown, edited as Values[], now) as T
  return edited
}

function recordOver(shown: unknown, edited: Values, now: Values) {
  const before = isRecord(shown) ? shown : {}
  const names = new Set([...Object.keys(now), ...Object.keys(edited)])
  const values = [...names].map(name => [name, layOver(before[name], edited[name], now[name])])
  return Object.fromEntries(values.filter(([, value]) => value !== undefined)) as Values
}

/** Whether the rows have ids to compare them by. A list without ids is treated as one value. */
const isListOfStored = (list: unknown): list is Values[] =>
  Array.isArray(list) && list.every(row => isRecord(row) && row.id)

function rowsOver(shown: Values[], edited: Values[], now: Values[]) {
  const sameRow = (row: Values) => (other: Values) => String(other.id) === String(row.id)
  const kept = now.flatMap(row => {
    const before = shown.find(sameRow(row))
    if (!before) return [row]
    const mine = edited.find(sameRow(row))
    return mine ? [layOver(before, mine, row)] : []
  })
  const isKnown = (row: Values) => row.id && [...shown, ...now].some(sameRow(row))
  const since = now.filter(row => !shown.some(sameRow(row)))
  return [...kept, ...edited.filter(row => !isKnown(row) && !since.some(other => isStoredAs(row, other)))]
}

/**
 * Whether this stored row is the one that the user added: an earlier save may have arrived although its answer was
 * lost.
 */
export const isStoredAs = (added: object, stored: object) =>
  Object.entries(added).every(
    ([name, value]) =>
      name === 'id' || (value ?? '') === '' || isSame(String(value), String((stored as Values)[name])),
  )
