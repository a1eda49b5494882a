import type { Figures, Loose, Texts } from './fields'
import { get, patient, post, type PageResult } from '@/signin/request'

const lines = '/zentrik-aftersale/zentrik/workOrder/partChange'
const support = '/zentrik-aftersale/zentrik/workOrder/partChangeSupport'

/** The two numbers of a work order, for the calls about its lines. */
export type OrderNumbers = { orderNo: string; richOrderNo: string }

/** The customer's right that covers the price of a part. */
export type UsedRight = Texts<'equityType' | 'equityId' | 'equityName' | 'equitySource'> &
  Figures<'equityFaceValue' | 'equityDiscount' | 'storeSettleFactor'>

/**
 * `recordStatus`: "0" draft, "1" to be redeemed, "2" redeemed, "3" redemption failed. `usageType`: "1" for a part,
 * "2" or "3" for a service.
 */
export type EquityUsage = UsedRight &
  Texts<'id' | 'equityUsageCode' | 'recordStatus' | 'orderNo' | 'usageType' | 'relatedCode'> &
  Texts<'equityUsageStatus' | `verificationCode${'Creator' | 'CreateTime'}` | 'verifier' | 'verificationTime'>

type Sides = Texts<
  | `${'new' | 'old'}Part${'Sn' | 'SnMatch' | 'Code' | 'Name' | 'ComponentType'}`
  | `${'new' | 'old'}ProductModelCode`
  | `is${'New' | 'Old'}SerialControl`
  | 'newPartStock'
  | 'newPartStockCheck'
  | 'isNeedInnerDetermine'
>
type Repair = Texts<
  'repairActionName' | 'repairActionCode' | 'repairGrade' | 'faultyReasonName' | 'faultyReason'
>
type Warranty = Figures<'warrantyPeriodMonth' | 'warrantyExtendPeriod'> &
  Texts<
    | `${'warranty' | 'approvalWarranty' | 'approval'}Status${'' | 'Name'}`
    | `warranty${'StartDate' | 'EndDate' | 'Policy' | 'Source' | 'ChangeType'}`
    | 'approvalReason'
    | 'approvalTime'
    | 'rejectReason'
  >

/** A replaced part. `…SnMatch`: "1" the serial number belongs to the part, "0" it does not, "-1" not checked. */
export type PartChangeLine = Sides &
  Repair &
  Warranty &
  UsedRight &
  Texts<'id' | 'partChangeCode' | 'detailLineStatus' | 'partOrderStatus' | 'usedEquity' | 'equityUsageId'> &
  Texts<'faultCardId' | 'faultCardCreateTime' | 'faultCardCreateUser'> &
  Figures<
    'newPartQuantity' | 'standardPartFee' | 'userLaborCost' | 'storeLaborCost' | 'userCost' | 'userPay'
  > &
  Loose<{ hasNoAmount: boolean; equityUsageDetailVO: EquityUsage }>

export type PartChangeBody = PartChangeLine &
  OrderNumbers & { storeCode: string; equityUsageDTO?: UsedRight & Texts<'id'> }

export const fetchPartChangeList = (params: { orderNo: string }) =>
  get<PartChangeLine[] | null>(`${lines}/list`, params)

export const fetchPartChangeDetail = (params: { id: string }) =>
  get<PartChangeLine | null>(`${lines}/detail`, params)

export const savePartChange = (line: PartChangeBody) => post(`${lines}/save`, line, patient)

/** May return a message for the user. */
export const submitPartChange = (line: PartChangeBody) =>
  post<string | null>(`${lines}/submit`, line, patient)

export const removePartChange = (which: OrderNumbers & { idList: string[] }) => post(`${lines}/remove`, which)

/** Creates an order for the parts that are out of stock. */
export const convertPartChangeToOrder = (order: OrderNumbers & Texts<'storeCode'>) =>
  post(`${lines}/toPartOrder`, order, patient)

export const markPartOutOfWarranty = (line: PartChangeBody) => post(`${lines}/toOutWarranty`, line, patient)

export const requestInWarranty = (line: PartChangeBody) => post(`${lines}/toInWarranty`, line, patient)

export const requestInWarrantyApproval = (
  decision: OrderNumbers & { id: string; approvalStatus: string; rejectReason?: string },
) => post(`${lines}/toInWarrantyApprove`, decision, patient)

// ---- the card that is sent to the factory with an old part

export type FaultCardInfo = Texts<
  'orderCode' | 'oldPartName' | 'oldPartCode' | 'faultCardCreateTime' | 'faultCardCreateUser'
>
type Binding = { faultCardId: string; id: string }

/** Returns nothing for an unused card, or else where it is used. Refuses an unknown code. */
export const validateFaultCardBinding = (binding: Binding) =>
  post<FaultCardInfo | null>(`${lines}/bindFaultCard/validate`, binding)

export const bindFaultCard = (binding: Binding) =>
  post<FaultCardInfo | null>(`${lines}/bindFaultCard`, binding, patient)

// ---- look-ups for a line

export type ReplacementPart = Texts<
  | 'id'
  | 'productName'
  | 'productCode'
  | 'isSerialControl'
  | 'productModelCode'
  | 'stockStatus'
  | 'componentType'
  | 'newPartStockCheck'
  | 'isNeedJudgment'
>

export interface PartQuery extends Texts<'partCode' | 'productModel'> {
  keyword: string
  hasStock: boolean
  productModelCode: string
  storeCode: string
  /** Whether `partCode` is the code of the new part. */
  isNewPart?: '0' | '1'
}

/** Returns all rows at once, despite its name. */
export const fetchNewPartStockPage = (query: PartQuery) =>
  post<PageResult<ReplacementPart> | null>(`${support}/pageNewPartStock`, query)

export const fetchSubstitutePartList = (query: PartQuery) =>
  post<ReplacementPart[] | null>(`${support}/substitute/list`, query)

export type RepairAction = Texts<'id' | 'name' | 'code' | 'repairGrade'>

export const fetchRepairActionList = (
  query: { current: number; size: number; repairActionName: string } & Texts<'oldPartCode' | 'productModel'>,
) => post<PageResult<RepairAction>>(`${support}/repairAction/list`, query)

export type FaultReason = Texts<'id' | 'faultReasonId' | 'faultReasonName' | 'faultCode'>

export const fetchFaultReasonList = (query: Texts<'repairActionCode'>) =>
  post<FaultReason[] | null>(`${support}/faultReason/list`, query)

export const fetchPartPrice = (query: OrderNumbers & Texts<'partCode'>) =>
  post<number | string | null>(`${support}/partPrice`, query)

/** `isChecked`: the part fits the vehicle. */
export type ValidatedSerial = ReplacementPart & { isChecked?: boolean | null }

export const validatePartSn = (query: { productSn: string; storeCode: string; productModelCode: string }) =>
  post<ValidatedSerial | null>(`${support}/snValidate`, query)

export const matchPartSnCode = (query: { productSn: string; productCode: string }) =>
  post<boolean | null>(`${support}/snCode/match`, query)
