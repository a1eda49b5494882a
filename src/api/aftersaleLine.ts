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

/** Each flag is "1" where that item has to be recorded for every unit. */
export interface MaterialFlags {
  isVin?: string
  isElectricalMachinery?: string
  isCertificate?: string
}

interface ProductFacts {
  pctPics?: ProductPicture[] | null
  applicableCarList?: { modelCode?: string; modelName: string }[] | null
  /** The models that the part fits, under the name that this field has in the catalogue. */
  applyCarVOList?: { modelCode?: string; modelName: string }[] | null
  pctAbbrName?: string
  /** "1" for a battery. */
  componentType?: string
  /** "1" for a part whose units are shipped by their serial numbers. */
  snControl?: number | string
  partPictureMaterial?: MaterialFlags | null
  /** The promotion that the price comes from. */
  activityCode?: string
  /** Before all discounts. */
  originalPrice?: number | string | null
  /** 1 when the battery travels with the vehicle, 0 when it does not. */
  batteryWithCar?: number | string | null
}

/** A product, or a line of a cart, an order, a return or a transfer. Each service names the same facts its own way. */
export interface ProductLine extends ProductFacts {
  id?: string
  /** Its number within the order. */
  itemNo?: string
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
  pctAmount?: number | string
  pctFee?: number | string
  /** How much of that amount a promotion or a rebate takes off. */
  activityDiscountFee?: number | string
  activityDiscountAmount?: number | string
  rebateDiscountFee?: number | string
  minOrderQty?: number | string | null
  /** The minimum order quantity, under the name that it has in a transfer. */
  leastQuantity?: number | null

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

  snInfoList?: SnInfo[] | null
  /** The records of the units, under the name that they have in an order. */
  vehicleInfoList?: SnInfo[] | null
  /** Ticked by the user. */
  selected?: boolean
}

export const getVehicleInfoByVin = (params: { vin: string }) =>
  get<{ motorCode?: string } | null>('/zentrik-aftersale/order/vehicleInfoByVin', params)

/** Keeps what was recorded of the units of a cart's line. */
export const updateItemSnInfo = (line: { id?: string; snInfoList: SnInfo[] }) =>
  post('/zentrik-aftersale/cart/updateItemSnInfo', line)
