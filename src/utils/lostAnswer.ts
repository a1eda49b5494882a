/**
 * What became of a write without an answer, which may have arrived, or may still arrive: the app looks for its result and
 * takes that for the answer. It sends nothing again before the backend must be done with the first try.
 */
import { showTime } from './showTime'
import { isRefused, renew, type Source } from './sources'
import type { AnyHow, Answer, Job } from './useWrite'
import { t } from '@/locale'
import { alert, Cancelled, chooseOption, confirm, question, toast } from '@/shell/message'
import { pace } from '@/shell/pace'
import { renewPages, topPage } from '@/shell/pages'
import { readStorage, removeStorage, writeStorage } from '@/shell/storage'
import { NotCarriedOut, quietly, RequestError } from '@/signin/failure'
import { SessionOver } from '@/signin/session'

/** No answer of the backend itself: a gateway may send an error page, also for a call that was carried out. */
export const gotNoAnswer = (error: unknown): error is RequestError =>
  error instanceof RequestError && !error.reply && (!error.code || error.code >= 500)

export const mayHaveArrived = (error: unknown): error is RequestError =>
  gotNoAnswer(error) && !(error instanceof NotCarriedOut)

/** For `.catch` on a look-up: a refusal means that the record does not exist. Other failures are thrown. */
export function noneIfRefused(error: unknown): undefined {
  if (!(error instanceof RequestError) || error instanceof NotCarriedOut || gotNoAnswer(error)) throw error
  ;(error as RequestError).claim()
}

/**
 * A write whose answer has not come. It is stored before it is sent, so it survives the end of the app. It ends with the
 * answer, or when the next write with its key has found out what became of it.
 */
export interface Mark {
  time: number
  name?: string
  before?: unknown
  /** The user was told that it has not arrived. */
  isMissing?: true
}
/** After a day, nobody takes a new record for that one. */
const markLife = 24 * 3600_000

export function markOf(key = '') {
  const mark = readStorage<Mark>(`write ${key}`)
  return mark && Date.now() - mark.time < markLife ? mark : undefined
}
export const storeMark = (key = '', mark?: Mark) =>
  mark ? writeStorage(`write ${key}`, mark) : removeStorage(`write ${key}`)

export const sourcesOf = ({ over = [] }: AnyHow) => [over].flat()
const timeOf = ({ time, name = '' }: Mark) => ({ time: showTime(time, 'HH:mm'), name })

/** Only the user knows whether they mean the same again. */
async function isSame(mark: Mark) {
  const answers = [t('app.write.same'), t('app.write.another')]
  return (await chooseOption(answers, t('app.write.arrivedBefore', timeOf(mark)))) === 0
}

/** What can be looked up. `isSent`: the write has just been sent, so `before` is its own. */
function lookUps({ arrived, similar, ...how }: AnyHow, { before }: Mark, isSent: boolean): AnyHow {
  // writes to one record share a key, so `before` may be that of another step
  const isOther = !isSent && how.over && how.name === undefined
  if (!how.before || (before !== undefined && !isOther)) return { ...how, arrived, similar }
  // the stored record tells whether a step was taken, but not whether something new was created
  return how.name === undefined ? how : { ...how, over: undefined }
}

/** Shows the records as they are now. If they cannot be read, what has just been said about the write still holds. */
export const show = (sources: Source[]) => void renew(...sources)

/** Until the next look. A phone that finds its network again looks at once. */
const nextLook = () =>
  new Promise<void>(resolve => {
    const end = () => {
      clearTimeout(timer)
      window.removeEventListener('online', end)
      resolve()
    }
    const timer = setTimeout(end, pace.look)
    window.addEventListener('online', end)
  })

/** One message is enough for several writes at once. Some fields store their files also after the user has left the page. */
const tell = async (text: string, { page }: Job) =>
  question.value?.text === text || alert(text, page === topPage.value ? undefined : page?.heading)

/** Ends a write that the record does not allow any more. */
export async function stop(job: Job, text: string, { key, closed }: AnyHow = job.how()): Promise<never> {
  storeMark(key)
  // the page shows the new state behind the message
  renewPages(() => true)
  await tell((await closed?.()) ?? text, job)
  throw new Cancelled()
}

/** An answer without data brings no error of its own. */
const noAnswerOf = ({ error }: Source) => error ?? new RequestError(0, t('app.noData'))

