// The services and gifts of a work order, the internal judgement, and the bill for all lines.
import type { ConsumerBillSummary, NonRepairServiceLine } from '@/api/aftersaleWorkOrderDetail'
import type { NewGift, PartJudgment } from '@/api/aftersaleWorkOrderItems'
import { fail } from '../../kit/calls'
import { Collection } from '../../kit/collection'
import { goodsOf, type Goods } from '../../world/goods'
import { move, needStock } from '../../world/stock'
import { labelIn } from '../workOrders/codes'
import { filesOf, nextId, type WorkOrder } from '../workOrders/orders'
import { judgeService, tripItems, workshopItems } from './catalogue'
import { isReturned, isSubmitted, partsOf, partView, removePart } from './parts'
import { cents, freeRight, paymentOf, rightFields, rightFor, usageOf, usages, useRight } from './rights'

/**
 * Holds workshop services only; trip lines live in `order.tripLines`. The id is kept beside
 * `fields`, and `servicesOf` merges it in.
 */
export const serviceLines = new Collection<{ id: string; order: WorkOrder; fields: NonRepairServiceLine }>([])

/**
 * `prepare` writes the fee of a trip to `homeRepairFeeTotal` and that of a workshop service to
 * `userStandardLaborCost`. With `??`, a trip fee of 0 still counts as the fee.
 */
const feeOf = (line: NonRepairServiceLine) => Number(line.homeRepairFeeTotal ?? line.userStandardLaborCost)
/**
 * An approval result overrides the status judged at entry: approval 2 over warranty 1 gives not
 * covered. `Number` lets '1' and 1 count alike.
 */
const isCovered = (line: NonRepairServiceLine) =>
  Number(line.approvalWarrantyStatus ?? line.warrantyStatus) === 1

/**
 * Works out payment and right on every read, so a right that is freed later needs no change to the
 * line itself. The discount is what the customer does not pay: a fee of 100 with `userPay` 30
 * gives 70. Without a usage, the equity fields are not added.
 */
export function serviceView(line: NonRepairServiceLine): NonRepairServiceLine {
  const usage = usageOf(line.id)
  const payment = paymentOf(line.id, feeOf(line), isCovered(line))
  return {
    ...line,
    ...payment,
    discount: cents(feeOf(line) - payment.userPay),
    ...(usage && {
      ...rightFields(usage),
      equityMileage: usage.right.mileage,
      equityTypeName: labelIn('benefits_type', String(usage.right.benefitsType)),
    }),
  }
}

/**
 * The collection's id is spread last, so `serviceView` looks up the usage under the same id that
 * `addService` reserved it for.
 */
export const servicesOf = (order: WorkOrder) =>
  serviceLines.rows
    .filter(line => line.order === order)
    .map(({ id, fields }) => serviceView({ ...fields, id }))
    .reverse()

/** Checks the item and the right. Returns the fields of the line, and a function that reserves the right. */
function prepare(order: WorkOrder, body: NonRepairServiceLine, usageType: '2' | '3') {
  // Usage type '3' is a trip and '2' a workshop service; each accepts only codes from its own
  // catalogue.
  const item =
    (usageType === '3' ? tripItems : workshopItems).find(one => one.nonRepairCode === body.itemCode) ??
    fail(500, '请选择非维修服务项')
  const { status, warrantyPolicy } = judgeService(order.vehicle, order.createTime, item.nonRepairCode)
  // A right is passed on only if the customer asked for it and the judged status is 2. With status
  // 1, a sent `equityId` is dropped and `rightFor` gets undefined.
  const right = rightFor(order, body.id, body.usedEquity === '1' && status === 2 ? body.equityId : undefined)
  const fee = item.userLaborCost
  return {
    fields: {
      nonRepairProductId: item.id,
      itemName: item.itemName,
      itemCode: item.nonRepairCode,
      warrantyStatus: status,
      matchingWarrantyPolicy: warrantyPolicy,
      recordStatus: '1',
      [usageType === '3' ? 'homeRepairFeeTotal' : 'userStandardLaborCost']: fee,
    },
    // Left to the caller because a new line has no id until it is inserted. The item is looked up
    // and the right requested before that, so a refusal there leaves no line behind.
    reserve: (lineId: string, relatedCode?: string | null) =>
      useRight(order, right, { lineId, relatedCode, usageType, fee, isSubmitted: true }),
  }
}

/**
 * Only adds: a body that already has an id is refused. The insert must come before `reserve`,
 * which needs the new line's id.
 */
export function addService(order: WorkOrder, body: NonRepairServiceLine) {
  if (body.id) fail(500, '该明细已提交，不能修改')
  const { fields, reserve } = prepare(order, body, '2')
  const line = serviceLines.insert({ order, fields: { ...fields, detailCode: `FW${nextId()}` } })
  reserve(line.id, line.fields.detailCode)
  return line
}

/**
 * Fills in a trip line that the order already has; unlike `addService`, it never creates one.
 */
export function saveTrip(order: WorkOrder, body: NonRepairServiceLine) {
  const line = order.tripLines.find(({ id }) => id === body.id) ?? fail(500, '记录不存在或已删除')
  const { fields, reserve } = prepare(order, body, '3')
  // Overwrites the line in place. `fields` has neither `id` nor `detailCode`, so both survive for
  // the `reserve` call.
  Object.assign(line, fields)
  reserve(line.id!, line.detailCode)
}

