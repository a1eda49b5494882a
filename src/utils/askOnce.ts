import { shallowReactive } from 'vue'
import { RequestError } from '@/signin/request'

/**
 * Lets a table of fields read loaded data as if it were there: nothing at first, and the table is worked out again when
 * the answer comes. What failed is asked for again at the next reading; only `failed` tells the user of it.
 */
export function askOnce<Args extends string[], Answer>(
  fetch: (...args: Args) => Promise<Answer>,
  failed?: (error: RequestError) => void,
) {
  const answers = shallowReactive(new Map<string, Answer>())
  const asking = new Set<string>()

  async function ask(key: string, args: Args) {
    asking.add(key)
    try {
      answers.set(key, await fetch(...args))
    } catch (error) {
      if (!(error instanceof RequestError)) throw error
      failed?.(error)
      error.claim()
    } finally {
      asking.delete(key)
    }
  }

  return (...args: Args) => {
    const key = args.join('|')
    if (!answers.has(key) && !asking.has(key)) void ask(key, args)
    return answers.get(key)
  }
}
