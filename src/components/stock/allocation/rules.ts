import type { Action, End, Flow } from './flows'
import type { AllocateHead, AllocateOrderLine as Line, AllocateParams } from '@/api/aftersaleAllocate'
import type { ProductLine } from '@/api/aftersaleLine'
import type { OrderRecord, ShippedLine } from '@/api/aftersaleOrder'
import { accessoryKind, orderKind, orderStage } from '@/components/ordering/rules/orderCodes'
import { enteredIn, hasSerials } from '@/components/stock/serials'
import { roundToCents, sumBy, times } from '@/utils/decimal'
import { layOver } from '@/utils/layOver'
import { sameCode } from '@/utils/sameCode'

/** A merchant or a store. Unknown values are empty. */
export interface Party {
  id: string
  name: string
  code: string
}

/** An order in the editor. */
export interface Allocation extends Pick<
  OrderRecord,
  'orderNo' | 'orderType' | 'orderStatus' | 'submitTime' | 'dispatch' | 'pendSignItemList' | 'signedItemList'
> {
  createTime?: string
  from: Party
  to: Party
  lines: Line[]
  /** The user has removed lines from the submitted order, but not sent the change. */
  hasUnsentChanges?: boolean
}

export const party = (id?: string | null, name?: string | null, code?: string | null): Party => ({
  id: id ?? '',
  name: name ?? '',
  code: code ?? '',
})

export const newAllocation = ({ orderType }: Flow, from = party(), to = party()): Allocation => ({
  orderNo: '',
  orderType,
  orderStatus: orderStage.new,
  dispatch: [],
  from,
  to,
  lines: [],
  pendSignItemList: [],
  signedItemList: [],
})

export function allocationOf(flow: Flow, order: OrderRecord): Allocation {
  const { orderNo, orderType, orderStatus, createTime, submitTime, dispatch } = order
  const { kind } = flow.from
  return {
    orderNo,
    orderType,
    orderStatus,
    createTime,
    submitTime,
    dispatch,
    from: party(order[`out${kind}Id`], order[`out${kind}Name`], order[`out${kind}Code`]),
    to:
      flow.to.kind === 'Store'
        ? party(order.storeId, order.storeName, order.inStoreCode || order.storeCode)
        : party(order.merchantId, order.merchantName, order.merchantCode),
    // in these orders, the units are plain serial numbers
    lines: order.orderItemList as Line[],
    pendSignItemList: order.pendSignItemList,
    signedItemList: order.signedItemList,
  }
}

export const isDraft = ({ orderStatus }: Pick<Allocation, 'orderStatus'>) =>
  orderStatus === orderStage.new || orderStatus === orderStage.draft

/**
 * The reloaded order, merged with the user's changes that can still be sent. `given` is the order before these changes.
 */
export function renewed(
  loaded: Allocation,
  shown: Allocation | undefined,
  given: Allocation | undefined,
): Allocation {
  if (!shown) return loaded
  // each part has one line, and new lines have no id
  const lines = layOver(given?.lines ?? [], shown.lines, loaded.lines, 'pctCode')
  if (isDraft(shown) && isDraft(loaded))
    return {
      ...loaded,
      from: layOver(given?.from, shown.from, loaded.from)!,
      to: layOver(given?.to, shown.to, loaded.to)!,
      lines,
    }
  if (shown.hasUnsentChanges && loaded.orderStatus === orderStage.submitted)
    return { ...loaded, lines, hasUnsentChanges: true }
  if (!loaded.dispatch.includes('ship')) return loaded
  const typed = new Map(shown.lines.map(line => [line.pctCode, line.snInfoList]))
  const withSerials = (line: Line) =>
    typed.get(line.pctCode)?.length ? { ...line, snInfoList: typed.get(line.pctCode) } : line
  return { ...loaded, lines: loaded.lines.map(withSerials) }
}

/**
 * Compares ids or codes first. Names count only if there is nothing else, because two stores may have the same name.
 */
export function isSameParty(named: Party, own: Party) {
  const field = (['id', 'code'] as const).find(one => named[one] && own[one]) ?? 'name'
  return !!named[field] && sameCode(named[field], own[field])
}

// ---- lines

const feeOf = ({ originalPrice, orderQty }: Line) => roundToCents(times(originalPrice, orderQty))

export const amountOf = (lines: Line[]) => sumBy(lines, feeOf).toFixed(2)

