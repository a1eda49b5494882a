/**
 * All writes to the backend go through here, so that what became of each is known and not guessed: none is repeated by
 * mistake, is based on outdated data, or counts as a success without proof.
 *
 * If no answer comes, `lostAnswer` finds out whether the write has arrived. `traceOfNew` and `listedIn` make the look-up
 * for a new record; `overRow` and `overChosen` check rows of a list before they are written to.
 */
import { toValue } from 'vue'
import {
  findLost,
  gotNoAnswer,
  markOf,
  mayHaveArrived,
  settle,
  show,
  sourcesOf,
  stop,
  storeMark,
  type Mark,
} from './lostAnswer'
import { seenText } from './reportEdits'
import { readAgain, type Source } from './sources'
import { t } from '@/locale'
import { usePage } from '@/shell/page'
import { actionsEnded, isOpen, renewPages, type Page } from '@/shell/pages'
import { failsWith, quietly } from '@/signin/failure'
import { dataOf, type DataOf } from '@/signin/reply'

export { gotNoAnswer, noneIfRefused } from './lostAnswer'

/** The stored record that a write is about. It is read again first, since a colleague may have changed it too. */
export interface Stored {
  /**
   * Names the record, for example `expense ${id}`. All writes to it have the same key, and run one after the other. If no
   * step has to wait for another one, the key names the step too.
   */
  key: string
  /** The loaded record. Keep the user's input in a `useDraft` of it, so that both are merged. */
  over: Source | Source[]
  /** Whether the record, as it is now, still allows this write. */
  open?(): unknown
  /**
   * For a submission: what the user sees and submits. A colleague's changes are merged into a draft, and must not be
   * submitted unseen.
   */
  sees?(): unknown
  /** The message if `open` is false, if there is more to say than that the record has changed. */
  closed?(): Promise<string | undefined>
}

/** A write that is harmless to repeat: it saves a record over itself, deletes it, or changes a setting. */
type Repeatable = { repeatable: true; unanswered?: string } & (Stored | { key?: never; over?: never })

/** A write that must not be repeated: it creates, orders, ships or pays, or takes a step of a process. */
export interface Once<Before = undefined, Found = never> extends Partial<Stored> {
  /** Names what must not happen twice at the same time, whatever the user has entered. */
  key: string
  /** What the write creates, in the user's words. Without it, the write is a step, which can only happen once. */
  name?: string
  /** What `arrived` will have to compare. Stored as JSON. */
  before?(): Before | Promise<Before>
  /**
   * Returns the result if the backend has it: the same as the reply's data, or `true`. `over` has been read again.
   * Without `arrived`, nobody can know.
   */
  arrived?(before: Before): Look<Found> | Promise<Look<Found>>
  /** Finds a record that may as well be a colleague's. Then nobody can say that the write has not arrived. */
  similar?(before: Before): Look<Found> | Promise<Look<Found>>
  /**
   * For a form that saves drafts: takes over the record that was found. Returns true if it is still a draft, which the
   * write then changes. Otherwise the page shows it as it is stored.
   */
  adopt?(found: Found): boolean | Promise<boolean>
  /** Without `arrived`: where the user can look. */
  unanswered?: string
}
type Look<Found> = Found | boolean | null | undefined

/** A write over a stored record looks there for its result. */
type Provable<Before, Found> = Once<Before, Found> &
  ({ over?: undefined } | Required<Pick<Once<Before, Found>, 'arrived'>>)

export type How<Before = undefined, Found = never> = Repeatable | Provable<Before, Found>
/** Any of these, for the functions that carry it out. */
export type AnyHow = Partial<Once<unknown, unknown>> & { repeatable?: true }

type Read<Body> = Body | (() => Body | Promise<Body>)
type Call = (body: unknown) => Promise<unknown>
export interface Answer {
  data: unknown
}
/** A write on its way. */
export interface Job {
  call: Call
  body: () => unknown
  how: () => AnyHow
  mark: Mark
  page?: Page
  /** What the user saw when they sent it. */
  seen?: Promise<string>
}
/** Writes under way, by their keys. Each resolves when it has ended, even if it has failed. */
const underWay = new Map<string, Promise<unknown>>()
export const writeEnded = (key: string) => underWay.get(key)

