import { onBeforeUnmount } from 'vue'
import { usePending } from './usePending'

/**
 * Does something when the user pauses for so many milliseconds; at the latest when something is sent from the page, or
 * when the component goes.
 */
export function useAfterPause<Result>(run: () => Result, wait: () => number) {
  let timer: ReturnType<typeof setTimeout> | undefined

  function flush(): Result | undefined {
    if (timer === undefined) return undefined
    clearTimeout(timer)
    timer = undefined
    return run()
  }
  function restart() {
    clearTimeout(timer)
    timer = setTimeout(flush, wait())
  }

  usePending(flush)
  onBeforeUnmount(flush)
  return { restart, flush }
}
