import { inject, onBeforeUnmount, provide, ref, type InjectionKey, type Ref } from 'vue'
import { usePage } from '@/shell/page'

/** The functions that complete pending input, by the page or sheet that contains the fields. */
const pending = new Map<unknown, Set<(closing: boolean) => unknown>>()

/** A sheet is identified by its ref that says whether it is sending. */
const ownerKey: InjectionKey<Ref<boolean>> = Symbol('owner of fields')

/** The owner of the fields at this place: the page, or the sheet or step that has called `ownFields`. */
export const useFieldOwner = (): unknown => inject(ownerKey, undefined) ?? usePage()

/** Makes this component the owner of the fields in it. */
export function ownFields(sending = ref(false)) {
  provide(ownerKey, sending)
  return sending
}
/** Whether the sheet around this component is sending. */
export const useSheetSending = () => inject(ownerKey, undefined)

/**
 * For a field that updates its value late or saves it at once: the page or sheet calls `flush` before it sends
 * anything. `closing`: afterwards the record cannot be changed any more.
 */
export function usePending(flush: (closing: boolean) => unknown) {
  const owner = useFieldOwner()
  const fields = pending.get(owner) ?? new Set()
  pending.set(owner, fields.add(flush))
  onBeforeUnmount(() => {
    fields.delete(flush)
    if (!fields.size) pending.delete(owner)
  })
}

/**
 * Whether something has only just happened, at the end of the user's input. The tap that sends the page also ends the
 * input, so the user has not seen the result yet.
 */
export const isUnseen = (time: number) => Date.now() - time < 1000

export async function flushPending(owner: unknown, closing = false) {
  await Promise.all([...(pending.get(owner) ?? [])].map(flush => flush(closing)))
}
