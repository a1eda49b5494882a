import type { BpmOpinionRecord, FlowParam } from '@/api/workflow'
import { fail } from '../kit/calls'
import { Collection } from '../kit/collection'
import { failAsRepeat } from '../kit/repeats'
import { people, type Person } from './people'
import { now } from '../kit/sample'

/**
 * The kinds of approval by the page key of their form: the name, the prefix of their numbers, and a typical subject.
 */
export const processes: Record<string, [name: string, prefix: string, subject: string]> = {
  welcomeView: ['渠道流程', 'QD', '华东区二季度渠道调整'],
  sparePartsOrderDetail: ['备件订单审批', 'SO', '石墨烯电池组等 4 项，¥12,680.00'],
  priceInfoFlowDetail: ['备件价格审批', 'JG', '后轮毂电机等 12 个物料'],
  guidePriceInfoDetail: ['指导价审批', 'ZD', 'L7 Pro 指导价，¥4,299.00'],
  activityPriceInfoDetail: ['活动价审批', 'HD', '夏季焕新活动，6 个车型'],
  raisePriceInfoDetail: ['调价审批', 'TJ', '整车批发价，上调 3%'],
  electricVehicleReturnDetail: ['整车退货', 'TH', 'M5 通勤版 2 台，¥5,998.00'],
  taskOrderDetail: ['任务单判责', 'RW', '上门超时投诉'],
  afterSaleExpenseDetail: ['售后费用申请', 'FY', '5 月服务费，¥18,432.50'],
  rewardPunishmentBillDetail: ['奖惩单', 'JC', '服务五星奖励，¥800.00'],
  preSalesDetail: ['售前问题上报', 'SQ', '车架漆面划伤 3 台'],
  contractManagementDetail: ['合同审批', 'HT', '苏州新程 2025 年度代理合同'],
  batteryReturnDetail: ['电池返厂', 'DC', '电池 16 组返厂'],
  applyAuthorizationDetail: ['门店授权申请', 'MS', '远途滨江江南大道店，授权服务'],
  storeApplyDetail: ['建店申请', 'JD', '新程吴中木渎店'],
  customerProfileChangeDetail: ['客户资料变更', 'KB', '南京捷行，变更开户行'],
  storeChangeDetail: ['门店变更', 'BG', '远途良渚古墩路店，门店迁址'],
  customerProfileDetail: ['客户建档', 'KH', '宁波海曙众行车辆服务有限公司'],
  customerTaskListNodeDetail: ['客户任务节点', 'KR', '二季度门店走访'],
  abnormalOpsReportsDetail: ['经营异常提报', 'YC', '捷行秦淮中华路店，停业 7 天'],
  storeClosureDetail: ['闭店申请', 'BD', '驰悦浦东张江店，租约到期'],
  storeProfileOnlinePlatformApproval: ['电商上架', 'DS', '远途余杭良渚店，上架美团'],
  rebateDetails: ['返利申请', 'FL', '一季度提货返利，¥36,500.00'],
  creditLimit: ['信用额度申请', 'XY', '临时额度，¥200,000.00'],
}

export const nodes: Record<string, string> = {
  start: '发起人',
  review: '区域经理审核',
  finance: '财务复核',
  director: '总监审批',
}

type Status = 'running' | 'end' | 'manualend' | 'back' | 'revoke' | 'recall'
type Someone = Pick<Person, 'id' | 'name'>
type FormValues = Record<string, unknown>

export interface Step {
  nodeId: string
  /** Not needed if the process has it in `nodes`. */
  name?: string
  /** Additional values for the form, such as an edit flag. Only for the task of this step. */
  values?: FormValues
  /** The step is skipped if this is false when its turn comes. */
  when?: () => boolean
}

/**
 * The steps in order. If several steps are in a list, only one of them is taken. The previous approver may choose it.
 */
type Steps = (Step | Step[])[]

