import { get } from '@/signin/request'

/** An event in the tracking of a shipment. The events are not sorted. */
export interface LogisticsTrack {
  trackingTypeSc?: number | string
  trackingDate?: string
  province?: string
  city?: string
  countryId?: string
  address?: string
  actualDepartDate?: string
  expectDepartDate?: string
  actualArriveDate?: string
  expectArriveDate?: string
  remark?: string
}

export const queryLogistics = (params: { logisticsNo: string }) =>
  get<LogisticsTrack[] | null>('/zentrik-aftersale/order/logisticsQuery', params)
