import type { BpmOpinionRecord, FlowParam } from '@/api/workflow'
import { fail } from '../kit/calls'
import { Collection } from '../kit/collection'
import { people, type Person } from './people'
import { now } from '../kit/sample'

/** What can be approved, by the page key of its form: its name, how its numbers begin, and what one may be about. */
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
  storeChangeDetail: ['门店变更', 'BG', '远途西湖文三路店，门店迁址'],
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

export interface Instance {
  id: string
  defName: string
  subject: string
  bizKey: string
  /** What the business form is told. */
  urlQuery: Record<string, unknown>
  creator: Someone
  createTime: string
  status: Status
  nodeId: string
  /** The nodes that an approval can lead to; the end, where there are none. */
  next: string[]
  opinions: BpmOpinionRecord[]
  /** What the service says instead: to whoever opens the task, or to whoever acts on it. */
  refusal?: { open?: string; action?: string }
  onEnd?: (approved: boolean) => void
}

export interface Task {
  id: string
  instance: Instance
  /** Who has to handle it. */
  person: string
  nodeId: string
  createTime: string
  /** What they did with it; a task without it waits. */
  approveStatus?: string
}

export interface Copy {
  id: string
  instance: Instance
  person: string
  receiveTime: string
  status: 'read' | 'unread'
}

type Someone = Pick<Person, 'id' | 'name'>

export const instances = new Collection<Instance>([])
export const tasks = new Collection<Task>([])
export const copies = new Collection<Copy>([])

const maker = people[0]!
const manager = people.find(({ account }) => account === 'manager')!

interface Approval {
  /** The business number stands in `taskId` or `bizKey`; the form gets it in both. */
  urlQuery: Record<string, unknown>
  pageKey: string
  /** What it is about, in a few words: goods, sum, name. */
  subject?: string
  by: Someone
  /** Told when the last approver agreed, or when somebody returned it. */
  onEnd?: Instance['onEnd']
}

/**
 * Something was submitted for approval. The maker's staff find it in their tasks; what they submit themselves goes to
 * the manager.
 */
export function startApproval(
  { pageKey, urlQuery, subject = '', by, onEnd }: Approval,
  {
    to = by.id === maker.id ? manager : maker,
    createTime = now(),
    ...more
  }: Partial<Instance> & { to?: Someone } = {},
): Instance {
  const bizKey = String(urlQuery.bizKey ?? urlQuery.taskId)
  const instance = instances.insert({
    defName: processes[pageKey]?.[0] ?? '其他流程',
    subject,
    bizKey,
    urlQuery: { pageKey, taskId: bizKey, bizKey, ...urlQuery },
    creator: by,
    createTime,
    status: 'running',
    nodeId: 'review',
    next: [],
    opinions: [{ taskName: nodes.start, status: 'start', approverName: by.name, approveTime: createTime }],
    onEnd,
    ...more,
  })
  assign(instance, to, createTime)
  return instance
}

function assign(instance: Instance, { id, name }: Someone, createTime = now()) {
  tasks.insert({ instance, person: id, nodeId: instance.nodeId, createTime })
  instance.opinions.push({ taskName: nodes[instance.nodeId], status: 'awaiting_check', assignInfo: name })
}

const results: Record<string, string> = {
  signAgree: 'signPass',
  reject: 'reject',
  oppose: 'reject',
  turn: 'turn',
}

/** Somebody decides about a task, or hands it on. */
export function handle(task: Task, action: Omit<FlowParam, 'data'>, by: Someone, time = now()) {
  const { instance } = task
  if (task.approveStatus) fail(500, '任务已处理，请勿重复操作')
  if (instance.refusal?.action) fail(500, instance.refusal.action)

  const target = Object.values(action.nodeUsers ?? {}).flat()[0]
  if (action.action === 'turn' && !target) fail(500, '请选择人员')
  task.approveStatus = results[action.action] ?? 'agree'
  Object.assign(instance.opinions.at(-1)!, {
    status: task.approveStatus,
    approverName: by.name,
    approveTime: time,
    opinion: encodeURIComponent(action.opinion ?? ''),
  })
  if (action.action === 'turn') return assign(instance, target!)
  const approved = task.approveStatus !== 'reject'
  const next = approved && (action.destination || instance.next[0])
  if (next) {
    Object.assign(instance, { nodeId: next, next: [] })
    return assign(instance, by.id === manager.id ? maker : manager)
  }
  instance.status = approved ? 'end' : 'back'
  if (approved) instance.opinions.push({ taskName: '结束', status: 'end', approveTime: time })
  instance.onEnd?.(approved)
}

export const copyTo = (instance: Instance, person: string, receiveTime = now()) =>
  copies.insert({ instance, person, receiveTime, status: 'unread' })
