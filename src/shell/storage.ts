/**
 * The phone's key-value storage, for plain values. If it is full or blocked, values are kept in memory: they are lost
 * at a restart, but the current action can go on.
 */
const fallback = new Map<string, unknown>()

export function readStorage<T>(key: string): T | undefined {
  try {
    const text = localStorage.getItem(key)
    if (text !== null) return JSON.parse(text) as T
  } catch {
    // an unreadable value counts as missing
  }
  return fallback.get(key) as T | undefined
}

export function writeStorage(key: string, value: unknown) {
  try {
    localStorage.setItem(key, JSON.stringify(value))
    fallback.delete(key)
  } catch {
    // an older value would be read again
    removeStorage(key)
    fallback.set(key, value)
  }
}

export function removeStorage(key: string) {
  fallback.delete(key)
  try {
    localStorage.removeItem(key)
  } catch {
    // a blocked storage has nothing to remove
  }
}

/** Removes the values that only this browser tab keeps for a reload. */
export function clearTabStorage() {
  try {
    sessionStorage.clear()
  } catch {
    // a blocked storage has nothing to remove
  }
}

/** The names of all entries. */
export function storedKeys() {
  const keys = [...fallback.keys()]
  try {
    return keys.concat(Object.keys(localStorage))
  } catch {
    // a blocked storage has none
    return keys
  }
}

/** Removes all entries except those for which `keeps` is true. */
export function clearStorage(keeps: (key: string) => boolean = () => false) {
  for (const key of storedKeys()) if (!keeps(key)) removeStorage(key)
}
