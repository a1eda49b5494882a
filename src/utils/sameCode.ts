/** Compares codes as text, since the backend sends both "3" and 3. A missing code equals nothing. */
export function sameCode(a: unknown, b: unknown): boolean {
  return a !== undefined && a !== null && b !== undefined && b !== null && String(a) === String(b)
}
