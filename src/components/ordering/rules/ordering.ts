import { sumBy } from '@/utils/decimal'
import { phonePattern } from '@/utils/patterns'
import { sameCode } from '@/utils/sameCode'
import type { ProductLine } from '@/api/aftersaleLine'
import type { Discount, OrderAddress, OrderRecord, SubmitVerdict } from '@/api/aftersaleOrder'
import { hasSame } from '@/utils/sameFields'
import type { DeliveryAddress } from '@/api/beforesaleAddress'
import { t } from '@/locale'

/** Calculations for orders. Lines of a cart and of an earlier order use different field names. */

const numberOf = (value: unknown) => Number(value) || 0

/** The quantity of a line that has not been shipped. */
export const leftToShip = (line: { pendShipQty?: number | string; orderQty?: number | string }) =>
  Number(line.pendShipQty ?? line.orderQty)

type PiecesOf = Pick<ProductLine, 'pctCode' | 'pctQty' | 'orderQty'>
export const lineQty = (line: PiecesOf) => numberOf(line.pctQty ?? line.orderQty)

/** The pieces of each part, as a text to compare. Lines without pieces do not count. */
export function piecesIn(lines: readonly PiecesOf[]) {
  const pieces: Record<string, number> = {}
  for (const line of lines)
    if (lineQty(line)) pieces[line.pctCode ?? ''] = (pieces[line.pctCode ?? ''] ?? 0) + lineQty(line)
  return JSON.stringify(Object.entries(pieces).sort())
}

/** What tells an order from another one of the same buyer. */
export const contentOf = (
  order: Partial<OrderAddress & { orderMemo: string }>,
  lines: readonly PiecesOf[],
) => {
  const { linkMan, linkPhone, detailAddr, orderMemo } = order
  return { linkMan, linkPhone, detailAddr, orderMemo, pieces: piecesIn(lines) }
}
/** Whether the stored order is the one with this content. */
export const hasContent = (
  order: OrderRecord | null | undefined,
  { pieces, ...sent }: ReturnType<typeof contentOf>,
) => !!order && piecesIn(order.orderItemList) === pieces && hasSame(order, sent)

/** The line's total before the discounts of the order. */
export const lineAmount = (line: ProductLine) => numberOf(line.pctAmount ?? line.pctFee)

/** The first amount minus the second, but never below 0. */
const less = (amount: number, other: number) =>
  Math.max(0, Math.round(1000 * amount) - Math.round(1000 * other)) / 1000

// ---- totals

/** The total of the lines at their current prices. */
export const cartTotal = (lines: readonly ProductLine[]) =>
  sumBy(lines, line => numberOf(line.pctPrice) * lineQty(line))

const discountTotal = (discounts: readonly Discount[] | null | undefined) =>
  sumBy(discounts, 'discountAmount')

/** The amount to pay; never negative. */
export const orderTotal = (lines: readonly ProductLine[], ...discounts: (Discount[] | null | undefined)[]) =>
  less(sumBy(lines, lineAmount), sumBy(discounts, discountTotal))

/** The difference to the list prices. */
export const savedTotal = (lines: readonly ProductLine[], total: number) =>
  less(
    sumBy(lines, line => numberOf(line.originalPrice ?? line.productDto?.originalPrice) * lineQty(line)),
    total,
  )

/** The amount that is missing in the balance, or 0. */
export const shortfall = (total: number, balance: unknown) => less(total, numberOf(balance))

// ---- discounts

/** The lines to request a promotion for. */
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

/** The lines that a rebate can be used for: those without another discount that cost at least `least`. */
export const rebateItems = (lines: readonly ProductLine[], least = 0) =>
  lines
    .filter(line => !hasActivityDiscount(line) && lineAmount(line) >= least)
    .map(line => ({ pctCode: line.pctCode, pctFee: lineAmount(line) }))

/** The largest possible rebate: within the balance, and such that at least 1 yuan of each line is still paid. */
export function maxRebate(lines: readonly ProductLine[], activity: Discount[], balance: unknown): number {
  const items = rebateItems(lines, 1)
  const payable = less(sumBy(items, 'pctFee'), discountTotal(activity) + items.length)
  return Math.max(0, Math.min(numberOf(balance), payable))
}

/** The discounts stored in an order, in the format of the discount calls. */
export const storedDiscounts = (
  lines: readonly ProductLine[],
  field: 'activityDiscountFee' | 'rebateDiscountFee',
): Discount[] =>
  lines
    .filter(line => numberOf(line[field]) > 0)
    .map(line => ({ pctCode: line.pctCode!, discountAmount: line[field]! }))

// ---- checks, with a message for the user

export const phoneOk = (phone?: string) => phonePattern.test(phone?.trim() ?? '')

/** `consignee`: merchants' addresses have the name in `contactPerson`, stores' addresses in `contactName`. */
export function deliveryProblem(
  delivery: DeliveryAddress,
  consignee: 'contactPerson' | 'contactName',
): string | undefined {
  if (!delivery.warehouseCode) return t('derivativesOrdering.noWarehouseCode')
  if (!delivery[consignee]?.trim()) return t('derivativesOrdering.inputPerson')
  if (!phoneOk(delivery.contactPhone)) return t('derivativesOrdering.incorrectPhone')
}

/** 1 if the battery is shipped with the vehicle, 0 if not, undefined if the user has not chosen. */
export const batteryChoice = ({ batteryWithCar, productDto }: ProductLine) =>
  [0, 1].find(choice => sameCode(batteryWithCar ?? productDto?.batteryWithCar, choice))

/** For each battery, the user has to choose whether it is shipped with the vehicle. */
export function batteryProblem(lines: readonly ProductLine[]): string | undefined {
  const line = lines.find(
    one =>
      sameCode(one.componentType ?? one.productDto?.componentType, 1) && batteryChoice(one) === undefined,
  )
  return line && t('spareParts.requireBatteryInfo') + line.pctCode + t('spareParts.batteryInfoSuffix')
}

/** The queries to check whether each vehicle is one of the models in its line. */
export const vinChecks = (lines: readonly ProductLine[]) =>
  lines.flatMap(({ snInfoList, applicableCarList }) => {
    const unit = snInfoList?.[0]
    const modelCodeList = (applicableCarList ?? []).flatMap(({ modelCode }) => modelCode ?? [])
    return unit ? { vin: unit.vin, modelCodeList } : []
  })

/** The reasons for a refused order, most important first. Empty if it was accepted. */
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
  // some replies have reasons but no result, or a refusal without reasons
  const isRefused = verdict.submitResult === false
  return errors.length || !isRefused ? errors : [t('derivativesOrdering.orderSubmitFailed')]
}
