/** Decimal arithmetic without the rounding errors of binary numbers. */

/** Rounds to six decimals. Accepts numbers as text; anything else counts as 0. */
export const exact = (value: unknown) => Number((Number(value) || 0).toFixed(6)) || 0

/** The sum of a field, or of a function's results. Accepts numbers as text. */
export function sumBy<Entry>(
  list: readonly Entry[] | null | undefined,
  figure: (keyof Entry & string) | ((entry: Entry) => unknown),
) {
  const read = typeof figure === 'function' ? figure : (entry: Entry) => entry[figure]
  return exact((list ?? []).reduce((sum, entry) => sum + (Number(read(entry)) || 0), 0))
}

export const times = (one: unknown, other: unknown) => exact(Number(one) * Number(other))

export const roundToCents = (amount: unknown) => Math.round(times(amount, 100)) / 100
export const cutToCents = (amount: unknown) => Math.floor(times(amount, 100)) / 100
