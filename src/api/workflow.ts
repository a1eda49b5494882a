import { abnormal, RequestError, tell } from '@/signin/failure'
import { exchange, type RequestOptions } from '@/signin/request'

/** What the workflow service answers: no code, but whether it worked. */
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

/** The workflow service answered with a refusal: the action did not happen. */
export class BpmRefusal extends RequestError {}

type Query = Record<string, unknown>
type Extras = Pick<RequestOptions, 'timeout' | 'background'>

/** The service reads its parameters from the query, also when it is posted to. A refusal is a failure like any other. */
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
  // a list may come with nothing but its rows
  if (isOk ?? (code === 200 || 'rows' in (reply as object))) return reply
  const error = new BpmRefusal(500, msg || abnormal(500), reply)
  if (!options.background) tell(error)
  throw error
}

// ---- task lists

/** A row of the task lists; each list fills the fields it knows. */
export interface BpmTaskRow {
  /** The task's id; the process's id in the lists of handled and started approvals; a carbon copy's id in their list. */
  id: string
  taskId?: string
  instId?: string
  nodeId?: string
  bizKey?: string
  biz_key?: string
  /** The kind of process. */
  defName?: string
  creator?: string
  createTime?: string
  /** When a carbon copy came. */
  receiveTime?: string
  nodeName?: string
  /** Of the process; of a carbon copy, whether it was read. */
  status?: string
  /** What the user did with it. */
  approveStatus?: string
  name?: string
  subject?: string
}

export interface TaskQuery {
  offset: number
  limit: number
  /** The business key, or a part of it. */
  bizKey?: string
}

const list = (path: string, query: Query, options?: Extras) =>
  ask<BpmPage<BpmTaskRow>>(path, { query: { supportMobile$V: true, ...query }, ...options })

const newestFirst = { sort: 'create_time_', order: 'desc' }

/** What waits for the user. */
export const fetchMyTodoTasks = (query: TaskQuery, options?: Extras) =>
  list('/qxr/bpm/my/todoTaskList', { ...newestFirst, ...query }, options)

/** What the user has handled. */
export const fetchApprovedTasks = (query: TaskQuery) =>
  list('/qxr/bpm/my/approveList', { todoSubTab: 'history', ...query })

export const fetchCarbonCopies = (query: TaskQuery) =>
  list('/bpm/instance/carbonCopy/receiveList', { todoSubTab: 'send', ...query })

/** What the user has started. */
export const fetchAppliedTasks = (query: TaskQuery) =>
  list('/bpm/my/applyTaskListV2', { todoSubTab: 'apply', ...query })

/** The two newest of what waits for the user. This list alone counts its `offset` in pages. */
export async function fetchTodoPreview(): Promise<BpmTaskRow[]> {
  const query = { todoSubTab: 'pending', ...newestFirst, offset: 1, limit: 2 }
  const { rows } = await list('/bpm/my/todoTaskListV2', query)
  return Array.isArray(rows) ? rows : []
}

/** What waits for the user, with the subject of each task. */
export const fetchTodoTaskList = (query: TaskQuery) => list('/bpm/my/todoTaskList', { ...query })

/** "1" approves, "0" returns. */
export const doBatchTaskAction = (body: { bizKeys: string[]; action: '1' | '0'; opinion: string }) =>
  ask<BpmResult>('/bpm/task/doBatchAction', { body, timeout: 30_000 })

// ---- one process

/** An action that the process offers. */
export interface FlowButton {
  alias: string
  name: string
  /** Set when the action first asks for something: an opinion, a user. */
  configPage?: unknown
}

export interface BpmForm {
  /** JSON text: the page key of the business form, and what it has to know to find its record. */
  formValue: string
}

export interface BpmFlowData {
  form?: BpmForm
  buttonList?: FlowButton[]
  /** `requiredOpinion` false: may be approved without a word. */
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
  /** The kind of process to start. */
  flowKey?: string
  defId?: string
  /** Opens a process only to be read. */
  readonly?: true
  nodeId?: string
  carbonId?: string
}

