const classes = [
  'ABCDEFGHIJKLMNOPQRSTUVWXYZ',
  'abcdefghijklmnopqrstuvwxyz',
  '0123456789',
  '!@#$%^&*()_+-=[]{}|;:,.<>?',
]

/** A random password with at least one capital letter, one small letter, one digit and one punctuation mark. */
export function generatePassword(length = 16): string {
  if (length < classes.length) throw new Error('Password length must be at least 4')
  const all = classes.join('')
  const signs = Array.from({ length }, (_, i) => pickFrom(classes[i] ?? all))
  for (let last = length - 1; last > 0; last--) {
    const other = randomBelow(last + 1)
    ;[signs[last], signs[other]] = [signs[other]!, signs[last]!]
  }
  return signs.join('')
}

const pickFrom = (signs: string) => signs[randomBelow(signs.length)]!

/** Evenly distributed: random numbers beyond the last whole multiple of `limit` are discarded. */
function randomBelow(limit: number): number {
  const [number] = crypto.getRandomValues(new Uint32Array(1))
  return number! < 2 ** 32 - (2 ** 32 % limit) ? number! % limit : randomBelow(limit)
}
