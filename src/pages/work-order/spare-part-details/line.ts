// The changes to a spare-part line after each event. The functions are pure: they neither call the backend nor change
// their arguments.
import type {
  FaultReason,
  PartChangeLine,
  RepairAction,
  ReplacementPart,
  ValidatedSerial,
} from '@/api/aftersalePartChange'
import type { BenefitRecord } from '@/api/benefits'
import type { Verdict } from '@/api/warranty'
import { share } from '@/components/workOrder/items/amounts'
import { noRight, usedRight } from '@/components/workOrder/items/usedRight'
import { sameCode } from '@/utils/sameCode'

export type Side = 'new' | 'old'

/** The line, with data that the page needs to remember. */
export interface Draft {
  line: PartChangeLine
  /** The first part that was chosen for a new line. The other part is chosen from its substitutes. */
  firstValueField?: `${Side}PartCode`
  /** The last chosen new part. It is the first in the list of substitutes. */
  alternativeNewPart?: ReplacementPart
  /** The old part that the repair measure and the warranty result belong to. */
  judgedPartCode?: string | null
}

export const isSubmitted = (line: PartChangeLine) => sameCode(line.detailLineStatus, 1)

const emptied = (...fields: (keyof PartChangeLine)[]): PartChangeLine =>
  Object.fromEntries(fields.map(field => [field, '']))

const noMeasure = {
  ...emptied('repairActionName', 'repairActionCode', 'repairGrade', 'faultyReasonName', 'faultyReason'),
  ...emptied('standardPartFee', 'storeLaborCost', 'userLaborCost'),
  ...emptied('warrantyStatus', 'warrantyStatusName', 'approvalWarrantyStatus', 'approvalWarrantyStatusName'),
  ...emptied('warrantyStartDate', 'warrantyEndDate', 'warrantyPeriodMonth', 'warrantyExtendPeriod'),
  ...emptied('warrantySource', 'warrantyPolicy'),
}
const noNewPart = {
  ...emptied('newPartSn', 'newPartName', 'newPartCode', 'isNewSerialControl', 'newProductModelCode'),
  ...emptied('newPartComponentType', 'newPartStock', 'newPartQuantity'),
  newPartSnMatch: '-1',
}

const asNew = (part: ReplacementPart): PartChangeLine => ({
  newPartName: part.productName ?? '',
  newPartCode: part.productCode ?? '',
  isNewSerialControl: part.isSerialControl ?? '',
  newProductModelCode: part.productModelCode ?? '',
  newPartComponentType: part.componentType ?? '',
  newPartStock: part.stockStatus ?? '',
  newPartStockCheck: part.newPartStockCheck ?? '',
  newPartQuantity: 1,
})
const asOld = (part: ReplacementPart): PartChangeLine => ({
  oldPartName: part.productName ?? '',
  oldPartCode: part.productCode ?? '',
  isOldSerialControl: part.isSerialControl ?? '',
  oldProductModelCode: part.productModelCode ?? '',
  oldPartComponentType: part.componentType ?? '',
  isNeedInnerDetermine: part.isNeedJudgment ?? '',
})

function withAmounts(line: PartChangeLine): PartChangeLine {
  const userCost = Number(line.standardPartFee) || 0
  const isCovered = sameCode(line.warrantyStatus, 1) && !sameCode(line.approvalWarrantyStatus, 2)
  const isFree = isCovered || sameCode(line.approvalWarrantyStatus, 1)
  if (isCovered || !sameCode(line.usedEquity, 1))
    return { ...line, ...noRight, userCost, userPay: isFree ? 0 : userCost }
  const equityFaceValue = line.hasNoAmount ? userCost : line.equityFaceValue
  const { discount, userPay } = share(userCost, equityFaceValue)
  return { ...line, userCost, equityFaceValue, equityDiscount: discount, userPay: isFree ? 0 : userPay }
}

export function discountOf(line: PartChangeLine) {
  if (sameCode(line.usedEquity, 1)) return line.equityDiscount
  return sameCode(line.approvalWarrantyStatus, 1) ? line.userCost : 0
}

/** Applies changes to the line and updates the amounts. All changes have to use it. */
export const change = (draft: Draft, ...changes: (PartChangeLine | false)[]): Draft => ({
  ...draft,
  line: withAmounts(Object.assign({}, draft.line, ...changes)),
})

export const newDraft = () =>
  change(
    { line: { ...noMeasure, ...emptied('newPartSn', 'newPartCode', 'oldPartSn', 'oldPartCode') } },
    { newPartQuantity: 0 },
  )

export function storedDraft(stored: PartChangeLine): Draft {
  const usage = stored.equityUsageDetailVO
  const hasNoAmount = usage?.equityFaceValue === null
  const line = {
    ...usage,
    equityUsageId: usage?.id,
    ...stored,
    equityFaceValue: hasNoAmount ? stored.userCost : usage?.equityFaceValue,
    hasNoAmount,
  }
  return { line: isSubmitted(line) ? line : withAmounts(line), judgedPartCode: line.oldPartCode }
}

