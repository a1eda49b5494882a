import { onBeforeUnmount } from 'vue'
import { usePending } from './usePending'

/**
 * Runs a function after the user has paused for `wait()` milliseconds. It runs earlier if the page sends something or
 * the component is unmounted.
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
