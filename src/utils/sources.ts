import { watch } from 'vue'
import { t } from '@/locale'
import { Cancelled, confirm, toast } from '@/shell/message'
import type { RequestError } from '@/signin/request'
import { SessionOver } from '@/signin/session'
import type { PagedList } from './usePagedList'

/** Loaded data that an action depends on: a `useLatest`, a `usePagedList`, or several of them as one. */
export interface Source {
  state: string
  data?: unknown
  error?: RequestError
  retry?(): Promise<unknown>
  renew?(): Promise<unknown>
  more?(): Promise<unknown>
}

/** Makes a paged list a `Source`. While there is none, the action does without it. */
export function ofList(list: () => PagedList<unknown> | undefined) {
  return {
    get data() {
      const { reply, rows } = list() ?? {}
      // the reply itself may contain the time, or the page size
      return reply && rows
    },
    get state() {
      const { state, isOld } = list() ?? { state: 'ready' }
      if (state === 'loading') return state
      return isOld ? 'failed' : state === 'end' ? 'ready' : state
    },
    get error() {
      return list()?.error
    },
    // whoever needs the rows says what has failed with them
    retry: async () => list()?.refresh({ quiet: true }),
  }
}

export async function settled(source: Source) {
  while (source.state === 'loading')
    await new Promise(resolve => watch(() => source.state, resolve, { once: true, flush: 'sync' }))
}

/** Also waits for a source that is loaded again because another one has been. */
const allSettled = (sources: Source[]) => Promise.all(sources.map(settled))

/** Claims a failure at once, while others are still loading: the user is told once, when the action ends. */
async function loaded(source: Source, load?: () => Promise<unknown>) {
  await load?.()
  await settled(source)
  source.error?.claim()
}

const lacks = ({ state, data }: Source) => state === 'failed' || data === null

/** Waits for running loads and repeats failed ones. */
async function complete(sources: Source[]) {
  await allSettled(sources)
  await Promise.all(sources.filter(lacks).map(source => loaded(source, source.retry ?? source.more)))
  await allSettled(sources)
}

/**
 * For an action that depends on loaded data: waits for running loads and repeats failed ones. If data is still missing,
 * the user is told and the action ends.
 */
export async function needLoaded(...sources: Source[]) {
  await complete(sources)
  refuse(sources.find(lacks), t('app.write.notLoaded'))
}

/** The backend has answered, but without the data: it refuses it or, with code 200, has none. */
export const isRefused = ({ error }: Source) => !!error?.reply || error?.code === 200

/** The refusals despite which the user has decided to go on. */
const accepted = new WeakSet<RequestError>()

/**
 * Like `needLoaded`, for data that the action can do without. If the backend refuses it, trying again cannot help: the
 * action goes on, after the `question` if there is one.
 */
export async function needAnswer(source: Source, question?: string) {
  if (source.data !== undefined || (source.error && accepted.has(source.error))) return
  await complete([source])
  if (source.state !== 'failed') return
  if (!isRefused(source)) return refuse(source, t('app.write.notLoaded'))
  if (!question) return
  const error = source.error!
  await confirm(`${error.message}\n${question}`)
  accepted.add(error)
}

/**
 * For a write that can do without this data: a refusal counts as an answer without data, so the write goes on. The
 * screen shows the refusal itself.
 */
export function optional(source: Source): Source {
  /** Says nothing about a refusal, also where the data is read again after the write. */
  async function quiet(load?: Promise<unknown>) {
    await load
    await settled(source)
    if (isRefused(source)) source.error!.claim()
  }
  return {
    get state() {
      return isRefused(source) ? 'ready' : source.state
    },
    get data() {
      return isRefused(source) ? undefined : source.data
    },
    get error() {
      return isRefused(source) ? undefined : source.error
    },
    retry: () => quiet(source.retry?.()),
    renew: () => quiet((source.renew ?? source.retry)?.()),
  }
}

/** Reloads all sources. Returns the first that failed. */
export async function renew(...sources: Source[]) {
  await allSettled(sources)
  await Promise.all(sources.map(source => loaded(source, source.renew ?? source.retry)))
  await allSettled(sources)
  return sources.find(source => lacks(source) || source.error)
}

/**
 * For an action that must not overwrite newer changes: reloads the data first. If that fails, the user is told and the
 * action ends.
 */
export const readAgain = async (...sources: Source[]) =>
  refuse(await renew(...sources), t('app.write.notRenewed'))

function refuse(source: Source | undefined, failure: string) {
  if (!source) return
  const reason = source.error?.claim().message
  // the question whether to sign in again must not be covered
  if (!(source.error instanceof SessionOver))
    toast(reason ? t('app.failedBecause', { failure, reason }) : failure)
  throw new Cancelled()
}
