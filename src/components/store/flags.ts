/** Converts a flag, which the backend writes as true, "true", 1 or "1". Returns other values unchanged. */
export function asFlag<Value>(value: Value): Value | boolean {
  if (['true', '1'].includes(String(value))) return true
  return ['false', '0'].includes(String(value)) ? false : value
}

/** A copy of the record with these flags converted to true or false. */
export const withFlags = <Row extends object>(row: Row, ...names: (keyof Row)[]): Row => ({
  ...row,
  ...Object.fromEntries(names.filter(name => name in row).map(name => [name, asFlag(row[name])])),
})

export const licenceFlags = ['currentlyValid', 'registeredEqualsActualBusinessAddress'] as const
