/** The backend sends "3" and 3 for one and the same thing. A missing code equals nothing. */
export function sameCode(a: unknown, b: unknown): boolean {
  return a !== undefined && a !== null && b !== undefined && b !== null && String(a) === String(b)
}
