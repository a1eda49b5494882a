import { readStorage, writeStorage } from '@/shell/storage'
import { failsQuietly } from '@/signin/failure'
import { useLatest } from '@/utils/useLatest'

/**
 * The data of a block on the workbench: first the stored data of last time, then the reply. It is deleted at sign-out.
 * Each block shows its own error, and the others are not affected.
 */
export function useKept<Args extends string[], Reply>(
  name: string,
  fetch: (...args: Args) => Promise<Reply>,
) {
  let entry = ''
  return useLatest(
    (...args: Args) => fetch(...args).catch(failsQuietly),
    data => writeStorage(entry, data),
    (...args) => readStorage((entry = ['workbench', name, ...args].join('-'))),
  )
}
