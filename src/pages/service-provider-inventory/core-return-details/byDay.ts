import type { OldPartEntry } from '@/api/aftersaleOldParts'

/** An entry without a time belongs to this day. */
export const dayOfEntry = ({ createTime }: OldPartEntry) => createTime?.slice(0, 10) || '2025-01-01'

/** The entries by day, newest day first, and the first entry of each day, which shows the heading. */
export function byDay(entries: OldPartEntry[]) {
  const days = new Map<string, OldPartEntry[]>()
  for (const entry of entries) {
    const day = dayOfEntry(entry)
    if (!days.has(day)) days.set(day, [])
    days.get(day)!.push(entry)
  }
  return {
    rows: [...days.keys()]
      .sort()
      .reverse()
      .flatMap(day => days.get(day)!),
    firstOfDay: (entry: OldPartEntry) => days.get(dayOfEntry(entry))?.[0],
  }
}
