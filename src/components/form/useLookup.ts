import { onScopeDispose, shallowReactive, watch } from 'vue'
import { RequestError } from '@/signin/request'
import type { Source } from '@/utils/sources'

export interface Lookup<Result = unknown> {
  /** "idle" until the current text has been looked up. */
  state: 'idle' | 'loading' | 'ready' | 'failed'
  result?: Result
  error?: RequestError
  /** Whether the look-up has ended after the tap whose action runs now, so that the user has not seen its result. */
  isNews?: boolean
  /** Looks the text up, unless it is blank or already being looked up. */
  run(): Promise<void>
  /** Resolves when no look-up is running. */
  settled(): Promise<void>
}

interface Outcomes<Result> {
  /** Fills in the record. Not called if the text has changed meanwhile. */
  found?: (result: Result, text: string) => void
  /**
   * To show a message of its own, it calls `error.claim()`. Code 0 means that no answer came, not that the code is
   * unknown.
   */
  failed?: (error: RequestError, text: string) => void
}

/**
 * Looks up a code that the user typed or scanned. When the text changes, the result is dropped, and so is a late reply.
 */
export function useLookup<Result>(
  source: () => string | null | undefined,
  find: (text: string) => Promise<Result>,
  { found, failed }: Outcomes<Result> = {},
) {
  const text = () => String(source() ?? '').trim()
  let running: Promise<void> | undefined
  let turn = 0

  const self: Lookup<Result> = shallowReactive({
    state: 'idle',
    result: undefined,
    async run() {
      if (self.state !== 'loading' && text()) running = ask(text())
      await running
    },
    async settled() {
      await running
    },
  })

  function start(state: Lookup['state']) {
    running = undefined
    Object.assign(self, { state, result: undefined, error: undefined })
    return ++turn
  }
  watch(text, () => start('idle'), { flush: 'sync' })
  // a user who has left the page does not need the result
  onScopeDispose(() => turn++, true)

  async function ask(asked: string) {
    const mine = start('loading')
    let result
    try {
      result = await find(asked)
    } catch (error) {
      if (mine === turn) Object.assign(self, { state: 'failed', isNews: true })
      if (!(error instanceof RequestError)) throw error
      if (mine !== turn) return void error.claim()
      self.error = error
      return failed?.(error, asked)
    }
    if (mine !== turn) return
    Object.assign(self, { state: 'ready', result, isNews: true })
    found?.(result, asked)
  }

  return self
}

/** For an action that depends on the result. */
export const sourceOf = (lookup: Lookup): Source => ({
  get state() {
    return lookup.state
  },
  get data() {
    return lookup.result
  },
  get error() {
    return lookup.error
  },
  retry: lookup.run,
})