const contentSeen = (sees: Stored['sees']) => sees && Promise.resolve(sees()).then(seenText)

/**
 * If the backend refuses this data, the write goes on, but its result cannot be looked up. Without an answer, the write
 * would have none either.
 */
const lookBefore = async (look: () => unknown) => {
  try {
    return await look()
  } catch (error) {
    if (gotNoAnswer(error)) failsWith(t('app.write.notRenewed'))(error)
    return quietly(error)
  }
}

async function send(job: Job): Promise<Answer> {
  const { call, mark, seen } = job
  const now = job.how()
  const { key, over, open, sees, repeatable } = now
  // the key stays, though the call may give the record its number
  const remember = (sent?: Mark) => repeatable || storeMark(key, sent)
  if (over) {
    await readAgain(...sourcesOf(now))
    const isAsSeen = !seen || (await seen) === (await contentSeen(sees))
    if (!isAsSeen || (open && !open())) await stop(job, t('app.write.movedOn'))
  }
  const [before, body] = await Promise.all([now.before && lookBefore(now.before), job.body()])
  Object.assign(mark, { before, time: Date.now(), name: now.name })
  remember(mark)
  // without a network, nothing is sent
  const isOnline = navigator.onLine
  try {
    const data = dataOf(await call(body))
    remember()
    return { data }
  } catch (error) {
    if (!isOnline || !mayHaveArrived(error)) {
      remember()
      show(sourcesOf(now))
      throw error
    }
    error.claim()
    const outcome = await findLost(job)
    if (!outcome) throw error
    return outcome === 'send' ? send(job) : outcome
  }
}

/**
 * Shows the record as it is now, after all actions on the page have ended. Nothing is read if they have closed the page,
 * or have read the record themselves.
 */
async function showResult({ page }: Job, sources: Source[]) {
  const before = sources.map(({ data }) => data)
  await actionsEnded(action => action.page === page)
  if (page && !isOpen(page)) return
  show(sources.filter(({ state, data }, at) => state !== 'loading' && data === before[at]))
}

async function run(job: Job) {
  const { how } = job
  const { key, repeatable } = how()
  try {
    // a save looks at the record itself, and needs no proof of an earlier step
    const earlier = repeatable ? undefined : markOf(key)
    const found = earlier && (await settle(job, earlier))
    const answer = found ?? (await send(job))
    void showResult(job, sourcesOf(how()))
    return answer
  } finally {
    renewPages(page => page !== job.page)
  }
}

/**
 * For use within a `useSubmit`. Resolves with the reply's data when the backend has the write. In any case, the other
 * open pages reload when they are next seen.
 */
export function useWrite() {
  const page = usePage()

  /**
   * `body` can be a function, which is called when the record has been read again. So can `how`, for a form that saves
   * drafts: after `adopt`, it says how to change the record.
   */
  function write<Body, Reply>(
    call: (body: Body) => Promise<Reply>,
    body: Read<NoInfer<Body>>,
    how: Repeatable,
  ): Promise<DataOf<Reply>>
  function write<Body, Reply, Before = undefined, Found = never>(
    call: (body: Body) => Promise<Reply>,
    body: Read<NoInfer<Body>>,
    how: How<Before, Found> | (() => How<Before, Found>),
  ): Promise<DataOf<Reply> | Exclude<Found, boolean> | undefined>
  async function write(call: Call, body: unknown, how: AnyHow | (() => AnyHow)) {
    const now = () => toValue(how)
    const { key = '', sees } = now()
    const seen = contentSeen(sees)
    while (underWay.has(key)) await underWay.get(key)
    const mark = { time: Date.now() }
    const running = run({ call, body: () => toValue(body), how: now, mark, page, seen }).finally(() =>
      underWay.delete(key),
    )
    if (key)
      underWay.set(
        key,
        running.catch(() => undefined),
      )
    return (await running).data
  }
  return write
}
