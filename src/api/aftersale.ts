import type { BillingHeader } from './beforesale'
import type { ProductPicture } from './goodsPrice'
import { get, post } from '@/signin/request'

/** What is recorded of one unit of a part that has to be traced. */
export interface SnInfo {
  /** The frame number. */
  vin: string
  motorCode: string
  /** Photos of the frame number, the motor and the certificate of conformity. */
  vinPic: string
  motorPic: string
  confCertPic: string
}

/** "1" where every unit needs it. */
export interface MaterialFlags {
  isVin?: string
  isElectricalMachinery?: string
  isCertificate?: string
}

interface ProductFacts {
  pctPics?: ProductPicture[] | null
  applicableCarList?: { modelCode?: string; modelName: string }[] | null
  /** "1" for a battery. */
  componentType?: string
  partPictureMaterial?: MaterialFlags | null
}

/** A product, or a line of a cart, an order, a return or a transfer. Each service names the same facts its own way. */
export interface ProductLine extends ProductFacts {
  id?: string
  productDto?: ProductFacts | null

  pctCode?: string
  partCode?: string
  productAbbreviation?: string
  partName?: string
  pctName?: string
  productPictureList?: ProductPicture[] | null
  activityName?: string
  itemMemo?: string

  pctPrice?: number | string
  /** What the line costs in all; an order calls it `pctFee`. */
  pctAmount?: number
  pctFee?: number
  minOrderQty?: number | string | null

  pctQty?: number | string
  orderQty?: number | string
  shipQty?: number | string
  /** What is still to be shipped. */
  pendShipQty?: number
  /** What is in stock. */
  curQty?: number | string
  inventoryQct?: number | string

  vin?: string
  orderNo?: string
  deliveryNo?: string
  logisticsNo?: string
  logisticsCompany?: string
  signDate?: string

  /** 1 when the battery travels with the vehicle, 0 when it does not. */
  batteryWithCar?: number | string
  snInfoList?: SnInfo[] | null
  /** Ticked by the user. */
  selected?: boolean
}

/** The headers that an order of this type can be billed to. */
export const fetchOrderHeaderList = (params: { orderType: string }) =>
  get<BillingHeader[]>('/zentrik-aftersale/order/headerList', params)

export const setDefaultHeader = (headerId: string) =>
  post('/zentrik-aftersale/order/defaultHeaderSet', undefined, { params: { headerId } })

/** One step of a shipment on its way, in no particular order. */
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

export const getVehicleInfoByVin = (params: { vin: string }) =>
  get<{ motorCode?: string } | null>('/zentrik-aftersale/order/vehicleInfoByVin', params)

/** Keeps what was recorded of the units of a cart's line. */
export const updateItemSnInfo = (line: { id?: string; snInfoList: SnInfo[] }) =>
  post('/zentrik-aftersale/cart/updateItemSnInfo', line)

/** An order, a return or a transfer between merchants and stores. */
export interface OrderRecord {
  orderNo: string
  orderType: string
  /** 1 for spare parts, 2 for derivatives. */
  accessoryType: number
  orderStatus: string
  createTime: string
  submitTime?: string
  requestedDeliveryDate?: string
  /** What the user may do with it now. */
  dispatch: string[]
  orderAmount: number
  rebateAmount?: number
  headerDto?: BillingHeader | null

  merchantCode?: string
  merchantName?: string
  /** Who orders, where that is a store. */
  storeCode?: string
  storeName?: string

  warehouseCode?: string
  province?: string
  provinceName?: string
  city?: string
  cityName?: string
  district?: string
  districtName?: string
  detailAddr?: string
  linkMan?: string
  linkPhone?: string

  orderItemList: ProductLine[]
  /** What was shipped and waits to be signed for, and what was. */
  pendSignItemList: ProductLine[]
  signedItemList: ProductLine[]
}

export const getOrderDetail = (params: { orderNo: string }) =>
  get<OrderRecord>('/zentrik-aftersale/order/detail', params)
