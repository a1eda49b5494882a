import { abnormal, RequestError, tell } from '@/signin/failure'
import { exchange, patient, type RequestOptions } from '@/signin/request'

/** A reply of the workflow service. It has `isOk` instead of a code. */
export interface BpmResult<Data = unknown> {
  isOk: boolean
  msg: string
  data: Data
}

/** A list of the workflow service. */
export interface BpmPage<Row> {
  rows: Row[]
  total: number
  /** The number of pages. */
  page?: number
}

/** The workflow service has refused the action, so it did not happen. */
export class BpmRefusal extends RequestError {}

type Query = Record<string, unknown>
type Extras = Pick<RequestOptions, 'timeout' | 'background'>

/** Sends everything except `body` in the query, also for a POST. Throws if the service refuses. */
async function ask<Reply>(
  path: string,
  { query = {}, body, ...options }: Extras & { query?: Query; body?: object },
): Promise<Reply> {
  const params = Object.fromEntries(
    Object.entries(query).map(([name, value]) => [
      name,
      typeof value === 'object' && value ? JSON.stringify(value) : (value as string | undefined),
    ]),
  )
  const url = `/vexor-vexorbpm${path}`
  const reply = await exchange<Reply>({ url, method: 'POST', params, data: body, ...options })
  const { isOk, code, msg } = reply as { isOk?: boolean; code?: number; msg?: string }
  // the reply to a list query may have only `rows`
  if (isOk ?? (code === 200 || 'rows' in (reply as object))) return reply
  const error = new BpmRefusal(500, msg || abnormal(500), reply)
  if (!options.background) tell(error)
  throw error
}

// ---- task lists

/** A row of the task lists. Each list fills only some fields. */
export interface BpmTaskRow {
  /** Depends on the list: the id of the task, of the process (handled and started approvals), or of the carbon copy. */
  id: string
  taskId?: string
  instId?: string
  nodeId?: string
  bizKey?: string
  biz_key?: string
  /** The name of the process. */
  defName?: string
  creator?: string
  createTime?: string
  /** The time when a carbon copy was received. */
  receiveTime?: string
  nodeName?: string
  /** The status of the process; for a carbon copy, whether it has been read. */
  status?: string
  /** The user's decision. */
  approveStatus?: string
  name?: string
  subject?: string
}

export interface TaskQuery {
  offset: number
  limit: number
  /** The business key or a part of it. */
  bizKey?: string
}

const list = (path: string, query: Query, options?: Extras) =>
  ask<BpmPage<BpmTaskRow>>(path, { query: { supportMobile$V: true, ...query }, ...options })

const newestFirst = { sort: 'create_time_', order: 'desc' }

/** The tasks that are waiting for the user. */
export const fetchMyTodoTasks = (query: TaskQuery, options?: Extras) =>
  list('/qxr/bpm/my/todoTaskList', { ...newestFirst, ...query }, options)

/** The tasks that the user has handled. */
export const fetchApprovedTasks = (query: TaskQuery) =>
  list('/qxr/bpm/my/approveList', { todoSubTab: 'history', ...query })

export const fetchCarbonCopies = (query: TaskQuery) =>
  list('/bpm/instance/carbonCopy/receiveList', { todoSubTab: 'send', ...query })

/** The processes that the user has started. */
export const fetchAppliedTasks = (query: TaskQuery) =>
  list('/bpm/my/applyTaskListV2', { todoSubTab: 'apply', ...query })

/** The user's two newest tasks. Only in this call, `offset` is a page number. */
export async function fetchTodoPreview(): Promise<BpmTaskRow[]> {
  const query = { todoSubTab: 'pending', ...newestFirst, offset: 1, limit: 2 }
  const { rows } = await list('/bpm/my/todoTaskListV2', query)
  return Array.isArray(rows) ? rows : []
}

/** The tasks that are waiting for the user, with their subjects. */
export const fetchTodoTaskList = (query: TaskQuery) => list('/bpm/my/todoTaskList', { ...query })

/** "1" approves, "0" returns. */
export const doBatchTaskAction = (body: { bizKeys: string[]; action: '1' | '0'; opinion: string }) =>
  ask<BpmResult>('/bpm/task/doBatchAction', { body, ...patient })

// ---- one process

/** An action that the process allows. */
export interface FlowButton {
  alias: string
  name: string
  /** Set if the action needs further input, such as an opinion or a user. */
  configPage?: unknown
}

export interface BpmForm {
  /** JSON: the page key of the business form, and the data to find its record. */
  formValue: string
}

export interface BpmFlowData {
  form?: BpmForm
  buttonList?: FlowButton[]
  /** `requiredOpinion`: false if the task can be approved without an opinion. */
  configSpecified?: { requiredOpinion?: boolean }
  task?: { id: string; instId: string; nodeId: string }
  instance?: { id: string; defId: string; actDefId: string }
  defId?: string
  defName?: string
}

