/*
 * Covers the application for returning a sold vehicle: initial values, a check of the vehicle's
 * number, submission, and reading it back by `id` or by `flowNo`. One type, `VehicleReturn`,
 * serves as form, request and stored record, which is why its fields are all optional and a reader
 * cannot count on any of them.
 */
import { get, patient, post } from '@/signin/request'

/** An application to take a sold vehicle back. */
export interface VehicleReturn {
  id?: string
  flowNo?: string
  createUserName?: string
  createTime?: string
  approvalTime?: string
  approveStatus?: number | string
  storeName?: string
  merchantName?: string
  serviceArea?: string
  serviceManager?: string
  returnReason?: string
  userName?: string
  userPhone?: string
  attachmentList?: { fileName?: string; fileUrl?: string; uid?: string }[] | null
  productVin?: string
  productSn?: string
  productCode?: string
  productName?: string
  productActiveTime?: string
  productCategory?: string
  productCategoryName?: string
  productSeries?: string
  productSeriesName?: string
  productModel?: string
  productModelName?: string
}

/**
 * Shares no field name with `VehicleReturn`, so spreading it into an application fills none of the
 * `product…` fields; each value has to be assigned by name.
 */
export interface ReturnedVehicle {
  vehicleSn?: string
  partCode?: string
  partName?: string
  activateTime?: string
  classifyCode?: string
  classifyName?: string
  seriesCode?: string
  seriesName?: string
  modelCode?: string
  modelName?: string
}

const returns = '/zentrik-aftersale/workorder/vehiclereturns'

/**
 * Null can occur at two levels, the reply itself and `productInfoVo` inside it, so both need a
 * check before the vehicle is read.
 */
export const checkReturnVin = (vehicle: { productVin: string }) =>
  post<{ productInfoVo?: ReturnedVehicle | null } | null>(`${returns}/checkVin`, vehicle)

/** The initial values of an application: the user's store and the people in charge of it. */
export const getVehicleReturnFormInfo = () => get<VehicleReturn | null>(`${returns}/formInfo`)

export const getVehicleReturnDetail = (id: string) => get<VehicleReturn | null>(`${returns}/detail`, { id })

export const getVehicleReturnByFlowNo = (flowNo: string) =>
  get<VehicleReturn | null>(`${returns}/detailByFlowNo`, { flowNo })

/** "Resturns" is the backend's spelling. */
export const submitVehicleReturn = (application: VehicleReturn) =>
  post('/zentrik-aftersale/vehicleResturns/submit', application, patient)