interface Gift {
  id: string
  order: WorkOrder
  goods: Goods
  quantity: number
  /**
   * The units that left the stock, kept so that `removeGift` can put the same ones back.
   */
  serials?: string[]
}

export const gifts = new Collection<Gift>([])

/**
 * A negative quantity takes goods out of the store and a positive one returns them. Zero books no
 * movement and gives an empty list of serials.
 */
const moveGift = ({ order, goods, serials }: Omit<Gift, 'id'>, quantity: number) =>
  quantity ? move(order.store!, goods, quantity, 4, { relatedDocumentCode: order.orderCode, serials }) : []

/** Takes the gifts from the store's stock, or none of them if it has too few. */
export function addGifts(order: WorkOrder, asked: NewGift[]) {
  // Converts and checks every line before the first movement. A quantity of 0 passes, while -1 and
  // 1.5 are refused.
  const given = asked.map(({ partCode, quantity }) => {
    const goods = goodsOf(partCode ?? '') ?? fail(500, '请选择产品')
    if (!Number.isInteger(quantity) || quantity < 0) fail(500, '赠品数量应为不小于0的整数')
    return { order, goods, quantity }
  })
  // Adds up the lines with the same goods, since each could pass alone: with 4 in stock, two lines
  // of 3 need 6 and must be refused.
  for (const { goods } of given) {
    const same = given.filter(gift => gift.goods === goods)
    needStock(
      order.store!,
      goods,
      same.reduce((sum, { quantity }) => sum + quantity, 0),
    )
  }
  // Runs only after all checks. The serials returned by the movement are stored with the gift.
  for (const gift of given) gifts.insert({ ...gift, serials: moveGift(gift, -gift.quantity) })
}

export function removeGift(gift: Gift) {
  moveGift(gift, gift.quantity)
  gifts.remove([gift.id])
}

/** Deletes the lines of an order that is being cancelled and frees its rights, or refuses that and changes nothing. */
export function removeLines(order: WorkOrder) {
  const isOwn = (one: { order: WorkOrder }) => one.order === order
  // The usages are filtered into a new array, so freeing rights in the loop below does not disturb
  // the iteration.
  const [parts, used] = [partsOf(order), usages.rows.filter(isOwn)]
  // Both refusals must stay ahead of the first deletion, or a refused cancellation would leave the
  // order half emptied.
  if (parts.some(isReturned)) fail(500, '旧件已在返厂单上，不能取消工单')
  if (used.some(({ recordStatus }) => recordStatus === '2')) fail(500, '用户权益已核销，不能取消工单')
  for (const { lineId } of used) freeRight(lineId)
  parts.forEach(removePart)
  gifts.rows.filter(isOwn).forEach(removeGift)
  serviceLines.remove(serviceLines.rows.filter(isOwn).map(({ id }) => id))
  order.tripLines = []
}

/** The judgements by the maker's engineers. */
export const judgements = new Map<WorkOrder, PartJudgment>()
export const judgementFiles = 'PART_JUDGMENT'

/**
 * The order of the spreads matters: a stored judgement replaces the status derived from the parts,
 * and the attachments come from the order's files even if the stored judgement has its own list.
 */
export const judgementOf = (order: WorkOrder): PartJudgment => ({
  judgmentStatus: partsOf(order).some(({ fields }) => fields.isNeedInnerDetermine === '1') ? 2 : null,
  ...judgements.get(order),
  judgmentAttachmentList: filesOf(order, judgementFiles),
})

/** The submitted lines, with their fees and the customer's payments. */
export const chargesOf = (order: WorkOrder) =>
  [
    ...partsOf(order)
      .filter(isSubmitted)
      .map(partView)
      .map(line => ({ ...line, name: line.newPartName, fee: Number(line.userCost) })),
    ...[...servicesOf(order), ...order.tripLines.map(serviceView)].map(line => ({
      ...line,
      name: line.itemName,
      fee: feeOf(line),
    })),
  ].map(({ id, name, fee, userPay }) => ({
    name,
    fee,
    paid: Number(userPay),
    byRight: usageOf(id)?.equityDiscount ?? 0,
  }))

/**
 * Sums the charges into the bill. The store discount comes off what the customer still owes after
 * rights and warranty, and cannot push it below zero: 80 payable with a discount of 100 gives a
 * `userPayment` of 0, while `userPayableTotalFee` stays 80.
 */
export function billOf(order: WorkOrder): ConsumerBillSummary {
  const { id, storeDiscountFee = 0 } = order
  const charges = chargesOf(order)
  const total = (field: 'fee' | 'paid' | 'byRight') =>
    cents(charges.reduce((sum, one) => sum + one[field], 0))
  return {
    id: `B${id}`,
    serviceTotalFee: total('fee'),
    userDiscountTotalFee: total('byRight'),
    storeDiscountFee,
    userPayableTotalFee: total('paid'),
    userPayment: Math.max(0, cents(total('paid') - storeDiscountFee)),
  }
}
