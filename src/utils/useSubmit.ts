import { ref, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { actFor } from '@/shell/acting'
import { Cancelled, hideLoading, notice, question, showLoading } from '@/shell/message'
import { usePage } from '@/shell/page'
import { openSheets } from '@/shell/sheets'
import { RequestError } from '@/signin/request'
import { flushPending, ownFields, useFieldOwner } from './usePending'

/**
 * An action that writes: one at a time, and not before the page's fields have reported. What it asks the user may be
 * cancelled, which ends it quietly, as does having left the page before it asks; a failure goes through. `sheet`: it
 * answers a sheet, which stays open meanwhile, and waits only for the fields in that, not for an upload of the page
 * below.
 */
export function useSubmit<Args extends unknown[], Result>(
  action: (...args: Args) => Promise<Result>,
  { loading = '' as MaybeRefOrGetter<string>, sheet = false } = {},
) {
  const page = usePage()
  const busy = ref(false)
  const owner = sheet ? ownFields(busy) : useFieldOwner()
  const sheets = () => openSheets.filter(({ show }) => show).length
  let sheetsBefore = 0

  // The loading indicator is not shown over a question or a sheet that the action opens, nor for a very short action.
  watch(
    () => busy.value && !question.value && sheets() <= sheetsBefore,
    (waiting, _before, onCleanup) => {
      if (!waiting) return
      const earlier = notice.value
      const timer = setTimeout(() => {
        // the action has told of its success already, and only waits for the next page
        const hasSucceeded = notice.value !== earlier && notice.value?.kind === 'success'
        if (!hasSucceeded) showLoading(toValue(loading))
      }, 250)
      onCleanup(() => {
        clearTimeout(timer)
        hideLoading()
      })
    },
  )

  async function submit(...args: Args): Promise<Result | undefined> {
    if (busy.value) return undefined
    sheetsBefore = sheets()
    busy.value = true
    try {
      await flushPending(owner)
      actFor(page)
      return await action(...args)
    } catch (error) {
      if (error instanceof Cancelled) return undefined
      // without a network the user stays with what they did, to try again
      if (error instanceof RequestError && !error.code) error.tellHere()
      throw error
    } finally {
      busy.value = false
    }
  }
  return Object.defineProperty(submit, 'busy', { get: () => busy.value }) as typeof submit & {
    readonly busy: boolean
  }
}
