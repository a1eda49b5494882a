import { getCurrentScope, reactive } from 'vue'
import { RequestError, tell } from '@/signin/failure'
import { dataOf, needed, type DataOf } from '@/signin/reply'

export interface Latest<Data, Args extends unknown[] = unknown[]> {
  /** The data of the latest call. Undefined while it is loading or after it has failed. */
  data?: Data
  state: 'idle' | 'loading' | 'ready' | 'failed'
  /** If the screen shows the error, it calls `claim`. Otherwise a toast appears. */
  error?: RequestError
  load(...args: Args): Promise<void>
  /** Repeats the last call. The old data stays until the reply comes. */
  retry(): Promise<void>
  /** Like `retry`, for use before a write: an empty reply counts as a failure, and the old data stays. */
  renew(): Promise<void>
}

/**
 * Loads a record, or any other data. Only the reply to the latest call counts, so use `loaded` to work with the data,
 * for example to fill a form. `known` returns data to show until the reply comes.
 */
export function useLatest<Args extends unknown[], Reply>(
  fetch: (...args: Args) => Promise<Reply>,
  loaded?: (data: DataOf<Reply>) => void,
  known?: (...args: Args) => DataOf<Reply> | undefined,
) {
  const scope = getCurrentScope()
  let latest = 0
  let lastArgs = [] as unknown[] as Args

  const self = reactive({
    data: undefined,
    state: 'idle',
    error: undefined,
    load(...args: Args) {
      lastArgs = args
      self.data = known?.(...args)
      return ask()
    },
    retry: () => ask(),
    renew: () => ask(true),
  }) as Latest<DataOf<Reply>, Args>

  async function ask(isNeeded = false) {
    const call = ++latest
    self.state = 'loading'
    self.error = undefined
    let data
    try {
      data = dataOf(await fetch(...lastArgs))
      if (isNeeded) needed(data)
    } catch (error) {
      // a user who has left the page or sheet, or has asked for something else, does not need to know
      const isWanted = call === latest && scope?.active !== false
      if (error instanceof RequestError && !isWanted) error.claim()
      if (call === latest) fail(error, isNeeded)
      return
    }
    if (call !== latest) return
    self.data = data
    self.state = 'ready'
    loaded?.(data)
  }

  /** If there is old data, it stays, and a toast says that it could not be reloaded. */
  function fail(error: unknown, isNeeded: boolean) {
    self.state = self.data === undefined ? 'failed' : 'ready'
    if (!(error instanceof RequestError)) throw error
    self.error = error
    // a write that needs the data tells the user itself
    if (self.state === 'ready' && !isNeeded) tell(error)
  }

  return self
}
