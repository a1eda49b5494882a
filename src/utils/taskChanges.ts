import { ref, watch } from 'vue'
import { emitEvent, onEvent } from '@/shell/events'
import { usePageShown } from '@/shell/page'

const event = 'task-handled'

/** After every action on a process: also one without an answer may have been carried out. */
export const tellTaskHandled = (taskId?: string) => emitEvent(event, taskId)

/**
 * For whatever shows tasks or counts them: `refresh` runs once the user sees the page again, however many tasks were
 * handled meanwhile. `drop` runs at once, so that a handled task cannot be opened a second time.
 */
export function onTasksHandled(refresh: () => unknown, drop?: (taskId: string) => void) {
  const shown = usePageShown()
  const stale = ref(false)
  onEvent<string | undefined>(event, taskId => {
    stale.value = true
    if (taskId) drop?.(taskId)
  })
  watch(
    () => stale.value && shown.value,
    now => {
      if (!now) return
      stale.value = false
      void refresh()
    },
  )
}
