import type { User } from '../../../world/people'

// For figures whose records the backend does not keep. An area that counts its own deletes its file here.

/** A number that stays the same for a department, and is another one for the next. */
export const numberOf = (user: User, name: string, from: number, to: number) => {
  const seed = [...(user.department.code + name)].reduce(
    (sum, sign) => (sum * 31 + sign.charCodeAt(0)) % 9973,
    7,
  )
  return from + (seed % (to - from + 1))
}

const day = 24 * 3600_000
/** How many days a period has, both ends included. */
export const daysIn = (from: string, to: string) =>
  Math.max(1, Math.round((Date.parse(to) - Date.parse(from)) / day))

export const sold = (user: User, days: number) => numberOf(user, 'retail', 2, 6) * days - (days > 1 ? 1 : 0)
