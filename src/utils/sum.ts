/** Adds up what is a number; texts, even numeric ones, count nothing. */
export const sumNumbers = (list: unknown): number =>
  Array.isArray(list)
    ? list.reduce<number>((sum, value) => sum + (typeof value === 'number' && !isNaN(value) ? value : 0), 0)
    : 0

/** The same for a field of each entry, or for what a function makes of it. */
export function sumBy<Entry>(
  list: readonly Entry[] | null | undefined,
  value: keyof Entry | ((entry: Entry) => unknown),
): number {
  if (!Array.isArray(list)) return 0
  return sumNumbers(list.map(entry => (typeof value === 'function' ? value(entry) : entry?.[value])))
}