/** Adds the chosen parts. If a part already has a line, its quantity is increased. */
export function mergeItemsByPctCode(lines: Line[], picked: Line[]): Line[] {
  const merged = new Map(lines.map(line => [line.pctCode, line]))
  for (const part of picked) {
    const line = merged.get(part.pctCode)
    const orderQty = Number(line?.orderQty ?? 0) + Number(part.orderQty)
    merged.set(part.pctCode, { ...(line ?? part), orderQty, originalFee: feeOf({ ...part, orderQty }) })
  }
  return [...merged.values()]
}

export const firstIncomplete = (lines: Line[]) =>
  lines.find(line => hasSerials(line) && enteredIn(line) !== Number(line.orderQty))

/**
 * A line for the shared product rows. Without the serial numbers, which the rows would take for the data of a traced
 * part.
 */
export const asProduct = ({ snInfoList: _typed, vehicleInfoList: _stored, ...line }: Line): ProductLine =>
  line

// ---- request bodies

function headOf(side: 'in' | 'out', { kind, code }: End, party: Party): AllocateHead {
  return {
    [`${side}${kind}Id`]: party.id,
    [`${side}${kind}Name`]: party.name,
    ...(code && { [code]: party.code }),
  }
}

const withoutPartFields = ({ partCode, partName, ...line }: Line): Line => ({
  ...line,
  pctCode: partCode ?? line.pctCode,
  pctName: partName ?? line.pctName,
})

/** The body to save a draft or submit the order. */
export const orderBody = (flow: Flow, { orderNo, from, to, lines }: Allocation): AllocateParams => ({
  orderType: flow.orderType,
  ...headOf('out', flow.from, from),
  ...headOf('in', flow.to, to),
  accessoryType: accessoryKind.spareParts,
  orderNo,
  ...(flow.roles && { orderAmount: amountOf(lines) }),
  orderItemSubmitDtoList:
    flow.orderType === orderKind.merchantTransfer ? lines.map(withoutPartFields) : lines,
})

export function updateBody(order: Allocation): AllocateParams {
  const { orderNo, orderType, orderStatus, createTime, dispatch, lines } = order
  return {
    orderNo,
    orderType,
    orderStatus,
    createTime,
    dispatch,
    orderAmount: amountOf(lines),
    accessoryType: accessoryKind.spareParts,
    orderItemSubmitDtoList: lines,
  }
}

/** The lines for shipping the whole order. */
export const shipItems = ({ name, isAgent }: Flow, lines: Line[]) =>
  lines.map(({ pctCode = '', pctName, orderQty, pendShipQty, snInfoList, vehicleInfoList }) =>
    name === 'agentTransfer'
      ? { pctCode, shipQty: Number(pendShipQty), snInfoList: vehicleInfoList }
      : { pctCode, ...(!isAgent && { pctName }), shipQty: Number(orderQty), snInfoList },
  )

/**
 * The lines for an agent's partial shipment, with the quantities by part code. `vehicleInfoList` contains the matching
 * vehicle models.
 */
export const partialShipItems = (lines: Line[], quantities: Record<string, number>) =>
  lines.map(({ pctCode = '', productDto }) => ({
    pctCode,
    shipQty: quantities[pctCode] ?? 0,
    vehicleInfoList: productDto?.applyCarVOList ?? [],
  }))

export const signItems = ({ name }: Flow, pending: ShippedLine[]) =>
  pending.map(({ shipItemId, itemId, vin, warehouseId, warehouseCode, warehouseName, orderQty }) =>
    name === 'agentTransfer'
      ? { shipItemId, vin, warehouseId, warehouseName }
      : { shipItemId, itemId, vin, warehouseCode, warehouseName, orderQty },
  )

// ---- permissions

export type Tab = 'lines' | 'signs'

/** The possible actions, in the order of the buttons. `userType` is the user's `zentrikType`. */
export function actionsOf({ roles, isAgent }: Flow, order: Allocation, userType: string, tab: Tab): Action[] {
  const sends = !roles || roles.sender === userType
  const signs = !roles || roles.receiver === userType
  const writes = sends && isDraft(order)
  const may = (action: Action) => order.dispatch.includes(action)
  const offered: Record<Action, boolean | undefined> = {
    draft: writes,
    delete: writes && !roles && tab === 'lines' && may('delete'),
    submit: writes,
    update: sends && order.orderStatus === orderStage.submitted && order.hasUnsentChanges,
    withdraw: isAgent && tab === 'lines' && may('withdraw'),
    ship: sends && !order.hasUnsentChanges && may('ship'),
    sign: signs && tab === 'signs' && may('sign'),
  }
  return (Object.keys(offered) as Action[]).filter(action => offered[action])
}
