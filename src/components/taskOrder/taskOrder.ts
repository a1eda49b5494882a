import type { TaskOrder } from '@/api/aftersaleTaskOrder'
import { sameCode } from '@/utils/sameCode'

export const taskListPath = '/pages/task-order/task-list/index'

export const isFinished = (task: TaskOrder) => sameCode(task.taskStatus, 5)
export const isServiceSide = (task: TaskOrder) => sameCode(task.taskHandleType, 1)
export const isChannelSide = (task: TaskOrder) => sameCode(task.taskHandleType, 2)

/** Of an appeal's review: "2" upheld it, "3" did not. */
export const hasEnded = (status: unknown) => sameCode(status, 2) || sameCode(status, 3)

/** The levels of its case's category that are set. A task from e-commerce has categories of its own. */
export function caseLevels(task: TaskOrder) {
  const isEcommerce = ['6', '7', '8', '9'].includes(String(task.taskType))
  return ([1, 2, 3] as const)
    .map(
      level =>
        task[isEcommerce ? (`ecommerceCaseLv${level}Name` as const) : (`categoryLevel${level}` as const)],
    )
    .filter(Boolean)
}
