import { get, patient, post } from '@/signin/request'

/** A billing header that an agent can order with. */
export interface SaleOrderHeader {
  sapCustomerCode: string
  customerName: string
  /** 1 for the agent's default header. */
  isDefaultAgentHeader?: number
}

export const fetchSaleOrderHeaderList = () => get<SaleOrderHeader[]>('/zentrik-sale/order/headerList')

interface Choice {
  code: string
  name: string
}

/** A model in one colour, with the packing and certificate of one production base. */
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
    /** Only in the cart: the id of the line, once it has been stored, and its quantity. */
    cartId?: string | null
    pctQty?: number | string | null
  }[]
}

/** A set of accessories that is offered with a model. */
export interface VehicleBundle {
  id: string
  /** "1" for all variants, "2" for the variant in `relationId` and `relationCode`. */
  relationType?: string
  relationId?: string
  relationCode?: string
  /** If a variant has bundles of both types, its quantity belongs to the one with type "0", not "1". */
  bundleType?: string
  /** Only in the cart: the quantity. */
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
  /** Types of packing. `relationCode` is the production base. */
  globalCarStatuses: (Choice & { relationCode: string })[]
  /** `relationCode` is the production base, `relationCode2` the type of packing. */
  certifiedModels: (Choice & { relationCode: string; relationCode2: string })[]
  products: VehicleVariant[]
  bundles: VehicleBundle[]
}

/** A model, and the billing header to order it with. */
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
  /** The current stock. */
  handInventory?: number
  /** The production of the next three days. */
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
}) => post('/zentrik-sale/cart/merchant/addItem', cart, patient)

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

/** Returns the id of the cart's line. */
export const updateSaleCartNum = (line: CartProductCount | CartPackageCount) =>
  post<string>('/zentrik-sale/cart/updateCartNum', line)

export interface OrderStatistic {
  /** A point for each day of the period. */
  series?: { points?: { value?: number | string }[] }
  summary?: { weekTotal?: number | string; monthTotal?: number | string }
}

export const fetchOrderStatistic = (period: { startDate: string; endDate: string }) =>
  post<OrderStatistic | null>('/zentrik-sale/order/indexOrderStatistic', period)