/** The result of a task. */
export interface Decision<Data = unknown> {
  result: 'agree' | 'reject' | 'turn'
  /** The data of the business form. Undefined if several tasks were handled at once. */
  data?: Data
  opinion: string
  nodeId: string
  by: Someone
  time: string
}

interface Hooks<Data> {
  /**
   * May refuse an action with `fail`. Must not change anything, because several tasks are all checked before the first
   * is handled.
   */
  check?(decision: Decision<Data>): void
  /** Runs for every action, before the next step is chosen. */
  onAction?(decision: Decision<Data>): void
  /** Runs when the last approver has agreed, or when the application has been returned. */
  onEnd?(approved: boolean): void
}

export interface Instance extends Hooks<unknown> {
  id: string
  defName: string
  subject: string
  bizKey: string
  /** The values for the business form. */
  urlQuery: FormValues
  related: string[]
  creator: Someone
  createTime: string
  status: Status
  step: Step
  /** The steps after the current one. */
  ahead: Steps
  opinions: BpmOpinionRecord[]
  /** Simulated refusals: when the task is opened, or when an action is sent. */
  refusal?: { open?: string; action?: string }
  /** For a sample approval without its own record: the approval whose record is shown. */
  standIn?: Instance
}

export interface Task {
  id: string
  instance: Instance
  /** The person who has to handle the task. */
  person: string
  step: Step
  createTime: string
  /** The person's decision. Undefined while the task is waiting. */
  approveStatus?: string
}

export interface Copy {
  id: string
  instance: Instance
  person: string
  receiveTime: string
  status: 'read' | 'unread'
}

export const instances = new Collection<Instance>([])
export const tasks = new Collection<Task>([])
export const copies = new Collection<Copy>([])

const maker = people[0]!
const manager = people.find(({ account }) => account === 'manager')!

export const nameOf = ({ nodeId, name }: Step) => name ?? nodes[nodeId] ?? nodeId

/** The possible next steps, and the ones after them. */
export function wayOn(steps: Steps) {
  const stages = steps.map(stage => [stage].flat().filter(({ when }) => when?.() ?? true))
  const place = stages.findIndex(stage => stage.length)
  return { next: stages[place] ?? [], ahead: steps.slice(place + 1) }
}

interface Approval<Data> extends Hooks<Data> {
  /**
   * The values for the form. The business number is in `taskId` or `bizKey`; if only one is given, the form gets both.
   */
  urlQuery: FormValues
  pageKey: string
  /** A short description: goods, amount, name. */
  subject?: string
  by: Someone
  /** Without `steps`, the approval has a single review. */
  steps?: Steps
  /** The codes or ids of further records for the form, such as its store. `mayRead` is true for them too. */
  related?: string[]
}

/**
 * Starts an approval. It becomes a task for the maker's staff, or for the manager if the maker's staff have submitted
 * it.
 */
export function startApproval<Data>(
  { pageKey, urlQuery, subject = '', by, steps = [], related = [], ...hooks }: Approval<Data>,
  {
    to = by.id === maker.id ? manager : maker,
    createTime = now(),
    ...more
  }: Partial<Instance> & { to?: Someone } = {},
): Instance {
  const bizKey = String(urlQuery.bizKey ?? urlQuery.taskId)
  const { next, ahead } = wayOn(steps)
  const instance = instances.insert({
    defName: processes[pageKey]?.[0] ?? '其他流程',
    subject,
    bizKey,
    urlQuery: { pageKey, taskId: bizKey, bizKey, ...urlQuery },
    related,
    creator: by,
    createTime,
    status: 'running',
    step: next[0] ?? { nodeId: 'review' },
    ahead,
    opinions: [{ taskName: nodes.start, status: 'start', approverName: by.name, approveTime: createTime }],
    ...hooks,
    ...more,
  })
  assign(instance, to, createTime)
  return instance
}

function assign(instance: Instance, { id, name }: Someone, createTime = now()) {
  tasks.insert({ instance, person: id, step: instance.step, createTime })
  instance.opinions.push({ taskName: nameOf(instance.step), status: 'awaiting_check', assignInfo: name })
}

