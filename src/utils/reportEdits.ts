import { reportEntry } from '@/shell/entries'

/**
 * A value without its empty parts. A field that was filled and then cleared may be "" instead of null, and a blank row
 * holds no input.
 */
function contentOf(value: unknown): unknown {
  if (Array.isArray(value)) {
    const rows = value.map(contentOf).filter(row => row !== undefined)
    return rows.length ? rows : undefined
  }
  if (value && typeof value === 'object') {
    const fields = Object.entries(value)
      .map(([name, field]) => [name, contentOf(field)] as const)
      .filter(([, field]) => field !== undefined)
    return fields.length ? Object.fromEntries(fields) : undefined
  }
  return value === '' || value === null ? undefined : value
}
const textOf = (value: unknown) => JSON.stringify(contentOf(value))

/**
 * For input that is not in a `useDraft`: the page or sheet asks before closing it would lose what differs from `given`.
 * Returns whether anything does.
 */
export function reportEdits(now: () => unknown, given: () => unknown): () => boolean {
  const isEdited = () => textOf(now()) !== textOf(given())
  let sent: string | undefined
  reportEntry({
    hasChanged: () => isEdited() && textOf(now()) !== sent,
    forget: () => (sent = textOf(now())),
  })
  return isEdited
}
