import { copyOf } from './copyOf'
import { reportEntry } from '@/shell/entries'

/**
 * A value without its empty parts. A field that was filled and then cleared may be "" instead of null, a blank row holds
 * no input, and a number that was typed is a text.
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
  return value === '' || value === null ? undefined : typeof value === 'number' ? String(value) : value
}
const differ = (one: unknown, other: unknown) =>
  JSON.stringify(contentOf(one)) !== JSON.stringify(contentOf(other))

/**
 * For input that is not in a `useDraft`: the page or sheet asks before closing it would lose what differs from `given`.
 * What the app has filled in before the user first touched the page does not count.
 */
export function reportEdits(now: () => unknown, given: () => unknown) {
  /** The content that would not be lost: that before the first touch, or what was sent since. */
  let known: { content: unknown } | undefined
  const keep = () => (known = { content: copyOf({ now: now() }).now })
  reportEntry({
    begin: () => known ?? keep(),
    hasChanged: () => !!known && differ(now(), given()) && differ(now(), known.content),
    forget: keep,
  })
  return {
    isEdited: () => differ(now(), given()),
    /** From now on, all changes count as the user's. */
    begin: keep,
    /** Call it when the app itself has filled in these fields. */
    ignore: (fields: object) => void (known && Object.assign(known.content as object, copyOf(fields))),
  }
}
