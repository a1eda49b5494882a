import { get, post } from '@/signin/request'

/** An account that an agent orders with. */
export interface SaleOrderHeader {
  sapCustomerCode: string
  customerName: string
  /** 1 for the agent's default. */
  isDefaultAgentHeader?: number
}

export const fetchSaleOrderHeaderList = () => get<SaleOrderHeader[]>('/zentrik-sale/order/headerList')

interface Choice {
  code: string
  name: string
}

/** One colour of a model, as it is packed and certified for one production base. */
export interface VehicleVariant {
  id: string
  partCode: string
  partName: string
  productModelCode: string
  productOriginLocation: string
  globalCarStatus: string
  certifiedModel: string
  color: string
  sellVoltageCapacity?: string
  batteryBrand?: string
  channelPrice: number
}

export interface AccessoryPackage {
  packageCode: string
  packageName: string
  items: {
    productCode: string
    productName: string
    channelPrice: number
    minCount?: number
    maxCount?: number
    /** In the cart: the id of the item's line, once it was stored, and the item's quantity. */
    cartId?: string | null
    pctQty?: number | string | null
  }[]
}

/** Accessories that are offered with a model. */
export interface VehicleBundle {
  id: string
  /** "1" with every variant, "2" with the one of `relationId` and `relationCode`. */
  relationType?: string
  relationId?: string
  relationCode?: string
  /** A variant's quantity goes to a bundle of type "0" rather than "1". */
  bundleType?: string
  /** In the cart: how many of it. */
  packageQty?: number | string | null
  productPackage: AccessoryPackage
}

export interface VehicleModel {
  modelCode: string
  modelName: string
  /** "A03" for accessories. */
  categoryCode: string
  modelPictures?: { pictureUrl: string }[]
  /** "1" hides the prices. */
  isPriceShow?: string
  channelGuidePrice?: number
  wholesalePrice?: number
  singleCarPrice?: number
  productBrand?: string
  batteryType?: string
  voltageCapacity?: string
  motorRatedPower?: string
  productOriginLocations: Choice[]
  /** Ways of packing; `relationCode` is the production base that offers it. */
  globalCarStatuses: (Choice & { relationCode: string })[]
  /** `relationCode` is the production base, `relationCode2` the way of packing. */
  certifiedModels: (Choice & { relationCode: string; relationCode2: string })[]
  products: VehicleVariant[]
  bundles: VehicleBundle[]
}

/** A model as ordered with one account. */
interface ModelQuery {
  modelCode: string
  sapCode: string
}

export const getFinishedVehicleDetail = (model: ModelQuery) =>
  post<VehicleModel>('/zentrik-sale/cart/finishedAutomobileDetail', model)

export interface VehicleStock {
  partCode: string
  productModelCode: string
  productOriginLocation: string
  globalCarStatus: string
  certifiedModel: string
  /** What is there now. */
  handInventory?: number
  /** What is built within three days. */
  planningScheduling?: number
}

export const fetchCartInventoryQuantity = (model: ModelQuery) =>
  post<VehicleStock[]>('/zentrik-sale/cart/inventory/quantity', model)

interface CartLine {
  sapCustomerCode: string
  pctQty: number
  pctModelCode: string
  pctModelName: string
}

export interface CartProductLine extends CartLine {
  cartType: '01'
  pctCode: string
  pctName: string
  color: string
  globalCarStatus: string
}

export interface CartPackageLine extends CartLine {
  cartType: '02'
  packageCode: string
  packageName: string
  packageQty: number
  partCode: string
  partName: string
  pctCode?: string
}

export const addSaleCartItem = (cart: {
  sapCustomerCode: string
  cartItemProductList: CartProductLine[]
  cartItemPackageList: CartPackageLine[]
}) => post('/zentrik-sale/cart/merchant/addItem', cart)

interface CartProductCount {
  cartType: '01'
  id: string
  pctCode: string
  pctQty: number
}

interface CartPackageCount {
  cartType: '02'
  /** Empty until the backend has stored the line. */
  id: string
  pctCode: string
  pctQty: number
  packageQty: number
  pctModelCode: string
  globalCarStatus: string
  packageCode: string
  sapCustomerCode: string
}

/** Answers with the id of the cart's line. */
export const updateSaleCartNum = (line: CartProductCount | CartPackageCount) =>
  post<string>('/zentrik-sale/cart/updateCartNum', line)

export interface OrderStatistic {
  /** One point for each day of the period. */
  series?: { points?: { value?: number | string }[] }
  summary?: { weekTotal?: number | string; monthTotal?: number | string }
}

export const fetchOrderStatistic = (period: { startDate: string; endDate: string }) =>
  post<OrderStatistic | null>('/zentrik-sale/order/indexOrderStatistic', period)