/**
 * Looks for the result of a write until the backend must be done with it: only then it has not arrived. Returns the
 * result as the answer, "send" if the write has to be sent all the same, "doubt" if nobody can know, or nothing.
 */
async function findOut(
  job: Job,
  how: AnyHow,
  mark: Mark,
  isSent: boolean,
): Promise<Answer | 'send' | 'doubt' | undefined> {
  const isFinal = Date.now() > mark.time + pace.answer
  try {
    const unread = await renew(...sourcesOf(how))
    // without a network, each further call would take as long to fail; an error page may be that of a side record only
    const isAside = Number(unread?.error?.code) >= 500 && unread?.data !== undefined
    if (unread && unread.data !== null && !isRefused(unread) && !isAside) throw noAnswerOf(unread)
    const found = await how.arrived?.(mark.before)
    if (found) {
      const isIt = isSent || !mark.name || (await isSame(mark))
      // a draft has to be sent again with what the user has changed
      if (!isIt || (await how.adopt?.(found))) return 'send'
      return { data: found === true ? undefined : found }
    }
    if (isFinal && (await how.similar?.(mark.before))) return 'doubt'
    // a record that the backend refuses to show for so long is gone
    if (isFinal && unread?.error?.reply) return await stop(job, unread.error.message)
    if (unread) throw noAnswerOf(unread)
    if (how.open && !how.open())
      return await stop(job, t(isSent ? 'app.write.overtaken' : 'app.write.movedOn'))
    if (isFinal) return undefined
  } catch (error) {
    if (!(error instanceof RequestError)) throw error
    error.claim()
    // if the backend refuses to show the result, trying again cannot help
    if (isFinal && error.reply) return 'doubt'
    const isLast = !error.reply && Date.now() > mark.time + pace.lastLook
    // without a session, each look would only ask again whether to sign in
    if (isLast || error instanceof SessionOver) throw error
  }
  await nextLook()
  return findOut(job, how, mark, isSent)
}

function tellUnchecked(error: unknown): never {
  // the question whether to sign in again must not be covered
  if (error instanceof RequestError && !(error instanceof SessionOver))
    toast(t('app.failedBecause', { failure: t('app.write.unchecked'), reason: error.message }))
  throw error
}

/** Settles an earlier write without an answer, before the next one is sent. */
export async function settle(job: Job, earlier: Mark) {
  const how = lookUps(job.how(), earlier, false)
  const isKnown = how.arrived || how.over
  /** What is said to be missing must not hold up the next write, so the user decides. */
  function failed(error: unknown) {
    if (!earlier.isMissing || error instanceof SessionOver) return tellUnchecked(error)
    quietly(error)
    return 'unchecked' as const
  }
  const outcome = isKnown ? await findOut(job, how, earlier, false).catch(failed) : 'doubt'
  if (outcome === 'doubt' && earlier.isMissing) return undefined
  if (outcome === 'doubt' || outcome === 'unchecked') {
    // a step has no name of its own
    const known = timeOf({ name: job.page?.heading, ...earlier })
    return void (await confirm(t('app.write.again', known), { confirmText: t('app.write.send') }))
  }
  // what is not there may still arrive, so its mark stays until the next one is sent
  if (outcome) storeMark(how.key)
  return outcome === 'send' ? undefined : outcome
}

/** Looks for the result of a write whose answer got lost. If it is not there, the user is told. */
export async function findLost(job: Job) {
  const { mark } = job
  const how = lookUps(job.how(), mark, true)
  if (how.repeatable || !(how.arrived || how.over)) {
    show(sourcesOf(how))
    const text = how.repeatable ? 'app.write.repeat' : 'app.write.unanswered'
    return void tell(how.unanswered ?? t(text, timeOf(mark)), job)
  }
  const outcome = await findOut(job, how, mark, true).catch((error: unknown) => {
    if (error instanceof RequestError) void tell(t('app.write.unknown'), job)
    throw error
  })
  if (outcome === 'doubt') return void tell(t('app.write.unanswered'), job)
  // what is new may still arrive, if the backend is slower than ever; whether a step was taken, the record tells
  const isStep = how.over && !how.name
  storeMark(how.key, outcome || isStep ? undefined : { ...mark, isMissing: true })
  if (!outcome) void tell(t('app.write.notArrived'), job)
  return outcome
}
