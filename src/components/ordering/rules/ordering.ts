import { sumBy } from '@/utils/decimal'
import { phonePattern } from '@/utils/patterns'
import { sameCode } from '@/utils/sameCode'
import type { ProductLine } from '@/api/aftersaleLine'
import type { Discount, SubmitVerdict } from '@/api/aftersaleOrder'
import type { DeliveryAddress } from '@/api/beforesaleAddress'
import { t } from '@/locale'

/** What orders are made of. Lines of a cart and of an earlier order name the same things differently. */

const numberOf = (value: unknown) => Number(value) || 0

export const lineQty = (line: ProductLine) => numberOf(line.pctQty ?? line.orderQty)

/** What the line costs in all, before the order's discounts. */
export const lineAmount = (line: ProductLine) => numberOf(line.pctAmount ?? line.pctFee)

/** The first amount minus the second, but never below 0. */
const less = (amount: number, other: number) =>
  Math.max(0, Math.round(1000 * amount) - Math.round(1000 * other)) / 1000

// ---- sums

/** The lines at today's price, as a cart counts them. */
export const cartTotal = (lines: readonly ProductLine[]) =>
  sumBy(lines, line => numberOf(line.pctPrice) * lineQty(line))

const discountTotal = (discounts: readonly Discount[] | null | undefined) =>
  sumBy(discounts, 'discountAmount')

/** What is to be paid, never less than nothing. */
export const orderTotal = (lines: readonly ProductLine[], ...discounts: (Discount[] | null | undefined)[]) =>
  less(sumBy(lines, lineAmount), sumBy(discounts, discountTotal))

/** How much the buyer saves against the list prices. */
export const savedTotal = (lines: readonly ProductLine[], total: number) =>
  less(
    sumBy(lines, line => numberOf(line.originalPrice ?? line.productDto?.originalPrice) * lineQty(line)),
    total,
  )

/** What has to be paid in before the balance covers the total; 0 when it does. */
export const shortfall = (total: number, balance: unknown) => less(total, numberOf(balance))

// ---- discounts

/** The lines that a promotion is asked for. */
export const activityItems = (lines: readonly ProductLine[]) =>
  lines
    .filter(line => line.activityCode)
    .map(line => ({
      pctCode: line.pctCode,
      pctPrice: line.pctPrice,
      pctFee: lineAmount(line),
      orderQty: lineQty(line),
    }))

const hasActivityDiscount = (line: ProductLine) =>
  numberOf(line.activityDiscountFee) > 0 || (!!line.activityCode && numberOf(line.activityDiscountAmount) > 0)

/** The lines that a rebate may pay for: those without another discount that cost at least so much. */
export const rebateItems = (lines: readonly ProductLine[], least = 0) =>
  lines
    .filter(line => !hasActivityDiscount(line) && lineAmount(line) >= least)
    .map(line => ({ pctCode: line.pctCode, pctFee: lineAmount(line) }))

/** The largest rebate: as much of the balance as leaves 1 yuan of every line to be paid. */
export function maxRebate(lines: readonly ProductLine[], activity: Discount[], balance: unknown): number {
  const items = rebateItems(lines, 1)
  const payable = less(sumBy(items, 'pctFee'), discountTotal(activity) + items.length)
  return Math.max(0, Math.min(numberOf(balance), payable))
}

/** The discounts that a stored order has, as if they had just been asked for. */
export const storedDiscounts = (
  lines: readonly ProductLine[],
  field: 'activityDiscountFee' | 'rebateDiscountFee',
): Discount[] =>
  lines
    .filter(line => numberOf(line[field]) > 0)
    .map(line => ({ pctCode: line.pctCode!, discountAmount: line[field]! }))

// ---- what an order lacks, told to the user

export const phoneOk = (phone?: string) => phonePattern.test(phone?.trim() ?? '')

/** Merchants' addresses name the consignee in one field, stores' in the other. */
export function deliveryProblem(
  delivery: DeliveryAddress,
  consignee: 'contactPerson' | 'contactName',
): string | undefined {
  if (!delivery.warehouseCode) return t('derivativesOrdering.noWarehouseCode')
  if (!delivery[consignee]?.trim()) return t('derivativesOrdering.inputPerson')
  if (!phoneOk(delivery.contactPhone)) return t('derivativesOrdering.incorrectPhone')
}

/** 1 where a battery travels with the vehicle, 0 where it does not, nothing until that is said. */
export const batteryChoice = ({ batteryWithCar, productDto }: ProductLine) =>
  [0, 1].find(choice => sameCode(batteryWithCar ?? productDto?.batteryWithCar, choice))

/** Of every battery it has to be said whether it travels with the vehicle. */
export function batteryProblem(lines: readonly ProductLine[]): string | undefined {
  const line = lines.find(
    one =>
      sameCode(one.componentType ?? one.productDto?.componentType, 1) && batteryChoice(one) === undefined,
  )
  return line && t('spareParts.requireBatteryInfo') + line.pctCode + t('spareParts.batteryInfoSuffix')
}

/** The checks to ask the backend for: whether each line's vehicle is one of the line's models. */
export const vinChecks = (lines: readonly ProductLine[]) =>
  lines.flatMap(({ snInfoList, applicableCarList }) => {
    const unit = snInfoList?.[0]
    const modelCodeList = (applicableCarList ?? []).flatMap(({ modelCode }) => modelCode ?? [])
    return unit ? { vin: unit.vin, modelCodeList } : []
  })

/** Why an order was refused, in the order of importance; nothing when it was accepted. */
export function submitErrors(verdict: SubmitVerdict | null | undefined): string[] {
  if (!verdict || verdict.submitResult) return []
  const errors = [
    ...(verdict.mainErrorMessages ?? []),
    ...(verdict.itemErrorMessages ?? []).flatMap(({ pctCode, itemFieldErrorList }) =>
      (itemFieldErrorList ?? [])
        .flatMap(({ errorMsgList }) => errorMsgList ?? [])
        .map(({ errMsg }) => `${pctCode} ${errMsg}`),
    ),
  ]
  // some replies only have reasons, or none
  const isRefused = verdict.submitResult === false
  return errors.length || !isRefused ? errors : [t('derivativesOrdering.orderSubmitFailed')]
}
