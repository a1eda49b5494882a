import { BpmRefusal, fetchBpmTaskData } from '@/api/workflow'
import { emitEvent, onEvent } from '@/shell/events'
import { sameCode } from '@/utils/sameCode'

const event = 'tasks-handled'

/** Tasks were handled: whoever lists them drops them at once, so that none can be opened a second time. */
export const tellTasksHandled = (taskIds: string[]) => emitEvent(event, taskIds)
export const onTasksHandled = (keep: (isOpen: (row: { taskId?: string }) => boolean) => void) =>
  onEvent<string[]>(event, ids => keep(({ taskId }) => !ids.some(id => sameCode(id, taskId))))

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
