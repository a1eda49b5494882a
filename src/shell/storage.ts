/**
 * The phone's key-value storage. Values of any plain kind; a full or forbidden storage costs the memory of a
 * restart, never the action at hand.
 */
const fallback = new Map<string, unknown>()

export function readStorage<T>(key: string): T | undefined {
  try {
    const text = localStorage.getItem(key)
    if (text !== null) return JSON.parse(text) as T
  } catch {
    // not ours, or not readable: as if it were absent
  }
  return fallback.get(key) as T | undefined
}

export function writeStorage(key: string, value: unknown) {
  try {
    localStorage.setItem(key, JSON.stringify(value))
    fallback.delete(key)
  } catch {
    fallback.set(key, value)
  }
}

export function removeStorage(key: string) {
  fallback.delete(key)
  localStorage.removeItem(key)
}

export function clearStorage() {
  fallback.clear()
  localStorage.clear()
}
