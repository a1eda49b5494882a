/*
 * Handles the requests that change a work order, from its creation to completion, reopening or
 * cancellation. A handler usually gets the order from changeOrder, which checks access, right and
 * status, then makes its own checks and leaves the change itself to a function of steps. Because a
 * failed check ends the request, checks come before the first change, so a refused request leaves
 * the order as it was. Completing, reopening and cancelling also call followOrder, and the
 * settlement is adjusted when a service is completed or reopened.
 */
import type { createWorkOrder } from '@/api/aftersaleWorkOrder'
import type * as api from '@/api/aftersaleWorkOrderDetail'
import { fail, post } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { now } from '../../kit/sample'
import type { Department } from '../../world/people'
import { followOrder } from '../counter/queue'
import { addToSettlement, removeFromSettlement } from '../fees/jobs'
import { isSubmitted, partsOf } from '../repairs/parts'
import { removeLines } from '../repairs/services'
import { cancelReasons, labelIn, modesOf } from './codes'
import {
  attach,
  changeOrder,
  feeOf,
  isOpen,
  placesLeft,
  readOrder,
  workOrders,
  type WorkOrder,
} from './orders'
import * as steps from './steps'
import { advisorsOf, daysOf, engineersOf, serviceStore, slotsOn } from './stores'
import { vehicleOf } from './support.calls'
import { allowsFull } from './views'

const path = '/zentrik-aftersale/zentrik/workOrder'

/**
 * Finds the slot among the days the store offers and checks that it has room. It reserves nothing:
 * a place counts as taken once an order holds the slot.
 */
function book(store: Department, capacityCode: unknown, evenIfFull: boolean, order?: WorkOrder) {
  const slot =
    daysOf(store)
      .flatMap(date => slotsOn(store, date))
      .find(one => one.capacityCode === capacityCode) ?? fail(500, '该门店没有这个预约时段，请重新选择')
  // When an order is booked again, its own place is not counted. With a capacity of 2, held by
  // this order and one other, 2 - 1 = 1 place is left and the booking succeeds.
  if (!evenIfFull && placesLeft(slot, order) <= 0) fail(500, '该时段预约已满，请选择其他时段')
  return slot
}

/**
 * A type that modesOf does not list, including an empty one, allows only mode "2". Type "2" allows
 * "1" and "3", so "2" is refused there.
 */
function checkMode(serviceType: string, serviceMode: string) {
  if (!modesOf(serviceType).some(mode => mode.serviceModeCode === serviceMode))
    fail(500, '该服务类型不支持所选的服务方式')
}

/** An invented address, as from a map service. */
const addressNear = ({ customer }: WorkOrder, latitude: number, longitude: number) =>
  `${customer.userCityName}${customer.userDistrictName}人民路${Math.round(Math.abs(latitude + longitude) * 1000) % 400}号附近`

/**
 * Keeps "not given" apart from zero: an empty string gives undefined, "0" gives 0. Text that is no
 * number becomes NaN, which is not >= 0 and so fails like a negative amount.
 */
function amountOf(value: unknown, name: string) {
  if (value === undefined || value === null || value === '') return undefined
  return Number(value) >= 0 ? Number(value) : fail(500, `${name}应为不小于0的金额`)
}

function save(order: WorkOrder, body: api.ProcessSave) {
  const serviceMode = body.orderBaseSaveDTO.serviceMode ?? ''
  // An empty string becomes undefined, so that it equals an unset method in the comparison below.
  const method = body.orderBaseSaveDTO.pullRepairMethod || undefined
  const { dispatchVehicleNumber, repairFeeType, repairFee } = body.orderProcessSaveDTO
  const isOtherMode = serviceMode !== order.serviceMode
  // Only a changed mode is checked. An order that has no mode can thus still be saved without
  // choosing one.
  if (isOtherMode) checkMode(order.serviceType, serviceMode)
  if (isOtherMode && order.orderStatus === '3') fail(500, '工单已开始处理，不能修改服务方式')
  // The recorded lines were made for the current mode and method, so both are fixed while such
  // lines exist.
  if (order.tripLines.length && (isOtherMode || method !== order.pullRepairMethod))
    fail(500, '已有上门/拉修服务记录，不能修改服务方式和拉修方式')
  // Both amounts are read before anything is written, because either can fail.
  const amount = amountOf(repairFee, '第三方拉修费')
  const storeDiscountFee = amountOf(body.consumerBillSummaryDTO.storeDiscountFee, '门店优惠')

  if (isOtherMode) steps.log(order, '', `服务方式改为${labelIn('service_mode', serviceMode)}`)
  Object.assign(order, { serviceMode, pullRepairMethod: method })
  // A discount that is not given keeps its old value, whereas the vehicle number is overwritten
  // even with nothing. A confirmed fee stays untouched.
  if (storeDiscountFee !== undefined) order.storeDiscountFee = storeDiscountFee
  order.trip.dispatchVehicleNumber = dispatchVehicleNumber
  if (!order.fee.confirmed) order.fee = { type: repairFeeType || undefined, amount }
}

