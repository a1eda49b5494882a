import { BpmRefusal, fetchBpmTaskData } from '@/api/workflow'
import { emitEvent, onEvent } from '@/shell/events'

const event = 'task-handled'

/** A task was handled: whoever lists it drops it at once, so that it cannot be opened a second time. */
export const tellTaskHandled = (taskId: string) => emitEvent(event, taskId)
export const onTaskHandled = (drop: (taskId: string) => void) => onEvent(event, drop)

/** Whether a task is still in the user's list. */
export async function isWaiting(taskId: string) {
  try {
    await fetchBpmTaskData(taskId)
    return true
  } catch (error) {
    if (!(error instanceof BpmRefusal)) throw error
    error.claim()
    return false
  }
}
