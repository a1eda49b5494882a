// The rules of a service line. A "service" is chosen from the catalogue; a "trip" is a home visit or a towing.
import { share } from './amounts'
import { noRight, usedRight } from './usedRight'
import type { NonRepairServiceLine } from '@/api/aftersaleWorkOrderDetail'
import type { ServiceItem } from '@/api/aftersaleWorkOrderItems'
import type { BenefitRecord } from '@/api/benefits'
import type { Verdict } from '@/api/warranty'
import { roundToCents } from '@/utils/decimal'
import { sameCode } from '@/utils/sameCode'

export type Kind = 'service' | 'trip'

/** `equityFaceValueWasNull`: the right has no amount, so the fee is shown instead. */
export type ServiceLine = NonRepairServiceLine & { equityFaceValueWasNull?: boolean }

export const feeField = { service: 'userStandardLaborCost', trip: 'homeRepairFeeTotal' } as const

const withoutRight = { ...noRight, equityTypeName: '', equityMileage: '', equityFaceValueWasNull: false }

export const newServiceLine = (): ServiceLine => ({
  nonRepairProductId: '',
  itemName: '',
  itemCode: '',
  warrantyStatus: '',
  matchingWarrantyPolicy: '',
  equityName: '',
  equityType: '',
  equityFaceValue: '',
  usedEquity: '0',
  userStandardLaborCost: 0,
})

/** The line in the page's address. Undefined if it is missing or invalid. */
export function readItem(text = ''): ServiceLine | undefined {
  try {
    const line = JSON.parse(text) as ServiceLine | null
    return line?.id ? line : undefined
  } catch {
    return undefined
  }
}

function isFree(kind: Kind, { warrantyStatus, approvalWarrantyStatus }: ServiceLine) {
  if (kind === 'service') return sameCode(warrantyStatus, 1)
  return sameCode(approvalWarrantyStatus, 1) && ['1', '2'].includes(String(warrantyStatus))
}

/** The line as it is shown and sent. The amounts follow from what was entered, so they are no input themselves. */
export function withAmounts(kind: Kind, line: ServiceLine): ServiceLine {
  // a submitted service keeps those that it was submitted with
  if (kind === 'service' && line.id) return line
  const fee = line[feeField[kind]]
  // for a trip, the backend has calculated the right's value when it was chosen; a cheaper trip uses only a part of it
  const worth = kind === 'trip' ? line.equityDiscount : line.equityFaceValue
  const equityDiscount = share(fee, sameCode(line.usedEquity, 1) ? worth : 0).discount
  return { ...line, equityDiscount, ...share(fee, isFree(kind, line) ? fee : equityDiscount) }
}

export const takeItem = (kind: Kind, line: ServiceLine, item: ServiceItem): ServiceLine => ({
  ...line,
  ...(kind === 'service' && withoutRight),
  itemName: item.itemName,
  itemCode: item.nonRepairCode,
  nonRepairProductId: item.id,
  [feeField[kind]]: roundToCents(item.userLaborCost),
  warrantyStatus: '',
  matchingWarrantyPolicy: '',
})

export const takeVerdict = (line: ServiceLine, { status, warrantyPolicy }: Verdict): ServiceLine => ({
  ...line,
  warrantyStatus: status,
  matchingWarrantyPolicy: warrantyPolicy,
})

/** Stores the right in the line: for a service with the name of its type, for a trip with the value of its mileage. */
export const takeRight = (
  line: ServiceLine,
  right: BenefitRecord,
  more: Pick<ServiceLine, 'equityTypeName' | 'equityDiscount'>,
): ServiceLine => ({
  ...line,
  ...usedRight(right),
  equityFaceValue: right.amount ?? line.userStandardLaborCost,
  equityFaceValueWasNull: (right.amount ?? null) === null,
  equityMileage: right.mileage,
  ...more,
})

export const toggleRight = (line: ServiceLine): ServiceLine => ({
  ...line,
  ...(sameCode(line.usedEquity, 1) ? withoutRight : { usedEquity: '1' }),
})

export function allowed(kind: Kind, line: ServiceLine, isClosed: boolean) {
  const isTrip = kind === 'trip'
  const edit = isTrip || !line.id
  const isPaid = edit && sameCode(line.warrantyStatus, 2)
  return {
    item: edit,
    toggleRight: isPaid && !!line.equityName,
    chooseRight: isPaid && (isTrip ? sameCode(line.approvalWarrantyStatus, 2) && !isClosed : !!line.itemCode),
    submit: isTrip ? !isClosed : edit,
  }
}

export function serviceBody({ equityFaceValueWasNull, ...line }: ServiceLine): NonRepairServiceLine {
  delete line.warrantyStatusName
  return equityFaceValueWasNull ? { ...line, equityFaceValue: null } : line
}
