// The parts replaced in a work order.
import type { PartChangeBody, PartChangeLine } from '@/api/aftersalePartChange'
import { fail } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { Collection } from '../../kit/collection'
import { now } from '../../kit/sample'
import { retailPrice } from '../../world/goods'
import { addOldPart, oldParts } from '../../world/oldParts'
import type { User } from '../../world/people'
import { move } from '../../world/stock'
import { replacedParts } from '../../world/vehicles'
import { isBuyer, submit } from '../ordering/checkout'
import { orders } from '../ordering/orders'
import { linesFor, ordered } from '../ordering/orderSeeds'
import { nextId, type WorkOrder } from '../workOrders/orders'
import { judgePart, partOf, stockStatusOf } from './catalogue'
import { freeRight, paymentOf, rightFor, usageOf, usageView, useRight } from './rights'

/**
 * Only fields is entered and stored by the calls; stock, payment and order status are added by
 * partView on reading. An order number appears through orderParts, and traces through submitPart.
 */
export interface PartLine {
  id: string
  order: WorkOrder
  fields: PartChangeLine
  /** The order for the missing part. */
  partOrderNo?: string
  /** Records elsewhere that were created when the line was submitted. */
  traces?: { replacedId: string; oldPartId?: string; serials: string[] }
}

export const partLines = new Collection<PartLine>([])

/**
 * filter returns a new array, so reverse does not disturb the collection.
 */
export const partsOf = (order: WorkOrder) => partLines.rows.filter(line => line.order === order).reverse()

export const isSubmitted = ({ fields }: PartLine) => fields.detailLineStatus === '1'
/**
 * Looks at the status after approvals and damage, not at the judged warrantyStatus, so payment and
 * stock movements follow the final decision.
 */
const isCovered = ({ approvalWarrantyStatus }: PartChangeLine) => approvalWarrantyStatus === '1'
/**
 * A part order that no longer exists gives undefined, and its line then counts as not ordered.
 */
const partOrderOf = ({ partOrderNo }: PartLine) =>
  orders().rows.find(({ orderNo }) => orderNo === partOrderNo)

/**
 * A submitted line has already taken its part from stock, so it lacks nothing even if the stock is
 * now 0.
 */
function isLacking(line: PartLine) {
  const part = partOf(line.fields.newPartCode)
  return !!part && !isSubmitted(line) && stockStatusOf(line.order.store!, part) === '0'
}

export function partView(line: PartLine): PartChangeLine {
  const { id, fields } = line
  const [usage, partOrder, lacks] = [usageOf(id), partOrderOf(line), isLacking(line)]
  // The computed values come after the stored fields and override them. A line with a part order
  // shows '3' once that order has status '06' and '2' before; without one it shows '1' if the part
  // is lacking, otherwise null.
  return {
    ...fields,
    ...paymentOf(id, Number(fields.userCost), isCovered(fields)),
    id,
    newPartStock: fields.newPartCode && (lacks ? '0' : '1'),
    partOrderStatus: partOrder ? (partOrder.orderStatus === '06' ? '3' : '2') : lacks ? '1' : null,
    equityUsageDetailVO: usage ? usageView(usage) : null,
  }
}

/** The fields that the app can set. */
const entered =
  /^((new|old)(Part(?!Stock$)|Product)|is[A-Z]|repair|faulty|(user|store)LaborCost|warranty(Start|End|Period|Extend|Policy|Source))/

/** The stored fields after saving this body. */
function fieldsOf(order: WorkOrder, body: PartChangeLine, before: PartChangeLine = {}): PartChangeLine {
  const newPart = partOf(body.newPartCode)
  // The fee needs both a known new part and an old part. Until then it is null and the user's cost
  // is 0.
  const fee = newPart && body.oldPartCode ? retailPrice(newPart) : null
  // The old part is judged only once a measure is chosen as well. A part without a policy is
  // refused here, before anything is stored.
  const isJudged = body.oldPartCode && body.repairActionCode
  const warrantyStatus = isJudged
    ? String(judgePart(order.vehicle, order.createTime, body.oldPartCode).status)
    : null
  // an approval or damage only applies to the same old part
  const kept = before.oldPartCode === body.oldPartCode ? before : { partChangeCode: before.partChangeCode }
  // The order of the spreads matters: kept values first, then the fields that entered lets
  // through, then the computed ones. newPartSn passes the pattern, while newPartStock and
  // approvalStatus do not, so a request cannot set them. An earlier warranty change keeps its
  // approvalWarrantyStatus; otherwise the judged status applies.
  return {
    ...kept,
    ...Object.fromEntries(Object.entries(body).filter(([field]) => entered.test(field))),
    partChangeCode: before.partChangeCode ?? `BJ${nextId()}`,
    detailLineStatus: '0',
    standardPartFee: fee,
    userCost: fee ?? 0,
    warrantyStatus,
    approvalWarrantyStatus: (kept.warrantyChangeType && kept.approvalWarrantyStatus) || warrantyStatus,
  }
}

