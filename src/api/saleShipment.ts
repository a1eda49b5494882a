import type { PageQuery } from './query'
import type { Figure } from './saleCart'
import { get, patient, post, type PageResult } from '@/signin/request'

/** A vehicle or battery, found by its frame or serial number. */
export interface ScannedUnit {
  vinOrSn: string
  pctCode?: string
  pctName?: string
  pctModelCode?: string
  pctModelName?: string
  categoryCode?: string
  categoryName?: string
  color?: string
  sellVoltageCapacity?: string
  batteryBrand?: string
  price?: Figure
  /** The stock of this product. */
  quantity?: Figure
}

/** A shipment from the maker to an agent. */
export interface Shipment {
  tmsShipNo: string
  /** 1 not signed for, 3 partly, 2 completely. */
  signStatus: number
  shipTime?: string
  deliveryAmount?: Figure
}

export const fetchTmsShipPage = (query: PageQuery) =>
  post<PageResult<Shipment>>('/zentrik-sale/tmsShip/page', query)

export interface DeliveryLine {
  id: string
  deliveryNo?: string
  saleCompanyDeliveryNo?: string
  sapOrderNo?: string
  deliveryDate?: string
  pctCode?: string
  pctName?: string
  pctModelName?: string
  pctCategoryCode?: string
  color?: string
  deliveryQty?: Figure
  signQty?: Figure
}

export interface DeliveryUnit {
  snNumber: string
  deliveryNo?: string
  pctModelName?: string
  categoryCode?: string
  pctPrice?: Figure
  color?: string
  sellVoltageCapacity?: string
  batteryBrand?: string
  signDate?: string
}

export interface ShipmentDetail {
  baseInfo?: Shipment | null
  orderDeliveryItemList?: DeliveryLine[] | null
  orderDeliveryItemSnList?: DeliveryUnit[] | null
}

export const getTmsShipDetail = (params: { tmsShipNo: string }) =>
  post<ShipmentDetail | null>('/zentrik-sale/tmsShip/detail', undefined, { params })

/** Finds a unit in any shipment that has not been signed for. */
export const getTmsShipSnDetail = (unit: { vinOrSn: string }) =>
  post<ScannedUnit | null>('/zentrik-sale/tmsShip/scanSnDetail', unit)

export interface SignCounts {
  signShipTotal?: Figure
  signVehicleQty?: Figure
  signPartsQty?: Figure
}

/** The quantities to sign for in these shipments; for an empty list, in all shipments. */
export const fetchOneKeySignTip = (numbers: string[]) =>
  post<SignCounts | null>('/zentrik-sale/tmsShip/oneKeySignTip', numbers)

export const oneKeySignTmsShip = (into: { warehouseCode: string }) =>
  post('/zentrik-sale/tmsShip/oneKeySign', into, patient)

export const signTmsShip = (shipment: { tmsShipNo: string; warehouseCode: string }) =>
  post('/zentrik-sale/tmsShip/sign', shipment, patient)

/** Without `tmsShipNo`, the units may belong to any shipment. */
export const scanCodeSignTmsShip = (units: {
  tmsShipNo?: string
  warehouseCode: string
  details: { sn: string }[]
}) => post('/zentrik-sale/tmsShip/scanCodeSign', units, patient)

export const fetchDeliveryLinePage = (query: PageQuery) =>
  post<PageResult<DeliveryLine>>('/zentrik-sale/orderDelivery/pageDeliveryItem', query)

export const fetchDeliveryUnitPage = (query: PageQuery) =>
  post<PageResult<DeliveryUnit>>('/zentrik-sale/orderDelivery/pageDeliveryItemSn', query)

export const fetchVehicleSignDate = (vin: string) =>
  get<{ signDate?: string } | null>('/zentrik-sale/orderDelivery/getSignDate', { vin })
