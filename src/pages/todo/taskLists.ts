import {
  fetchApprovedTasks,
  fetchAppliedTasks,
  fetchCarbonCopies,
  fetchMyTodoTasks,
  type BpmPage,
  type BpmTaskRow,
  type TaskQuery,
} from '@/api/workflow'
import type { QueryInput } from '@/shell/address'
import type { StatusTone } from '@/utils/statusTones'

type States = Record<string, [text: string, tone: StatusTone]>

const todoResultStatusMap: States = {
  agree: ['todo.result.agree', 'done'],
  signPass: ['todo.result.signPass', 'done'],
  reject: ['todo.result.reject', 'refused'],
  turn: ['todo.result.turn', 'over'],
}
const todoFlowStatusMap: States = {
  running: ['todo.flow.running', 'moving'],
  end: ['todo.flow.end', 'done'],
  manualend: ['todo.flow.manualend', 'refused'],
  back: ['todo.flow.back', 'refused'],
  revoke: ['todo.flow.revoke', 'refused'],
  recall: ['todo.flow.recall', 'refused'],
}
const todoReadStatusMap: States = {
  read: ['todo.read.read', 'over'],
  unread: ['todo.read.unread', 'waiting'],
}

interface Fact {
  label: string
  field: keyof BpmTaskRow
  /** The names of the states. Without them, the value is shown as it is. */
  states?: States
}
const flowStatus: Fact = { label: 'todo.labels.flowStatus', field: 'status', states: todoFlowStatusMap }

interface TaskList {
  label: string
  fetch(query: TaskQuery): Promise<BpmPage<BpmTaskRow>>
  searchable?: boolean
  /** The facts of a row, besides the person, the subject and the time. */
  facts: Fact[]
  page: string
  query(row: BpmTaskRow): QueryInput
}

const processQuery = ({ id, nodeId }: BpmTaskRow) => ({ instanceId: id, nodeId })

export type TaskTab = 'pending' | 'history' | 'send' | 'apply'

export const taskLists: Record<TaskTab, TaskList> = {
  pending: {
    label: 'todo.tabs.pending',
    fetch: fetchMyTodoTasks,
    searchable: true,
    facts: [],
    page: '/pages/bpm/task-complete',
    query: ({ taskId }) => ({ taskId }),
  },
  history: {
    label: 'todo.tabs.history',
    fetch: fetchApprovedTasks,
    searchable: true,
    facts: [
      { label: 'todo.labels.handleResult', field: 'approveStatus', states: todoResultStatusMap },
      flowStatus,
    ],
    page: '/pages/bpm/instance-detail',
    query: processQuery,
  },
  send: {
    label: 'todo.tabs.send',
    fetch: fetchCarbonCopies,
    facts: [{ label: 'todo.labels.isRead', field: 'status', states: todoReadStatusMap }],
    page: '/pages/bpm/instance-carbon',
    query: ({ id, instId, nodeId }) => ({ instanceId: instId, nodeId, carbonId: id }),
  },
  apply: {
    label: 'todo.tabs.apply',
    fetch: fetchAppliedTasks,
    facts: [{ label: 'todo.labels.currentNode', field: 'nodeName' }, flowStatus],
    page: '/pages/bpm/instance-detail',
    query: processQuery,
  },
}
