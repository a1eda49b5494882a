/**
 * Whatever changes the backend is sent from here. What has a `key`
 * - is sent once at a time, and never again before it is known what became of an earlier one without an answer;
 * - is looked for first, if that can be done: what arrived counts as done, and is not sent again;
 * - is asked about where nobody can look;
 * - is held back where the user did not know what had happened meanwhile: they read it, look, and decide anew.
 */
import { reactive, toValue } from 'vue'
import { useSentEntries } from './useEntries'
import { t } from '@/locale'
import { alert, Cancelled, confirm } from '@/shell/message'
import { usePage } from '@/shell/page'
import { renewPages, topPage } from '@/shell/pages'
import { readStorage, removeStorage, writeStorage } from '@/shell/storage'
import { dataOf, type DataOf } from '@/signin/reply'
import { REQUEST_TIMEOUT, RequestError } from '@/signin/request'
import { readAgain, renew, type Source } from './sources'

interface Wording {
  /** What the user reads when no answer comes, where there is more to say than that it may have arrived. */
  unanswered?: string
  /** The page shows the `unanswered` text itself, so only a user who has left the page gets the dialog. */
  inline?: boolean
}

/** A write that does no harm when it is repeated, whatever has happened in between: one setting, one deletion. */
interface Repeatable extends Wording {
  repeatable: true
}

/** A write that must not be repeated: it would create, order, ship or pay twice. */
interface Once<Before, Found> extends Wording {
  /** What must not happen twice, as `ship ${orderNo}`: the same on every page that can do it, whatever was entered. */
  key: string
  /** For a key under which unlike things follow each other: an earlier write about another thing does not count. */
  about?: string
  /** What `arrived` will have to know of the time before the write. It is stored as JSON. */
  before?: () => Before | Promise<Before>
  /** Reads whether the backend has the write that got no answer. Without this, the user is asked before a second one. */
  arrived?: (before: Before) => Promise<Found | false | null | undefined>
  /** `arrived` is also asked right after the answer is lost, and the user only hears of that if it finds nothing. */
  looksAtOnce?: boolean
  /**
   * Gets what `arrived` found of this page's own write. True: the page now has its id, and can send an update. `unchanged`:
   * it was found at once, so a save has nothing left to send.
   */
  adopt?: (found: Found, unchanged?: true) => boolean
  /**
   * The page is there for this one new record. Where it cannot adopt what arrived, it goes on as after a success, even if
   * the user has changed something since: one more submit from it would make a second record.
   */
  creates?: true
  over?: never
}

/**
 * A write onto a stored record, to which a colleague or an earlier tap may have done something since it was read. The
 * record is read again first. What the user edits stands in a `useDraft` of it, and so lies over what is new in it.
 */
export interface Over<Before = undefined, Found = never> extends Omit<Once<Before, Found>, 'over'> {
  /** What the page has read of it. The `key` names it, as `expense ${id}`: the same for whatever is done to it. */
  over: Source | Source[]
  /** Whether the record, as it has just been read, still takes this write. */
  open?: () => unknown
  /** The step that the write takes: `open` no longer holds after it. Where it may hold again, `arrived` has to tell. */
  step?: string
}

/** A write of which the user has not seen the end. It is stored before it is sent, and so outlives a reload. */
interface Mark {
  visit?: string
  digest: number
  about?: string
  before?: unknown
  /** `done`: it succeeded after the user had left its page. */
  state: 'sent' | 'unanswered' | 'done'
  time: number
}

/** After a day a mark is dropped: nobody repeats a write that late, and a record that looks alike is another one. */
const markLife = 24 * 3600_000
/** So long after a write, a page may still be opened from a list that has not been renewed yet. */
const staleTime = 2 * REQUEST_TIMEOUT

/** A quick answer may come between the two taps of a thumb: so soon after it, the same again is not meant. */
const secondTap = 500

const underWay = reactive(new Map<string, Promise<unknown>>())

function readMark(key: string) {
  const mark = readStorage<Mark>(`write ${key}`)
  return mark && Date.now() - mark.time < markLife ? mark : undefined
}
const storeMark = (key: string, mark?: Omit<Mark, 'time'>) =>
  mark ? writeStorage(`write ${key}`, { ...mark, time: Date.now() }) : removeStorage(`write ${key}`)

