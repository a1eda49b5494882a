/*
 * Turns a stored work order into the shapes the client reads: list row, head, detail, rescue,
 * product and progress. summaryOf and bookingOf hold the fields that several views share, and
 * baseOf extends them for both the detail and the rescue view. The functions read the order
 * without changing it. Customer and trip are handed on as the same objects, though, so changing
 * them in a result would change the order.
 */
import type { RoadRescueDetail } from '@/api/aftersaleRescue'
import type { WorkOrderListRow } from '@/api/aftersaleWorkOrder'
import type {
  ProductInfo,
  ServiceStep,
  WorkOrderBase,
  WorkOrderDetail,
  WorkOrderHead,
} from '@/api/aftersaleWorkOrderDetail'
import type { WorkOrderProduct } from '@/api/aftersaleWorkOrderSupport'
import { vehicles, type Vehicle } from '../../world/vehicles'
import { archiveOf, replacedIn } from '../ordering/vehicles.calls'
import { faultTypes, modesOf } from './codes'
import { feeOf, filesOf, type WorkOrder } from './orders'
import { addressOf, providerFields } from './stores'

/**
 * Made from the last six characters of the VIN: LZTM52AB5RA100789 gives U100789. A vehicle that
 * isn't activated has no owner.
 */
const ownerOf = ({ vin, activateTime }: Vehicle) => (activateTime ? `U${vin.slice(-6)}` : null)

/**
 * Both owner fields come from the same rule, so first and current owner are equal. An empty
 * activation time is sent as null, with state 2.
 */
export function productOf(vehicle: Vehicle): WorkOrderProduct {
  const { vin, model, activateTime } = vehicle
  return {
    productVin: vin,
    productModel: model.modelName,
    productModelCode: model.modelCode,
    productCategory: archiveOf(vehicle).info?.classifyName,
    productCategoryCode: model.seriesCode === 'T' ? '2' : '1',
    productSeriesCode: model.seriesCode,
    productActiveTime: activateTime || null,
    activateState: activateTime ? 1 : 2,
    firstOwnerUid: ownerOf(vehicle),
    currentOwnerUid: ownerOf(vehicle),
  }
}

export function productInfoOf({ vehicle }: WorkOrder): ProductInfo {
  const { info, faultList } = archiveOf(vehicle)
  // Compared as an object, not by VIN. A vehicle outside this list shows no recent faults,
  // whatever its archive contains.
  const hasPast = vehicles.includes(vehicle)
  return {
    productVin: vehicle.vin,
    productModel: info?.modelName,
    productCategory: info?.classifyName,
    product: info?.partName,
    productActiveTime: info?.activateTime,
    batterySn: info?.batterySn,
    controllerSn: info?.controlSn,
    motorSn: info?.motorSn,
    batteryType: info?.batteryModel,
    recent7DayFaults: (hasPast ? faultList : [])?.map(({ faultCode, faultDetails, faultTime }) => ({
      faultCode,
      faultDesc: faultDetails,
      faultTime,
    })),
    partChangeRecords: replacedIn(vehicle).map(change => ({
      orderCode: change.orderNo,
      storeName: change.store,
      oldPartCode: change.partCode,
      oldPartName: change.partName,
      warrantyStatus: change.warrantyStatus,
      repairAction: change.measures,
      partChangeTime: change.payedTime,
    })),
  }
}

/**
 * The vehicle is reduced to its VIN here, so the whole object doesn't slip into a view through the
 * spread.
 */
const summaryOf = ({ id, orderCode, orderStatus, serviceType, serviceMode, vehicle }: WorkOrder) => ({
  id,
  orderCode,
  orderStatus,
  serviceType,
  serviceMode,
  productVin: vehicle.vin,
})

/**
 * Without a slot all four fields are undefined; the check on the range keeps it from reading
 * "undefined-undefined".
 */
const bookingOf = ({ slot }: WorkOrder) => ({
  bookingDate: slot?.date,
  bookingTimeRange: slot && `${slot.startTime}-${slot.endTime}`,
  bookingStartTime: slot?.startTime,
  bookingEndTime: slot?.endTime,
})

/**
 * The fault names follow the order of faultTypes, not that of the codes on the work order, and a
 * code without a type is dropped. baseOf sends the codes themselves.
 */
export const rowOf = (order: WorkOrder): WorkOrderListRow => ({
  ...summaryOf(order),
  ...bookingOf(order),
  richOrderCode: order.richOrderCode,
  orderSource: order.orderSource,
  userName: order.customer.userName,
  userPhone: order.customer.userPhone,
  userAddress: order.customer.userAddress,
  // names instead of codes, because the list shows this field unchanged
  faultCode: faultTypes
    .filter(({ faultCode }) => order.faultCode.split(',').includes(faultCode))
    .map(({ faultName }) => faultName)
    .join(),
  productModel: order.vehicle.model.modelName,
  productActiveTime: order.vehicle.activateTime,
})

