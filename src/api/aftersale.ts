import type { BillingHeader } from './beforesale'
import type { ProductPicture } from './goodsPrice'
import type { PageQuery } from './query'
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
  /** How much of that a promotion or a rebate takes off. */
  activityDiscountFee?: number | string
  activityDiscountAmount?: number | string
  rebateDiscountFee?: number | string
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

  snInfoList?: SnInfo[] | null
  /** The same, as orders keep it. */
  vehicleInfoList?: SnInfo[] | null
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

export interface WorkOrderStatistic {
  unCompleteCount?: number | string
  dueSevenDayCount?: number | string
  negativeCount?: number | string
  negativeToAppealCount?: number | string
}

export const fetchWorkOrderHomeStatistic = () =>
  get<WorkOrderStatistic | null>('/zentrik-aftersale/zentrik/workOrder/list/home/statistic')

export interface OldPartsStatistic {
  /** What the merchant gets for the parts that have not gone back to the factory yet, and how many they are. */
  priceMerchant?: number | string
  quantity?: number | string
}

export const fetchOldPartsReturnStatistics = () =>
  post<OldPartsStatistic | null>(
    '/zentrik-aftersale/oldPartsReturnFactoryDetail/oldPartsReturnFactoryStatistics',
    {},
  )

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

/** A product that is replaced instead of repaired, and what that costs within the warranty and after it. */
export interface NonRepairProduct {
  applyType?: number | string
  flowNo?: string
  classifyName?: string
  itemName?: string
  serviceType?: string
  processMethod?: string
  warrantyMonths?: number | string
  inWarrantyAmount?: number | string
  outWarrantyAmount?: number | string
}

/** Those of a price approval; the query travels in the address. */
export const fetchNonRepairProductsByApprovalNo = ({ items, ...page }: PageQuery) =>
  post<NonRepairProduct[]>(
    '/zentrik-aftersale/zentrik/workOrder/nonrepairproduct/getListByApprovalNo',
    undefined,
    { params: { ...page, items: JSON.stringify(items) } },
  )
