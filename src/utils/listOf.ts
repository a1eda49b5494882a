/** Converts a list, a text with commas or a single value into a list. The values of a list keep their type. */
export function listOf<T = string>(value: T[] | unknown): T[] {
  const all = typeof value === 'string' ? value.split(',').map(one => one.trim()) : [value].flat()
  return all.filter(one => one !== undefined && one !== null && one !== '') as T[]
}
