import { computed, onScopeDispose, ref } from 'vue'

/** Seconds left until something may be asked for again. Follows the clock: a phone in the pocket delays timers. */
export function useCountdown(seconds = 60) {
  const msgTime = ref(0)
  let end = 0
  let timer: ReturnType<typeof setInterval> | undefined

  function stop() {
    clearInterval(timer)
    msgTime.value = 0
  }

  function start() {
    stop()
    end = Date.now() + seconds * 1000
    msgTime.value = seconds
    timer = setInterval(() => {
      msgTime.value = Math.ceil((end - Date.now()) / 1000)
      if (msgTime.value <= 0) stop()
    }, 1000)
  }

  onScopeDispose(stop)
  return { msgTime, running: computed(() => msgTime.value > 0), start }
}
