/*
 * Looks up the choices needed to create, dispatch or cancel a work order, and changes nothing
 * itself. The results feed each other: a service type narrows the service modes, and a store query
 * leads to stores, their days and their slots. The chosen `storeCode` then selects engineers and
 * advisors, and goes with the slot's `capacityCode` into `dispatchWorkOrderToStore`.
 */
import type { Loose, Texts } from './fields'
import { get, post, type PageResult } from '@/signin/request'

const path = '/zentrik-aftersale/zentrik/workOrder/support'

export type WorkOrderProduct = Texts<
  | 'productVin'
  | 'productModel'
  | 'productModelCode'
  | 'productCategory'
  | 'productCategoryCode'
  | 'productSeriesCode'
  | 'productActiveTime'
  | 'firstOwnerUid'
  | 'currentOwnerUid'
> & {
  /** 1 activated, 2 not. */
  activateState?: number | null
}

export const checkWorkOrderVin = (params: { vin: string }) =>
  get<WorkOrderProduct | null>(`${path}/vin/check`, params)

export const fetchFaultTypeList = () =>
  get<{ faultCode: string; faultName: string }[] | null>(`${path}/fault/list`)

// the backend's path has two slashes
export const fetchServiceTypeList = () =>
  get<{ serviceTypeCode: string; serviceTypeName: string; dictKey: string }[] | null>(
    '/zentrik-aftersale/zentrik//workOrder/support/serviceType/list',
  )

export interface ServiceMode {
  serviceModeCode: string
  serviceModeName: string
  allowAppointWhenFull?: unknown
}

export const fetchServiceModeList = (params: Texts<'serviceType'>) =>
  get<ServiceMode[] | null>(`${path}/serviceMode/list`, params)

interface CancelReason {
  /**
   * Sent as `cancelReasonCode` when the order is cancelled.
   */
  cancelCode: string
  cancelReasonName: string
  /**
   * May be a boolean, a number or a text, so a plain truth test is not enough: the text "0" counts
   * as true in JavaScript.
   */
  needComment?: boolean | number | string
}

/**
 * Without an argument, the request carries no `cancelClient` at all.
 */
export const fetchCancelReasonList = (params?: { cancelClient: '2' }) =>
  get<CancelReason[] | null>(`${path}/cancel/reason/list`, params)

export interface AppointmentSlot {
  startTime: string
  endTime: string
  remainingAmount: number
  capacityCode: string
  timeSpanCategory?: string
  bookingStartTime?: string
  bookingEndTime?: string
}

export interface AppointmentDay {
  date: string
  /**
   * May be missing or null, so treat both as a day without slots.
   */
  appointmentItemList?: AppointmentSlot[] | null
}

export type ServiceProvider = Texts<
  'serviceProviderCode' | 'serviceProviderName' | 'serviceProviderSapCode' | 'serviceProviderHeaderName'
>

export type ServiceStoreRecord = ServiceProvider &
  Texts<'storeAddress' | 'serviceManager' | 'serviceManagerId' | 'serviceArea'> & {
    storeCode: string
    storeName: string
    appointmentDateList?: AppointmentDay[] | null
  }

export type ServiceStoreQuery = Texts<
  'provinceCode' | 'cityCode' | 'districtCode' | 'productCategoryCode' | 'productSeriesCode' | 'serviceType'
> & { faultCodeList?: string[] }

/**
 * Paging and filters sit side by side in the body, unlike the gift list, which puts its filter in
 * `items`. The whole page can be null, not just its rows.
 */
export const fetchServiceStoreList = (
  query: ServiceStoreQuery & { current: number; size: number; keyword?: string },
) => post<PageResult<ServiceStoreRecord> | null>(`${path}/store/list`, query)

/**
 * `engineerCode` stands outside `Loose` as a plain string, and is the value for `serviceEngineer`
 * in `dispatchWorkOrderToEngineer`.
 */
export type StoreEngineerRecord = { engineerCode: string } & Loose<{
  engineerName: string
  grade: string
  /** In the last seven days. */
  uncompletedWorkOrder: number
  estimateDayWorkOrder: number
}>

export const fetchStoreEngineerList = (query: {
  current: number
  size: number
  storeCode?: string
  storeName?: string
}) => post<PageResult<StoreEngineerRecord> | null>(`${path}/store/engineer/list`, query)

/**
 * `completeWorkOrder` takes these two as `serviceAdvisorCode` and `serviceAdvisorName`.
 */
export interface ServiceAdvisorRecord {
  userCode: string
  userName: string
}

export const fetchStoreServiceAdvisors = (params: { storeCode: string }) =>
  get<ServiceAdvisorRecord[] | null>(
    '/zentrik-aftersale/zentrik/workOrder/common/getStoreServiceAdvisor',
    params,
  )

/** Whether the user has this post. The path says "inner engineer", but it works for any post. */
export const checkInnerEngineer = (params: { postCode?: string }) =>
  get<boolean | null>('/zentrik-aftersale/zentrik/workOrder/partJudgment/innerEngineer', params)
