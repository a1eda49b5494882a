import { onBeforeUnmount } from 'vue'
import { usePage } from '@/shell/page'

/** What the fields of a page still have to do before their values count. */
const pending = new Map<unknown, Set<() => unknown>>()

/** For a field that reports late, or saves while it is edited: whatever is sent from its page waits for `flush`. */
export function usePending(flush: () => unknown) {
  const page = usePage()
  const fields = pending.get(page) ?? new Set()
  pending.set(page, fields.add(flush))
  onBeforeUnmount(() => {
    fields.delete(flush)
    if (!fields.size) pending.delete(page)
  })
}

export async function flushPending(page: unknown) {
  await Promise.all([...(pending.get(page) ?? [])].map(flush => flush()))
}