/**
 * An order without a cancellation reports cancelStatus 1, the same value that cancel gives an
 * order nobody had asked to cancel. The confirmed flag becomes a real boolean, as it is unset on a
 * new order.
 */
export function headOf(order: WorkOrder): WorkOrderHead {
  const { productCategory, productCategoryCode, productSeriesCode, productModelCode } = productOf(
    order.vehicle,
  )
  return {
    ...summaryOf(order),
    richOrderCode: order.richOrderCode,
    cancelStatus: order.cancellation?.cancelStatus ?? '1',
    storeCode: order.store?.code,
    productCategory,
    productCategoryCode,
    productSeriesCode,
    productModelCode,
    createTime: order.createTime,
    submitterUid: ownerOf(order.vehicle),
    firstOwnerWarranty: '1',
    confirmThirdPartProof: !!order.fee.confirmed,
  }
}

/**
 * A mode that the service type doesn't offer counts as not allowed.
 */
export const allowsFull = ({ serviceType, serviceMode }: Pick<WorkOrder, 'serviceType' | 'serviceMode'>) =>
  !!modesOf(serviceType).find(mode => mode.serviceModeCode === serviceMode)?.allowAppointWhenFull

/**
 * Store and engineer are optional because an order has neither until it is dispatched and
 * assigned. The address needs its own check, since addressOf can't work without a store.
 */
const baseOf = (order: WorkOrder): WorkOrderBase => ({
  ...summaryOf(order),
  ...bookingOf(order),
  ...providerFields(order.provider),
  pullRepairMethod: order.pullRepairMethod,
  faultCode: order.faultCode,
  serviceNeedsDesc: order.serviceNeedsDesc,
  serviceAdvisorName: order.serviceAdvisorName,
  storeCode: order.store?.code,
  serviceStore: order.store?.name,
  storeAddress: order.store && addressOf(order.store),
  engineerName: order.engineer?.engineerName,
  productActiveTime: order.vehicle.activateTime,
  dispatchOrderTime: order.dispatchOrderTime,
  dispatchWorkerTime: order.dispatchWorkerTime,
  responseTime: order.responseTime,
  orderCompletedTime: order.orderCompletedTime,
  repairLocation: order.repairLocation,
  allowAppointWhenFull: allowsFull(order),
})

export const detailOf = (order: WorkOrder): WorkOrderDetail => ({
  workOrderBaseVO: baseOf(order),
  orderUserVO: order.customer,
  orderProductVO: productOf(order.vehicle),
})

/**
 * The proof stays null until a fee type is set, even if proof files have already been uploaded.
 */
export const rescueOf = (order: WorkOrder): RoadRescueDetail => ({
  workOrderBaseVO: baseOf(order),
  roadRescue: order.trip,
  roadRescueAttachmentList: filesOf(order, 'ENGINEER_RESCUE'),
  thirdPartProof: order.fee.type
    ? {
        repairFeeType: order.fee.type,
        repairFee: feeOf(order),
        thirdFeeProofAttachmentList: filesOf(order, 'THIRD_FREE_PROOF'),
      }
    : null,
  orderCancelVO: order.cancellation ?? null,
  cancelAttachmentList: filesOf(order, 'CANCEL_ORDER'),
})

/**
 * These are the numbers the client gets for each step. They are neither order statuses nor
 * positions in the list, hence the indexOf below.
 */
const step = { waiting: 1, rescuing: 2, arrived: 3, working: 4, served: 7, advised: 8 }

/**
 * Lists the steps for the order's mode and marks each with 2 for done, 1 for current and 0 for
 * still to come.
 */
export function stepsOf({ orderStatus, serviceMode, trip }: WorkOrder): ServiceStep[] {
  // Mode 1 and mode 3 have one extra step on the way. Any other mode has none and falls back to
  // the empty list.
  const onTheWay = { 1: [step.arrived], 3: [step.rescuing] }[serviceMode as '1' | '3'] ?? []
  // The last step depends on how the order ended, and until then it is the one for a service. Mode
  // 3 gives 1, 2, 4, 7, or 1, 2, 4, 8 in status 5.
  const road = [step.waiting, ...onTheWay, step.working, orderStatus === '5' ? step.advised : step.served]
  // The position of the current step. Once the trip has begun it is 1 for the modes with an extra
  // step and stays 0 for the others.
  let reached = trip.dispatchTime || trip.rescuePickupTime ? onTheWay.length : 0
  // The position differs by mode: 2 with an extra step, 1 without.
  if (orderStatus === '3') reached = road.indexOf(step.working)
  // One past the last position, so every step counts as done.
  if (orderStatus === '4' || orderStatus === '5') reached = road.length
  // A mode 3 order in status 3 has reached = 2, which gives the progress values 2, 2, 1, 0.
  return road.map((status, place) => ({ status, progress: place < reached ? 2 : place === reached ? 1 : 0 }))
}
