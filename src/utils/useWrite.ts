/**
 * All writes to the backend go through here, so that none is lost, repeated by mistake, or based on outdated data.
 *
 * A write with a `key` runs once at a time. If its answer is lost, it is not simply repeated: `arrived` looks whether
 * the backend has it, or else the user is asked. If something has changed that the user has not seen, the write is
 * stopped and they are told, so that they can look at it and decide again.
 */
import { reactive, toValue } from 'vue'
import { useSentEntries } from './useEntries'
import { t } from '@/locale'
import { alert, Cancelled, confirm } from '@/shell/message'
import { usePage } from '@/shell/page'
import { renewPages, topPage } from '@/shell/pages'
import { secondTapTime } from '@/shell/secondTap'
import { readStorage, removeStorage, writeStorage } from '@/shell/storage'
import { NotCarriedOut } from '@/signin/failure'
import { dataOf, type DataOf } from '@/signin/reply'
import { REQUEST_TIMEOUT, RequestError } from '@/signin/request'
import { readAgain, renew, type Source } from './sources'

interface Wording {
  /** The message if no answer comes, if there is more to say than "it may have arrived". */
  unanswered?: string
  /** The page itself shows the `unanswered` text. The dialog appears only if the user has left the page. */
  inline?: boolean
}

/** A write that can safely be repeated at any time, such as changing a setting or deleting a record. */
interface Repeatable extends Wording {
  repeatable: true
}

/** A write that must not be repeated, because it would create, order, ship or pay twice. */
interface Once<Before, Found> extends Wording {
  /**
   * Identifies the write, for example `ship ${orderNo}`. It must be the same on every page that can do it, and must not
   * depend on the user's input.
   */
  key: string
  /** For a key that is shared by writes about different things: an earlier write with another `about` is ignored. */
  about?: string
  /** Data from before the write, which `arrived` will need to compare. Stored as JSON. */
  before?: () => Before | Promise<Before>
  /**
   * Checks whether a write without an answer has arrived. Without it, the user is asked before the write is repeated.
   */
  arrived?: (before: Before) => Promise<Found | false | null | undefined>
  /** Also calls `arrived` right after the answer is lost. The user is told only if it finds nothing. */
  looksAtOnce?: boolean
  /**
   * Gets the record that `arrived` found, if this page wrote it. Returns true if the page now has the record's id and
   * can send an update. `unchanged`: it was found at once, so there is nothing left to save.
   */
  adopt?: (found: Found, unchanged?: true) => boolean
  /**
   * For a page that creates one record and has no `adopt`. If an earlier try has arrived, the write counts as done even
   * if the user has changed the input since, and they are told: sending again would create a second record.
   */
  creates?: true
  over?: never
}

/**
 * A write to a stored record that a colleague or an earlier tap may have changed. The record is read again first. Keep
 * the user's input in a `useDraft` of the record, so that it is merged with the new state.
 */
export interface Over<Before = undefined, Found = never> extends Omit<Once<Before, Found>, 'over'> {
  /** The loaded record. `key` has to name it, for example `expense ${id}`, and be the same for all writes to it. */
  over: Source | Source[]
  /** Whether the record, after it was read again, still allows this write. */
  open?: () => unknown
  /**
   * The step that this write takes in a process. Afterwards `open` must be false; if it could be true again, add
   * `arrived`. `arrived` also tells the user's step from the same step of a colleague.
   */
  step?: string
  /** The message if `open` is false, if there is more to say than that the record has changed. */
  closed?: () => Promise<string>
}

/**
 * The trace of a write whose result the user has not seen. It is stored before the write is sent, so it survives a
 * reload.
 */
interface Mark {
  /** The opening of the page that wrote. */
  visit?: string
  /** Tells whether the next write has the same body. */
  digest: number
  about?: string
  before?: unknown
  /** `done`: it succeeded after the user had left the page. */
  state: 'sent' | 'unanswered' | 'done'
  time: number
}

/** Marks expire after a day. Nobody repeats a write that late, and a similar record is then a new one. */
const markLife = 24 * 3600_000
/** For this long after a write, a page may have been opened from an outdated list. */
const staleTime = 2 * REQUEST_TIMEOUT

const underWay = reactive(new Map<string, Promise<unknown>>())

function readMark(key: string) {
  const mark = readStorage<Mark>(`write ${key}`)
  return mark && Date.now() - mark.time < markLife ? mark : undefined
}
const storeMark = (key: string, mark?: Omit<Mark, 'time'>) =>
  mark ? writeStorage(`write ${key}`, { ...mark, time: Date.now() }) : removeStorage(`write ${key}`)

/** The mark of an earlier write with the same `key` and `about`. */
function earlierThan({ key, about }: { key: string; about?: string }) {
  const mark = readMark(key)
  return mark?.about === about ? mark : undefined
}

/** True if the last write with this key got no answer, so it may or may not have arrived. Reactive, for templates. */
export const isUnanswered = (key: string, about?: string) =>
  !underWay.has(key) && (earlierThan({ key, about })?.state ?? 'done') !== 'done'

const ended = (key: string) => underWay.get(key)?.catch(() => undefined)

/**
 * For a page that reloads its rows before each write: waits for the last write and clears its mark, so the next one
 * needs no warning.
 */
export async function writeEnded(key: string) {
  await ended(key)
  if (readMark(key)?.state === 'done') storeMark(key)
}

/** Also true if a gateway timed out: then it is unknown whether the call arrived. */
export const gotNoAnswer = (error: unknown): error is RequestError =>
  error instanceof RequestError && ([502, 504].includes(error.code) || (!error.code && !error.reply))

