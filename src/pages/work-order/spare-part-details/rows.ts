/*
 * Describes what the spare-part page displays and holds no state of its own. The rows to fill in
 * are built from the current line and its permissions, and open the pickers that are passed in;
 * the read-only rows are a fixed table grouped by section. Both refer to the line by field name.
 * Labels and messages are translation keys, not translated text.
 */
import type { Side } from './line'
import type { Action } from './rules'
import type { PartLine } from './usePartLine'
import type { usePickers } from './usePickers'
import type { PartChangeLine } from '@/api/aftersalePartChange'
import type { Fields } from '@/components/form/field'
import type { InfoRow } from '@/components/record/InfoRows.vue'
import { sameCode } from '@/utils/sameCode'

/**
 * Returns a key and not a text, so key('quantity') gives 'ticketDetail.sparePart.quantity'.
 */
export const key = (name: string) => `ticketDetail.sparePart.${name}`

/** The rows that the user fills in. `part` is their place on the page. */
export function fieldsOf(
  { line, can }: PartLine,
  choose: ReturnType<typeof usePickers>,
): Fields<PartChangeLine> {
  // The side becomes part of the field names, so 'old' gives oldPartSn and oldPartCode. A serial
  // number is required only for a new part under serial control; `required` then holds the message
  // key, and is false otherwise.
  const sideRows = (side: Side): Fields<PartChangeLine> => [
    {
      part: side,
      name: `${side}PartSn`,
      label: key(`${side}PartSn`),
      required: side === 'new' && sameCode(line.isNewSerialControl, 1) && 'repair.part.noSerial',
    },
    {
      part: side,
      name: `${side}PartCode`,
      label: key(`${side}PartCode`),
      kind: 'tap',
      placeholder: key('selectSparePartCode'),
      required: `repair.part.noCode.${side}`,
      disabled: !can.parts,
      onOpen: () => choose.part(side),
    },
  ]
  // The user cannot type into these rows: choosing a new part sets the quantity to 1, and the
  // price look-up sets the fee. Both still carry a `required` message for when they are empty.
  const filled = { view: true, placeholder: key('systemAutoFill') }
  return [
    ...sideRows('new'),
    ...sideRows('old'),
    {
      part: 'quantity',
      name: 'newPartQuantity',
      label: key('quantity'),
      required: 'repair.part.noQuantity',
      ...filled,
    },
    {
      part: 'repair',
      name: 'repairActionName',
      label: key('repairMeasure'),
      kind: 'tap',
      placeholder: key('selectRepairMeasure'),
      required: key('selectRepairMeasure'),
      disabled: !can.measure,
      onOpen: choose.measure,
    },
    {
      part: 'repair',
      name: 'faultyReasonName',
      label: key('faultReason'),
      kind: 'tap',
      placeholder: 'repair.part.chooseReason',
      star: true,
      disabled: !can.measure,
      onOpen: choose.reason,
    },
    {
      part: 'repair',
      name: 'standardPartFee',
      label: key('sparePartFee'),
      required: 'repair.part.noFee',
      ...filled,
    },
  ]
}

/**
 * `satisfies` checks each row against the line's type but keeps the exact group names, so a
 * misspelt group is a type error where it is used.
 */
export const facts = {
  new: [
    { label: key('newPartShortName'), field: 'newPartName' },
    { label: key('newPartSerialControl'), field: 'isNewSerialControl', dict: 'work_order_yes_no' },
    { label: key('inStock'), field: 'newPartStock', dict: 'work_order_yes_no' },
  ],
  old: [
    { label: key('oldPartShortName'), field: 'oldPartName' },
    { label: key('oldPartSerialControl'), field: 'isOldSerialControl', dict: 'work_order_yes_no' },
  ],
  warranty: [
    { label: key('oldPartWarrantyStatus'), field: 'warrantyStatus', dict: 'warranty_status' },
    { label: key('warrantyPolicy'), field: 'warrantyPolicy' },
    { label: key('warrantySource'), field: 'warrantySource' },
    { label: key('specialApprovalReason'), field: 'approvalReason', fallback: '-' },
    { label: key('specialApprovalStatus'), field: 'approvalWarrantyStatus', dict: 'warranty_status' },
    {
      label: key('specialApprovalStatusLabel'),
      field: 'approvalStatus',
      dict: 'warranty_change_approve_status',
    },
    { label: 'ticketDetail.specialApprovalTime', field: 'approvalTime', as: 'time' },
    { label: key('rejectionReason'), field: 'rejectReason', fallback: '-' },
  ],
  right: [
    { label: key('entitlementType'), field: 'equityType', dict: 'benefits_type' },
    { label: key('entitlementFaceValue'), field: 'equityFaceValue', as: 'money' },
    { label: key('entitlementDiscount'), field: 'equityDiscount', as: 'money' },
  ],
  faultCard: [
    { label: 'repair.card.id', field: 'faultCardId', as: 'code' },
    { label: 'ticketDetail.popup.createTime', field: 'faultCardCreateTime', as: 'time' },
    { label: 'ticketDetail.popup.createUser', field: 'faultCardCreateUser' },
  ],
} satisfies Record<string, InfoRow<PartChangeLine>[]>

/**
 * Apart from specialApproval, an action's name is also its translation key, so a new or renamed
 * action needs a text under that name.
 */
export const buttonText = (action: Action) =>
  key(action === 'specialApproval' ? 'applySpecialApproval' : action)
