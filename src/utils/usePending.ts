import { inject, onBeforeUnmount, provide, ref, type InjectionKey, type Ref } from 'vue'
import { usePage } from '@/shell/page'

/** What fields still have to do before their values count, by the page or sheet that owns them. */
const pending = new Map<unknown, Set<() => unknown>>()

/** A sheet that owns its fields is known by whether it is sending them. */
const ownerKey: InjectionKey<Ref<boolean>> = Symbol('owner of fields')

/** Whom the fields at this place belong to: their page, unless they stand in something that keeps its own. */
export const useFieldOwner = (): unknown => inject(ownerKey, undefined) ?? usePage()

/** Makes the component the owner of the fields in it. */
export function ownFields(sending = ref(false)) {
  provide(ownerKey, sending)
  return sending
}
/** Whether the sheet that the component stands in is sending its fields. */
export const useSheetSending = () => inject(ownerKey, undefined)

/** For a field that reports late, or saves while it is edited: whatever its owner sends waits for `flush`. */
export function usePending(flush: () => unknown) {
  const owner = useFieldOwner()
  const fields = pending.get(owner) ?? new Set()
  pending.set(owner, fields.add(flush))
  onBeforeUnmount(() => {
    fields.delete(flush)
    if (!fields.size) pending.delete(owner)
  })
}

export async function flushPending(owner: unknown) {
  await Promise.all([...(pending.get(owner) ?? [])].map(flush => flush()))
}
