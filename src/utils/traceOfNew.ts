import { t } from '@/locale'
import { RequestError } from '@/signin/request'

interface Search<Row, About, Found> {
  /** The rows among which the new record will appear. `about` is as it was when the record was sent. */
  rows(about: About): Promise<Row[] | null | undefined>
  /** These rows as they were just read, if the write reads them anyway before it is sent. */
  seen?(): Row[] | undefined
  idOf(row: Row): unknown
  /** Data that distinguishes the record from one that a colleague creates at the same time. Stored as JSON. */
  about: () => About
  /** The record of this row, if it may be the one that was sent. */
  match(row: Row, about: About): Look<Found> | Promise<Look<Found>>
  /** Whether the record is the user's and not a colleague's: it has all that was sent. Without it, `match` tells. */
  isOwn?(found: Found, about: About, row: Row): boolean | Promise<boolean>
}
type Look<Found> = Found | undefined | false

/** A look among the newest rows only. If none of them was known before, the record may be further down. */
const newest = 20

/**
 * For a `useWrite` that creates a record without a known number. The record is found because it was not in the list
 * before, and because it matches `about`.
 */
export function traceOfNew<Row, About, Found>(search: Search<Row, About, Found>) {
  const { rows, seen, idOf, about, match, isOwn } = search
  const read = async (sent: About) => (await rows(sent)) ?? []
  type Before = { sent: About; known: unknown[] }

  async function find({ sent, known }: Before, isIt = isOwn) {
    const now = await read(sent)
    for (const row of now) {
      const found = !known.includes(idOf(row)) && (await match(row, sent))
      if (found && (!isIt || (await isIt(found, sent, row)))) return found
    }
    const isPart = now.length === newest && known.length > 0 && !now.some(row => known.includes(idOf(row)))
    // with a reply, since looking again cannot help
    if (isPart) throw new RequestError(0, t('app.write.unchecked'), {})
    return undefined
  }
  return {
    async before(): Promise<Before> {
      const sent = about()
      return { sent, known: (seen?.() ?? (await read(sent))).map(idOf) }
    },
    arrived: (before: Before) => find(before),
    similar: isOwn && ((before: Before) => find(before, () => true)),
  }
}
