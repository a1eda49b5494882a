/*
 * Manages what is attached to a work order: services other than repairs, gifts, the customer's
 * rights, the judgement of the parts and the bill as a PDF. The fetch functions supply the ids
 * that the remove functions need. The saves declare no result type, so stored lines are read
 * through the fetch functions. Rights follow a fixed order: a code is generated for the chosen
 * usages, the customer reads it out, and `verifyEquityUsage` sends it back.
 */
import type { Figures, Loose, Texts } from './fields'
import type { EquityUsage, OrderNumbers } from './aftersalePartChange'
import type { NewAttachment, WorkOrderAttachment } from './aftersaleRescue'
import type { NonRepairServiceLine } from './aftersaleWorkOrderDetail'
import type { PageQuery } from './query'
import { del, get, patient, post, type PageResult } from '@/signin/request'

/**
 * Gifts and rescue fees lie directly under this root, beside `workOrder`, hence the two prefixes.
 */
const service = '/zentrik-aftersale/zentrik'
const path = `${service}/workOrder`

type Order = { orderNo: string; richOrderCode: string }

// ---- services other than repairs

export const fetchNonRepairOtherDetail = (params: Texts<'orderId'> & { richOrderCode: string }) =>
  get<NonRepairServiceLine[] | null>(`${path}/detail/nonRepairOtherDetail`, params)

export const saveNonRepairOtherDetail = (line: Order & NonRepairServiceLine) =>
  post(`${path}/saveNonRepairOtherDetail`, line, patient)

export const removeNonRepairOther = (which: Order & { ids: string[] }) =>
  post(`${path}/removeNonRepairOther`, which)

/** Saves the line of a home visit or a towing. */
export const saveNonRepairDetail = (line: Order & NonRepairServiceLine) =>
  post(`${path}/saveNonRepairDetail`, line)

/**
 * A `NonRepairServiceLine` has `itemCode` and `userStandardLaborCost` where this has
 * `nonRepairCode` and `userLaborCost`, so a chosen item must be mapped before it is saved as a
 * line.
 */
export type ServiceItem = Texts<'id' | 'itemName' | 'nonRepairCode'> & Figures<'userLaborCost'>

export const fetchNonRepairProductPage = (query: PageQuery) =>
  post<PageResult<ServiceItem>>(`${path}/nonrepairproduct/getPageByEnable`, query)

/**
 * The distance goes in as `equityMileage`, and the fee comes back as `userStandardRepairFee`. A
 * line keeps its fee in `homeRepairFeeTotal`, so the caller has to copy it there.
 */
export const calcRescueFeeByDistance = (distance: Figures<'equityMileage'>) =>
  post<Figures<'userStandardRepairFee'> | null>(`${service}/rescueFeeStandard/calcFreeByDistance`, distance)

// ---- gifts

export type GiftLine = Texts<'id' | 'product' | 'giftCode'> & Figures<'quantity'>
export type NewGift = Texts<'partName' | 'partCode' | 'productAbbreviation'> & { quantity: number }

/**
 * Asks for a single page of 999 rows, so the result is complete only up to that number of gifts.
 */
export const fetchGiftDistributionList = (orderNo: string) =>
  post<PageResult<GiftLine> | null>(`${service}/giftdistribution/list`, {
    current: 1,
    size: 999,
    items: [{ field: 'orderNo', fieldQueryType: '10', fieldValue: orderNo }],
  })

/**
 * The order's numbers are given once for the whole batch, not in each gift.
 */
export const saveGiftDistributions = (gifts: Order & { giftDistributionOutSvcList: NewGift[] }) =>
  post(`${service}/giftdistribution/saveBatch`, gifts, patient)

/**
 * `ids` is one text in the query here, whereas `removeNonRepairOther` sends a list in the body.
 */
export const removeGiftDistribution = (params: { ids: string }) =>
  del(`${service}/giftdistribution/remove`, params)

// ---- the customer's rights used by an order

export const fetchEquityUsageList = (params: { orderNo: string }) =>
  get<EquityUsage[] | null>(`${path}/equityUsage/list`, params)

export const fetchEquityUsageDetail = (params: { id: string }) =>
  get<EquityUsage | null>(`${path}/equityUsage/detail`, params)

export const removeEquityUsage = (which: OrderNumbers & { idList: string[] }) =>
  post(`${path}/equityUsage/remove`, which)

/** Sends a code to the customer by SMS. */
export const generateEquityVerifyCode = (which: OrderNumbers & { idList: string[] }) =>
  post(`${path}/equityUsage/verifyCode/generate`, which)

export const verifyEquityUsage = (code: OrderNumbers & { verifyCode: string }) =>
  post(`${path}/equityUsage/verify`, code, patient)

// ---- the maker's judgement of the parts, and the customer's bill

/** `judgmentStatus`: 1 judged, 2 not judged yet, 3 information missing, 4 not passed. */
export type PartJudgment = Texts<'innerEngineerName' | 'judgmentStartTime' | 'judgmentDescription'> &
  Loose<{ judgmentStatus: number; judgmentAttachmentList: WorkOrderAttachment[] }>

export const fetchPartJudgmentDetail = (params: { orderCode: string }) =>
  get<PartJudgment | null>(`${path}/partJudgment/detail`, params)

/** The given files are added to those of the stored judgement. */
export const savePartJudgment = (
  judgment: Order & Pick<PartJudgment, 'judgmentStatus'> & { judgmentAttachmentList: NewAttachment[] },
) => post(`${path}/partJudgment/save`, judgment, patient)

/**
 * The order's numbers travel in the query string. The `undefined` holds the place of the body;
 * without it, the options would be sent as the body. The answer names the file and its URL, not
 * its content.
 */
export const exportConsumerBillPdf = (params: OrderNumbers) =>
  post<Texts<'fileUrl' | 'fileName'> | null>(`${path}/consumerbilldetail/exportSummaryPDF`, undefined, {
    params,
  })
