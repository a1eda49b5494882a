import { ref, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { t } from '@/locale'
import { allAnswered, Cancelled, hideLoading, notice, question, showLoading } from '@/shell/message'
import { pace } from '@/shell/pace'
import { usePage, usePageShown } from '@/shell/page'
import { actions, dropComing, navigating, openLayer, popupClosed, topPage } from '@/shell/pages'
import { openSheets } from '@/shell/sheets'
import { failsAloud, RequestError } from '@/signin/failure'
import { flushPending, ownFields, useFieldOwner } from './usePending'

interface SubmitOptions {
  /**
   * The action answers a sheet, which stays open until it has ended. It waits only for the sheet's own fields, not for
   * uploads on the page below.
   */
  sheet?: boolean
  /** Afterwards the record cannot be changed any more, so it also waits for files that are stored by themselves. */
  closing?: boolean
  /**
   * The text of the indicator that covers the page, or false if the page can be used meanwhile, because the tapped button
   * shows that it is busy.
   */
  loading?: MaybeRefOrGetter<string> | false
  /** It sends nothing of the page, and neither asks nor leads anywhere at its end, so the user need not wait for it. */
  leavable?: boolean
}

/**
 * An action that writes to the backend. It runs once at a time, after all pending input of the page has been completed.
 * From then on, the user stays on the page until it has ended. It ends without a message if they cancel one of its
 * questions. Other errors are thrown.
 */
export function useSubmit<Args extends unknown[], Result>(
  action: (...args: Args) => Promise<Result>,
  { sheet, closing, loading = '', leavable }: SubmitOptions = {},
) {
  const page = usePage()
  const shown = usePageShown()
  const busy = ref(false)
  const sending = ref(false)
  const owner = sheet ? ownFields(sending) : useFieldOwner()
  const sheets = () => openSheets.filter(({ show }) => show).length
  let sheetsBefore = 0
  let noticeBefore: typeof notice.value
  /** Whether the action has reported success. An earlier message may still be on the screen. */
  const hasSucceeded = () => notice.value !== noticeBefore && notice.value?.kind === 'success'

  // The loading indicator is not shown over a question or sheet of the action itself, over another page, nor for a very
  // short action.
  watch(
    () => loading !== false && busy.value && shown.value && !question.value && sheets() <= sheetsBefore,
    (waiting, _before, onCleanup) => {
      if (!waiting) return
      // after its success, the action is only waiting for the next page
      const show = (text: string) => hasSucceeded() || showLoading(text)
      const timers = [
        setTimeout(() => show(toValue(loading) || ''), 250),
        setTimeout(() => navigating.value || show(t('app.stillWaiting')), pace.slow),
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
    const running = { page }
    if (!leavable) actions.add(running)
    const holds = !leavable && loading !== false
    const sheetOfTap = sheet ? page?.layers.at(-1) : undefined
    let release: (() => void) | undefined
    try {
      if (holds) dropComing()
      // an upload may take minutes, so until here the user may go back instead, or close the sheet
      const complete = leavable ? undefined : flushPending(owner, closing)
      await (page && sheetOfTap ? Promise.race([complete, popupClosed(page, sheetOfTap)]) : complete)
      if (holds) {
        // nothing is sent while they are asked whether to give up what they have entered
        await allAnswered()
        if (page && page !== topPage.value) return undefined
        if (sheetOfTap && !page?.layers.includes(sheetOfTap)) return undefined
        release = openLayer(page)
      }
      sending.value = true
      const result = await action(...args)
      if (hasSucceeded()) last = { args, time: Date.now() }
      return result
    } catch (error) {
      if (error instanceof Cancelled) return undefined
      // without a network the user stays on the page, to try again
      if (error instanceof RequestError && !error.code) failsAloud(error)
      throw error
    } finally {
      busy.value = sending.value = false
      release?.()
      actions.delete(running)
    }
  }
  return Object.defineProperty(submit, 'busy', { get: () => busy.value }) as typeof submit & {
    readonly busy: boolean
  }
}