const results: Record<string, Decision['result']> = { reject: 'reject', oppose: 'reject', turn: 'turn' }

const chosenIn = ({ nodeUsers }: FlowParam) => Object.values(nodeUsers ?? {}).flat()[0]

/** Checks an action without changing anything, and returns the decision. Fails if the action is not possible. */
export function checkAction(task: Task, action: FlowParam, by: Someone, time = now()): Decision {
  const { instance, step } = task
  if (task.approveStatus) failAsRepeat(500, '任务已处理，请勿重复操作')
  if (instance.refusal?.action) fail(500, instance.refusal.action)
  const result = results[action.action] ?? 'agree'
  if (result === 'turn' && !chosenIn(action)) fail(500, '请选择人员')

  const data = action.data ?? undefined
  const decision = { result, data, opinion: action.opinion ?? '', nodeId: step.nodeId, by, time }
  instance.check?.(decision)
  return decision
}

/** Performs an action on a task. */
export function handle(task: Task, action: FlowParam, by: Someone, time = now()) {
  const { instance } = task
  const decision = checkAction(task, action, by, time)
  instance.onAction?.(decision)

  task.approveStatus = action.action === 'signAgree' ? 'signPass' : decision.result
  Object.assign(instance.opinions.at(-1)!, {
    status: task.approveStatus,
    approverName: by.name,
    approveTime: time,
    opinion: encodeURIComponent(decision.opinion),
  })
  if (decision.result === 'turn') return assign(instance, chosenIn(action)!, time)

  const approved = decision.result === 'agree'
  const { next, ahead } = wayOn(approved ? instance.ahead : [])
  const step = next.find(({ nodeId }) => nodeId === action.destination) ?? next[0]
  if (step) {
    Object.assign(instance, { step, ahead })
    return assign(instance, by.id === manager.id ? maker : manager, time)
  }
  instance.status = approved ? 'end' : 'back'
  if (approved) instance.opinions.push({ taskName: '结束', status: 'end', approveTime: time })
  instance.onEnd?.(approved)
}

export const copyTo = (instance: Instance, person: string, receiveTime = now()) =>
  copies.insert({ instance, person, receiveTime, status: 'unread' })

/** The approvals that a person can read: those that they have started, or had a task or a copy of. */
export function approvalsOf({ id }: Someone) {
  const received = [...tasks.rows, ...copies.rows].filter(({ person }) => person === id)
  const asked = new Set(received.map(({ instance }) => instance))
  return instances.where(instance => instance.creator.id === id || asked.has(instance))
}

const hasNumber = ({ bizKey, urlQuery }: Instance, number: unknown) =>
  !!number && [bizKey, String(urlQuery.taskId)].includes(String(number))

/** Whether one of the person's approvals refers to the record with this number, code or id. */
export const mayRead = (user: Someone, number: unknown) =>
  approvalsOf(user).rows.some(
    one => hasNumber(one, number) || (one.standIn ?? one).related.includes(String(number)),
  )

/**
 * Finds the record for an approval form by its number in `field`. The user has to own it or have access through an
 * approval. For a sample approval without its own record, it returns a copy of another record with the approval's
 * number.
 */
export function approvalRecord<Row extends object>(
  user: Someone,
  number: unknown,
  { rows, field, isOwn }: { rows: Row[]; field: keyof Row; isOwn?: (row: Row) => boolean },
): Row {
  const stored = number ? rows.find(row => String(row[field]) === String(number)) : undefined
  if (stored && (isOwn?.(stored) || mayRead(user, number))) return stored

  const standIn = approvalsOf(user).rows.find(one => hasNumber(one, number))?.standIn
  const sample = standIn && rows.find(row => hasNumber(standIn, row[field]))
  return sample ? { ...sample, [field]: number } : fail(500, '单据不存在或已删除')
}
