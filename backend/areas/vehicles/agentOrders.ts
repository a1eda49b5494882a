/*
 * Keeps the agents' orders to the maker and the shipments that come from them. An order is placed,
 * paid, shipped and signed, or cancelled on the way, and each step sets its status. No timer does
 * the shipping: ordersOf and shipmentsOf ship whatever is due before they return rows, so reading
 * is what moves a paid order on. Payment and refund both take their amounts from duesOf, which
 * keeps them equal while the order and the rates stay the same.
 */
import type { Article } from './agentGoods'
import { companyOf } from './cart'
import { codesOf, newUnit, relocate, total, type Unit } from './units'
import { Collection } from '../../kit/collection'
import { now } from '../../kit/sample'
import type { Header } from '../../world/buyers'
import type { Department } from '../../world/people'
import { move } from '../../world/stock'
import { chargeVehicleAccount, saleCompanies, vehicleAccountOf } from '../../world/vehicleAccounts'

/**
 * The maker's percentages: the advance payment for planned orders, and the maximum share of rebates for standard ones.
 */
export const rates = { planRate: 30, rebateLimitRate: 10 }

export interface Ordered {
  article: Article
  orderQty: number
}

/** An order from an agent to the maker: "M003" is delivered at once, "M002" after production. */
export interface VehicleOrder {
  id: string
  orderNo: string
  orderType: 'M002' | 'M003'
  /**
   * '12' waits for payment, '02' is paid, '04' shipped, '05' partly signed, '06' fully signed and
   * '99' cancelled.
   */
  orderStatus: string
  submitTime: string
  agent: Department
  header: Header
  lines: (Ordered & { spareItems: Ordered[] })[]
  /** The used rebates by sales company. */
  rebates: Record<string, number>
  /** The time when the maker will ship, in milliseconds. */
  due?: number
}

/**
 * For serial articles there is one unit per delivered piece. For others the list of units is
 * empty, and signQty alone tells how much has arrived.
 */
interface ShipmentLine {
  id: string
  article: Article
  deliveryNo: string
  deliveryQty: number
  signQty: number
  units: { unit: Unit; signDate?: string }[]
}

export interface MakerShipment {
  id: string
  tmsShipNo: string
  order: VehicleOrder
  shipTime: string
  lines: ShipmentLine[]
}

/**
 * Gives 2 if all is signed, 3 if a part is, and 1 if nothing is. Deliveries of 2 and 1 with 2 and
 * 0 signed give 3.
 */
export function signStatusOf({ lines }: MakerShipment) {
  if (lines.every(line => line.signQty === line.deliveryQty)) return 2
  return lines.some(line => line.signQty) ? 3 : 1
}

const orders = new Collection<VehicleOrder>([])
const shipments = new Collection<MakerShipment>([], { signStatus: signStatusOf })

/**
 * An order ships only once, because ship clears its due time.
 */
function shipWhatIsDue() {
  for (const order of orders.rows) if (order.due && order.due <= Date.now()) ship(order)
}

export function ordersOf(agent: Department) {
  shipWhatIsDue()
  return orders.where(order => order.agent === agent)
}

export function shipmentsOf(agent: Department) {
  shipWhatIsDue()
  return shipments.where(({ order }) => order.agent === agent)
}

let lastOrder = 260000
export const placeOrder = (order: Omit<VehicleOrder, 'id' | 'orderNo'>) =>
  orders.insert({ ...order, orderNo: `ZO${order.agent.id}${++lastOrder}` })

/**
 * Puts spare items beside the main lines, so that they are charged and shipped in the same way.
 */
export const goodsIn = ({ lines }: VehicleOrder): Ordered[] =>
  lines.flatMap(line => [line, ...line.spareItems])

export const feeOf = (goods: Ordered[], saleCompany?: string) =>
  total(goods, ({ article, orderQty }) =>
    !saleCompany || companyOf(article) === saleCompany ? article.price * orderQty : 0,
  )

