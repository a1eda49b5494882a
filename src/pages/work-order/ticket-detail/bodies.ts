/*
 * Builds the request bodies for saving, dispatching and completing a work order, and holds the
 * rules for the towing fee. The functions only combine their arguments and change none of them.
 * Where records are spread, the later fields win, so the order of the fields matters.
 */
import type { Loose } from '@/api/fields'
import type { ThirdPartyInvoice } from '@/api/aftersaleRescue'
import type { WorkOrderKeys } from '@/api/aftersaleWorkOrder'
import type {
  Completion,
  ConsumerBillSummary,
  ProcessSave,
  WorkOrderBase,
  WorkOrderHead,
} from '@/api/aftersaleWorkOrderDetail'
import type { ServiceAdvisorRecord, ServiceStoreRecord } from '@/api/aftersaleWorkOrderSupport'
import { bookingFields, type Appointment } from '@/components/workOrder/appointment'
import { feeProof, towedBy } from '@/components/workOrder/status'
import type { Position } from '@/shell/location'
import { sameCode } from '@/utils/sameCode'

/** The editable fields of an order. Every save sends all of them. */
export type Edits = Loose<{
  serviceMode: string
  pullRepairMethod: string
  dispatchVehicleNumber: string
  repairFeeType: string
  /**
   * An empty text means that no fee has been entered, whereas 0 is a fee.
   */
  repairFee: number | string
  storeDiscountFee: number | string
}>

/** The towing fee. If it is proven by an invoice and the invoices have loaded, it is the total of the only invoice. */
export function towingFee({ repairFeeType, repairFee }: Edits, invoices?: ThirdPartyInvoice[]) {
  if (!sameCode(repairFeeType, feeProof.invoice) || !invoices) return repairFee
  // No invoice or several give 0, so two invoices of 150 are not added up. A single one without a
  // total gives an empty text.
  return invoices.length === 1 ? (invoices[0]!.invoiceTotal ?? '') : 0
}

/**
 * A fee is only required if an outsider towed the vehicle and photos are the proof.
 */
export const lacksFee = ({ pullRepairMethod, repairFeeType, repairFee }: Edits) =>
  sameCode(pullRepairMethod, towedBy.outsider) && sameCode(repairFeeType, feeProof.photos) && repairFee === ''

export function saveBody(
  { orderCode, richOrderCode }: WorkOrderKeys,
  edits: Edits,
  bill?: ConsumerBillSummary | null,
): ProcessSave {
  const { serviceMode, pullRepairMethod, dispatchVehicleNumber, repairFee, repairFeeType } = edits
  // `orderNo` follows the stored judgement, so the code of this order replaces any number in it.
  // Without a bill, the judgement adds no fields.
  return {
    richOrderCode,
    consumerBillSummaryDTO: { storeDiscountFee: edits.storeDiscountFee, id: bill?.id },
    orderBaseSaveDTO: { richOrderCode, serviceMode, pullRepairMethod },
    orderProcessSaveDTO: { richOrderCode, dispatchVehicleNumber, repairFee, repairFeeType },
    partJudgmentDTO: { richOrderCode, ...bill?.internalJudgmentData, orderNo: orderCode },
  }
}

/**
 * The whole store record comes first, so that the order's `id` replaces one of the store.
 */
export const dispatchBody = (
  { richOrderCode }: WorkOrderKeys,
  { id, allowAppointWhenFull }: WorkOrderBase,
  store: ServiceStoreRecord,
  appointment: Appointment,
) => ({
  ...store,
  name: store.storeName,
  address: store.storeAddress,
  serviceStore: store.storeName,
  id,
  richOrderCode,
  ...bookingFields(appointment),
  allowAppointWhenFull,
  dispatchOptType: 'DISPATCH_STORE',
})

/**
 * `id` comes from the base, not from the head. Missing coordinates are sent as empty texts, but
 * without a user code the advisor's fields are left out altogether.
 */
export const completionBody = (
  { richOrderCode, orderCode, serviceMode }: WorkOrderHead,
  { id, serviceType }: WorkOrderBase,
  how: { completedMode: 1 | 2; advisor?: ServiceAdvisorRecord; position?: Position },
): Completion => ({
  id,
  completedMode: how.completedMode,
  serviceType,
  richOrderCode,
  serviceMode,
  orderCode,
  userLatitude: how.position?.latitude ?? '',
  userLongitude: how.position?.longitude ?? '',
  ...(how.advisor?.userCode && {
    serviceAdvisorCode: how.advisor.userCode,
    serviceAdvisorName: how.advisor.userName ?? '',
  }),
})
