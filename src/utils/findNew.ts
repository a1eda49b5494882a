interface Search<Sent, Found> {
  sent: () => Sent
  /** The numbers of the newest records. */
  newest(): Promise<string[]>
  read(number: string): Promise<Found>
  /** A text that is the same for what is sent and for the record that comes of it. */
  likeness(record: Sent | Found): string
}

/** For `useWrite`: a record whose number never came is known by its content, and by not having been there before. */
export function findNew<Sent, Found>({ sent, newest, read, likeness }: Search<Sent, Found>) {
  return {
    before: async () => ({ known: await newest(), like: likeness(sent()) }),
    async arrived({ known, like }: { known: string[]; like: string }) {
      for (const number of await newest()) {
        const found = !known.includes(number) && (await read(number))
        if (found && likeness(found) === like) return found
      }
      return undefined
    },
  }
}
