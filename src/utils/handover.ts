import { onBeforeUnmount, ref, watch, type Ref } from 'vue'
import { onHide, usePage } from '@/shell/page'
import { navigating } from '@/shell/pages'

/** Records for the next page, until it takes them. */
const waiting = new Map<string, string>()

// Only the very next page may take a record. If that page was refused, the record must not turn up later.
watch(navigating, now => now || waiting.clear(), { flush: 'sync' })

/**
 * Passes a record to the next page: call `give` before `openPage`, and `take` in that page's setup. The page gets its
 * own copy, which survives a reload of the app until the page closes, with whatever the page has changed in it.
 */
export function handover<Record>(key: string) {
  return {
    give: (record: Record) => void waiting.set(key, JSON.stringify(record)),

    take(): Ref<Record | undefined> {
      const record = ref() as Ref<Record | undefined>
      const page = usePage()
      const entry = `handover ${key} ${page?.path}`
      // after a reload, the page that was on top is the first one created
      const text = waiting.get(key) ?? (page?.id === 1 ? sessionStorage.getItem(entry) : undefined)
      waiting.delete(key)
      sessionStorage.removeItem(entry)
      if (text) {
        keep(entry, text)
        record.value = JSON.parse(text) as Record
      }
      onHide(() => record.value && keep(entry, JSON.stringify(record.value)))
      onBeforeUnmount(() => sessionStorage.removeItem(entry))
      return record
    },
  }
}

function keep(entry: string, text: string) {
  try {
    sessionStorage.setItem(entry, text)
  } catch {
    // if the storage is full, the record is only lost at a reload
  }
}
