import { copyOf } from './copyOf'
import { isRecord } from './layOver'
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
      .sort(([one], [other]) => (one < other ? -1 : 1))
      .map(([name, field]) => [name, contentOf(field)] as const)
      .filter(([, field]) => field !== undefined)
    return fields.length ? Object.fromEntries(fields) : undefined
  }
  return value === '' || value === null ? undefined : typeof value === 'number' ? String(value) : value
}
/** A text that is the same for the same content. */
export const contentText = (value: unknown) => JSON.stringify(contentOf(value)) ?? ''
/** The same without the signatures in the addresses of files, which are others in each reply. */
export const seenText = (value: unknown) =>
  contentText(value).replace(/"(https?:\/)?\/[^"]*/g, address => address.replace(/\?[^,]*/g, ''))
const differ = (one: unknown, other: unknown) => contentText(one) !== contentText(other)

/** Fills in these fields. A part of the record keeps those of its fields that are not in `found`. */
export function fillFields(record: object, found: object) {
  for (const [name, value] of Object.entries(found)) {
    const part: unknown = Reflect.get(record, name)
    if (isRecord(part) && isRecord(value)) Object.assign(part, value)
    else Object.assign(record, { [name]: value })
  }
}

/**
 * For input that is not in a `useDraft`: the page or sheet asks before closing it would lose what differs from `given`.
 * What the app has filled in before the user first touched the page does not count.
 */
export function reportEdits(now: () => unknown, given: () => unknown) {
  /** The content that would not be lost: that before the first touch, or what was sent since. */
  let known: { content: unknown } | undefined
  const keep = (content = now()) => (known = { content: copyOf({ content }).content })
  reportEntry({
    begin: () => known ?? keep(),
    hasChanged: () => !!known && differ(now(), given()) && differ(now(), known.content),
  })
  return {
    isEdited: () => differ(now(), given()),
    /** Nothing entered so far is lost: it was sent, or the app has filled it in. Later changes are the user's. */
    begin: keep,
    /** Call it when the app itself has filled in these fields. */
    ignore: (fields: object) => void (known && fillFields(known.content as object, copyOf(fields))),
  }
}
