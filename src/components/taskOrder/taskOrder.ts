import type { TaskOrder } from '@/api/aftersaleTaskOrder'
import { sameCode } from '@/utils/sameCode'

export const taskListPath = '/pages/task-order/task-list/index'

export const isFinished = (task: TaskOrder) => sameCode(task.taskStatus, 5)
export const isServiceSide = (task: TaskOrder) => sameCode(task.taskHandleType, 1)
export const isChannelSide = (task: TaskOrder) => sameCode(task.taskHandleType, 2)

/** Whether the review of an appeal has ended: "2" upheld, "3" rejected. */
export const hasEnded = (status: unknown) => sameCode(status, 2) || sameCode(status, 3)

/** The names of the case's category levels. Tasks from e-commerce use other fields. */
export function caseLevels(task: TaskOrder) {
  const isEcommerce = ['6', '7', '8', '9'].includes(String(task.taskType))
  return ([1, 2, 3] as const)
    .map(
      level =>
        task[isEcommerce ? (`ecommerceCaseLv${level}Name` as const) : (`categoryLevel${level}` as const)],
    )
    .filter(Boolean)
}
