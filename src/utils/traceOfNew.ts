interface Search<Row, About, Found> {
  /** Where the new record will be. What it is about comes as it was when the record was sent. */
  rows(about: About): Promise<Row[] | null | undefined>
  idOf(row: Row): unknown
  /** What tells the record from a colleague's new one. It is stored as JSON. */
  about: () => About
  /** The record that a row stands for, if it is the one that was sent. */
  match(row: Row, about: About): Found | undefined | false | Promise<Found | undefined | false>
}

/**
 * For `useWrite`, where a new record has no number yet: it is known by not having been there before, and by what it is
 * about.
 */
export function traceOfNew<Row, About, Found>({ rows, idOf, about, match }: Search<Row, About, Found>) {
  const read = async (sent: About) => (await rows(sent)) ?? []
  return {
    creates: true as const,
    async before() {
      const sent = about()
      return { sent, known: (await read(sent)).map(idOf) }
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
