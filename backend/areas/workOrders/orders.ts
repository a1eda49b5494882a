import type { ServiceFeedbackRecord } from '@/api/aftersaleFeedback'
import type {
  CancelInfo,
  NewAttachment,
  RoadRescue,
  ThirdPartyInvoice,
  WorkOrderAttachment,
} from '@/api/aftersaleRescue'
import type { WorkOrderUser } from '@/api/aftersaleWorkOrder'
import type { NonRepairServiceLine, ServiceEvent } from '@/api/aftersaleWorkOrderDetail'
import { fail } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { Collection } from '../../kit/collection'
import { buttons } from '../../world/menu'
import type { Department, User } from '../../world/people'
import type { Vehicle } from '../../world/vehicles'
import { labelIn } from './codes'
import type { Engineer, Slot } from './stores'

/** A work order with all its data. The replies for its head, details, list row, steps and timeline are made from it. */
export interface WorkOrder {
  id: string
  orderCode: string
  richOrderCode: string
  orderStatus: string
  orderSource: string
  createTime: string
  serviceType: string
  serviceMode: string
  pullRepairMethod?: string
  faultCode: string
  serviceNeedsDesc: string
  vehicle: Vehicle
  customer: WorkOrderUser
  provider: Department
  /** Undefined for an order with status "1". */
  store?: Department
  slot?: Slot
  engineer?: Engineer
  serviceAdvisorName?: string
  /** The departments that have created the order or passed it on. */
  readers: Department[]
  dispatchOrderTime?: string
  dispatchWorkerTime?: string
  responseTime?: string
  orderCompletedTime?: string
  repairLocation?: string
  trip: RoadRescue
  fee: { type?: string; amount?: number; confirmed?: boolean }
  invoices: ThirdPartyInvoice[]
  files: (WorkOrderAttachment & { bizType: string })[]
  /** The lines for a home visit or a towing. */
  tripLines: NonRepairServiceLine[]
  storeDiscountFee?: number
  /** The replaced battery. The maker needs photos of it. */
  oldPartCode?: string
  cancellation?: CancelInfo
  /** Newest first. */
  timeline: ServiceEvent[]
  notes: ServiceFeedbackRecord[]
}

export const workOrders = new Collection<WorkOrder>([])

export const openStatuses = ['1', '2', '0', '11', '12', '3']
export const isOpen = (order: WorkOrder) => openStatuses.includes(order.orderStatus)

const worksOn = ({ kind, department }: User, { store, provider }: WorkOrder) =>
  kind === 'maker' || department === store || department === provider

/** The work orders that the user can read, newest first. */
export const workOrdersOf = (user: User) =>
  workOrders.rows
    .filter(order => worksOn(user, order) || order.readers.includes(user.department))
    .sort((a, b) => b.createTime.localeCompare(a.createTime))

/** Finds a work order by one of its two keys. */
export const readOrder = (user: User, key?: string | null) =>
  workOrdersOf(user).find(order => key === order.orderCode || key === order.richOrderCode) ??
  fail(500, '工单不存在或无权查看')

/** Fails if the user does not have this right. `right` is the code of a button without "workOrder:". */
export function needRight(user: User, right: string) {
  if (!buttons.some(group => group.for.includes(user.kind) && group.codes.includes(`workOrder:${right}`)))
    fail(500, '没有该操作的权限')
}

/** Finds an order to change it. Fails if it is not in one of these statuses. */
export function changeOrder(user: User, key?: string | null, statuses = openStatuses, right?: string) {
  const order = readOrder(user, key)
  if (right) needRight(user, right)
  if (!worksOn(user, order)) fail(500, '该工单由其他门店处理，只能查看')
  if (!statuses.includes(order.orderStatus))
    failAsRepeat(500, `工单当前为“${labelIn('work_order_status', order.orderStatus)}”，不能执行该操作`)
  return order
}

let lastId = 700000
export const nextId = () => String(++lastId)

export const stored = ({ fileName, fileUrl }: NewAttachment) => ({ id: nextId(), fileName, fileUrl })

export const attach = (order: WorkOrder, bizType: string, files: NewAttachment[] = []) =>
  void order.files.push(...files.map(file => ({ ...stored(file), bizType })))

export const filesOf = (order: WorkOrder, bizType: string): WorkOrderAttachment[] =>
  order.files.filter(file => file.bizType === bizType)

/** The fee of an external towing service. If it is proven by an invoice, it is the total of that. */
export const feeOf = ({ fee, invoices }: WorkOrder) =>
  fee.type === '1' ? (invoices.length === 1 ? Number(invoices[0]!.invoiceTotal) : 0) : fee.amount

export const placesLeft = ({ capacity, capacityCode }: Slot, apartFrom?: WorkOrder) =>
  capacity -
  workOrders.rows.filter(
    order => order !== apartFrom && order.slot?.capacityCode === capacityCode && order.orderStatus !== '6',
  ).length
