import { shallowReactive, watch } from 'vue'
import { RequestError } from '@/signin/request'

export interface Lookup<Result = unknown> {
  /** "idle" until the text that stands in the field now has been looked up. */
  state: 'idle' | 'loading' | 'ready' | 'failed'
  result?: Result
  /** Looks the text up, unless it is blank or being looked up. */
  run(): Promise<void>
  /** Once nothing is under way. */
  settled(): Promise<void>
}

interface Outcomes<Result> {
  /** The place to fill the record: never called for a text that has changed since. */
  found?: (result: Result, text: string) => void
  /** Calls the error's `claim` if it shows its own message. No answer (code 0) does not mean that the code is unknown. */
  failed?: (error: RequestError, text: string) => void
}

/** What the backend knows of a code that the user typed or scanned. Another text drops the result, and a late reply. */
export function useLookup<Result>(
  source: () => string | null | undefined,
  find: (text: string) => Promise<Result>,
  { found, failed }: Outcomes<Result> = {},
) {
  const text = () => source()?.trim() ?? ''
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
    Object.assign(self, { state, result: undefined })
    return ++turn
  }
  watch(text, () => start('idle'), { flush: 'sync' })

  async function ask(asked: string) {
    const mine = start('loading')
    let result
    try {
      result = await find(asked)
    } catch (error) {
      if (mine === turn) self.state = 'failed'
      if (!(error instanceof RequestError)) throw error
      if (mine !== turn) return void error.claim()
      failed?.(error, asked)
      if (!error.code) error.tellHere()
      return
    }
    if (mine !== turn) return
    Object.assign(self, { state: 'ready', result })
    found?.(result, asked)
  }

  return self
}
