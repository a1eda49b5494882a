type Values = Record<string, unknown>

export const isRecord = (value: unknown): value is Values =>
  !!value && typeof value === 'object' && !Array.isArray(value)
const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/**
 * Merges the user's changes into a record that a colleague may have changed too. `shown` is the record that the user
 * started from, `edited` their version, `now` the current record. If both changed the same value, the user's wins.
 * `key` is the field by which the rows of a list are compared.
 */
export function layOver<T>(shown: T, edited: T, now: T, key = 'id'): T {
  if (isSame(shown, edited)) return now
  if (isSame(shown, now)) return edited
  if (isRecord(edited) && isRecord(now)) return recordOver(shown, edited, now, key) as T
  if (hasKeys(shown, key) && hasKeys(now, key) && Array.isArray(edited))
    return rowsOver(shown, edited as Values[], now, key) as T
  return edited
}

/** The same for codes that are ticked, such as an account's roles: a colleague's ticks are kept too. */
export function ticksOver(shown: string[], edited: string[], now: string[]) {
  const rows = (codes: string[]) => codes.map(code => ({ code }))
  return layOver(rows(shown), rows(edited), rows(now), 'code').map(({ code }) => code)
}

function recordOver(shown: unknown, edited: Values, now: Values, key: string) {
  const before = isRecord(shown) ? shown : {}
  const names = new Set([...Object.keys(now), ...Object.keys(edited)])
  const values = [...names].map(name => [name, layOver(before[name], edited[name], now[name], key)])
  return Object.fromEntries(values.filter(([, value]) => value !== undefined)) as Values
}

/** A list whose rows cannot be compared is treated as one value. */
const hasKeys = (list: unknown, key: string): list is Values[] =>
  Array.isArray(list) && list.every(row => isRecord(row) && row[key])

function rowsOver(shown: Values[], edited: Values[], now: Values[], key: string) {
  const sameRow = (row: Values) => (other: Values) => String(other[key]) === String(row[key])
  const kept = now.flatMap(row => {
    const before = shown.find(sameRow(row))
    const mine = edited.find(sameRow(row))
    if (!mine) return before ? [] : [row]
    return [layOver<Values | undefined>(before, mine, row, key)!]
  })
  const isKnown = (row: Values) => row[key] && [...shown, ...now].some(sameRow(row))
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
