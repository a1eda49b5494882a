import { BpmRefusal, fetchBpmTaskData } from '@/api/workflow'
import { emitEvent, onEvent } from '@/shell/events'
import { sameCode } from '@/utils/sameCode'

const event = 'tasks-handled'

/** Call it after tasks were handled: lists remove them at once, so that none can be opened again. */
export const tellTasksHandled = (taskIds: string[]) => emitEvent(event, taskIds)
export const onTasksHandled = (keep: (isOpen: (row: { taskId?: string }) => boolean) => void) =>
  onEvent<string[]>(event, ids => keep(({ taskId }) => !ids.some(id => sameCode(id, taskId))))

/** Some steps can only be taken on a computer. The phone cannot open their tasks, even while they are waiting. */
export const isDesktopOnly = ({ message }: BpmRefusal) => message.includes('全局')

/** Whether the task is still waiting for the user. */
export async function isWaiting(taskId: string) {
  try {
    await fetchBpmTaskData(taskId)
    return true
  } catch (error) {
    if (!(error instanceof BpmRefusal)) throw error
    error.claim()
    return isDesktopOnly(error)
  }
}