export const fetchBpmTaskData = (taskId: string) =>
  ask<BpmResult<BpmFlowData | null>>('/bpm/task/getTaskData', { query: { taskId, formType: 'mobile' } })

export interface InstanceQuery {
  instanceId?: string
  /** The type of process to start. */
  flowKey?: string
  defId?: string
  /** Opens the process read-only. */
  readonly?: true
  nodeId?: string
  carbonId?: string
}

export const fetchBpmInstanceData = (query: InstanceQuery) =>
  ask<BpmResult<BpmFlowData | null>>('/bpm/instance/getInstanceData', {
    query: { ...query, formType: 'mobile' },
  })

/** The task or process for an action. */
export interface FlowRequestParam {
  /** The id of the workflow task. The `taskId` in a form value is something else: a business number. */
  taskId?: string
  instanceId?: string
  nodeId?: string
  carbonId?: string
  defId?: string
  started?: string
  businessKey?: string
}

export interface BpmUser {
  id: string
  name: string
  type: 'user'
}

/** An action with the user's input. */
export interface FlowParam extends FlowRequestParam {
  /** The data of the business form. */
  data?: unknown
  /** The alias of the button. */
  action: string
  opinion?: string
  /** The next node, or the node to return to. If empty, the process decides. */
  destination?: string
  /** The users for each next node. */
  nodeUsers?: Record<string, BpmUser[]>
  extendConf?: {
    nodeId?: string
    carbonId?: string
    ensureCandidateInfo?: unknown[]
    /** For a carbon copy: the channels and the receivers. */
    msgType?: 'inner,weixinQy'
    users?: BpmUser[]
  }
}

export const doTaskAction = (body: FlowParam) => ask<BpmResult>('/bpm/task/doActionV2', { body, ...patient })
export const doInstanceAction = (body: FlowParam) =>
  ask<BpmResult>('/bpm/instance/doActionV2', { body, ...patient })
export const doCarbonCopyAction = (body: FlowParam) =>
  ask<BpmResult>('/bpm/instance/doCarbonCopyAction', { body, ...patient })

/** The possible next nodes of a process. `nodeNameMap` has their names by id. */
export interface NodeFreeSelectResult {
  /** "no" if there is nothing to choose. */
  type?: string
  nodeNameMap?: Record<string, string>
  freeSelectNode?: unknown
  ensureCandidate?: unknown
  nodeInfoList?: unknown[]
  /** The nodes that the process can be returned to. */
  canBackHistoryNodes?: Record<string, string>
}

export const selectNodeFreeUsers = ({ data: _, ...body }: FlowParam) =>
  ask<BpmResult<NodeFreeSelectResult | null>>('/bpm/task/handleNodeFreeSelectUser', { body })

export interface BpmOpinionRecord {
  taskName?: string
  /** A key of the opinion statuses. */
  status?: string
  /** Escaped text: show it with `readOpinion`. */
  opinion?: string
  approverName?: string
  assignInfo?: string
  createBy?: string
  approveTime?: string
}

/** Sorted in the order of the steps. */
export const fetchInstanceOpinions = (query: { instId: string; taskId?: string }) =>
  ask<BpmResult<BpmOpinionRecord[] | null>>('/bpm/instance/getOpinion', { query })

export interface BpmEnumEntry {
  key: string
  value: string
}

/** The names of the opinion statuses. The reply is a plain list, or an object with the entries. */
export const fetchBpmEnum = async (
  path = 'com.vexor.bpm.api.constant.OpinionStatus',
  listMode = false,
): Promise<BpmEnumEntry[]> =>
  Object.values(
    await exchange<Record<string, BpmEnumEntry>>({
      url: '/vexor-vexorbpm/sys/tools/getEnum',
      method: 'POST',
      params: { path, listMode },
    }),
  )

/** Returns a PNG picture. */
export const fetchFlowImage = (params: { instId?: string; defId?: string }) =>
  exchange<ArrayBuffer>({
    url: '/vexor-vexorbpm/bpm/instance/flowImageV2',
    params,
    responseType: 'arraybuffer',
  })

// ---- selection lists that are defined in the workflow service

export interface DialogColumn {
  columnName: string
  showName: string
  /** In pixels. */
  width?: number
}

export interface CustDialogDefinition {
  key: string
  name: string
  pageSize?: number
  multiple?: unknown
  /** The columns with a search box. Each name ends with an operator, as in "account$VLK". */
  displaySearch: DialogColumn[]
  displayFields: DialogColumn[]
  /** The columns of the result, and their names in it. */
  returnFields: { columnName: string; returnName: string }[]
}

export const fetchCustDialogDefinition = (key: string) =>
  ask<BpmResult<CustDialogDefinition>>('/form/formCustDialog/getObject', { query: { key } })

export const fetchCustDialogListData = (key: string, query: Query & { offset: number; limit: number }) =>
  ask<BpmPage<Record<string, unknown>>>(`/form/formCustDialog/listData_${encodeURIComponent(key)}`, { query })
