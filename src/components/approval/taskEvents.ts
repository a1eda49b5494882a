import { emitEvent, onEvent } from '@/shell/events'

const event = 'task-handled'

/** A task was handled: whoever lists it drops it at once, so that it cannot be opened a second time. */
export const tellTaskHandled = (taskId: string) => emitEvent(event, taskId)
export const onTaskHandled = (drop: (taskId: string) => void) => onEvent(event, drop)
