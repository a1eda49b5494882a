// The lines of a work order, as they are shown on the cards.
import type { EquityUsage, PartChangeLine } from '@/api/aftersalePartChange'
import type { ConsumerBillSummary, NonRepairServiceLine } from '@/api/aftersaleWorkOrderDetail'
import type { GiftLine } from '@/api/aftersaleWorkOrderItems'
import { t } from '@/locale'
import { formatAmount } from '@/utils/money'
import { sameCode } from '@/utils/sameCode'
import type { StatusTone } from '@/utils/statusTones'
import { exact, sumBy } from '@/utils/decimal'

/**
 * The common shape of all cards. A view fills in only the fields that its kind of line has.
 */
export interface LineView {
  name?: string | null
  code?: string | null
  mark?: 'submitted' | 'draft'
  note?: string | null
  quantity?: number | string
  usesRight?: boolean
  status?: { text: string; tone: StatusTone }
}

type NameOf = (dictionary: string, code: unknown) => string | undefined

/**
 * The keys are texts at run time, so 0 and '0' find the same mark. Any other status has none.
 */
const marks: Record<string, LineView['mark']> = { 0: 'draft', 1: 'submitted' }

export function partView(line: PartChangeLine, nameOf: NameOf): LineView {
  // The bars belong to the stock note and appear only next to a neighbour: "in" and "ordered" give
  // "in | out of stock | ordered", while without a warranty status the first bar is dropped.
  const lacking = [line.warrantyStatus && '|', t('repair.outOfStock'), line.partOrderStatus && '|']
  const notes = [
    nameOf('warranty_status', line.warrantyStatus),
    ...(sameCode(line.newPartStock, 0) ? lacking : []),
    nameOf('part_order_status', line.partOrderStatus),
    sameCode(line.isNeedInnerDetermine, 1) && t('ticketDetail.internalJudgment.required'),
  ]
  return {
    name: line.newPartName,
    code: line.partChangeCode,
    mark: marks[line.detailLineStatus ?? ''],
    note: notes.filter(Boolean).join(' '),
    quantity: 1,
    usesRight: sameCode(line.usedEquity, 1),
  }
}

/**
 * Only the status 1 is marked. Unlike parts, services show no draft mark.
 */
export const serviceView = (line: NonRepairServiceLine, nameOf: NameOf): LineView => ({
  name: line.itemName,
  code: line.itemCode,
  mark: sameCode(line.recordStatus, 1) ? 'submitted' : undefined,
  note: nameOf('warranty_status', line.warrantyStatus),
  quantity: 1,
  usesRight: sameCode(line.usedEquity, 1),
})

/**
 * The approved warranty status takes precedence. `||` also falls back to the other one if it is an
 * empty text.
 */
export const tripView = (line: NonRepairServiceLine, nameOf: NameOf): LineView => ({
  ...serviceView({ ...line, warrantyStatus: line.approvalWarrantyStatus || line.warrantyStatus }, nameOf),
  mark: undefined,
})

export const giftView = ({ product, giftCode, quantity }: GiftLine): LineView => ({
  name: product,
  code: giftCode,
  quantity: quantity ?? 0,
})

const usageTones: Record<string, StatusTone> = { 0: 'waiting', 1: 'waiting', 2: 'done', 3: 'refused' }

/**
 * A usage in status 1 still waits for its code; status 2 means that it has been redeemed.
 */
export const awaitsCode = ({ recordStatus }: EquityUsage) => sameCode(recordStatus, 1)

export const isRedeemed = ({ recordStatus }: EquityUsage) => sameCode(recordStatus, 2)

export function usageView({ equityName, equityUsageCode, recordStatus }: EquityUsage): LineView {
  // The tone also tells whether the status is known. Status 3 gives 'refused' and its own text,
  // while a 7 finds no tone and gets the unknown text with 'over'.
  const tone = usageTones[recordStatus ?? '']
  const text = t(tone ? `repair.usage.${recordStatus}` : 'ticketDetail.rights.unknownStatus')
  return { name: equityName, code: equityUsageCode, status: { text, tone: tone ?? 'over' } }
}

/**
 * Facts that are false or empty are dropped, so callers can pass `condition && text` without
 * leaving a stray bar.
 */
export const summary = (count: number, ...facts: (string | false)[]) =>
  [t('repair.records', { count }), ...facts].filter(Boolean).join(' | ')

/** The card's summary. If one line has the `decisive` warranty status, it applies to the whole card. */
export function paymentSummary(lines: (PartChangeLine | NonRepairServiceLine)[], decisive: 1 | 2) {
  // The two statuses are 1 and 2, so `3 - decisive` is the other one. With 2 as the decisive
  // status, the card shows 1 if no line has a 2, even if some lines have no status at all.
  const status = lines.some(line => sameCode(line.warrantyStatus, decisive)) ? decisive : 3 - decisive
  const total = formatAmount(sumBy(lines, 'userPay'))
  return summary(
    lines.length,
    lines.length > 0 && t(`repair.warranty.${status}`),
    `${t('ticketDetail.spareParts.totalAmount')}¥${total}`,
  )
}

/**
 * `total` replaces only the number of records. The quantity is still the sum of the given lines.
 */
export const giftSummary = (lines: GiftLine[], total?: number) =>
  summary(
    total ?? lines.length,
    t('repair.fact', [t('ticketDetail.gift.quantity'), sumBy(lines, 'quantity')]),
  )

export const usageSummary = (lines: EquityUsage[]) =>
  summary(
    lines.length,
    t('repair.fact', [t('ticketDetail.rights.discount'), `¥${formatAmount(sumBy(lines, 'equityDiscount'))}`]),
  )

/** The customer's payment. If the store gives a discount, the stored payment may not include it yet. */
export function userPayment({ storeDiscountFee, userPayableTotalFee, userPayment }: ConsumerBillSummary) {
  // A discount that is missing, 0 or not a number keeps the stored payment, and so does a missing
  // payable total. A payable total of 0 is not missing and is used below.
  if (!Number(storeDiscountFee) || (userPayableTotalFee ?? '') === '') return userPayment
  // A discount above the total gives 0, not a negative payment: 100 less 120 is 0. `exact` removes
  // the rounding error of the subtraction.
  return Math.max(0, exact(Number(userPayableTotalFee) - Number(storeDiscountFee)))
}
