import { watch } from 'vue'
import { t } from '@/locale'
import { Cancelled, toast } from '@/shell/message'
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

/** Makes a paged list a `Source`. */
export function ofList(list: () => PagedList<unknown>) {
  let isOld = false
  return {
    get data() {
      return list().reply
    },
    get state() {
      const { state } = list()
      return isOld ? 'failed' : state === 'end' ? 'ready' : state
    },
    get error() {
      return list().error
    },
    async retry() {
      const before = list().reply
      await list().refresh()
      isOld = !!before && list().reply === before
    },
  }
}

async function settled(source: Source) {
  while (source.state === 'loading')
    await new Promise(resolve => watch(() => source.state, resolve, { once: true, flush: 'sync' }))
}

/** Also waits for a source that is loaded again because another one has been. */
const allSettled = (sources: Source[]) => Promise.all(sources.map(settled))

/** Claims a failure at once: while other sources are still loading, the error page would cover the screen. */
async function loaded(source: Source, load?: () => Promise<unknown>) {
  await load?.()
  await settled(source)
  source.error?.claim()
}

const lacks = ({ state, data }: Source) => state === 'failed' || data === null

/**
 * For an action that depends on loaded data: waits for running loads and repeats failed ones. If data is still missing,
 * the user is told and the action ends.
 */
export async function needLoaded(...sources: Source[]) {
  await allSettled(sources)
  await Promise.all(sources.filter(lacks).map(source => loaded(source, source.retry ?? source.more)))
  await allSettled(sources)
  refuse(sources.find(lacks), t('app.write.notLoaded'))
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
