import { get, post } from '@/signin/request'

export interface WorkOrderStatistic {
  unCompleteCount?: number | string
  dueSevenDayCount?: number | string
  negativeCount?: number | string
  negativeToAppealCount?: number | string
}

export const fetchWorkOrderHomeStatistic = () =>
  get<WorkOrderStatistic | null>('/zentrik-aftersale/zentrik/workOrder/list/home/statistic')

export const completeWorkOrder = (order: {
  id: string
  /** 1 after a repair, 2 after advice alone. */
  completedMode: 1 | 2
  serviceType?: string
  richOrderCode?: string
  serviceMode?: string
  orderCode?: string
  /** WGS84; empty texts where the phone does not say. */
  userLatitude: number | string
  userLongitude: number | string
  serviceAdvisorCode?: string
  serviceAdvisorName?: string
}) => post('/zentrik-aftersale/zentrik/workOrder/complete', order)

export interface CancelReason {
  cancelCode: string
  cancelReasonName: string
  needComment?: boolean | number | string
}

export const fetchCancelReasonList = (params?: { cancelClient: '2' }) =>
  get<CancelReason[]>('/zentrik-aftersale/zentrik/workOrder/support/cancel/reason/list', params)
