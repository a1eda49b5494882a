import type { NodeData, TaskListInstance, TaskNodeInstance } from '@/api/beforesaleTask'
import { fail } from '../kit/calls'
import { Collection } from '../kit/collection'
import { failAsRepeat } from '../kit/repeats'
import { now } from '../kit/sample'
import { mayRead } from './approvals'
import type { Person, User } from './people'
import { storesOf } from './storeArchive'

/** The task lists after an opening or a closure. Their nodes are completed one after the other. */

export interface NodePlan {
  nodeCode: string
  nodeName: string
  /** A node without people is completed as soon as it is reached. */
  people: Person[]
  /** The node does not apply to this task and is skipped. */
  isLeftOut?: boolean
  /** The initial data of the person's form. */
  given?(person: Person): NodeData
  /** Checks a submission. May refuse it or add a result. */
  take?(form: NodeData): NodeData | void
  /** Applies a submission to other records. Not called for sample data, whose records already contain it. */
  file?(work: NodeData): void
  /** For a node with an approval: it has its own data and decides itself when it is completed. */
  own?: { data: NodeData; submit(by: Person, form: NodeData, time: string): void }
}

interface TaskNode extends NodePlan {
  id: string
  nodeStatus: '1' | '2' | '3' | '5'
  /** The submissions by account. */
  submitted: Map<string, NodeData>
  finishTime?: string
}

export interface TaskList {
  id: string
  taskName: string
  taskType: '1' | '2' | '3' | '4'
  refId: string
  /** The code of the store. */
  refCode?: string
  createTime: string
  nodes: TaskNode[]
  /** Refers to pending nodes by position instead of id, as real backends do for some tasks. */
  byPosition?: boolean
  onEnd?(): void
}

export const taskLists = new Collection<TaskList>([])

let lastNode = 700000

/** Creates a task list. Its first node starts with `moveOn`. */
export const planTask = (task: Omit<TaskList, 'id' | 'nodes'>, plans: NodePlan[]) =>
  taskLists.insert({
    ...task,
    nodes: plans.map(plan => ({
      ...plan,
      id: String(++lastNode),
      nodeStatus: plan.isLeftOut ? '5' : '1',
      submitted: new Map(),
    })),
  })

/** Completes the current node and starts the next. */
export function moveOn(task: TaskList, time = now()) {
  const current = task.nodes.find(({ nodeStatus }) => nodeStatus === '2')
  if (current) Object.assign(current, { nodeStatus: '3', finishTime: time })
  const next = task.nodes.find(({ nodeStatus }) => nodeStatus === '1')
  if (!next) return task.onEnd?.()
  next.nodeStatus = '2'
  if (!next.people.length) moveOn(task, time)
}

const isOn = (node: TaskNode, { id }: Person) => node.people.some(person => person.id === id)

export function submitNode(task: TaskList, node: TaskNode, by: Person, form: NodeData, time = now()) {
  if (!isOn(node, by)) fail(500, '您不是该节点的负责人')
  if (node.nodeStatus === '3') failAsRepeat(500, '该节点已完成，请勿重复提交')
  else if (node.nodeStatus !== '2') fail(500, '该节点尚未开始')
  if (node.own) return node.own.submit(by, form, time)
  if (node.submitted.has(by.account)) failAsRepeat(500, '您已提交过该节点，请勿重复提交')
  node.submitted.set(by.account, { ...form, ...node.take?.(form), status: '2' })
  if (node.nodeStatus === '2' && node.submitted.size === node.people.length) moveOn(task, time)
}

/**
 * The task lists that a user can see. The maker's staff see all. Others see the lists of their stores, and lists in
 * which they have a task.
 */
export function tasksOf(user: User) {
  const codes = new Set(storesOf(user).rows.map(({ storeCode }) => storeCode))
  return taskLists.where(
    ({ refCode, nodes }) =>
      user.kind === 'maker' || (!!refCode && codes.has(refCode)) || nodes.some(node => isOn(node, user)),
  )
}

/** Whether the user can read the task, including through an approval with its id in `related`. */
export const mayReadTask = (user: User, task: TaskList) =>
  tasksOf(user).rows.includes(task) || mayRead(user, task.id)

export const worksOnRecord = (user: User, id: string) =>
  taskLists.rows.some(({ refId, nodes }) => refId === id && nodes.some(node => isOn(node, user)))

export function workOf(node: TaskNode, account: string): NodeData {
  const person = node.people.find(one => one.account === account)
  return (
    node.own?.data ?? { status: '0', ...(person && node.given?.(person)), ...node.submitted.get(account) }
  )
}

const hasSubmitted = (node: TaskNode, { account }: Person) =>
  node.own ? node.own.data.status !== '0' : node.submitted.has(account)

const staff = ({ account, name }: Person) => ({ staffCode: account, account, staffName: name })

const nodeRow = (node: TaskNode, createTime: string): TaskNodeInstance => ({
  id: node.id,
  nodeCode: node.nodeCode,
  nodeName: node.nodeName,
  nodeStatus: node.nodeStatus,
  responsibleUsers: node.people.map(person => ({ ...staff(person), submitFlag: hasSubmitted(node, person) })),
  responsibleUser: node.people.map(({ account }) => account),
  extData: node.people.map(({ account }) => {
    const { status, applyCode } = workOf(node, account)
    return { status, applyCode }
  }),
  finishTime: node.finishTime,
  createTime,
})

export function taskRow({
  id,
  taskName,
  taskType,
  refId,
  refCode,
  nodes,
  byPosition,
}: TaskList): TaskListInstance {
  const counted = nodes.filter(({ isLeftOut }) => !isLeftOut)
  const done = counted.filter(({ nodeStatus }) => nodeStatus === '3').length
  const pendingNodes = counted.flatMap((node, at) =>
    node.nodeStatus !== '2' ? [] : byPosition ? at : node.id,
  )
  return {
    id,
    taskName,
    taskType,
    refId,
    refCode,
    pendingNodes,
    taskStatus: done === counted.length ? '3' : pendingNodes.length ? '2' : '1',
    progress: Math.round((done / counted.length) * 100),
    responsibleUsers: [...new Set(counted.flatMap(({ people }) => people))].map(staff),
  }
}

export const taskDetail = (task: TaskList): TaskListInstance => ({
  ...taskRow(task),
  nodeInstances: task.nodes.map(node => nodeRow(node, task.createTime)),
})
