/*
 * Keeps what differs between the two kinds of tasks in one record keyed by side, so that a caller
 * can ask either side the same questions. The selected task, node, position and account go in as
 * one `Chosen`: `mayEdit` tells whether there is work to do, and `target` turns the same selection
 * into a path and a query. The customer side answers from the task and node alone, while the store
 * side also depends on the person and may ask the backend.
 */
import { accountOf, extDataOf, isInProgress, waitsFor, workStatusOf, type Selection } from './nodes'
import { queryTaskNodeDetail, type TaskListInstance, type TaskNodeInstance } from '@/api/beforesaleTask'
import type { QueryInput } from '@/shell/address'
import { dataOf } from '@/signin/reply'
import { sameCode } from '@/utils/sameCode'

export type Side = 'customer' | 'store'

export interface Chosen extends Selection {
  task: TaskListInstance
  node: TaskNodeInstance
}

/** The differences between customers' and stores' tasks. */
interface TaskSide {
  title: string
  taskType: string
  detail: string
  shows(node: TaskNodeInstance): boolean
  /** Whether the chosen person is the user and still has work to do. Never fails. */
  mayEdit(chosen: Chosen): Promise<boolean>
  /** The page that the node's button opens. Undefined if there is none, or if a person has to be chosen first. */
  target(chosen: Chosen, mode: 'edit' | 'view'): [path: string, query: QueryInput] | undefined
}

const profileNodes = ['FILE_CREATION', 'ONLINE_MATERIAL_SUBMIT']
const trainingNodes = ['NEW_STORE_TRAIN', 'NEW_STORE_TRAIN_SERVICE']
const formNodes = [
  'PAYMENT_DECORATION_DEPOSIT',
  'SELF_PICKUP_LIST',
  'STORE_RENOVATION',
  'TEST_DRIVE_ACTIVATION',
]

export const sides: Record<Side, TaskSide> = {
  customer: {
    title: 'tasks.customerTitle',
    taskType: '1,2',
    detail: '/pages/customer-task-list/detail',
    shows: () => true,
    mayEdit: async ({ node }) => isInProgress(node),
    target: ({ task, node }, mode) => [
      '/pages/customer-task-list/node-detail/index',
      { mode, id: task.id, nodeId: node.id },
    ],
  },
  store: {
    title: 'tasks.storeTitle',
    taskType: '3,4',
    detail: '/pages/shop-setup-task/detail',
    // Hiding a node shifts the positions of those behind it, and `waitsFor` expects positions that
    // are counted after this filter.
    shows: ({ nodeStatus }) => !sameCode(nodeStatus, 5),
    async mayEdit({ task, node, position, account }) {
      // Asks the backend only about a node that has an id and waits for this account.
      if (!node.id || !waitsFor(task, node, position, account)) return false
      // A reply without a status counts as '0', so work that has not begun can be edited, while a
      // status such as 2 closes it. If the request fails, the person's `submitFlag` on the node
      // decides instead, and a missing flag leaves the node editable.
      return queryTaskNodeDetail({ id: node.id, submitAccount: account })
        .then(reply => workStatusOf(extDataOf(dataOf(reply))) === '0')
        .catch(() => !node.responsibleUsers?.find(person => accountOf(person) === account)?.submitFlag)
    },
    target({ task: { id: taskId, refId, refCode }, node, account }, mode) {
      const { id: nodeId } = node
      const nodeCode = node.nodeCode ?? ''
      // Has to come before the check of the account, because the profile is found by the store's
      // `refCode` and needs no person.
      if (profileNodes.includes(nodeCode)) return ['/pages/store-profile/detail/index', { id: refCode }]
      if (!account) return undefined
      if (nodeCode === 'STORE_SERVICE_RANGE') {
        // Reads the data that came with the node in the task, without another request.
        const applyCode = extDataOf(node).applyCode ?? ''
        const query = { taskId, nodeId, refId, account, mode, nodeCode, applyCode }
        return ['/pages/shop-setup-task/store-service-range-detail', query]
      }
      const page = '/pages/shop-setup-task/node-detail'
      const query = { refId, nodeId, account, nodeCode, isProcessing: isInProgress(node) ? '1' : '0' }
      if (trainingNodes.includes(nodeCode)) return [page, { ...query, refCode }]
      return formNodes.includes(nodeCode) ? [page, query] : undefined
    },
  },
}
