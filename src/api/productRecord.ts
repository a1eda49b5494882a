import type { PageQuery } from './query'
import { get, post, type PageResult } from '@/signin/request'

/** How long a part is under warranty. */
export interface PartWarranty {
  id: string
  partCode: string
  /** In months. */
  warrantyPeriod?: number | string
  /** The start of the warranty. */
  basisTime?: string
  qualityPolicyName?: string
  warrantyRuleId?: string
}

export const fetchPartWarrantyPage = (query: PageQuery) =>
  post<PageResult<PartWarranty>>(
    '/zentrik-product-record/zentrik/partWarrantyInfo/pagePartWarrantyInfo',
    query,
  )

/** The history of a vehicle. */
export interface VehicleArchive {
  info?: {
    vin?: string
    vehicleSn?: string
    partName?: string
    activateTime?: string
    classifyName?: string
    seriesName?: string
    modelName?: string
    batteryModel?: string
    batterySn?: string
    motorSn?: string
    controlSn?: string
    deliverGoodsTime?: string
    productionInStoreTime?: string
  } | null
  /** Missing if the vehicle does not exist. */
  batteryList?: { batterySn: string; firstUseTime?: string; lastUseTime?: string }[] | null
  /** Faults in the last seven days. */
  faultList?: { faultCode: string; faultDetails: string; faultTime: string }[] | null
  /** Parts replaced in the last three months. */
  payedList?:
    | {
        orderNo: string
        store: string
        partCode: string
        partName: string
        measures: string
        payedTime: string
      }[]
    | null
  retailList?:
    | {
        orderNo: string
        workOrderCloseTime: string
        productSeries: string
        productModel: string
        partCode: string
        partName: string
        partSnNumber: string
      }[]
    | null
}

export const getVehicleArchive = (params: { vinSn: string }) =>
  get<VehicleArchive | null>(
    '/zentrik-product-record/zentrik/vehicleActivationInfo/getAppVehicleActivationInfo',
    params,
  )

/** A vehicle that its buyer has activated. */
export interface Activation {
  vin: string
  partName?: string
  activateTime?: string
  /** 1 if it has been booked out of the store's stock, 0 if not. */
  retailOutboundStatus?: number | string | null
}

export const fetchStoreActivationPage = (query: PageQuery) =>
  post<PageResult<Activation>>(
    '/zentrik-product-record/zentrik/vehicleActivationInfo/store/pageActivationInfoWithColor',
    query,
  )

export const fetchMerchantActivationPage = (query: PageQuery) =>
  post<PageResult<Activation>>(
    '/zentrik-product-record/zentrik/vehicleActivationInfo/merchant/pageActivationInfoVo',
    query,
  )

export interface VehicleSnEntry {
  vin?: string
  vehicleSn?: string
}

export const fetchVehicleSnList = (query: PageQuery) =>
  post<PageResult<VehicleSnEntry>>('/zentrik-product-record/zentrik/vehicleActivationInfo/getSnList', query)

export interface VehicleActivationRecord extends VehicleSnEntry {
  partName?: string
  modelCode?: string
  seriesCode?: string
  /** The time when the store signed for it. */
  inStoreTime?: string
  /** 1 if activated. */
  activateState?: number | string
  activateTime?: string
}

export const fetchVehicleActivationPage = (query: PageQuery) =>
  post<PageResult<VehicleActivationRecord>>(
    '/zentrik-product-record/zentrik/vehicleActivationInfo/pageActivationInfoVo',
    query,
  )
