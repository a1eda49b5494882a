import type { ProductPicture } from './goodsPrice'
import { get, post } from '@/signin/request'

/** The identification of one unit of a traced part, such as a vehicle. */
export interface SnInfo {
  /** The frame number. */
  vin: string
  motorCode: string
  /** Photos of the frame number, the motor and the certificate of conformity. */
  vinPic: string
  motorPic: string
  confCertPic: string
}

/** Flags: "1" if this item has to be recorded for every unit. */
export interface MaterialFlags {
  isVin?: string
  isElectricalMachinery?: string
  isCertificate?: string
}

interface ProductFacts {
  pctPics?: ProductPicture[] | null
  applicableCarList?: { modelCode?: string; modelName: string }[] | null
  /** The vehicle models that the part fits. The catalogue uses this name. */
  applyCarVOList?: { modelCode?: string; modelName: string }[] | null
  pctAbbrName?: string
  /** "1" for a battery. */
  componentType?: string
  /** "1" if the part is shipped by serial number. */
  snControl?: number | string
  partPictureMaterial?: MaterialFlags | null
  /** The promotion behind the price. */
  activityCode?: string
  /** Before all discounts. */
  originalPrice?: number | string | null
  /** 1 if the battery is shipped with the vehicle, 0 if not. */
  batteryWithCar?: number | string | null
}

/** A product, or a line of a cart, an order, a return or a transfer. Services use different names for the same data. */
export interface ProductLine extends ProductFacts {
  id?: string
  /** The number of the line within the order. */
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
  /** The line's total. Orders call it `pctFee`. */
  pctAmount?: number | string
  pctFee?: number | string
  /** The discounts on that total, from promotions and rebates. */
  activityDiscountFee?: number | string
  activityDiscountAmount?: number | string
  rebateDiscountFee?: number | string
  minOrderQty?: number | string | null
  /** The minimum order quantity, as transfers call it. */
  leastQuantity?: number | null

  pctQty?: number | string
  orderQty?: number | string
  shipQty?: number | string
  /** The quantity still to be shipped. */
  pendShipQty?: number
  /** The quantity in stock. */
  curQty?: number | string
  inventoryQct?: number | string

  vin?: string
  orderNo?: string
  deliveryNo?: string
  logisticsNo?: string
  logisticsCompany?: string
  signDate?: string

  snInfoList?: SnInfo[] | null
  /** The identification of the units, as orders call it. */
  vehicleInfoList?: SnInfo[] | null
  /** Whether the user has ticked the line. */
  selected?: boolean
}

export const getVehicleInfoByVin = (params: { vin: string }) =>
  get<{ motorCode?: string } | null>('/zentrik-aftersale/order/vehicleInfoByVin', params)

/** Stores the identification of the units on a line of the cart. */
export const updateItemSnInfo = (line: { id?: string; snInfoList: SnInfo[] }) =>
  post('/zentrik-aftersale/cart/updateItemSnInfo', line)
