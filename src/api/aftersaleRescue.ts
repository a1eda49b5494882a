import type { Loose, Texts } from './fields'
import type { WorkOrderBase } from './aftersaleWorkOrderDetail'
import { del, get, patient, post } from '@/signin/request'

const orders = '/zentrik-aftersale/zentrik/workOrder'
const invoices = '/zentrik-aftersale/zentrik/thirdpartinvoice'

export interface NewAttachment {
  fileName: string
  fileUrl: string
}
export interface WorkOrderAttachment extends NewAttachment {
  id: string
}

export type RoadRescue = Texts<
  | 'dispatchTime'
  | 'dispatchVehicleNumber'
  | 'rescuePickupTime'
  | 'rescuePickupLocation'
  | 'maintenanceMileage'
>

export type CancelInfo = Texts<
  | 'cancelStatus'
  | 'userApplyCancelTime'
  | 'cancelReasonCode'
  | 'cancelComment'
  | 'processTime'
  | 'processComment'
>

export type RoadRescueDetail = Loose<{
  workOrderBaseVO: WorkOrderBase
  roadRescue: RoadRescue
  roadRescueAttachmentList: WorkOrderAttachment[]
  thirdPartProof: Loose<{
    /** How the fee is proven: "1" by an invoice, "2" by photos. */
    repairFeeType: string
    repairFee: number | string
    thirdFeeProofAttachmentList: WorkOrderAttachment[]
  }>
  orderCancelVO: CancelInfo
  cancelAttachmentList: WorkOrderAttachment[]
}>

export const fetchRoadRescueDetail = (params: { orderId?: string; orderNo: string; richOrderCode: string }) =>
  get<RoadRescueDetail | null>(`${orders}/detail/roadRescueDetail`, params)

/** Photos of the work, or proofs of the fee for an external towing service. */
export type AttachmentKind = 'ENGINEER_RESCUE' | 'THIRD_FREE_PROOF'

export const saveWorkOrderAttachment = (files: {
  bizType: AttachmentKind
  relatedCode: string
  attachmentDTOList: NewAttachment[]
}) => post(`${orders}/attachment/save`, files, patient)

export const removeWorkOrderAttachment = (params: { ids: string }) =>
  del(`${orders}/attachment/remove`, params)

/** Fails if the fee for an external towing service, or its proof, is missing. */
export const checkNonRepair = (params: { richOrderCode: string }) => get(`${orders}/checkNonRepair`, params)

/** Confirms the fee, which cannot be changed afterwards. The backend expects a GET. */
export const confirmThirdPartyProof = (params: { richOrderCode: string }) =>
  get(`${orders}/confirmThirdPartProof`, params, patient)

export type ThirdPartyInvoice = { id: string } & Loose<{
  invoiceTotal: number | string
  invoiceNumber: string
  settlementStatus: string
  fileName: string
  attachmentItineraryList: NewAttachment[]
}>

export const fetchThirdPartyInvoiceList = (params: { orderNo: string }, options?: { background: true }) =>
  get<ThirdPartyInvoice[] | null>(`${invoices}/list`, params, options)

type InvoiceVisit = { orderNo: string; appOrPc: 'APP' }

/** Returns the address of the page for uploading an invoice. */
export const saveThirdPartyInvoice = (visit: InvoiceVisit) =>
  post<Texts<'data'> | null>(`${invoices}/save`, visit)

/** Returns the address of the page that shows the invoice. */
export const fetchThirdPartyInvoice = (visit: InvoiceVisit) =>
  post<Loose<{ data: Texts<'data'> }> | null>(`${invoices}/getInvoice`, visit)

export const removeThirdPartyInvoice = (which: { ids: string; orderNo: string }) =>
  post(`${invoices}/removeData`, which, { params: { ids: which.ids } })

export const bindInvoiceItinerary = (invoice: { id: string; itineraryAttachment: NewAttachment }) =>
  post(`${invoices}/bindItinerary`, invoice, patient)
