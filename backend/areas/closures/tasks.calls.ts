/*
 * Answers the calls about task lists: a page of tasks, counts by status, a task's detail, and
 * reading or submitting one node. The tasks live in `world/taskLists`, which these calls share
 * with the rest of the backend. Before a task or node is returned or changed, the user's access is
 * checked here through `mayReadTask` or `tasksOf`, or handed to `approvalRecord`.
 */
import type * as api from '@/api/beforesaleTask'
import { fail, get, post } from '../../kit/calls'
import { matches, pageOf } from '../../kit/query'
import { approvalRecord } from '../../world/approvals'
import type { User } from '../../world/people'
import { finishResult } from '../../world/setUpTasks'
import {
  mayReadTask,
  submitNode,
  taskDetail,
  taskLists,
  taskRow,
  tasksOf,
  workOf,
} from '../../world/taskLists'
import { applyCodes } from './customerClosures'

const path = '/zentrik-beforesale/tasklistinstance'

/**
 * `toSorted` returns a new array, so the order of the stored rows does not change. The page and
 * the counts both start from this list.
 */
const listed = (user: User) =>
  tasksOf(user)
    .rows.toSorted((a, b) => b.createTime.localeCompare(a.createTime))
    .map(taskRow)

/**
 * Looks through the nodes of all tasks, then checks the right to the task that holds the node. An
 * unknown id and a task the user may not read both give null, so callers cannot tell them apart.
 */
function findNode(user: User, id: unknown) {
  const task = taskLists.rows.find(({ nodes }) => nodes.some(node => node.id === String(id)))
  return task && mayReadTask(user, task)
    ? { task, node: task.nodes.find(node => node.id === String(id))! }
    : null
}

export default [
  post<typeof api.fetchTaskListInstancePage>(`${path}/page`)(({ user, body }) => pageOf(listed(user), body)),
  post<typeof api.countTaskStatus>(`${path}/countTaskStatus`)(({ user, body }) => {
    // The same filter applies to all four numbers. `total` also includes tasks with any other
    // status, so it can be larger than the sum of the three.
    const found = listed(user).filter(task => matches(task, body.items))
    const count = (status: string) => found.filter(({ taskStatus }) => taskStatus === status).length
    return { total: found.length, waiting: count('1'), processing: count('2'), completed: count('3') }
  }),
  get<typeof api.fetchTaskListInstanceDetail>(`${path}/detail`)(({ user, query }) => {
    const task = taskLists.rows.find(({ id }) => id === query.taskInstanceId)
    return task && mayReadTask(user, task) ? taskDetail(task) : null
  }),
  get<typeof api.fetchTaskListInstanceByApplyCode>(`${path}/detail-by-apply-code`)(({ user, query }) => {
    const isOwn = () => user.kind === 'maker'
    return taskDetail(
      approvalRecord(user, query.applyCode, { rows: applyCodes, field: 'applyCode', isOwn }).task,
    )
  }),
  post<typeof api.queryTaskNodeDetail>(`${path}/query-node-detail`)(
    ({ user, body: { id, submitAccount } }) => {
      const node = findNode(user, id)?.node
      if (!node) return null
      // This is a copy, so clearing fields below changes only the reply.
      const extData = { ...workOf(node, submitAccount) }
      // otherwise, this phone number or link would sign the reader in to the training platform as another person
      if (submitAccount !== user.account) Object.assign(extData, { phone: undefined, trainUrl: undefined })
      finishResult(node.submitted.get(submitAccount))
      return { extData }
    },
  ),
  post<typeof api.submitTaskNode>(`${path}/submit`)(({ user, body }) => {
    const { task, node } = findNode(user, body.taskNodeInstanceId) ?? fail(500, '任务节点不存在')
    submitNode(task, node, user, body.formData ?? {})
    // Runs after `submitNode`, so that `workOf` reads the work as it is after this submission.
    node.file?.(workOf(node, user.account))
  }),
]
