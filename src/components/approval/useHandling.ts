import { readOpinion } from './readOpinion'
import { isWaiting } from './taskEvents'
import { fetchInstanceOpinions, type BpmOpinionRecord } from '@/api/workflow'
import { useUserStore } from '@/signin/user'
import { listOf } from '@/utils/listOf'
import { useLatest } from '@/utils/useLatest'
import { noneIfRefused } from '@/utils/useWrite'

interface Task {
  taskId: string
  /** The process that the task belongs to. */
  instId?: string
}

/** Loads a task and the decisions in its process, the latest last. */
async function read({ taskId, instId }: Task) {
  const history = instId ? fetchInstanceOpinions({ instId }).catch(noneIfRefused) : undefined
  const [isOpen, opinions] = await Promise.all([isWaiting(taskId), history])
  const decisions = listOf<BpmOpinionRecord>(opinions?.data).filter(
    ({ approveTime, status }) => approveTime && status !== 'end',
  )
  return { taskId, instId, isOpen, decisions }
}

const mostAtOnce = 10

/** Loads a few tasks at a time, because on a weak connection the last of many calls would time out. */
async function readAll(tasks: Task[]) {
  const found: Awaited<ReturnType<typeof read>>[] = []
  for (let at = 0; at < tasks.length; at += mostAtOnce)
    found.push(...(await Promise.all(tasks.slice(at, at + mostAtOnce).map(read))))
  return found
}

/**
 * For `write`: handles tasks that a colleague may handle too. A closed task after a lost answer counts as the user's only
 * if the process has a new decision with their name and opinion.
 */
export function useHandling(tasks: () => Task[]) {
  const { userInfo } = useUserStore()
  const found = useLatest(() => readAll(tasks()))

  function countOwn(decisions: BpmOpinionRecord[], opinion = '') {
    const isOwn = (one: BpmOpinionRecord) =>
      [userInfo.user_name, userInfo.realName].includes(one.approverName) &&
      (!opinion || readOpinion(one.opinion) === opinion)
    return decisions.filter(isOwn).length
  }

  return {
    found,
    /** The ids of the tasks that were already closed when the tasks were last read. */
    closed: () => (found.data ?? []).filter(({ isOpen }) => !isOpen).map(({ taskId }) => taskId),
    how: (opinion?: string) => ({
      over: found,
      open: () => found.data!.every(({ isOpen }) => isOpen),
      step: 'handle',
      looksAtOnce: true,
      before: () =>
        found.data!.map(({ taskId, instId, decisions }) => ({
          ...{ taskId, instId, opinion },
          own: countOwn(decisions, opinion),
        })),
      async arrived(sent: (Task & { opinion?: string; own: number })[]) {
        const now = await readAll(sent)
        return now.every(({ isOpen, decisions }, at) => {
          const { opinion, own } = sent[at]!
          // every process begins with its start: without that, nobody can tell whose decision it was
          return !isOpen && (!decisions.length || countOwn(decisions, opinion) > own)
        })
      },
    }),
  }
}
