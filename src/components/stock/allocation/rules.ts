import type { Action, End, Flow } from './flows'
import type { AllocateHead, AllocateOrderLine as Line, AllocateParams } from '@/api/aftersaleAllocate'
import type { ProductLine } from '@/api/aftersaleLine'
import type { OrderRecord, ShippedLine } from '@/api/aftersaleOrder'
import { enteredIn, hasSerials } from '@/components/stock/serials'
import { roundToCents, sumBy, times } from '@/utils/decimal'
import { layOver } from '@/utils/layOver'
import { sameCode } from '@/utils/sameCode'

/** A merchant or a store. What is not known is empty. */
export interface Party {
  id: string
  name: string
  code: string
}

/** An order as its editor holds it. "00" is the status of one that was never saved. */
export interface Allocation extends Pick<
  OrderRecord,
  'orderNo' | 'orderType' | 'orderStatus' | 'submitTime' | 'dispatch' | 'pendSignItemList' | 'signedItemList'
> {
  createTime?: string
  from: Party
  to: Party
  lines: Line[]
  /** Lines were taken out of the submitted order, and the backend does not know yet. */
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
  orderStatus: '00',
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
    ...{ orderNo, orderType, orderStatus, createTime, submitTime, dispatch },
    from: party(order[`out${kind}Id`], order[`out${kind}Name`], order[`out${kind}Code`]),
    to:
      flow.to.kind === 'Store'
        ? party(order.storeId, order.storeName, order.inStoreCode || order.storeCode)
        : party(order.merchantId, order.merchantName, order.merchantCode),
    // on these orders the units are plain serial numbers
    lines: order.orderItemList as Line[],
    pendSignItemList: order.pendSignItemList,
    signedItemList: order.signedItemList,
  }
}

export const isDraft = ({ orderStatus }: Pick<Allocation, 'orderStatus'>) =>
  ['00', '01'].includes(orderStatus)

/** A part has one line. One that was just picked has no id yet by which it could be told. */
const byPart = (lines: Line[]) => Object.fromEntries(lines.map(line => [`part ${line.pctCode}`, line]))

/** What a colleague has taken out since the lines were `given` stays out. */
function linesOver(given: Line[], shown: Line[], loaded: Line[]) {
  const [before, now] = [byPart(given), byPart(loaded)]
  const lines = Object.entries(layOver(before, byPart(shown), now))
  return lines.flatMap(([part, line]) => (part in now || !(part in before) ? line : []))
}

/** The order as the backend has it now, with what the user changed since it was `given` and can still send. */
export function renewed(
  loaded: Allocation,
  shown: Allocation | undefined,
  given: Allocation | undefined,
): Allocation {
  if (!shown) return loaded
  const lines = linesOver(given?.lines ?? [], shown.lines, loaded.lines)
  if (isDraft(shown) && isDraft(loaded))
    return {
      ...loaded,
      from: layOver(given?.from, shown.from, loaded.from)!,
      to: layOver(given?.to, shown.to, loaded.to)!,
      lines,
    }
  if (shown.hasUnsentChanges && loaded.orderStatus === '02')
    return { ...loaded, lines, hasUnsentChanges: true }
  const typed = new Map(shown.lines.map(line => [line.pctCode, line.snInfoList]))
  const withSerials = (line: Line) =>
    typed.get(line.pctCode)?.length ? { ...line, snInfoList: typed.get(line.pctCode) } : line
  return { ...loaded, lines: loaded.lines.map(withSerials) }
}

/** Two stores may have the same name, so the name decides only where the order has nothing else to compare. */
export function isSameParty(named: Party, own: Party) {
  const field = (['id', 'code'] as const).find(one => named[one] && own[one]) ?? 'name'
  return !!named[field] && sameCode(named[field], own[field])
}

// ---- lines

const feeOf = ({ originalPrice, orderQty }: Line) => roundToCents(times(originalPrice, orderQty))

export const amountOf = (lines: Line[]) => sumBy(lines, feeOf).toFixed(2)

/** One line for each part: one that is picked again adds to its quantity. */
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

/** A line for the shared product rows, without its serial numbers: the rows would read them as records of a traced part. */
export const asProduct = ({ snInfoList: _typed, vehicleInfoList: _stored, ...line }: Line): ProductLine =>
  line

// ---- what is sent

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

/** The body that saves a draft or submits the order. */
export const orderBody = (flow: Flow, { orderNo, from, to, lines }: Allocation): AllocateParams => ({
  orderType: flow.orderType,
  ...headOf('out', flow.from, from),
  ...headOf('in', flow.to, to),
  accessoryType: 1,
  orderNo,
  ...(flow.roles && { orderAmount: amountOf(lines) }),
  orderItemSubmitDtoList: flow.orderType === 'X003' ? lines.map(withoutPartFields) : lines,
})

export function updateBody(order: Allocation): AllocateParams {
  const { orderNo, orderType, orderStatus, createTime, dispatch, lines } = order
  return {
    ...{ orderNo, orderType, orderStatus, createTime, dispatch },
    orderAmount: amountOf(lines),
    accessoryType: 1,
    orderItemSubmitDtoList: lines,
  }
}

/** The editor always ships the whole order. */
export const shipItems = ({ name, isAgent }: Flow, lines: Line[]) =>
  lines.map(({ pctCode = '', pctName, orderQty, pendShipQty, snInfoList, vehicleInfoList }) =>
    name === 'agentTransfer'
      ? { pctCode, shipQty: Number(pendShipQty), snInfoList: vehicleInfoList }
      : { pctCode, ...(!isAgent && { pctName }), shipQty: Number(orderQty), snInfoList },
  )

/** An agent ships so much of each line, by its code. The service takes the applicable models for the line's vehicles. */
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

// ---- who may do what

export type Tab = 'lines' | 'signs'

/** In the order of the buttons. `userType` is the user's `zentrikType`. */
export function actionsOf({ roles, isAgent }: Flow, order: Allocation, userType: string, tab: Tab): Action[] {
  const sends = !roles || roles.sender === userType
  const signs = !roles || roles.receiver === userType
  const writes = sends && isDraft(order)
  const may = (action: Action) => order.dispatch.includes(action)
  const offered: Record<Action, boolean | undefined> = {
    draft: writes,
    delete: writes && !roles && tab === 'lines' && may('delete'),
    submit: writes,
    update: sends && order.orderStatus === '02' && order.hasUnsentChanges,
    withdraw: isAgent && tab === 'lines' && may('withdraw'),
    ship: sends && !order.hasUnsentChanges && may('ship'),
    sign: signs && tab === 'signs' && may('sign'),
  }
  return (Object.keys(offered) as Action[]).filter(action => offered[action])
}
