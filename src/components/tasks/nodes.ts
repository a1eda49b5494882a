/** Which nodes of a task wait, and for whom. */
import type {
  NodeData,
  NodeDetail,
  TaskListInstance,
  TaskNodeInstance,
  TaskPerson,
} from '@/api/beforesaleTask'
import { listOf } from '@/utils/listOf'
import { sameCode } from '@/utils/sameCode'

/** The node at a position of the time line, and whose work on it is looked at; `account` is empty for nobody's. */
export interface Selection {
  position: number
  account: string
}

export const isInProgress = ({ nodeStatus }: TaskNodeInstance) => sameCode(nodeStatus, 2)

export const accountOf = ({ staffCode }: TaskPerson) => String(staffCode ?? '')
export const peopleOf = (node: TaskNodeInstance) =>
  listOf<TaskPerson>(node.responsibleUsers).filter(({ staffName }) => staffName)
export const isOn = (node: TaskNodeInstance, account: string) =>
  !!account && peopleOf(node).some(person => accountOf(person) === account)

/** Where the time line opens: at the user's first node. */
export function firstSelection(nodes: TaskNodeInstance[], account: string): Selection | undefined {
  const position = nodes.findIndex(node => isOn(node, account))
  return position < 0 ? undefined : { position, account }
}

const isPending = ({ pendingNodes }: TaskListInstance, node: TaskNodeInstance, position: number) =>
  (pendingNodes ?? []).some(entry => sameCode(entry, position) || sameCode(entry, node.id))

/** The node that a form shows when it is told of none. A position beyond the last node gives none. */
export function firstPendingNode({ pendingNodes, nodeInstances }: TaskListInstance) {
  const [first] = pendingNodes ?? []
  const nodes = nodeInstances ?? []
  return typeof first === 'number' ? nodes[first] : (nodes.find(({ id }) => sameCode(id, first)) ?? nodes[0])
}

/** Whether a node of a customer's task waits for this account. */
export function isHandler(task: TaskListInstance, nodeId: string, account: string) {
  return (task.nodeInstances ?? []).some(
    (node, position) =>
      sameCode(node.id, nodeId) &&
      isPending(task, node, position) &&
      (node.responsibleUsers ?? []).some(person => sameCode(person.staffCode || person.account, account)),
  )
}

/** Whether a node of a store's task waits for this account. `position` counts only the nodes that are shown. */
export const waitsFor = (task: TaskListInstance, node: TaskNodeInstance, position: number, account: string) =>
  isPending(task, node, position) && listOf(node.responsibleUser).includes(account)

/** A node's data: a record, or a list whose first entry counts. Its result may stand beside it. */
export function extDataOf(detail?: NodeDetail | null): NodeData {
  const data = [detail?.extData].flat()[0] ?? {}
  return detail?.callbackResult ? { ...data, callbackResult: detail.callbackResult } : data
}

export const workStatusOf = ({ status }: NodeData) => String(status ?? '0')