/** The amount to pay from each account. */
export const duesOf = (order: VehicleOrder) =>
  Object.values(saleCompanies).flatMap(saleCompany => {
    // For "M002" goods of 10000 with a rebate of 500, the share of 0.3 gives 3000, so 2500 falls
    // on account '10' and 500 on account '30'. The sum is rounded to two decimals, and amounts of
    // zero are dropped.
    const rebate = order.rebates[saleCompany] ?? 0
    const share = order.orderType === 'M002' ? rates.planRate / 100 : 1
    const amount = Math.round((feeOf(goodsIn(order), saleCompany) * share - rebate) * 100) / 100
    return [
      { account: vehicleAccountOf(order.header, saleCompany, '10'), amount },
      { account: vehicleAccountOf(order.header, saleCompany, '30'), amount: rebate },
    ].filter(due => due.amount)
  })

export const voucherOf = ({ orderNo }: VehicleOrder, documentType = '整车订单') => ({
  documentType,
  documentNumber: orderNo,
})

/** Pays the order. Returns false if the balance of an account is too low. */
export function pay(order: VehicleOrder) {
  const dues = duesOf(order)
  // All balances are checked before the first charge, so a refused payment leaves no account half
  // charged. A missing account counts as a balance of 0.
  if (dues.some(({ account, amount }) => (account?.accountBalance ?? 0) < amount)) return false
  for (const { account, amount } of dues) chargeVehicleAccount(account, amount, voucherOf(order))
  // The order becomes due after 20 seconds and ships at the next read after that.
  Object.assign(order, { orderStatus: '02', due: Date.now() + 20_000 })
  return true
}

export function cancel(order: VehicleOrder) {
  // Only a paid order has been charged, so the old status must be tested before it is overwritten
  // below. Clearing the due time keeps the cancelled order from being shipped later.
  if (order.orderStatus === '02')
    for (const { account, amount } of duesOf(order))
      chargeVehicleAccount(account, -amount, voucherOf(order, '订单退款'))
  Object.assign(order, { orderStatus: '99', due: undefined })
}

let lastShipment = 880000
export function ship(order: VehicleOrder, shipTime = now()) {
  Object.assign(order, { orderStatus: '04', due: undefined })
  const number = ++lastShipment
  // Spare items become lines of their own. A quantity of 3 creates 3 units for a serial article
  // and none for another.
  const lines = goodsIn(order).map(({ article, orderQty }, i) => ({
    id: `${number}${i}`,
    article,
    deliveryNo: `80${number}`,
    deliveryQty: orderQty,
    signQty: 0,
    units: Array.from({ length: article.isSerial ? orderQty : 0 }, () => ({
      unit: newUnit(article, order.agent, shipTime),
    })),
  }))
  return shipments.insert({ tmsShipNo: `YD${number}`, order, shipTime, lines })
}

/** Adds units of a shipment to the agent's stock: these ones, or else all that are left. */
export function sign(shipment: MakerShipment, only?: Unit[], time = now()) {
  const { order, tmsShipNo } = shipment
  for (const line of shipment.lines) {
    // Units that already have a sign date are skipped, so signing the same unit again adds
    // nothing.
    const open = line.units.filter(({ unit, signDate }) => !signDate && (!only || only.includes(unit)))
    // With given units, only those found in the line count, so lines without units stay open.
    // Otherwise the rest is signed: 5 delivered and 2 signed leave 3.
    const count = only ? open.length : line.deliveryQty - line.signQty
    if (!count) continue
    for (const one of open) one.signDate = time.slice(0, 10)
    const signed = open.map(({ unit }) => unit)
    relocate(signed, 'agent', order.agent, time)
    line.signQty += count
    move(order.agent, line.article, count, 2, {
      relatedDocumentCode: tmsShipNo,
      serials: codesOf(signed),
      time,
    })
    // Must follow the change of signQty, from which the status is worked out. The last signed line
    // leaves the final value.
    order.orderStatus = signStatusOf(shipment) === 2 ? '06' : '05'
  }
}
