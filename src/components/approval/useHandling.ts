import { readOpinion } from './readOpinion'
import { isWaiting, tellTasksHandled } from './taskEvents'
import { fetchInstanceOpinions, fetchMyTodoTasks, type BpmOpinionRecord } from '@/api/workflow'
import { useUserStore } from '@/signin/user'
import { listOf } from '@/utils/listOf'
import { useLatest } from '@/utils/useLatest'
import { noneIfRefused } from '@/utils/useWrite'

interface Task {
  taskId: string
  /** The process that the task belongs to. */
  instId?: string
}

/** The ids of those tasks that are still waiting. The list of waiting tasks tells it for many of them at once. */
async function waitingAmong(ids: string[]) {
  if (ids.length === 1) return (await isWaiting(ids[0]!)) ? ids : []
  const waiting = new Set<string>()
  for (let offset = 0; ;) {
    const { rows, total } = await fetchMyTodoTasks({ offset, limit: 500 })
    for (const { id, taskId } of rows ?? []) waiting.add(String(taskId ?? id))
    offset += rows?.length ?? 0
    const open = ids.filter(id => waiting.has(String(id)))
    if (open.length === ids.length || !rows?.length || offset >= total) return open
  }
}

/** The latest decision in a process. */
export async function latestDecision({ instId }: Task) {
  const opinions = instId ? await fetchInstanceOpinions({ instId }).catch(noneIfRefused) : undefined
  return listOf<BpmOpinionRecord>(opinions?.data).findLast(
    ({ approveTime, status }) => approveTime && status !== 'end',
  )
}

/** The actions that the history names as they are. */
const decisions = ['agree', 'reject', 'turn']

/** For `write`: handles tasks that a colleague may handle too. */
export function useHandling(tasks: () => Task[]) {
  const { userInfo } = useUserStore()
  const ids = () => tasks().map(({ taskId }) => taskId)
  const waiting = useLatest(
    () => waitingAmong(ids()),
    () => closed().length && tellTasksHandled(closed()),
  )
  /** The ids of the tasks that no longer wait. */
  const closed = () => (waiting.data ? ids().filter(id => !waiting.data!.includes(id)) : [])

  return {
    waiting,
    closed,
    how: (opinion = '', action = '') => ({
      over: waiting,
      open: () => !closed().length,
      /** A closed task is the user's work only if the latest decision in its process is theirs. */
      async arrived() {
        if (waiting.data?.length) return false
        for (const task of tasks()) {
          const latest = await latestDecision(task)
          const isOwn = [userInfo.user_name, userInfo.realName].includes(latest?.approverName)
          const isOther = decisions.includes(action) && latest?.status !== action
          if (!isOwn || isOther || (opinion && readOpinion(latest?.opinion) !== opinion)) return false
        }
        return true as const
      },
    }),
  }
}