/** An earlier write that this one has to do with. */
function earlierThan({ key, about }: { key: string; about?: string }) {
  const mark = readMark(key)
  return mark?.about === about ? mark : undefined
}

/** Whether the last write of this key may or may not have arrived. Templates follow it. */
export const isUnanswered = (key: string, about?: string) =>
  !underWay.has(key) && (earlierThan({ key, about })?.state ?? 'done') !== 'done'

const ended = (key: string) => underWay.get(key)?.catch(() => undefined)

/** For a page that reads its rows anew before it hands them to a write: then the next write has nothing to be warned of. */
export async function writeEnded(key: string) {
  await ended(key)
  if (readMark(key)?.state === 'done') storeMark(key)
}

/** A gateway that gave up waiting does not know either what became of the call. */
export const gotNoAnswer = (error: unknown): error is RequestError =>
  error instanceof RequestError && ([502, 504].includes(error.code) || (!error.code && !error.reply))

/** For `.catch` on a look-up: what is refused is not there. Without an answer, nobody knows. */
export function noneIfRefused(error: unknown): undefined {
  if (!(error instanceof RequestError) || gotNoAnswer(error)) throw error
  ;(error as RequestError).claim()
}

/**
 * For use within a `useSubmit`. The write resolves only when the backend has it, with the reply's data or with what
 * `arrived` found. However it ends, the other open pages reload when they are next seen.
 */
