/** Formats the backend's time without "T", fractions and time zone. */
export const stamp = <T>(time: T) => (typeof time === 'string' ? time.replace('T', ' ').slice(0, 19) : time)

/** A record with all fields of `blank`. Each value is taken from the first of its possible names. */
export function filled<T extends object>(
  blank: T,
  record: object | null | undefined,
  aliases: Partial<Record<keyof T, string[]>> = {},
) {
  const values = (record ?? {}) as Record<string, unknown>
  const fields = Object.entries(blank).map(([name, empty]) => {
    const given = [name, ...(aliases[name as keyof T] ?? [])].map(alias => values[alias])
    return [name, given.find(value => (value ?? '') !== '') ?? empty]
  })
  return Object.fromEntries(fields) as T
}

/** A record with empty texts. */
export const blanks = <Name extends string>(...names: Name[]) =>
  Object.fromEntries(names.map(name => [name, ''])) as Record<Name, string>