/**
 * The line's own record is left out, so it can be saved again with the same serials. New serials
 * are compared with new ones and old with old, because a unit installed by one repair may be taken
 * out by a later one. Empty serials are ignored.
 */
function checkSerials({ newPartSn, oldPartSn }: PartChangeLine, own?: PartLine) {
  for (const { fields } of partLines.rows.filter(line => line !== own)) {
    const twice =
      (fields.newPartSn === newPartSn && newPartSn) || (fields.oldPartSn === oldPartSn && oldPartSn)
    if (twice) fail(500, `SN ${twice} 已用于备件更换明细 ${fields.partChangeCode}`)
  }
}

/** Saves a draft. `step` returns the changes of the specific call, or refuses it before anything is stored. */
export function savePart(
  order: WorkOrder,
  body: PartChangeLine & Pick<PartChangeBody, 'equityUsageDTO'>,
  step: (fields: PartChangeLine) => PartChangeLine | void = () => {},
) {
  // Searches only the lines of this order, so the id of a line in another order does not match.
  const own = body.id ? partLines.where(line => line.order === order).get(body.id) : undefined
  if (own && isSubmitted(own)) failAsRepeat(500, '该明细已提交，不能修改')
  if (own?.fields.approvalStatus === '0') failAsRepeat(500, '特批申请正在审批，不能修改')
  checkSerials(body, own)
  const drafted = fieldsOf(order, body, own?.fields)
  // The step sees the complete draft, and what it returns overrides it; this is how submitting
  // sets the status to '1'.
  const fields = { ...drafted, ...step(drafted) }
  // A covered repair uses no right, even if the request asks for one. The right's id comes from
  // equityUsageDTO, or from the body itself if that is missing.
  const asked =
    body.usedEquity === '1' && !isCovered(fields) ? (body.equityUsageDTO ?? body).equityId : undefined
  const right = rightFor(order, own?.id, asked)

  const line = partLines.save({ id: own?.id, order, fields })
  // Has to follow the save, because a new line has no id before it.
  useRight(order, right, {
    lineId: line.id,
    relatedCode: fields.partChangeCode,
    usageType: '1',
    fee: Number(fields.userCost),
    isSubmitted: isSubmitted(line),
  })
  return line
}

/**
 * Codes must exist in the catalogue, not just be filled in. The non-null assertions on partOf in
 * the submit steps rely on this.
 */
function checkWhole({ newPartCode, oldPartCode, repairActionCode }: PartChangeLine) {
  if (!partOf(newPartCode) || !partOf(oldPartCode) || !repairActionCode)
    fail(500, '请先选择新件、旧件和维修措施')
}

/**
 * Without a serial number there is no built-in unit to note.
 */
function builtInOf({ newPartCode, newPartSn }: PartChangeLine) {
  const { name, category } = partOf(newPartCode)!
  return newPartSn ? { serial: newPartSn, name, kind: category[1] } : undefined
}

export const noteInArchive = ({ order, fields }: PartLine, payedTime = now()) =>
  replacedParts.insert({
    vin: order.vehicle.vin,
    orderNo: order.orderCode,
    store: order.store!.name,
    partCode: fields.oldPartCode!,
    partName: fields.oldPartName!,
    measures: fields.repairActionName!,
    warrantyStatus: fields.approvalWarrantyStatus!,
    payedTime,
    builtIn: builtInOf(fields),
  })

/**
 * Takes -1 when a part is installed and 1 when it is put back. The movement type depends on
 * whether the line is covered, so both directions use the same one.
 */
function moveStock({ order, fields }: PartLine, quantity: number, serials: string[]) {
  const how = { relatedDocumentCode: order.orderCode, serials }
  return move(order.store!, partOf(fields.newPartCode)!, quantity, isCovered(fields) ? 4 : 5, how)
}

/**
 * Recomputes the order's old battery from the submitted lines, so it becomes undefined once no
 * battery line is left.
 */
function noteBattery(order: WorkOrder) {
  const codes = partsOf(order)
    .filter(isSubmitted)
    .map(({ fields }) => fields.oldPartCode!)
  order.oldPartCode = codes.find(code => partOf(code)?.isBattery)
}