export default [
  post<typeof createWorkOrder>(`${path}/create`)(({ user, body: { orderBase, orderUser } }) => {
    if (user.kind === 'agent' || user.kind === 'agentStore') fail(500, '没有该操作的权限')
    const vehicle = vehicleOf(orderBase.productVin)
    const service = { serviceType: orderBase.serviceType ?? '', serviceMode: orderBase.serviceMode ?? '' }
    checkMode(service.serviceType, service.serviceMode)
    // Type "4" is for vehicles that are not activated, all others for activated ones. The
    // comparison is true for the two wrong pairs: "4" with an activation time, or another type
    // without one.
    if ((service.serviceType === '4') === !!vehicle.activateTime)
      fail(500, vehicle.activateTime ? '该车已激活，不可创建售前工单' : '该车未激活，不可创建售后工单')
    // Searches the orders of all departments, so the twin may be one that this user cannot read. A
    // finished order or another service type does not block a new one.
    const twin = workOrders.rows.find(
      order => isOpen(order) && order.vehicle === vehicle && order.serviceType === service.serviceType,
    )
    if (twin) failAsRepeat(500, `该车已有未完成的同类工单 ${twin.orderCode}，请勿重复创建`)
    const store = serviceStore(orderBase.storeCode)
    // Booked before the order is raised, so a full slot leaves no order behind.
    const slot = book(store, orderBase.capacityCode, allowsFull(service))

    const order = steps.raise({
      ...service,
      orderSource: user.store ? '3' : '2',
      faultCode: orderBase.faultCode ?? '',
      serviceNeedsDesc: orderBase.serviceNeedsDesc ?? '',
      vehicle,
      customer: orderUser,
      provider: store.merchant!,
      readers: [user.department],
    })
    // The order needs its store first, as the engineer comes from there. Only a direct store gets
    // its first engineer at once; elsewhere the order waits to be assigned.
    steps.dispatch(order, store, slot)
    const autoDispatchWorker = store.kind === 'directStore'
    if (autoDispatchWorker) steps.assign(order, engineersOf(store)[0]!)
    return { orderCode: order.orderCode, richOrderCode: order.richOrderCode, data: { autoDispatchWorker } }
  }),

  post<typeof api.saveWorkOrderProcess>(`${path}/processSave`)(({ user, body }) =>
    save(changeOrder(user, body.richOrderCode), body),
  ),

  post<typeof api.dispatchWorkOrderToStore>(`${path}/dispatchOrder`)(({ user, body }) => {
    // Statuses "12" and "3" are missing here, so an order can no longer be passed on once it has
    // got that far.
    const order = changeOrder(user, body.richOrderCode, ['1', '2', '0', '11'], 'dispatchToStore')
    const store = serviceStore(body.storeCode)
    // The booking is evaluated before dispatch is called, so if it fails the order stays with its
    // previous store.
    steps.dispatch(order, store, book(store, body.capacityCode, allowsFull(order), order))
    // Lets the department that passed the order on still read it, though no longer change it
    // unless it works on it in another way.
    order.readers.push(user.department)
    // the previous store did the home visit or towing
    order.trip = {}
  }),

  post<typeof api.dispatchWorkOrderToEngineer>(`${path}/dispatchWorker`)(({ user, body }) => {
    // Besides "2", the later open statuses are accepted, so an engineer can also be replaced.
    // Status "1" is left out because such an order has no store.
    const order = changeOrder(user, body.richOrderCode, ['2', '0', '11', '12', '3'], 'assign')
    const engineer = engineersOf(order.store!).find(one => one.engineerCode === body.serviceEngineer)
    steps.assign(order, engineer ?? fail(500, '该工程师不属于工单的服务门店'))
  }),

  post<typeof api.reportVehicleDispatched>(`${path}/dispatched`)(({ user, body }) => {
    // "11" is accepted too, so the vehicle can be reported again with another number.
    const order = changeOrder(user, body.richOrderCode, ['0', '11'], 'vehicleDispatched')
    if (order.serviceMode !== '3') fail(500, '只有拖车服务需要派车')
    if (!order.pullRepairMethod) fail(500, '请先在基本信息中选择拉修方式')
    steps.sendVehicle(order, body.dispatchVehicleNumber || fail(500, '请填写车牌号'))
  }),

  post<typeof api.reportVehiclePickedUp>(`${path}/pickedUp`)(({ user, body }) => {
    // Read first because the required status depends on the mode: a towing must have its vehicle
    // sent ("11"), otherwise the order must be at "0".
    const { serviceMode } = readOrder(user, body.richOrderCode)
    const order = changeOrder(
      user,
      body.richOrderCode,
      [serviceMode === '3' ? '11' : '0'],
      'receivedOrRescued',
    )
    if (serviceMode !== '1' && serviceMode !== '3') fail(500, '到店服务无需接车')
    // The stored location marks the arrival as done. Passing the order to a store clears it, so
    // the next store can record its own.
    if (order.trip.rescuePickupLocation) failAsRepeat(500, '已记录接车/救援位置')
    const location =
      body.isRepairLocation === '1'
        ? order.customer.userAddress!
        : addressNear(order, body.userLatitude, body.userLongitude)
    steps.arrive(order, location)
  }),

  post<typeof api.startWorkOrderProcessing>(`${path}/process`)(({ user, body }) => {
    const order = changeOrder(user, body.richOrderCode, ['0', '12'], 'startProcessing')
    // Mode "2" starts without an arrival. In the other modes status "0" alone does not show that
    // the engineer has arrived, so the location is required.
    if (order.serviceMode !== '2' && !order.trip.rescuePickupLocation) fail(500, '请先完成接车/救援')
    steps.start(order)
  }),

  post<typeof api.completeWorkOrder>(`${path}/complete`)(({ user, body }) => {
    const isService = body.completedMode === 1
    const right = isService ? 'serviceComplete' : 'consultationComplete'
    const order = changeOrder(user, body.richOrderCode, ['3'], right)
    if (order.cancellation?.cancelStatus === '2') fail(500, '用户已申请取消，请先处理取消申请')
    // Method "1" needs a fee above zero. feeOf gives 0 for a fee by invoice unless there is
    // exactly one invoice, so none or two also stop the completion here.
    if (order.pullRepairMethod === '1' && !feeOf(order)) fail(500, '第三方拉修费不能为空')
    // parts that are only saved are neither billed nor taken from the stock
    if (!partsOf(order).every(isSubmitted)) fail(500, '备件更换明细中有未提交的备件，请先提交或删除')
    steps.complete(order, isService)
    followOrder(order)
    if (isService) addToSettlement(order)
    // A code that is not among the store's advisors leaves the name undefined and does not fail.
    order.serviceAdvisorName = advisorsOf(order.store!).find(
      ({ userCode }) => userCode === body.serviceAdvisorCode,
    )?.userName
    if (body.userLatitude)
      order.repairLocation = addressNear(order, Number(body.userLatitude), Number(body.userLongitude))
    // Null after a mere consultation, even if a replaced battery is recorded.
    return { oldPartCode: (isService && order.oldPartCode) || null }
  }),

  post<typeof api.reopenWorkOrder>(`${path}/return`)(({ user, body }) => {
    // Only "4", the result of a completed service, can be reopened, and its settlement entry is
    // withdrawn with it.
    const order = changeOrder(user, body.richOrderCode, ['4'], 'reopenTicket')
    steps.reopen(order)
    followOrder(order)
    removeFromSettlement(order)
  }),

  post<typeof api.cancelWorkOrder>(`${path}/cancel`)(({ user, body }) => {
    // "11" and "12" are missing, so a towing cannot be cancelled between sending the vehicle and
    // starting the work.
    const order = changeOrder(user, body.richOrderCode, ['1', '2', '0', '3'], 'cancelService')
    const reason =
      cancelReasons.find(({ cancelCode }) => cancelCode === body.cancelReasonCode) ??
      fail(500, '请选择取消原因')
    // A comment of spaces counts as missing. This must stay above removeLines, or a refused
    // request would already have lost its lines.
    if (reason.needComment && !body.cancelComment?.trim()) fail(500, '请输入原因说明')
    removeLines(order)
    steps.cancel(order, reason.cancelCode, body.cancelComment)
    followOrder(order)
    attach(order, 'CANCEL_ORDER', body.cancelAttachments)
  }),

  post<typeof api.fillCallResponseTime>('/zentrik-aftersale/zentrik/call/app/responseTime/fill')(
    ({ user, body }) => {
      // Needs only read access and sets no condition on the status. The first call fixes the
      // response time and logs the contact; later calls just return the phone number, or null if
      // there is none.
      const order = readOrder(user, body.richOrderCode)
      if (!order.responseTime) {
        order.responseTime = now()
        steps.log(order, '', `${user.name} 联系用户`)
      }
      return order.customer.userPhone ?? null
    },
  ),
]
