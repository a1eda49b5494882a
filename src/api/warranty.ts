import type { Figures, Texts } from './fields'
import { get, post } from '@/signin/request'

const path = '/zentrik-product-record/zentrik/judgeVehicleRule'

/** `status`: 1 in warranty, 2 out of warranty. Missing values may be the text "null". */
export type Verdict = Figures<'status' | 'warrantyPeriod' | 'extendWarrantyPeriod'> &
  Texts<'warrantyStartTime' | 'warrantyEndTime' | 'warrantyPolicy'>

type Case = Texts<'vin' | 'wordOrderCreateTime' | 'workOrderServiceType'>

export const judgeVehiclePartRule = (part: Case & Texts<'firstCarOwner' | 'sn' | 'partCode'>) =>
  post<Verdict | null>(`${path}/judgeVehiclePartRule`, part)

export const judgeVehicleServiceRule = (service: Case & Texts<'svcCode'>) =>
  post<Verdict | null>(`${path}/judgeVehicleSvcRule`, service)

/** The customer's price for the work (`paonePrice`), and the store's payment for it. */
type LabourPrice = Figures<'paonePrice' | 'releaseBailPrice'>

export const fetchMaintainPriceDetail = (
  params: Texts<'serviceType' | 'maintenanceLevel' | 'classifyCode'>,
) => get<LabourPrice | null>('/zentrik-goods-price/maintainpricedetail/detail', params)
