/*
 * Answers the calls on the replaced parts of a work order: listing, saving, submitting, removing,
 * ordering, warranty changes and fault cards. Each call first passes the order checks, through
 * readOrder for reading or through changeOrder, directly or by way of a helper, for writing. The
 * parts module then does the actual work. The seeds are imported only for their effect.
 */
import type * as api from '@/api/aftersalePartChange'
import { fail, get, post } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { now } from '../../kit/sample'
import type { User } from '../../world/people'
import { changeOrder, openStatuses, readOrder } from '../workOrders/orders'
import { orderFor } from './access'
import * as parts from './parts'
import './seeds'

const path = '/zentrik-aftersale/zentrik/workOrder/partChange'

/**
 * A body with an id may be saved in any open status, one without an id only in status '3', as
 * orderFor decides.
 */
const orderOf = (user: User, body: api.PartChangeBody) =>
  orderFor(user, body.richOrderNo, body, 'sparePart:add')

/** Reverses the warranty result because of man-made damage or a special approval. A line can have only one of them. */
function changeWarranty(user: User, body: api.PartChangeBody, from: string, change: api.PartChangeLine) {
  // The checks run as the step of savePart, on the freshly judged fields and before storing, so a
  // refusal leaves the line as it was.
  parts.savePart(orderOf(user, body), body, fields => {
    if (fields.warrantyChangeType) failAsRepeat(500, '该明细已变更过质保状态')
    if (fields.warrantyStatus !== from) failAsRepeat(500, '当前质保状态不能执行该操作')
    return change
  })
}

const cardOf = ({ order, fields }: parts.PartLine): api.FaultCardInfo => ({
  orderCode: order.orderCode,
  oldPartName: fields.oldPartName,
  oldPartCode: fields.oldPartCode,
  faultCardCreateTime: fields.faultCardCreateTime,
  faultCardCreateUser: fields.faultCardCreateUser,
})

function holderOf(card: string) {
  // Checks the format first: GZ plus eight letters, digits or underscores. Undefined then means
  // that the card is free.
  if (!/^GZ\w{8}$/.test(card)) fail(500, '不是有效的三包旧件故障卡')
  return parts.partLines.rows.find(({ fields }) => fields.faultCardId === card)
}

/**
 * The order is taken from the line and not from the request, so the status and the right are
 * checked on the order that really owns the line.
 */
function lineToChange(user: User, id: string, right?: string) {
  const line = parts.partLines.get(id)
  changeOrder(user, line.order.orderCode, openStatuses, right)
  return line
}

/**
 * Removal resolves and checks all ids before it removes the first line, so an id refused there
 * leaves every line in place.
 */
export default [
  get<typeof api.fetchPartChangeList>(`${path}/list`)(({ user, query }) =>
    parts.partsOf(readOrder(user, query.orderNo)).map(parts.partView),
  ),
  get<typeof api.fetchPartChangeDetail>(`${path}/detail`)(({ user, query }) => {
    const line = parts.partLines.get(query.id)
    // Called only for its check; the order it returns is not needed.
    readOrder(user, line.order.orderCode)
    return parts.partView(line)
  }),
  post<typeof api.savePartChange>(`${path}/save`)(
    ({ user, body }) => void parts.savePart(orderOf(user, body), body),
  ),
  post<typeof api.submitPartChange>(`${path}/submit`)(({ user, body }) =>
    parts.submitPart(orderOf(user, body), body),
  ),
  post<typeof api.removePartChange>(`${path}/remove`)(({ user, body }) =>
    body.idList.map(id => lineToChange(user, id, 'sparePart:delete')).forEach(parts.removePart),
  ),
  post<typeof api.convertPartChangeToOrder>(`${path}/toPartOrder`)(({ user, body }) =>
    parts.orderParts(changeOrder(user, body.richOrderNo, ['3'], 'sparePart:transformOrder'), user),
  ),

  post<typeof api.markPartOutOfWarranty>(`${path}/toOutWarranty`)(({ user, body }) =>
    changeWarranty(user, body, '1', { approvalWarrantyStatus: '2', warrantyChangeType: '2' }),
  ),
  post<typeof api.requestInWarranty>(`${path}/toInWarranty`)(({ user, body }) => {
    const approvalReason = body.approvalReason || fail(500, '请输入特批说明')
    // Only asks for approval: the line stays out of warranty for payment until decide grants it,
    // and cannot be saved while the status is '0'.
    changeWarranty(user, body, '2', { approvalStatus: '0', warrantyChangeType: '1', approvalReason })
  }),
  post<typeof api.requestInWarrantyApproval>(`${path}/toInWarrantyApprove`)(({ user, body }) => {
    if (user.kind !== 'maker') fail(500, '没有该操作的权限')
    parts.decide(lineToChange(user, body.id), body.approvalStatus, body.rejectReason)
  }),

  post<typeof api.validateFaultCardBinding>(`${path}/bindFaultCard/validate`)(({ user, body }) => {
    lineToChange(user, body.id)
    const holder = holderOf(body.faultCardId)
    // Null means that no line holds the card; otherwise the caller gets the details of the line
    // that does.
    return holder ? cardOf(holder) : null
  }),
  post<typeof api.bindFaultCard>(`${path}/bindFaultCard`)(({ user, body: { id, faultCardId } }) => {
    const line = lineToChange(user, id, 'sparePart:add')
    if (line.fields.warrantyStatus !== '1') fail(500, '只有保内的旧件需要故障卡')
    // A free card falls back to the line itself, so only a card held by another line is refused.
    // Binding the same card again just renews its time and user.
    if ((holderOf(faultCardId) ?? line) !== line) fail(500, '该故障卡已被使用')
    Object.assign(line.fields, { faultCardId, faultCardCreateTime: now(), faultCardCreateUser: user.name })
    return cardOf(line)
  }),
]
