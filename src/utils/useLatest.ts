import { reactive } from 'vue'
import { dataOf, needed, type DataOf } from '@/signin/reply'
import { RequestError } from '@/signin/request'

export interface Latest<Data, Args extends unknown[] = unknown[]> {
  /** The data of the latest call; none while that is under way or after it failed. */
  data?: Data
  state: 'idle' | 'loading' | 'ready' | 'failed'
  /** A screen that shows the error calls its `claim`; else a toast tells the user. */
  error?: RequestError
  load(...args: Args): Promise<void>
  /** The same call once more; what is shown stays until the reply comes. */
  retry(): Promise<void>
  /** The same before a write: an empty answer is a failure then, and what is shown stays. */
  renew(): Promise<void>
}

/**
 * A record, or whatever else one call brings. A reply that was overtaken by a newer call is dropped, so `loaded` is
 * the place to do something with the data, such as filling a form. What is `known` already shows until the reply comes.
 */
export function useLatest<Args extends unknown[], Reply>(
  fetch: (...args: Args) => Promise<Reply>,
  loaded?: (data: DataOf<Reply>) => void,
  known?: (...args: Args) => DataOf<Reply> | undefined,
) {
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
      if (call === latest) fail(error)
      else if (error instanceof RequestError) error.claim()
      return
    }
    if (call !== latest) return
    self.data = data
    self.state = 'ready'
    loaded?.(data)
  }

  /** What is shown already stays; the toast says that it could not be renewed. */
  function fail(error: unknown) {
    self.state = self.data === undefined ? 'failed' : 'ready'
    if (!(error instanceof RequestError)) throw error
    self.error = error
    if (self.state === 'ready') error.tellHere()
  }

  return self
}
