/*
 * Lists work orders, counts them by status, reads the figures for the home page and creates new
 * orders. The list and the status counts take the same `WorkOrderQuery`, so one filter object can
 * drive both and keep them in step. Rows and the reply to a creation both carry `WorkOrderKeys`,
 * the pair of numbers that identifies an order.
 */
import type { Texts } from './fields'
import type { WorkOrderProduct } from './aftersaleWorkOrderSupport'
import { get, patient, post, type PageResult } from '@/signin/request'

const path = '/zentrik-aftersale/zentrik/workOrder'

/**
 * Convert a figure before calculating with it: as a string, "3" + 1 gives "31".
 */
interface WorkOrderStatistic {
  unCompleteCount?: number | string
  dueSevenDayCount?: number | string
  negativeCount?: number | string
  negativeToAppealCount?: number | string
}

export const fetchWorkOrderHomeStatistic = () => get<WorkOrderStatistic | null>(`${path}/list/home/statistic`)

export interface WorkOrderKeys {
  orderCode: string
  /** The order's number, followed by the year in which it was created. */
  richOrderCode: string
}

export type Booking = Texts<'bookingDate' | 'bookingTimeRange' | 'bookingStartTime' | 'bookingEndTime'>

export type WorkOrderListRow = WorkOrderKeys &
  Booking &
  Texts<
    | 'id'
    | 'serviceType'
    | 'serviceMode'
    | 'orderStatus'
    | 'orderSource'
    | 'userName'
    | 'userPhone'
    | 'userAddress'
    | 'faultCode'
    | 'productVin'
    | 'productModel'
    | 'productActiveTime'
  >

export interface WorkOrderQuery {
  current: number
  size: number
  keyword: string
  orderStatus?: string
  timeCategoryQuickSearch?: string
  serviceTypeList?: string[]
  serviceModeList?: string[]
  serviceEvaluationList?: string[]
  timeSpanCategoryList?: string[]
  createStartTime?: string
  createEndTime?: string
  bookingStartTime?: string
  bookingEndTime?: string
}

export const fetchWorkOrderAppList = (query: WorkOrderQuery) =>
  post<PageResult<WorkOrderListRow>>(`${path}/app/list`, query)

/** The number of orders by status. `all` is their sum. */
export type WorkOrderStatusCounts = Record<string, number | null>

/**
 * Leave out `all` when adding up the values: counts of 2 and 3 come with an `all` of 5, and
 * summing everything gives 10. The keys are plain strings, so a misspelt status compiles and
 * yields undefined.
 */
export const fetchWorkOrderStatusStatistic = (query: WorkOrderQuery) =>
  post<WorkOrderStatusCounts | null>(`${path}/app/status/statistic`, query)

export type WorkOrderUser = Texts<
  | 'userName'
  | 'userPhone'
  | 'userAddress'
  | 'userProvince'
  | 'userProvinceName'
  | 'userCity'
  | 'userCityName'
  | 'userDistrict'
  | 'userDistrictName'
>

interface NewWorkOrder {
  orderProduct: WorkOrderProduct
  orderUser: WorkOrderUser & Texts<'firstOwnerUid' | 'currentOwnerUid'>
  orderBase: Texts<
    | 'productVin'
    | 'faultCode'
    | 'serviceNeedsDesc'
    | 'serviceType'
    | 'serviceMode'
    | 'storeCode'
    | 'capacityCode'
  > & { allowAppointWhenFull?: unknown }
  /**
   * The empty tuple type accepts nothing but an empty array, so a new order cannot carry files
   * through this call.
   */
  orderAttachments: []
}

export const createWorkOrder = (order: NewWorkOrder) =>
  post<(WorkOrderKeys & { data?: { autoDispatchWorker?: boolean } | null }) | null>(
    `${path}/create`,
    order,
    patient,
  )
