/*
 * Loads one work order and carries it through its steps, from dispatch to completion, return or
 * cancellation. The functions keep no state: they hand a URL and their argument to the request
 * helpers and return the result. The reads are typed to give null as well, so callers must be
 * ready for an empty answer. The order is named by `richOrderCode`, `orderCode` or `orderNo`,
 * depending on the call, so an argument cannot simply be reused. The step calls also pass the
 * `patient` request options, which the reads and `saveWorkOrderProcess` do without.
 */
import type { Figures, Loose, Texts } from './fields'
import type { UsedRight } from './aftersalePartChange'
import type { Booking, WorkOrderKeys, WorkOrderUser } from './aftersaleWorkOrder'
import type { ServiceProvider, WorkOrderProduct } from './aftersaleWorkOrderSupport'
import { get, patient, post } from '@/signin/request'

const path = '/zentrik-aftersale/zentrik/workOrder'

type Rich = { richOrderCode: string }

export type WorkOrderHead = WorkOrderKeys & { id: string } & Texts<
    | 'orderStatus'
    | 'serviceMode'
    | 'serviceType'
    | 'cancelStatus'
    | 'storeCode'
    | 'productVin'
    | 'productCategory'
    | 'productCategoryCode'
    | 'productSeriesCode'
    | 'productModelCode'
    | 'createTime'
    | 'submitterUid'
    | 'firstOwnerWarranty'
  > & {
    /** Whether the fee for an external towing service has been confirmed. Then it cannot be changed. */
    confirmThirdPartProof?: boolean | null
  }

/** In this call and the next, `orderCode` is the order's `richOrderCode`. */
export const fetchWorkOrderHead = (params: { orderCode: string }) =>
  get<WorkOrderHead | null>(`${path}/detail/head`, params)

/**
 * `allowAppointWhenFull` is `unknown`: it can be handed on to `dispatchWorkOrderToStore` as it is,
 * but must be narrowed before its value is used.
 */
export type WorkOrderBase = Booking &
  ServiceProvider &
  Texts<
    | 'id'
    | 'orderCode'
    | 'orderStatus'
    | 'serviceType'
    | 'serviceMode'
    | 'pullRepairMethod'
    | 'faultCode'
    | 'serviceNeedsDesc'
    | 'serviceAdvisorName'
    | 'storeCode'
    | 'serviceStore'
    | 'storeAddress'
    | 'engineerName'
    | 'productVin'
    | 'productActiveTime'
    | 'dispatchOrderTime'
    | 'dispatchWorkerTime'
    | 'responseTime'
    | 'orderCompletedTime'
    | 'repairLocation'
  > & { allowAppointWhenFull?: unknown }

export type WorkOrderDetail = Loose<{
  workOrderBaseVO: WorkOrderBase
  orderUserVO: WorkOrderUser
  /**
   * The type that `checkWorkOrderVin` returns too, so code for a product looked up by VIN also
   * fits the product of an order.
   */
  orderProductVO: WorkOrderProduct
}>

export const fetchWorkOrderDetail = (params: { orderCode: string }) =>
  get<WorkOrderDetail | null>(`${path}/detail/`, params)

export type VehicleFault = Texts<'faultCode' | 'faultDesc' | 'faultTime'>
export type PartChangeRecord = Texts<
  | 'orderCode'
  | 'storeName'
  | 'oldPartCode'
  | 'oldPartName'
  | 'warrantyStatus'
  | 'repairAction'
  | 'partChangeTime'
>
export type ProductInfo = Texts<
  | 'productVin'
  | 'productModel'
  | 'productCategory'
  | 'product'
  | 'productActiveTime'
  | 'batterySn'
  | 'controllerSn'
  | 'motorSn'
  | 'batteryType'
> &
  Loose<{ recent7DayFaults: VehicleFault[]; partChangeRecords: PartChangeRecord[] }>

/**
 * A read sent as a POST. `WorkOrderHead` has both the keys and the `productVin` that the body
 * needs, provided that its VIN is filled in.
 */
export const fetchWorkOrderProduct = (order: WorkOrderKeys & { productVin: string }) =>
  post<ProductInfo | null>(`${path}/detail/orderProduct`, order)

/** `progress`: 0 pending, 1 active, 2 completed. */
export type ServiceStep = Loose<{ status: number; progress: number }>

export const fetchServiceStatus = (params: Rich) =>
  get<ServiceStep[] | null>(`${path}/app/service/status`, params)

/** An event without a name belongs to the previous entry. */
export type ServiceEvent = Texts<'nodeName' | 'nodeTime' | 'nodeDetail'>

/**
 * The order of the list carries meaning, so group the events before sorting or filtering them.
 * Names "A", none, "B" make two entries, the first with two events.
 */
export const fetchServiceProcess = (params: Rich) =>
  get<ServiceEvent[] | null>(`${path}/app/service/process`, params)

