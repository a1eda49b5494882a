/** The waiting nodes of a task, and the people they wait for. */
import {
  queryTaskNodeDetail,
  type NodeData,
  type NodeDetail,
  type TaskListInstance,
  type TaskNodeInstance,
  type TaskPerson,
} from '@/api/beforesaleTask'
import { dataOf, withoutNulls } from '@/signin/reply'
import { listOf } from '@/utils/listOf'
import { sameCode } from '@/utils/sameCode'

/** The selected node and person. `account` is empty if no person is selected. */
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

/** The initial selection: the user's first node. */
export function firstSelection(nodes: TaskNodeInstance[], account: string): Selection | undefined {
  const position = nodes.findIndex(node => isOn(node, account))
  return position < 0 ? undefined : { position, account }
}

const isPending = ({ pendingNodes }: TaskListInstance, node: TaskNodeInstance, position: number) =>
  (pendingNodes ?? []).some(entry => sameCode(entry, position) || sameCode(entry, node.id))

/** The node to show if the page's address names none. Undefined if the position does not exist. */
export function firstPendingNode({ pendingNodes, nodeInstances }: TaskListInstance) {
  const [first] = pendingNodes ?? []
  const nodes = nodeInstances ?? []
  return typeof first === 'number' ? nodes[first] : (nodes.find(({ id }) => sameCode(id, first)) ?? nodes[0])
}

/** Whether a node in a customer's task is waiting for this account. */
export function isHandler(task: TaskListInstance, nodeId: string, account: string) {
  return (task.nodeInstances ?? []).some(
    (node, position) =>
      sameCode(node.id, nodeId) &&
      isPending(task, node, position) &&
      (node.responsibleUsers ?? []).some(person => sameCode(person.staffCode || person.account, account)),
  )
}

/** Whether a node in a store's task is waiting for this account. `position` counts only visible nodes. */
export const waitsFor = (task: TaskListInstance, node: TaskNodeInstance, position: number, account: string) =>
  isPending(task, node, position) && listOf(node.responsibleUser).includes(account)

/**
 * The data of a node: a record, or the first entry of a list. The callback result may be outside of it. Null fields are
 * left out, because the forms lay this data over the store's.
 */
export function extDataOf(detail?: NodeDetail | null): NodeData {
  const data: NodeData = withoutNulls([detail?.extData].flat()[0] ?? {})
  return detail?.callbackResult ? { ...data, callbackResult: detail.callbackResult } : data
}

/**
 * Reads a person's work on a node. `before`: the work as it was read last. Null if the backend suddenly has none: that is
 * no news, but a failure.
 */
export async function readWork(node: Parameters<typeof queryTaskNodeDetail>[0], before?: NodeData | null) {
  const detail = dataOf(await queryTaskNodeDetail(node))
  return detail || !Object.keys(before ?? {}).length ? extDataOf(detail) : null
}

export const workStatusOf = ({ status }: NodeData) => String(status ?? '0')