export function submitPart(order: WorkOrder, body: PartChangeBody) {
  // Completeness and stock are checked inside the step, so a refused submission stores nothing and
  // moves no stock.
  const line = savePart(order, body, fields => {
    checkWhole(fields)
    const part = partOf(fields.newPartCode)!
    if (stockStatusOf(order.store!, part) === '0') fail(500, `${part.name}库存不足，请先保存并转订单`)
    return { detailLineStatus: '1' }
  })
  const { oldPartCode, oldPartSn, newPartSn } = line.fields
  const goods = partOf(oldPartCode)!
  const old = { owner: order.store!, goods, workOrderCode: order.orderCode, snCode: oldPartSn || undefined }
  // Records what removePart needs to undo the submission. The old part is registered only if the
  // line is covered; otherwise oldPartId stays undefined and isReturned is false.
  line.traces = {
    serials: moveStock(line, -1, [newPartSn ?? '']),
    replacedId: noteInArchive(line).id,
    oldPartId: isCovered(line.fields) ? addOldPart(old).id : undefined,
  }
  // Must come after the save, since noteBattery only counts lines already marked as submitted.
  if (goods.isBattery) noteBattery(order)
}

/** Whether the old part is on its way back to the factory, so that the replacement cannot be undone. */
export const isReturned = ({ traces }: PartLine) =>
  !!traces?.oldPartId && !!oldParts.get(traces.oldPartId).returnOrderCode

export function removePart(line: PartLine) {
  const { oldPartId, replacedId, serials = [] } = line.traces ?? {}
  // Checked before anything is released, so a refusal leaves the right, the line and the stock
  // untouched.
  if (isReturned(line)) fail(500, '旧件已在返厂单上，不能删除')
  freeRight(line.id)
  partLines.remove([line.id])
  // A draft has moved no stock and left no records elsewhere, so it is finished here.
  if (!isSubmitted(line)) return
  moveStock(line, 1, serials)
  if (replacedId) replacedParts.remove([replacedId])
  if (oldPartId) oldParts.remove([oldPartId])
  // The line is already out of the collection, so another submitted battery line can take its
  // place.
  if (partOf(line.fields.oldPartCode)?.isBattery) noteBattery(line.order)
}

/** Creates one order for all missing parts that have not been ordered. */
export function orderParts(order: WorkOrder, user: User) {
  const all = partsOf(order).filter(isLacking)
  const isNew = (line: PartLine) => !partOrderOf(line)
  // Lines whose part is already on order are left out, so a second call only orders what has been
  // added since.
  const lacking = all.some(isNew) ? all.filter(isNew) : failAsRepeat(500, '没有需要转订单的缺货备件', all)
  const store = order.store!
  const parts = lacking.map(({ fields }) => partOf(fields.newPartCode)!)
  // partOf returns the same object for the same code, so the Set merges equal parts. Two lines of
  // a part with a least quantity of 5 order 5 for a buyer and 2 for another store; seven lines
  // order 7 for both.
  const lines = linesFor(store, [...new Set(parts)], part =>
    Math.max(parts.filter(one => one === part).length, isBuyer(store) ? part.least : 1),
  )
  const more = { orderType: isBuyer(store) ? 'Z004' : 'Z002', billNo: order.orderCode, createTime: now() }
  // The order has to be in the collection while it is submitted. If that fails it is taken out
  // again, and no line has received its number yet.
  const placed = orders().insert(ordered(store, 0, lines, more))
  const { submitResult, mainErrorMessages } = submit(placed, user)
  if (!submitResult) {
    orders().remove([placed.id])
    fail(500, mainErrorMessages?.[0] ?? '备件暂时不能订购')
  }
  for (const line of lacking) line.partOrderNo = placed.orderNo
}

export function decide(line: PartLine, approvalStatus: string, rejectReason?: string, approvalTime = now()) {
  // Only a pending request can be decided, so a repeated call does not overwrite the first
  // decision.
  if (line.fields.approvalStatus !== '0') failAsRepeat(500, '该特批申请已处理')
  if (approvalStatus !== '1' && approvalStatus !== '2') fail(500, '请选择特批结果')
  const isGranted = approvalStatus === '1'
  // A granted line is covered, so the right it used becomes available again.
  if (isGranted) freeRight(line.id)
  // A rejection leaves approvalWarrantyStatus alone. As warrantyChangeType stays set too, the
  // warranty of the same old part cannot be changed a second time.
  Object.assign(
    line.fields,
    { approvalStatus, approvalTime },
    isGranted ? { approvalWarrantyStatus: '1' } : { rejectReason },
  )
}
