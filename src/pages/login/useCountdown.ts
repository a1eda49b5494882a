import { computed, onScopeDispose, ref } from 'vue'

/**
 * The seconds until something can be requested again. It compares times, because a phone delays timers in the
 * background.
 */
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