/**
 * Takes over the stored line's state if the line has arrived although the reply was lost, so that the next call does
 * not undo it.
 */
export function takeArrived(draft: Draft, stored: PartChangeLine) {
  const { id, partChangeCode, detailLineStatus, warrantyChangeType, approvalWarrantyStatus, approvalStatus } =
    stored
  return change(
    draft,
    { id, partChangeCode, detailLineStatus },
    !!warrantyChangeType && { warrantyChangeType, approvalWarrantyStatus, approvalStatus },
  )
}

/** Takes over a reloaded line, keeping the user's changes. */
export function takeRenewed(draft: Draft, stored: Draft): Draft {
  if (isSubmitted(stored.line)) return stored
  return stored.line.id ? takeArrived(draft, stored.line) : draft
}

const begunWith = (draft: Draft, side: Side): Draft =>
  draft.line.id || draft.firstValueField ? draft : { ...draft, firstValueField: `${side}PartCode` }

export function takeNewPart(before: Draft, part: ReplacementPart): Draft {
  const draft = { ...begunWith(before, 'new'), alternativeNewPart: part }
  const leads = draft.firstValueField === 'newPartCode'
  const unchecked = { newPartSn: '', newPartSnMatch: '-1' }
  return change(draft, asNew(part), unchecked, leads && { ...asOld(part), oldPartSnMatch: '-1' }, noMeasure)
}

export function takeOldPart(before: Draft, part: ReplacementPart): Draft {
  const draft = begunWith(before, 'old')
  const leads = draft.firstValueField === 'oldPartCode'
  return change(draft, asOld(part), { oldPartSnMatch: '-1' }, leads && noNewPart, noMeasure)
}

export const takeMatch = (draft: Draft, side: Side, match: '1' | '0' | '-1') =>
  change(draft, { [`${side}PartSnMatch`]: match })

/** Takes over the part of a serial number. This may affect the other side's number too. */
export function takeSerial(draft: Draft, side: Side, found: ValidatedSerial | null): Draft {
  if (!found?.isChecked) {
    const noPart = emptied(`${side}PartName`, `${side}PartCode`, 'standardPartFee')
    return takeMatch(change(draft, noPart), side, '-1')
  }
  const { newPartCode, oldPartCode } = draft.line
  const code = found.productCode
  const next = change(
    begunWith(draft, side),
    asOld(found),
    side === 'new' && { ...asNew(found), ...(code !== oldPartCode && { oldPartSnMatch: '-1' }) },
    side === 'old' && code !== newPartCode && noNewPart,
    code !== newPartCode && emptied('standardPartFee'),
    !!draft.line.repairActionCode && code !== draft.judgedPartCode && noMeasure,
  )
  return takeMatch(side === 'new' ? { ...next, alternativeNewPart: found } : next, side, '1')
}

export const takeMeasure = (draft: Draft, { name, code, repairGrade }: RepairAction) =>
  change(
    { ...draft, judgedPartCode: draft.line.oldPartCode },
    { repairActionName: name, repairActionCode: code, repairGrade, faultyReasonName: '', faultyReason: '' },
  )

export const takeReason = (draft: Draft, { faultReasonName, faultReasonId }: FaultReason) =>
  change(draft, { faultyReasonName: faultReasonName, faultyReason: faultReasonId })

const cleaned = <Value>(value: Value) => (value === 'null' ? '' : (value ?? ''))

export function takeVerdict(draft: Draft, verdict: Verdict): Draft {
  const warrantyStatus = String(cleaned(verdict.status))
  const { warrantyChangeType, approvalWarrantyStatus } = draft.line
  return change(draft, {
    warrantyStatus,
    // another measure does not undo a special approval or man-made damage
    approvalWarrantyStatus: (warrantyChangeType && approvalWarrantyStatus) || warrantyStatus,
    warrantyStartDate: cleaned(verdict.warrantyStartTime),
    warrantyEndDate: cleaned(verdict.warrantyEndTime),
    warrantyPeriodMonth: cleaned(verdict.warrantyPeriod),
    warrantyExtendPeriod: cleaned(verdict.extendWarrantyPeriod),
    warrantyPolicy: cleaned(verdict.warrantyPolicy),
    // stored with the line, so it is the same in every language
    warrantySource: '质保中心',
  })
}

export const takeRight = (draft: Draft, right: BenefitRecord) =>
  change(draft, usedRight(right), {
    storeSettleFactor: right.proportion,
    hasNoAmount: (right.amount ?? null) === null,
  })

export const dropRight = (draft: Draft) => change(draft, noRight)
