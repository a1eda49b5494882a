import { ref, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { t } from '@/locale'
import { Cancelled, hideLoading, named, notice, question, showLoading, toastSuccess } from '@/shell/message'
import { pace } from '@/shell/pace'
import { usePage, usePageShown } from '@/shell/page'
import { actions, speakFor, type Action } from '@/shell/pages'
import { openSheets } from '@/shell/sheets'
import { failsAloud, RequestError } from '@/signin/failure'
import { flushPending, ownFields, useFieldOwner } from './usePending'

/**
 * An action that writes to the backend. It runs once at a time, after all pending input of the page has been completed.
 * It ends without a message if the user cancels one of its questions, or has left the page before the question. Other
 * errors are thrown. `sheet`: the action answers a sheet. The sheet stays open until it ends, and it waits only for the
 * sheet's own fields, not for uploads on the page below. `loading`: the text of the indicator that covers the page, or
 * false if the page can be used meanwhile, because the tapped button shows that it is busy.
 */
export function useSubmit<Args extends unknown[], Result>(
  action: (...args: Args) => Promise<Result>,
  { loading = '' as MaybeRefOrGetter<string> | false, sheet = false } = {},
) {
  const page = usePage()
  const shown = usePageShown()
  const busy = ref(false)
  const owner = sheet ? ownFields(busy) : useFieldOwner()
  const sheets = () => openSheets.filter(({ show }) => show).length
  let sheetsBefore = 0
  let noticeBefore: typeof notice.value
  let running: Action
  /** Whether the action has reported success. An earlier message may still be on the screen. */
  const hasSucceeded = () => notice.value !== noticeBefore && notice.value?.kind === 'success'

  // The loading indicator is not shown over a question or sheet of the action itself, over another page, nor for a very
  // short action.
  watch(
    () => loading !== false && busy.value && shown.value && !question.value && sheets() <= sheetsBefore,
    (waiting, _before, onCleanup) => {
      if (!waiting) return
      running.since = Date.now()
      // after its success, the action is only waiting for the next page
      const show = (text: string, leavable?: boolean) => hasSucceeded() || showLoading(text, leavable)
      const timers = [
        setTimeout(() => show(toValue(loading) || ''), 250),
        setTimeout(() => show(t('app.stillWaiting'), true), pace.leave),
      ]
      onCleanup(() => {
        timers.forEach(clearTimeout)
        hideLoading()
      })
    },
  )

  /** The last action that has said that it succeeded. The same again right after it is the second tap of a double tap. */
  let last = { args: [] as unknown[], time: -Infinity }

  async function submit(...args: Args): Promise<Result | undefined> {
    // a button may pass its event, which is another one for each tap
    const isSame = (arg: unknown, i: number) => arg === last.args[i] || arg instanceof Event
    const isSecond = Date.now() - last.time < pace.secondTap && args.every(isSame)
    if (busy.value || isSecond) return undefined
    sheetsBefore = sheets()
    noticeBefore = notice.value
    busy.value = true
    running = { page, since: Date.now(), sends: loading === false }
    actions.add(running)
    try {
      await flushPending(owner)
      const result = await action(...args)
      if (hasSucceeded()) last = { args, time: Date.now() }
      return result
    } catch (error) {
      if (error instanceof Cancelled) return undefined
      running.arrived = undefined
      if (error instanceof RequestError) {
        error.message = named(error.message)
        // without a network the user stays on the page, to try again
        if (!error.code) failsAloud(error)
      }
      throw error
    } finally {
      busy.value = false
      actions.delete(running)
      const { arrived } = running
      speakFor(arrived ?? { page })
      // its success may have been a question or the next page, which are not for a user who has left
      if (arrived && !arrived.isTold) toastSuccess(t('app.write.arrived'))
    }
  }
  return Object.defineProperty(submit, 'busy', { get: () => busy.value }) as typeof submit & {
    readonly busy: boolean
  }
}
