import { shallowReactive } from 'vue'
import { RequestError } from '@/signin/request'

/**
 * Lets a computed form read data as if it were already loaded. It returns undefined until the reply comes; then the
 * form is computed again. After a failure, the next read tries again; the user is told only by `failed`.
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