/** A service. For a home visit or a towing, the fee is `homeRepairFeeTotal`; for others, `userStandardLaborCost`. */
export type NonRepairServiceLine = UsedRight &
  Texts<'id' | 'detailCode' | 'recordStatus' | 'nonRepairProductId' | 'itemName' | 'itemCode'> &
  Texts<'warrantyStatusName' | 'matchingWarrantyPolicy' | 'usedEquity' | 'equityTypeName'> &
  Texts<`${'approvalWarrantyStatus' | 'warrantyChangeType'}${'' | 'Name'}`> &
  Figures<'warrantyStatus' | 'equityMileage'> &
  Figures<'userStandardLaborCost' | 'homeRepairFeeTotal' | 'discount' | 'userPay'>

/** The lines of a home visit or a towing. */
export const fetchNonRepairDetail = (params: Rich) =>
  get<NonRepairServiceLine[] | null>(`${path}/detail/nonRepairDetail`, params)

/**
 * Amounts may be numbers or texts. Convert them before adding: "12.5" + 3 gives "12.53", not 15.5.
 */
export type ConsumerBillSummary = Loose<
  { id: string; internalJudgmentData: object } & Record<
    'serviceTotalFee' | 'userDiscountTotalFee' | 'storeDiscountFee' | 'userPayableTotalFee' | 'userPayment',
    number | string
  >
>

export const fetchConsumerBillDetail = (params: { orderNo: string }) =>
  get<ConsumerBillSummary | null>(`${path}/consumerbilldetail/detail`, params)

// ---- the steps of an order

export interface ProcessSave extends Rich {
  consumerBillSummaryDTO: Pick<ConsumerBillSummary, 'id' | 'storeDiscountFee'>
  /**
   * `richOrderCode` is required in this part and the next two as well as at the top level. The
   * types cannot check that all four agree.
   */
  orderBaseSaveDTO: Rich & Texts<'serviceMode' | 'pullRepairMethod'>
  orderProcessSaveDTO: Rich &
    Texts<'dispatchVehicleNumber' | 'repairFeeType'> & { repairFee?: number | string | null }
  partJudgmentDTO: Rich & { orderNo: string }
}

export const saveWorkOrderProcess = (order: ProcessSave) => post(`${path}/processSave`, order)

type Step = Rich & Texts<'id'>

/**
 * `capacityCode` identifies the chosen `AppointmentSlot`, so a store and a slot must be picked
 * before this call.
 */
export const dispatchWorkOrderToStore = (
  order: Step & { storeCode: string; capacityCode: string; allowAppointWhenFull?: unknown },
) => post(`${path}/dispatchOrder`, order, patient)

/**
 * `StoreEngineerRecord` has `engineerCode` and `grade` instead of these names, so a chosen record
 * must be mapped, not just spread into the body.
 */
export const dispatchWorkOrderToEngineer = (
  order: Step & { serviceEngineer: string } & Texts<'engineerGradeCode' | 'engineerName'>,
) => post(`${path}/dispatchWorker`, order, patient)

export const startWorkOrderProcessing = (order: Step) => post(`${path}/process`, order, patient)

export const reportVehicleDispatched = (order: Step & { orderNo: string; dispatchVehicleNumber: string }) =>
  post(`${path}/dispatched`, order, patient)

/**
 * `isRepairLocation` decides which fields go along. With '0' both coordinates must be numbers, so
 * an unknown position cannot be sent as empty text, as `Completion` allows; with '1' the place is
 * a text that may be missing.
 */
export type PickupPlace =
  | { isRepairLocation: '0'; userLongitude: number; userLatitude: number }
  | { isRepairLocation: '1'; rescuePickupLocation?: string | null }

export const reportVehiclePickedUp = (order: Step & { orderNo: string } & PickupPlace) =>
  post(`${path}/pickedUp`, order, patient)

export interface Completion extends Step, Texts<'serviceType' | 'serviceMode' | 'orderCode'> {
  /** 1 after a repair, 2 after advice only. */
  completedMode: 1 | 2
  /** WGS84; empty texts if the phone's position is unknown. */
  userLatitude: number | string
  /**
   * Required like the latitude, so an unknown position is passed as '' and not left out.
   */
  userLongitude: number | string
  serviceAdvisorCode?: string
  serviceAdvisorName?: string
}

/** Returns the code of a replaced part if the maker needs photos of it. */
export const completeWorkOrder = (order: Completion) =>
  post<Texts<'oldPartCode'> | null>(`${path}/complete`, order, patient)

export const reopenWorkOrder = (order: Step) => post(`${path}/return`, order, patient)

export const cancelWorkOrder = (
  order: Rich & {
    /**
     * The same id that the other steps send as `id`.
     */
    orderId: string
    cancelReasonCode: string
    cancelComment: string
    /**
     * Files are named by URL, so they must be uploaded first. Without files, pass an empty list.
     */
    cancelAttachments: { fileName: string; fileUrl: string; bizType: 'CANCEL_ORDER' }[]
  },
) => post(`${path}/cancel`, order, patient)

/** Records the time of the first call to the customer, and returns their phone number. */
export const fillCallResponseTime = (order: Rich) =>
  post<string | null>('/zentrik-aftersale/zentrik/call/app/responseTime/fill', order)
