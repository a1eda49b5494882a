/** Several values come as a list, as one text with commas, or as a single value. Those of a list keep their type. */
export function listOf<T = string>(value: T[] | unknown): T[] {
  const all = typeof value === 'string' ? value.split(',').map(one => one.trim()) : [value].flat()
  return all.filter(one => one !== undefined && one !== null && one !== '') as T[]
}
