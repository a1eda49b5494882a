import { readStorage, writeStorage } from '@/shell/storage'
import { RequestError } from '@/signin/request'
import { useLatest } from '@/utils/useLatest'

/**
 * What a block of the workbench shows: at once what it knew last, then what the backend says now. It is forgotten with
 * the sign-in. A failure is for the block to show, beside what the others could load.
 */
export function useKept<Args extends string[], Reply>(
  name: string,
  fetch: (...args: Args) => Promise<Reply>,
) {
  let entry = ''
  const claim = (error: unknown) => {
    throw error instanceof RequestError ? error.claim() : error
  }
  return useLatest(
    (...args: Args) => fetch(...args).catch(claim),
    data => writeStorage(entry, data),
    (...args) => readStorage((entry = ['workbench', name, ...args].join('-'))),
  )
}
