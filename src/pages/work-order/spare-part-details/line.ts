// What each event makes of a spare-part line. Nothing here asks the backend or changes what it is given.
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

/** The line, and what the page has to remember of how it came about. */
export interface Draft {
  line: PartChangeLine
  /** The side that a new line began with: the other one is chosen among its substitutes. */
  firstValueField?: `${Side}PartCode`
  /** The new part that was taken last. It heads the list of its substitutes. */
  alternativeNewPart?: ReplacementPart
  /** The old part that measure and verdict belong to. */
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

/** Every change goes through here, so the amounts always follow. */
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

/** The line reached the backend although its answer was lost: the next call must not undo what that one stored. */
export function takeArrived(draft: Draft, stored: PartChangeLine) {
  const { id, partChangeCode, detailLineStatus, warrantyChangeType, approvalWarrantyStatus, approvalStatus } =
    stored
  return change(
    draft,
    { id, partChangeCode, detailLineStatus },
    !!warrantyChangeType && { warrantyChangeType, approvalWarrantyStatus, approvalStatus },
  )
}

/** The stored line was read anew, and the user's changes were laid over it. */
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

/** A serial number brings its part, and decides on the other side's as well. */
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
    // another measure undoes neither a special approval nor man-made damage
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
