/**
 * The phone's key-value storage, for plain values. When it is full or forbidden, values are kept here in memory: they
 * are lost at a restart, but the current action goes on.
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
  try {
    localStorage.removeItem(key)
  } catch {
    // a storage that is forbidden holds nothing to remove
  }
}

/** Removes what this browser tab alone keeps for a reload. */
export function clearTabStorage() {
  try {
    sessionStorage.clear()
  } catch {
    // a storage that is forbidden holds nothing to remove
  }
}

/** Removes every entry, except those that the test wants to keep. */
export function clearStorage(keeps: (key: string) => boolean = () => false) {
  let keys = [...fallback.keys()]
  try {
    keys = keys.concat(Object.keys(localStorage))
  } catch {
    // a storage that is forbidden holds nothing to remove
  }
  for (const key of keys) if (!keeps(key)) removeStorage(key)
}