export const fetchBpmInstanceData = (query: InstanceQuery) =>
  ask<BpmResult<BpmFlowData | null>>('/bpm/instance/getInstanceData', {
    query: { ...query, formType: 'mobile' },
  })

/** The task or process that an action is about. */
export interface FlowRequestParam {
  /** The engine's task, not to be taken for the `taskId` of a form value, which is a business number. */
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

/** An action, complete with what the user had to say. */
export interface FlowParam extends FlowRequestParam {
  /** What the business form hands over. */
  data?: unknown
  /** The alias of the button. */
  action: string
  opinion?: string
  /** The node to go on with, or to go back to; empty leaves it to the process. */
  destination?: string
  /** Who is to handle it, by node. */
  nodeUsers?: Record<string, BpmUser[]>
  extendConf?: {
    nodeId?: string
    carbonId?: string
    ensureCandidateInfo?: unknown[]
    /** Of a carbon copy: how and to whom. */
    msgType?: 'inner,weixinQy'
    users?: BpmUser[]
  }
}

export const doTaskAction = (body: FlowParam) => ask<BpmResult>('/bpm/task/doActionV2', { body })
export const doInstanceAction = (body: FlowParam) => ask<BpmResult>('/bpm/instance/doActionV2', { body })
export const doCarbonCopyAction = (body: FlowParam) =>
  ask<BpmResult>('/bpm/instance/doCarbonCopyAction', { body })

/** Where a process can go from here. The nodes' names stand by their ids. */
export interface NodeFreeSelectResult {
  /** "no": nothing to choose. */
  type?: string
  nodeNameMap?: Record<string, string>
  freeSelectNode?: unknown
  ensureCandidate?: unknown
  nodeInfoList?: unknown[]
  /** Where it can be returned to. */
  canBackHistoryNodes?: Record<string, string>
}

export const selectNodeFreeUsers = ({ data: _, ...body }: FlowParam) =>
  ask<BpmResult<NodeFreeSelectResult | null>>('/bpm/task/handleNodeFreeSelectUser', { body })

export interface BpmOpinionRecord {
  taskName?: string
  /** A key of the opinion states. */
  status?: string
  /** Escaped: `readOpinion` makes it readable. */
  opinion?: string
  approverName?: string
  assignInfo?: string
  createBy?: string
  approveTime?: string
}

/** In the order of the steps. */
export const fetchInstanceOpinions = (query: { instId: string; taskId?: string }) =>
  ask<BpmResult<BpmOpinionRecord[] | null>>('/bpm/instance/getOpinion', { query })

export interface BpmEnumEntry {
  key: string
  value: string
}

/** The names of the opinion states. They come without the usual envelope, as a list or as an object of entries. */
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

/** A PNG picture. */
export const fetchFlowImage = (params: { instId?: string; defId?: string }) =>
  exchange<ArrayBuffer>({
    url: '/vexor-vexorbpm/bpm/instance/flowImageV2',
    params,
    responseType: 'arraybuffer',
  })

// ---- lists to choose from, as the service defines them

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
  /** The columns that can be searched. Each name ends in its operator, as in "account$VLK". */
  displaySearch: DialogColumn[]
  displayFields: DialogColumn[]
  /** How a chosen row is handed over. */
  returnFields: { columnName: string; returnName: string }[]
}

export const fetchCustDialogDefinition = (key: string) =>
  ask<BpmResult<CustDialogDefinition>>('/form/formCustDialog/getObject', { query: { key } })

export const fetchCustDialogListData = (key: string, query: Query & { offset: number; limit: number }) =>
  ask<BpmPage<Record<string, unknown>>>(`/form/formCustDialog/listData_${encodeURIComponent(key)}`, { query })
