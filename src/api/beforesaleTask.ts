/** The tasks after a store's opening or a closure: a list of nodes, each with the people who work on it. */
import type { PageQuery, QueryItem } from './query'
import { get, patient, post, type PageResult } from '@/signin/request'

const path = '/zentrik-beforesale/tasklistinstance'
type Code = string | number | null

export interface TaskPerson {
  /** The person's account. */
  staffCode?: Code
  account?: string
  staffName?: string
  submitFlag?: boolean
}

/** The result that another process has reported: the status of a transfer, or the progress of a renovation. */
export interface CallbackResult {
  key?: string
  status?: Code
  applicationNo?: string
  decorationProgress?: Code
}

/** A row to tick: an article to buy, or a trial vehicle. */
export interface CheckListRow {
  procurementType?: string
  purpose?: string
  category?: string
  desc?: string
  cityName?: string
  banMoto?: string
  type?: string
  count?: Code
  completed?: boolean
}

/** The data of a node's form, before and after it was submitted. */
export interface NodeData {
  /** "0" until the form is submitted. "3" when the transfer or renovation that it started has ended. */
  status?: Code
  applyCode?: string
  otherBusinessScope?: string[] | string | null
  callbackResult?: CallbackResult | null
  /** The billing header that pays the deposit. */
  customerName?: string
  sapCustomerCode?: string
  amount?: Code
  remark?: string
  applicationType?: string
  storeDecorationLevel?: string
  decorationMode?: string
  decorationVersion?: string
  declarationArea?: Code
  decorationDeposit?: Code
  config?: CheckListRow[] | null
  /** The addresses of photos. */
  operationWrapper?: string[] | null
  phone?: Code
  trainUrl?: string
}

export interface TaskNodeInstance {
  id?: string
  nodeName?: string
  nodeCode?: string
  /** "1" waiting, "2" in progress, "3" completed, "5" skipped. */
  nodeStatus?: Code
  responsibleUsers?: TaskPerson[] | null
  /** The accounts of the responsible people. */
  responsibleUser?: string[] | null
  extData?: NodeData[] | null
  finishTime?: string
  completeTime?: string
  planTime?: string
  createTime?: string
}

export interface TaskListInstance {
  id?: string
  taskName?: string
  /** "1" and "2" the closure of a customer, "3" the opening of a store, "4" its closure. */
  taskType?: Code
  taskStatus?: Code
  progress?: Code
  responsibleUsers?: TaskPerson[] | null
  /** The id of the closure, or the id of the new store in the archive. */
  refId?: string
  /** The store's code. */
  refCode?: string
  /** The nodes that are waiting: a number is a position, a text is an id. */
  pendingNodes?: (string | number)[] | null
  nodeInstances?: TaskNodeInstance[] | null
}

export interface NodeDetail {
  extData?: NodeData | NodeData[] | null
  callbackResult?: CallbackResult | null
}

export type TaskCounts = Partial<Record<'total' | 'completed' | 'processing' | 'waiting', number | null>>

export const fetchTaskListInstancePage = (query: PageQuery) =>
  post<PageResult<TaskListInstance>>(`${path}/page`, query)

export const countTaskStatus = (body: { items: QueryItem[] }) =>
  post<TaskCounts | null>(`${path}/countTaskStatus`, body)

export const fetchTaskListInstanceDetail = (taskInstanceId: string) =>
  get<TaskListInstance | null>(`${path}/detail`, { taskInstanceId })

export const fetchTaskListInstanceByApplyCode = (applyCode: string) =>
  get<TaskListInstance | null>(`${path}/detail-by-apply-code`, { applyCode })

export const queryTaskNodeDetail = (body: { id: string; submitAccount: string }) =>
  post<NodeDetail | null>(`${path}/query-node-detail`, body)

export interface NodeSubmission {
  taskNodeInstanceId: string
  formData: object
}

export const submitTaskNode = (body: NodeSubmission) => post(`${path}/submit`, body, patient)
