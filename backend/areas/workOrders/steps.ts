// The changes of a work order in each step. The calls check who can take a step and when; sample orders use the same
// steps.
import { now } from '../../kit/sample'
import type { Department } from '../../world/people'
import { cancelReasons } from './codes'
import { nextId, workOrders, type WorkOrder } from './orders'
import type { Engineer, Slot } from './stores'

/** Adds an entry to the order's timeline. An entry without a name belongs to the previous one. */
export function log(order: WorkOrder, nodeName: string, nodeDetail: string, nodeTime = now()) {
  // New entries go to the front, so the timeline reads newest first and its first entry is the
  // latest one logged.
  order.timeline.unshift({ nodeName, nodeDetail, nodeTime })
}

/**
 * What the caller has to supply. The status, the codes and the empty lists come from raise, so a
 * caller can't set them through this argument.
 */
type Request = Pick<
  WorkOrder,
  | 'orderSource'
  | 'serviceType'
  | 'serviceMode'
  | 'faultCode'
  | 'serviceNeedsDesc'
  | 'vehicle'
  | 'customer'
  | 'provider'
  | 'readers'
>

/**
 * Raised before it is used, so the first order without a given code becomes GD2561001. Passing an
 * orderCode leaves the counter where it is.
 */
let lastNumber = 2561000

export function raise(request: Request, createTime = now(), orderCode = `GD${++lastNumber}`) {
  // The rich code is the plain code followed by the first four characters of createTime, so a
  // creation time in 2030 turns GD2561001 into GD25610012030.
  const order = workOrders.insert({
    ...request,
    orderCode,
    richOrderCode: orderCode + createTime.slice(0, 4),
    orderStatus: '1',
    createTime,
    trip: {},
    fee: {},
    invoices: [],
    files: [],
    tripLines: [],
    timeline: [],
    notes: [],
  })
  log(order, '工单已创建', request.serviceNeedsDesc, createTime)
  return order
}

/**
 * Also serves to pass an order on to another store, since store, provider and slot are replaced
 * together.
 */
export function dispatch(order: WorkOrder, store: Department, slot: Slot, time = now()) {
  Object.assign(order, { orderStatus: '2', store, provider: store.merchant, slot, dispatchOrderTime: time })
  // An engineer belongs to the former store. Without this reset the order would keep that
  // engineer, and the next assign would log a reassignment instead of a first one.
  Object.assign(order, { engineer: undefined, dispatchWorkerTime: undefined })
  log(order, '已派单到店', `${store.name}，预约 ${slot.date} ${slot.startTime}-${slot.endTime}`, time)
}

export function assign(order: WorkOrder, engineer: Engineer, time = now()) {
  // Logged before the engineer is replaced, because the wording depends on whether the order
  // already had one.
  log(order, order.engineer ? '已改派工程师' : '已派工', `工程师 ${engineer.engineerName}`, time)
  Object.assign(order, { engineer, dispatchWorkerTime: time })
  // Only an order in status 2 moves on to 0. Changing the engineer later, say in status 3, leaves
  // the status alone.
  if (order.orderStatus === '2') order.orderStatus = '0'
}

export function sendVehicle(order: WorkOrder, plate: string, time = now()) {
  order.orderStatus = '11'
  Object.assign(order.trip, { dispatchTime: time, dispatchVehicleNumber: plate })
  log(order, '已派车', `车牌号 ${plate}`, time)
}

/**
 * Mode 3 is a towing and moves to status 12. The other modes keep their status, but they too get
 * the place, the time and a trip line, at 30 instead of 80.
 */
export function arrive(order: WorkOrder, location: string, time = now()) {
  const isTowed = order.serviceMode === '3'
  if (isTowed) order.orderStatus = '12'
  Object.assign(order.trip, {
    rescuePickupTime: time,
    rescuePickupLocation: location,
    maintenanceMileage: '4.6 km',
  })
  // One id serves both the line and its detail code, so id 70 gives FW70.
  const id = nextId()
  order.tripLines.push({
    id,
    detailCode: `FW${id}`,
    itemName: isTowed ? '拉修服务' : '上门服务',
    itemCode: isTowed ? 'NR-TOW' : 'NR-HOME',
    recordStatus: '1',
    warrantyStatus: 2,
    approvalWarrantyStatus: '2',
    homeRepairFeeTotal: isTowed ? 80 : 30,
  })
  log(order, isTowed ? '已接车/救援' : '工程师已上门', location, time)
}

export function start(order: WorkOrder, time = now()) {
  order.orderStatus = '3'
  log(order, '开始处理', `工程师 ${order.engineer?.engineerName} 正在处理`, time)
}

export function complete(order: WorkOrder, isService: boolean, time = now()) {
  Object.assign(order, { orderStatus: isService ? '4' : '5', orderCompletedTime: time })
  log(order, isService ? '服务完工' : '咨询完工', '', time)
}

/**
 * Drops the completion time and repair location, so that the order no longer looks finished. The
 * next complete sets a new time.
 */
export function reopen(order: WorkOrder) {
  Object.assign(order, { orderStatus: '3', orderCompletedTime: undefined, repairLocation: undefined })
  log(order, '退回至处理中', '')
}

export function cancel(order: WorkOrder, cancelReasonCode: string, cancelComment: string, time = now()) {
  const asked = order.cancellation
  order.orderStatus = '6'
  // Builds on an earlier request to cancel if there is one. Its status 2 becomes 3, another status
  // stays, and without a request it is 1. An empty comment keeps the one given with the request.
  order.cancellation = {
    ...asked,
    cancelStatus: asked?.cancelStatus === '2' ? '3' : (asked?.cancelStatus ?? '1'),
    cancelReasonCode,
    cancelComment: cancelComment || asked?.cancelComment,
  }
  // A code that isn't in the list still cancels the order; the timeline entry just has no detail.
  const reason = cancelReasons.find(({ cancelCode }) => cancelCode === cancelReasonCode)
  log(order, '工单已取消', reason?.cancelReasonName ?? '', time)
}

/**
 * Adds an invoice on every call, so a caller that wants a single one has to check the list first.
 */
export function handInInvoice(order: WorkOrder, invoiceTotal: number) {
  const id = nextId()
  order.invoices.push({
    id,
    invoiceTotal,
    invoiceNumber: `25332000000${id}`,
    settlementStatus: '2',
    fileName: '拖车费电子发票.pdf',
    attachmentItineraryList: [],
  })
}
