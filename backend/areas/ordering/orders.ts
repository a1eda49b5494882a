import type { ProductLine } from '@/api/aftersaleLine'
import type { Discount, OrderAddress } from '@/api/aftersaleOrder'
import type { Header } from '../../world/buyers'
import { fail } from '../../kit/calls'
import { Collection } from '../../kit/collection'
import { failAsRepeat } from '../../kit/repeats'
import { activities, goodsOf, type Goods } from '../../world/goods'
import type { Department } from '../../world/people'
import { now } from '../../kit/sample'
import { move, needStock, newSerials, stockOf } from '../../world/stock'

export interface OrderLine extends ProductLine {
  id: string
  itemNo: string
  goods: Goods
  orderQty: number
  shipQty: number
  pendShipQty: number
  pctFee: number
}

/** Shipped goods of a line. If units have serial numbers, a single unit. */
export interface Shipped {
  id: string
  line: OrderLine
  quantity: number
  serial?: string
  deliveryNo: string
  boxNo: string
  logisticsNo: string
  logisticsCompany: string
  shipDate: string
  /** Undefined until the receiver has signed. */
  signDate?: string
}

/** An order, a refund, a return or a transfer. All are in one table. */
export interface Order {
  id: string
  orderNo: string
  orderType: string
  /** 1 for spare parts, 2 for derivatives. */
  accessoryType: number
  orderStatus: string
  createTime: string
  submitTime?: string
  /** The department that wrote the order, the sender and the receiver. */
  owner: Department
  sender: Department
  receiver: Department
  header?: Header
  delivery: OrderAddress
  orderMemo?: string
  rebateAmount?: number
  lines: OrderLine[]
  /** The lines of the cart that it was made from, until it is submitted. */
  cartIds?: string[]
  shipped: Shipped[]
  /** The number of its approval. */
  applyCode?: string
  /** The work order that needs the goods. */
  billNo?: string
  /** For a refund: the original order. */
  srcOrderNo?: string
  /** The time when the maker will ship or refund, in milliseconds. */
  due?: number
}

export const isTransfer = ({ orderType }: Pick<Order, 'orderType'>) => orderType.startsWith('X')

export const sum = (lines: OrderLine[], quantity: (line: OrderLine) => unknown) =>
  lines.reduce((total, line) => total + Math.round(100 * Number(quantity(line) ?? 0)), 0) / 100

const cents = (amount: number) => Math.round(amount * 100) / 100

export const amountOf = ({ lines }: Pick<Order, 'lines'>) =>
  cents(
    sum(lines, ({ pctFee }) => pctFee) -
      sum(lines, line => line.activityDiscountFee) -
      sum(lines, line => line.rebateDiscountFee),
  )

export const orderedIn = ({ lines }: Order) => sum(lines, ({ orderQty }) => orderQty)
export const shippedIn = ({ lines }: Order) => sum(lines, ({ shipQty }) => shipQty)
export const signedIn = ({ shipped }: Order) =>
  shipped.reduce((total, { signDate, quantity }) => total + (signDate ? quantity : 0), 0)

const table = new Collection<Order>(
  [],
  {
    submitTime: order => order.submitTime ?? order.createTime,
    storeName: ({ receiver, sender }) => [receiver.name, sender.name],
    storeCode: ({ receiver, sender }) => [receiver.code, sender.code],
    orgName: ({ receiver }) => receiver.name,
    inMerchantName: ({ receiver }) => receiver.name,
    outMerchantName: ({ sender }) => sender.name,
    pctName: ({ lines }) => lines.map(({ goods }) => goods.name),
  },
  ['orderNo', 'inMerchantName', 'outMerchantName'],
)

/** All orders, after the maker has shipped and refunded what is due. */
export function orders() {
  for (const order of table.rows)
    if (order.due && order.due <= Date.now()) {
      order.due = undefined
      if (order.srcOrderNo) payBack(order)
      else ship(order, allOf(order))
    }
  return table
}

const pause = { ship: 20_000, derivatives: 300_000, refund: 30_000 }
/** Lets the maker ship its goods or pay a refund after a short pause. It also pays refunds for merchants. */
export function makerActs(order: Order, what: keyof typeof pause) {
  const isAsked = what === 'refund' || order.sender.kind === 'maker'
  order.due = isAsked ? Date.now() + pause[what] : undefined
}

// ---- numbers

const counters: Record<string, number> = {}
/** The next number for a department: SO200120600, SO200120601 ... */
export function nextNumber(prefix: string, { id }: Department, first: number) {
  const key = prefix + id
  counters[key] = (counters[key] ?? first - 1) + 1
  return key + counters[key]
}

// ---- discounts

type Priced = Pick<ProductLine, 'pctCode' | 'pctFee'>

export const activityDiscounts = (lines: Priced[]): Discount[] =>
  lines.flatMap(({ pctCode = '', pctFee }) => {
    const activity = activities.find(({ id }) => id === goodsOf(pctCode)?.activity?.id)
    return activity ? { pctCode, discountAmount: cents(Number(pctFee) * activity.off) } : []
  })

