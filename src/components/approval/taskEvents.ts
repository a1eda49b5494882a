import { BpmRefusal, fetchBpmTaskData } from '@/api/workflow'
import { emitEvent, onEvent } from '@/shell/events'
import { sameCode } from '@/utils/sameCode'

const event = 'tasks-handled'

/** Call it after tasks were handled: lists remove them at once, so that none can be opened again. */
export const tellTasksHandled = (taskIds: string[]) => emitEvent(event, taskIds)
export const onTasksHandled = (keep: (isOpen: (row: { taskId?: string }) => boolean) => void) =>
  onEvent<string[]>(event, ids => keep(({ taskId }) => !ids.some(id => sameCode(id, taskId))))

/** Whether the task is still waiting for the user. */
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
