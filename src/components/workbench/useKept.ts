import { readStorage, writeStorage } from '@/shell/storage'
import { RequestError } from '@/signin/request'
import { useLatest } from '@/utils/useLatest'

/**
 * The data of a workbench block: first what was stored last time, then the backend's reply. It is dropped at sign-out.
 * Each block shows its own failure, beside what the others could load.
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
