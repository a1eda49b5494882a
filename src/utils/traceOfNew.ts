import { quietly } from '@/signin/failure'

interface Search<Row, About, Found> {
  /** The rows among which the new record will appear. `about` is as it was when the record was sent. */
  rows(about: About): Promise<Row[] | null | undefined>
  /** These rows as they were just read, if the write reads them anyway before it is sent. */
  seen?(): Row[] | undefined
  idOf(row: Row): unknown
  /** Data that distinguishes the record from one that a colleague creates at the same time. Stored as JSON. */
  about: () => About
  /** The record of this row, if it is the one that was sent. */
  match(row: Row, about: About): Found | undefined | false | Promise<Found | undefined | false>
}

/**
 * For a `useWrite` that creates a record without a known number. The record is found because it was not in the list
 * before, and because it matches `about`.
 */
export function traceOfNew<Row, About, Found>({ rows, seen, idOf, about, match }: Search<Row, About, Found>) {
  const read = async (sent: About) => (await rows(sent)) ?? []
  return {
    async before() {
      const sent = about()
      return { sent, known: (seen?.() ?? (await read(sent))).map(idOf) }
    },
    async arrived({ sent, known }: { sent: About; known: unknown[] }) {
      for (const row of await read(sent)) {
        const found = !known.includes(idOf(row)) && (await match(row, sent))
        if (found) return found
      }
      return undefined
    },
  }
}

/**
 * For `seen`, where the rows do not depend on the user's input: reads them when the page opens, so that the write does
 * not have to wait. If that fails, the write reads them.
 */
export function readEarly<Row>(rows: () => Promise<Row[] | null | undefined>) {
  let seen: Row[] | undefined
  rows().then(read => (seen = read ?? undefined), quietly)
  return () => seen
}
