import { shallowReactive } from 'vue'
import type { Offer } from './late'
import { RequestError } from '@/signin/request'

/** A failure is itself a change that makes forms read again. Reading within this time does not repeat the call. */
const pauseAfterFailure = 1000

/**
 * Lets a computed form read data as if it were already loaded. It returns undefined until the reply comes; then the
 * form is computed again. Some time after a failure, the next read tries again; the user is told only by `failed`.
 */
export function askOnce<Args extends string[], Answer>(
  fetch: (...args: Args) => Promise<Answer>,
  failed?: (error: RequestError) => void,
) {
  const answers = shallowReactive(new Map<string, Answer>())
  const failures = shallowReactive(new Map<string, number>())
  const asking = new Set<string>()

  async function ask(key: string, args: Args) {
    if (asking.has(key)) return
    asking.add(key)
    try {
      answers.set(key, await fetch(...args))
    } catch (error) {
      if (!(error instanceof RequestError)) throw error
      failures.set(key, Date.now())
      failed?.(error)
      error.claim()
    } finally {
      asking.delete(key)
    }
  }

  function read(...args: Args) {
    const key = args.join('|')
    const isDue = Date.now() - (failures.get(key) ?? 0) > pauseAfterFailure
    if (!answers.has(key) && isDue) void ask(key, args)
    return answers.get(key)
  }
  /** For a list of options that needs this data and does not have it yet. */
  read.late = (...args: Args): Offer<never> => {
    const key = args.join('|')
    const load = () => {
      failures.delete(key)
      return ask(key, args)
    }
    return { rows: [], late: { state: failures.has(key) ? 'failed' : 'loading', load } }
  }
  return read
}