/** Distributes the rebate in proportion to the prices of the lines. */
export function rebateDiscounts(lines: Priced[], rebate: number): Discount[] {
  const total = lines.reduce((all, { pctFee }) => all + Number(pctFee), 0) || 1
  let left = Math.min(rebate, total)
  return lines.map(({ pctCode = '', pctFee }, i) => {
    const share = i === lines.length - 1 ? left : cents((Math.min(rebate, total) * Number(pctFee)) / total)
    left = cents(left - share)
    return { pctCode, discountAmount: cents(share) }
  })
}

// ---- shipping and signing

interface ShipRequest {
  itemNo?: string
  pctCode?: string
  shipQty?: number | string
  snInfoList?: unknown
}

/** The request to ship everything that is left, with the oldest units. */
export const allOf = ({ lines, sender }: Order): ShipRequest[] =>
  lines.map(({ itemNo, goods, pendShipQty }) => ({
    itemNo,
    shipQty: pendShipQty,
    snInfoList: stockOf(sender, goods)?.serials.slice(0, pendShipQty),
  }))

export function ship(order: Order, asked: ShipRequest[], time = now()) {
  const { sender, receiver, lines } = order
  const isMaker = sender.kind === 'maker'
  const items = asked
    .map(item => {
      const line =
        lines.find(({ itemNo, pctCode }) =>
          item.itemNo ? itemNo === item.itemNo : pctCode === item.pctCode,
        ) ?? fail(500, `订单中没有商品 ${item.pctCode}`)
      const serials = [item.snInfoList ?? []].flat().filter(sn => typeof sn === 'string' && sn.trim())
      return { line, quantity: Number(item.shipQty), serials: serials as string[] }
    })
    .filter(({ quantity }) => quantity !== 0)
  if (!items.length) fail(500, '没有需要发货的商品')

  // checks all lines before changing anything
  for (const { line, quantity, serials } of items) {
    const { goods, pendShipQty } = line
    if (!(quantity > 0) || quantity > pendShipQty)
      fail(500, `${goods.name}的发货数量不能超过待发数量 ${pendShipQty}`)
    if (isMaker) continue
    needStock(sender, goods, quantity)
    // between agents there are no serial numbers in the request, so the oldest units are shipped
    const isNumbered = goods.isSerial && !(order.orderType === 'X003' && sender.kind === 'agent')
    if (isNumbered && serials.length !== quantity) fail(500, `${goods.name}的 SN 码数量与发货数量不一致`)
  }

  const deliveryNo = nextNumber('DN', receiver, 8000)
  const logisticsNo = isMaker ? nextNumber('SF14', receiver, 70100) : nextNumber('PS', receiver, 3100)
  items.forEach(({ line, quantity, serials }, i) => {
    const relatedDocumentCode = order.orderNo
    const units = isMaker
      ? newSerials(line.goods, quantity)
      : move(sender, line.goods, -quantity, isTransfer(order) ? 8 : 9, { relatedDocumentCode, serials, time })
    line.shipQty += quantity
    line.pendShipQty -= quantity
    for (const serial of units.length ? units : [undefined])
      order.shipped.push({
        id: `${deliveryNo}${String(order.shipped.length + 1).padStart(3, '0')}`,
        line,
        quantity: serial ? 1 : quantity,
        serial,
        deliveryNo,
        boxNo: `XT${deliveryNo.slice(2)}${1 + Math.floor(i / 3)}`,
        logisticsNo,
        logisticsCompany: isMaker ? '顺丰速运' : '同城配送',
        shipDate: time,
      })
  })
  order.orderStatus = statusOf(order)
}

/** Signs for the goods and adds them to the receiver's stock. */
export function sign(order: Order, items: Shipped[], time = now()) {
  const waiting = items.filter(({ signDate }) => !signDate)
  const pending = waiting.length
    ? waiting
    : failAsRepeat(500, `订单 ${order.orderNo} 没有待签收的商品`, items)
  const type = isTransfer(order) ? 3 : order.receiver.merchant ? 1 : 2
  for (const item of pending) {
    item.signDate = time
    const serials = item.serial ? [item.serial] : []
    move(order.receiver, item.line.goods, item.quantity, type, {
      relatedDocumentCode: order.orderNo,
      serials,
      time,
    })
  }
  order.orderStatus = statusOf(order)
}

function statusOf(order: Order) {
  const isWhole = order.lines.every(({ pendShipQty }) => !pendShipQty)
  const signed = signedIn(order)
  if (signed) return isWhole && signed === shippedIn(order) ? '06' : '05'
  return isWhole ? '04' : '03'
}

// ---- refunds

/** Pays a refund. The rest of the original order is still shipped. */
function payBack(refund: Order) {
  refund.orderStatus = '15'
  const order = table.rows.find(({ orderNo }) => orderNo === refund.srcOrderNo)
  if (!order) return
  const isLeft = order.lines.some(({ pendShipQty }) => pendShipQty)
  order.orderStatus = isLeft ? '16' : '14'
  if (isLeft) makerActs(order, 'ship')
}