export function useWrite() {
  const page = usePage()
  const openedAt = Date.now()
  const isHere = () => !page || page === topPage.value
  const forgetEntries = useSentEntries()
  /** The last repeatable write that succeeded. */
  let last: { call?: unknown; digest?: number; time: number } = { time: 0 }

  async function send<Reply>(call: () => Promise<Reply>, { unanswered, inline }: Wording, record?: Ending) {
    let state: Parameters<Ending>[0]
    // a phone that knew it had no network has sent nothing
    const couldArrive = navigator.onLine
    try {
      const data = dataOf(await call())
      if (!isHere()) state = 'done'
      forgetEntries()
      return data
    } catch (error) {
      if (!couldArrive || !gotNoAnswer(error)) throw error
      state = 'unanswered'
      error.claim()
      if (!inline || !isHere()) void alert(unanswered ?? t('app.write.unanswered'))
      throw error
    } finally {
      record?.(state)
      renewPages(other => other !== page)
    }
  }

  /**
   * Finds out what became of an earlier write with this key. Throws where the user has to see that before writing
   * again.
   */
  async function settle<Before, Found>(mark: Mark, digest: number, how: Once<Before, Found>) {
    const isOwn = mark.visit === page?.visit
    if (mark.state === 'done')
      return !isOwn && openedAt < mark.time + staleTime ? holdBack(how.key) : undefined
    if (!how.arrived)
      return void (await confirm(how.unanswered ?? t('app.write.again'), {
        confirmText: t('app.write.send'),
      }))
    // after a reload, the backend may still be working on it
    const wait = mark.state === 'sent' ? mark.time + REQUEST_TIMEOUT - Date.now() : 0
    let found = await how.arrived(mark.before as Before)
    if (!found && wait > 0) {
      await pause(wait)
      found = await how.arrived(mark.before as Before)
    }
    if (!found) return undefined
    renewPages(other => other !== page)
    if (!isOwn) return holdBack(how.key)
    if (how.adopt?.(found)) return undefined
    if (mark.digest === digest) return found
    if (how.adopt || !how.creates) return holdBack(how.key)
    await alert(t('app.write.createdBefore'))
    return found
  }

  async function sendOnce<Body, Reply, Before, Found>(
    call: (body: Body) => Promise<Reply>,
    body: Read<Body>,
    how: Once<Before, Found>,
  ) {
    const earlier = earlierThan(how)
    const found = earlier && (await settle(earlier, digestOf(await body()), how))
    storeMark(how.key)
    if (found) return found

    const before = await how.before?.()
    const sent = await body()
    const mark = { visit: page?.visit, digest: digestOf(sent), about: how.about, before }
    storeMark(how.key, { ...mark, state: 'sent' })
    return send(
      () => Promise.resolve(call(sent)).catch((error: unknown) => lookAtOnce(error, before as Before, how)),
      how,
      state => storeMark(how.key, state && { ...mark, state }),
    )
  }

  /** Reads the record first, and sends nothing that it no longer takes. */
  async function sendOver<Body, Reply, Before, Found>(
    call: (body: Body) => Promise<Reply>,
    body: Read<Body>,
    { over, open = () => true, step, arrived, ...how }: Over<Before, Found>,
  ) {
    const sources = [over].flat()
    let isSent = false
    async function isClosed() {
      // the user is told that no answer came; to say that nothing was sent would be wrong
      if (isSent) return !(await renew(...sources)) && !open()
      await readAgain(...sources)
      return !open()
    }
    const mark = earlierThan(how)
    if (!mark || mark.state === 'done') {
      storeMark(how.key)
      if (await isClosed()) {
        renewPages(other => other !== page)
        return holdBack(how.key, 'app.write.movedOn')
      }
    }
    function send({ sent }: { sent: Body }) {
      isSent = true
      return call(sent)
    }
    return sendOnce(send, async () => ({ step, sent: await body() }), {
      ...how,
      async arrived(before: Before) {
        const found = await arrived?.(before)
        if (found || !(await isClosed())) return found
        if (step && !arrived) return true as Found
        // after a save the record is still open: if it is not, something else was done to it
        return holdBack(how.key)
      },
    }).catch((error: unknown) => {
      if (error instanceof RequestError && error.reply) sources.forEach(source => void source.retry?.())
      throw error
    })
  }

  /** `body` may be a function: it is then read after `adopt`, and after the record of `over`. */
  function write<Body, Reply, Before = undefined, Found = never>(
    call: (body: Body) => Promise<Reply>,
    body: NoInfer<Body> | Read<NoInfer<Body>>,
    how: Repeatable | Once<Before, Found> | (Over<Before, Found> & { step?: undefined }),
  ): Promise<DataOf<Reply> | Found>
  /** `true`: the step of an earlier try had arrived. */
  function write<Body, Reply, Before = undefined, Found = never>(
    call: (body: Body) => Promise<Reply>,
    body: NoInfer<Body> | Read<NoInfer<Body>>,
    how: Repeatable | Over<Before, Found> | Once<Before, Found>,
  ): Promise<DataOf<Reply> | Found | true>
  async function write<Body, Reply, Before, Found>(
    call: (body: Body) => Promise<Reply>,
    body: Body | Read<Body>,
    how: Repeatable | Over<Before, Found> | Once<Before, Found>,
  ) {
    const read = async () => toValue(body) as Body
    if ('repeatable' in how) {
      const sent = await read()
      const digest = digestOf(sent)
      if (last.call === call && last.digest === digest && Date.now() - last.time < secondTap)
        throw new Cancelled()
      const data = await send(() => call(sent), how)
      last = { call, digest, time: Date.now() }
      return data
    }
    while (underWay.has(how.key)) await ended(how.key)
    const sent = how.over ? sendOver(call, read, how) : sendOnce(call, read, how)
    const sending = sent.finally(() => underWay.delete(how.key))
    underWay.set(how.key, sending)
    return sending
  }
  return write
}

type Read<Body> = () => Body | Promise<Body>
type Ending = (state?: 'unanswered' | 'done') => void

async function lookAtOnce<Before, Found>(error: unknown, before: Before, how: Once<Before, Found>) {
  if (!how.looksAtOnce || !navigator.onLine || !gotNoAnswer(error)) throw error
  error.claim()
  await pause(2000)
  const found = await how.arrived?.(before).catch((failure: RequestError) => void failure.claim?.())
  if (!found || how.adopt?.(found, true)) throw error
  return found
}

const pause = (time: number) => new Promise(resolve => setTimeout(resolve, time))

/** This write was made without knowing what had happened meanwhile: the user has to look at it again. */
async function holdBack(key: string, text = 'app.write.heldBack'): Promise<never> {
  storeMark(key)
  await alert(t(text))
  throw new Cancelled()
}

/** Enough to recognise a body again, without leaving its content in the phone's storage. */
function digestOf(body: unknown) {
  let digest = 0
  for (const letter of JSON.stringify(body) ?? '')
    digest = (digest * 65599 + letter.codePointAt(0)!) % (2 ** 36 - 5)
  return digest
}