/** Whether the write may have arrived, although no answer came. */
const mayHaveArrived = (error: unknown): error is RequestError =>
  gotNoAnswer(error) && !(error instanceof NotCarriedOut)

/** For `.catch` on a look-up: a refusal means that the record does not exist. Other failures are thrown. */
export function noneIfRefused(error: unknown): undefined {
  if (!(error instanceof RequestError) || gotNoAnswer(error)) throw error
  ;(error as RequestError).claim()
}

/**
 * For use within a `useSubmit`. Resolves when the backend has the write, with the reply's data or the result of
 * `arrived`. In any case, the other open pages reload when they are next seen.
 */
export function useWrite() {
  const page = usePage()
  const openedAt = Date.now()
  const isHere = () => !page || page === topPage.value
  const forgetEntries = useSentEntries()
  /** The last write that succeeded. The same one again, right after it, is the second tap of a double tap. */
  let last: { call?: unknown; digest?: number; time: number } = { time: 0 }

  async function send<Reply>(call: () => Promise<Reply>, { unanswered, inline }: Wording, record?: Ending) {
    let state: Parameters<Ending>[0]
    // without a network, nothing was sent
    const couldArrive = navigator.onLine
    try {
      const data = dataOf(await call())
      if (!isHere()) state = 'done'
      forgetEntries()
      return data
    } catch (error) {
      if (!couldArrive || !mayHaveArrived(error)) throw error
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
   * Finds out what happened to an earlier write with this key. Throws if the user has to see the result before writing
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
    // after a reload, the backend may still be working on the write
    const wait = mark.state === 'sent' ? mark.time + REQUEST_TIMEOUT - Date.now() : 0
    let found = await how.arrived(mark.before as Before)
    if (!found && wait > 0) {
      await pause(wait)
      found = await how.arrived(mark.before as Before)
    }
    if (!found) return undefined
    renewPages(other => other !== page)
    if (!isOwn) return holdBack(how.key)
    // the page can now send its changes to the record that it has created
    if (how.adopt?.(found)) return undefined
    // nothing has changed since, so the earlier write was the same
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

  /** Reads the record again, and sends nothing if it no longer allows the write. */
  async function sendOver<Body, Reply, Before, Found>(
    call: (body: Body) => Promise<Reply>,
    body: Read<Body>,
    {
      over,
      open = () => true,
      step,
      closed = async () => t('app.write.movedOn'),
      arrived,
      ...how
    }: Over<Before, Found>,
  ) {
    const sources = [over].flat()
    let isSent = false
    async function isClosed() {
      // the user has already been told that no answer came, so "nothing was sent" would be wrong here
      if (isSent) return !(await renew(...sources)) && !open()
      await readAgain(...sources)
      return !open()
    }
    const mark = earlierThan(how)
    if (!mark || mark.state === 'done') {
      storeMark(how.key)
      if (await isClosed()) {
        renewPages(other => other !== page)
        return holdBack(how.key, await closed())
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
        // right after the write, the user is only told that no answer came
        if (isSent) return undefined
        // a save leaves the record open; if it is closed, somebody else has changed it
        return holdBack(how.key, step && (await closed()))
      },
    }).catch((error: unknown) => {
      if (error instanceof RequestError && error.reply) sources.forEach(source => void source.retry?.())
      throw error
    })
  }

  /** `body` can be a function, which is called after `adopt` and after the record has been read again. */
  function write<Body, Reply, Before = undefined, Found = never>(
    call: (body: Body) => Promise<Reply>,
    body: NoInfer<Body> | Read<NoInfer<Body>>,
    how: Repeatable | Once<Before, Found> | (Over<Before, Found> & { step?: undefined }),
  ): Promise<DataOf<Reply> | Found>
  /** Returns `true` if the step of an earlier try had arrived. */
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
    if (!('repeatable' in how) && how.over) return inTurn(how.key, () => sendOver(call, read, how))
    const sent = await read()
    const digest = digestOf(sent)
    if (last.call === call && last.digest === digest && Date.now() - last.time < secondTapTime)
      throw new Cancelled()
    const data = await ('repeatable' in how
      ? send(() => call(sent), how)
      : inTurn(how.key, () => sendOnce(call, read, how)))
    last = { call, digest, time: Date.now() }
    return data
  }
  return write
}

/** Runs the writes with one key one after the other. */
async function inTurn<Result>(key: string, run: () => Promise<Result>) {
  while (underWay.has(key)) await ended(key)
  const running = run().finally(() => underWay.delete(key))
  underWay.set(key, running)
  return running
}

type Read<Body> = () => Body | Promise<Body>
type Ending = (state?: 'unanswered' | 'done') => void

async function lookAtOnce<Before, Found>(error: unknown, before: Before, how: Once<Before, Found>) {
  if (!how.looksAtOnce || !navigator.onLine || !mayHaveArrived(error)) throw error
  error.claim()
  await pause(2000)
  const found = await how.arrived?.(before).catch((failure: RequestError) => void failure.claim?.())
  if (!found || how.adopt?.(found, true)) throw error
  return found
}

const pause = (time: number) => new Promise(resolve => setTimeout(resolve, time))

/** Stops a write, because the user did not know of a change. They have to look at it and decide again. */
async function holdBack(key: string, text = t('app.write.heldBack')): Promise<never> {
  storeMark(key)
  await alert(text)
  throw new Cancelled()
}

/** A hash to recognise the same body again without storing its content. */
function digestOf(body: unknown) {
  let digest = 0
  for (const letter of JSON.stringify(body) ?? '')
    digest = (digest * 65599 + letter.codePointAt(0)!) % (2 ** 36 - 5)
  return digest
}
