const textOf = (value: unknown) => String(value ?? '').trim()
const isSame = (one: string, other: string) => one === other || (one !== '' && Number(one) === Number(other))

/** Whether a stored record has in these fields what was sent. */
export const hasSame = (stored: object | null | undefined, sent: object) =>
  Object.entries(sent).every(([name, value]) =>
    isSame(textOf((stored as Record<string, unknown> | undefined)?.[name]), textOf(value)),
  )

/** The same for the row of a list: lists leave out some fields, and hide parts of phone numbers. */
export const mayHaveSame = (row: object, sent: object) =>
  Object.entries(sent).every(([name, value]) => {
    const listed = textOf((row as Record<string, unknown>)[name])
    return !listed || listed.includes('*') || isSame(listed, textOf(value))
  })
