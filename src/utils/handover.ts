import { onBeforeUnmount, watch } from 'vue'
import { usePage } from '@/shell/page'
import { navigating } from '@/shell/pages'

/** Given, and not yet taken. */
const waiting = new Map<string, string>()

// Only the page that is opened next may take it: a record left over from a refused page must not turn up later.
watch(navigating, now => now || waiting.clear(), { flush: 'sync' })

/**
 * Passes a record to the next page: `give` it before `openPage`, and `take` it while that page sets up. The page gets
 * a copy, which is its own until it closes and comes back with it when the app is reloaded.
 */
export function handover<Record>(key: string) {
  return {
    give: (record: Record) => void waiting.set(key, JSON.stringify(record)),

    take(): Record | undefined {
      const page = usePage()
      const entry = `handover ${key} ${page?.path}`
      // after a reload the page that was on top is the first one made
      const text = waiting.get(key) ?? (page?.id === 1 ? sessionStorage.getItem(entry) : undefined)
      waiting.delete(key)
      sessionStorage.removeItem(entry)
      if (!text) return undefined
      keep(entry, text)
      onBeforeUnmount(() => sessionStorage.removeItem(entry))
      return JSON.parse(text) as Record
    },
  }
}

function keep(entry: string, text: string) {
  try {
    sessionStorage.setItem(entry, text)
  } catch {
    // with a full storage, the record is only lost at a reload
  }
}
