/*
 * Fills the empty order collection with sample orders when the module loads: purchases, transfers,
 * orders under review and urgent repair orders. Each order is built with the status that it should
 * show, then stored, and where that status calls for it, its goods are put in stock, shipped and
 * signed for in turn. Times are counted in hours before now, so a larger number is earlier.
 * Statuses, goods and quantities follow from the order's index, and the oldest orders of a series
 * are created first.
 */
import dayjs from 'dayjs'
import type { SnInfo } from '@/api/aftersaleLine'
import type { OrderAddress } from '@/api/aftersaleOrder'
import { addressesOf, defaultHeader, merchants, stores } from '../../world/buyers'
import { isBuyer, orderLine, review, transferLine } from './checkout'
import { derivatives, spareParts, type Goods } from '../../world/goods'
import { allOf, isTransfer, nextNumber, orders, ship, sign, sum, type Order, type OrderLine } from './orders'
import { departments, people, type Department } from '../../world/people'
import { picture } from '../../kit/pictures'
import { hoursAgo, rows } from '../../kit/sample'
import { move, newSerials, stockOf } from '../../world/stock'
import { vehicles } from '../../world/vehicles'

/** The initial orders of all users, in all states, as after some ordinary weeks. */

const maker = departments.find(({ kind }) => kind === 'maker')!

/** The statuses of the sample orders, newest first. The patterns repeat. */
const statuses = {
  provider: '04 02 06 03 01 04 06 05 06 04 06 06'.split(' '),
  store: '04 02 03 02 06 01 02 05 06 02 06 04'.split(' '),
  derivatives: '12 06 16 04 01 06 14 99'.split(' '),
}

/**
 * The index may be a fraction, because derivatives pass i / 3: 5 / 3 is rounded down to 1 and
 * gives the second status.
 */
const next = (pattern: string[], i: number) => pattern[Math.floor(i) % pattern.length]!

// The list of the maker's deliveries starts with this week, so it needs rows even on a Monday.
const monday = dayjs()
  .subtract((dayjs().day() + 6) % 7, 'day')
  .startOf('day')
/**
 * Includes the fraction of an hour, so it is above 0 even shortly after midnight on a Monday.
 */
const thisWeek = dayjs().diff(monday, 'hour', true)

/** The hours since the buyer's order `i` was shipped. Order 0 is the newest. */
function ageOf(buyer: Department, i: number) {
  // A store's orders are 21 hours apart, shifted by its id. For store 3001 the shift is 3001 % 7 =
  // 5, so order 1 was shipped 2 + 21 + 5 = 28 hours ago.
  if (buyer.merchant) return 2 + i * 21 + (Number(buyer.id) % 7)
  // The first 26 orders of a merchant are spread over the week so far, and the rest are 190 hours
  // apart before it. If the week is 52 hours old, order 0 is 0.8 hours old and order 25 is 50.8
  // hours old. Order 26 is 360 hours old.
  return i < 26 ? ((i + 0.4) * thisWeek) / 26 : 170 + (i - 25) * 190
}

function deliveryTo(buyer: Department): OrderAddress {
  // Takes the buyer's second address, which must exist. An order has other names for some of the
  // fields, hence the mapping.
  const { warehouseCode, province, provinceName, city, cityName, ...address } = addressesOf(buyer).rows[1]!
  return {
    warehouseCode,
    province,
    provinceName,
    city,
    cityName,
    district: address.county,
    districtName: address.countyName,
    detailAddr: address.detailedAddress,
    linkMan: address.contactPerson ?? address.contactName,
    linkPhone: address.contactPhone,
  }
}

/** Adds the goods to the sender's stock, so that the order can be shipped. */
function supply({ sender, lines }: Order, hours: number) {
  // The maker's stock is not topped up, so this concerns merchants and stores as senders.
  if (sender === maker) return
  for (const { goods, orderQty } of lines)
    if ((stockOf(sender, goods)?.totalQty ?? 0) < orderQty) {
      // Four pieces more than ordered are added, so some stock remains after shipping. With 2 in
      // stock and 6 ordered, 10 are added.
      const serials = newSerials(goods, orderQty + 4)
      move(sender, goods, orderQty + 4, sender.merchant ? 1 : 2, { serials, time: hoursAgo(hours) })
    }
}

/** Stores the order and performs all steps up to its status. */
function settle(order: Omit<Order, 'id'>, hours: number) {
  const placed = orders().insert(order)
  const { orderStatus } = order
  // In the other statuses nothing has been shipped, so storing the order is enough.
  if (!['03', '04', '05', '06'].includes(orderStatus)) return placed
  // The goods arrive 30 hours before they are shipped, so that the stock history is in order.
  supply(placed, hours + 30)
  const items = allOf(placed)
  // Status "03" stands for a partly shipped order, so just the first item goes out.
  ship(placed, orderStatus === '03' ? items.slice(0, 1) : items, hoursAgo(hours))
  // How many shipments have been signed for: one for "05" and all for "06". The other statuses
  // give undefined, and nothing is signed.
  const signed = { '05': 1, '06': Infinity }[orderStatus]
  // This reads the shipments of the order, so it must follow ship. Goods shipped 10 hours ago were
  // signed for 6 hours ago.
  if (signed) sign(placed, placed.shipped.slice(0, signed), hoursAgo(hours * 0.6))
  return placed
}

/** The vehicles that the units of a traced part are for. */
function unitsOf({ models, traced }: Goods, quantity: number): SnInfo[] | undefined {
  if (!traced) return undefined
  const fitting = vehicles.filter(({ model }) => models.includes(model.modelCode))
  // One entry per piece. If there are fewer vehicles than pieces, they are used again: with 2
  // vehicles, the third piece gets the first one. A traced part needs at least one matching
  // vehicle.
  return rows(quantity, i => {
    const { vin, motorSn: motorCode } = fitting[i % fitting.length]!
    const photos = { vinPic: picture('vehicle', vin), motorPic: picture('motor', motorCode) }
    return { vin, motorCode, ...photos, confCertPic: picture('document', vin) }
  })
}

export const linesFor = (buyer: Department, goods: Goods[], quantity: (goods: Goods, i: number) => number) =>
  goods.map((one, i) => {
    // Kept in a variable so that the list of vehicles is as long as the ordered quantity.
    const pieces = quantity(one, i)
    const vehicleInfoList = unitsOf(one, pieces)
    return orderLine(one, pieces, i, buyer, { vehicleInfoList, ...(one.isBattery && { batteryWithCar: 0 }) })
  })

/** An order for spare parts, submitted this many hours ago. */
export function ordered(
  buyer: Department,
  hours: number,
  lines: OrderLine[],
  more: Partial<Order> = {},
): Omit<Order, 'id'> {
  const buys = isBuyer(buyer)
  const merchant = buyer.merchant ?? buyer
  // The fields in more come last and replace these defaults. Without a status in it, the order
  // counts as submitted and not yet shipped.
  return {
    orderNo: nextNumber('SO', buyer, 20600),
    orderType: buys ? 'Z003' : 'Z001',
    accessoryType: 1,
    orderStatus: '02',
    createTime: hoursAgo(hours),
    submitTime: hoursAgo(hours),
    owner: buyer,
    sender: buys ? maker : merchant,
    receiver: buyer,
    header: defaultHeader(merchant.code),
    delivery: deliveryTo(buyer),
    lines,
    shipped: [],
    ...more,
  }
}

function purchase(buyer: Department, i: number) {
  // Orders 2, 5, 8 and so on are for derivatives.
  const isDerivative = i % 3 === 2
  const buys = isBuyer(buyer)
  // Both kinds of order go through their own pattern without gaps. The spare parts orders 0, 1, 3
  // and 4 use the places 0, 1, 2 and 3, and the derivative orders 2 and 5 use 0 and 1.
  const orderStatus = isDerivative
    ? next(statuses.derivatives, i / 3)
    : next(buys ? statuses.provider : statuses.store, i - Math.floor(i / 3))
  const catalogue = isDerivative ? derivatives : spareParts.slice(0, 40)
  const goods = rows(
    2 + (i % 3),
    n => catalogue[(i * 7 + Math.floor(i / 12) + n * 5 + Number(buyer.id)) % catalogue.length]!,
  )
  // Buyers from the maker must respect the minimum quantity, so with a minimum of 5 the lines have
  // 5, 10, 5 and so on. Stores order 1 to 3 pieces.
  const lines = linesFor(buyer, goods, ({ least }, n) => (buys ? least * (1 + (n % 2)) : 1 + ((i + n) % 3)))

  const age = ageOf(buyer, i)
  // The statuses are texts of two digits, so comparing them as text works. This is true for "03"
  // to "06", whose orders were placed 16 hours before they were shipped.
  const isShipped = orderStatus > '02' && orderStatus < '07'
  // the newest unpaid orders can still be paid
  const hours = orderStatus === '12' && i < 8 ? 0.1 : age + (isShipped ? 16 : 0)
  const order = ordered(buyer, hours, lines, {
    accessoryType: isDerivative ? 2 : 1,
    orderStatus,
    ...(orderStatus === '01' && { submitTime: undefined }),
    rebateAmount: 0,
  })
  // This gets the time of shipping, while the order above was built with the time of submission.
  const placed = settle(order, age)
  if (orderStatus === '14') refunded(placed, age)
}

function refunded(order: Order, hours: number) {
  // The refund is an order of its own, with its own number and a reference to the refunded one. It
  // is dated one hour later.
  orders().insert({
    ...order,
    orderNo: nextNumber('TK', order.owner, 4200),
    orderType: order.orderType === 'Z003' ? 'Z011' : 'Z010',
    orderStatus: '15',
    createTime: hoursAgo(hours - 1),
    submitTime: hoursAgo(hours - 1),
    srcOrderNo: order.orderNo,
  })
  // Refunded goods are no longer waiting to be shipped.
  for (const line of order.lines) line.pendShipQty = 0
}

const counts: Record<string, number> = { '2001': 36, '3001': 36, '3002': 24, '3003': 22, '3005': 24 }

function purchases() {
  for (const buyer of [...merchants, ...stores]) {
    // Buyers that are not in the table above get 8 orders.
    const count = counts[buyer.id] ?? 8
    // the oldest first, so that the numbers increase
    rows(count, i => purchase(buyer, count - 1 - i))
  }
}

// ---- transfers between merchants and stores

const [yuantu, jiexing] = merchants as [Department, Department]
const own = stores.filter(({ merchant }) => merchant === yuantu)
const [xincheng, chiyue] = merchants.filter(({ kind }) => kind === 'agent') as [Department, Department]
const [yuanqu, guanqian] = stores.filter(({ merchant }) => merchant === xincheng) as [Department, Department]

/** Only agents can ship part of an order. */
const usual = '04 02 06 01 06 06'.split(' ')
const ofStores = '04 02 06 01 05 06'.split(' ')
const ofAgents = '04 02 03 01 05 06'.split(' ')

/**
 * Sender and receiver depend on the index, so one entry can cover several partners or both
 * directions. In the entry owned by the maker, orders 0 and 1 go from the first merchant to the
 * second, and orders 2, 3 and 4 go back.
 */
const transfers: [
  orderType: string,
  owner: Department,
  from: (i: number) => Department,
  to: (i: number) => Department,
  statuses: string[],
  count: number,
][] = [
  ['X004', yuantu, () => yuantu, i => own[i % 3]!, usual, 12],
  ['X005', own[0]!, () => own[0]!, () => yuantu, usual, 12],
  ['X002', own[0]!, i => own[1 + (i % 2)]!, () => own[0]!, usual, 12],
  ['X002', own[1]!, () => own[0]!, () => own[1]!, usual, 12],
  ['X003', maker, i => (i % 5 < 2 ? yuantu : jiexing), i => (i % 5 < 2 ? jiexing : yuantu), usual, 12],
  ['X003', xincheng, () => chiyue, () => xincheng, ofAgents, 24],
  ['X003', chiyue, () => xincheng, () => chiyue, ofAgents, 8],
  ['X002', yuanqu, () => guanqian, () => yuanqu, ofStores, 8],
  ['X002', guanqian, () => yuanqu, () => guanqian, ofStores, 8],
]

function transferred() {
  for (const [orderType, owner, from, to, pattern, count] of transfers)
    for (let i = count - 1; i >= 0; i--) {
      const orderStatus = next(pattern, i)
      // Transfers are 47 hours apart, and the newest was shipped 5 hours ago. The quantity below
      // compares order types as text: with a minimum of 5, the first line has 5 pieces for "X003"
      // but 1 for "X004".
      const hours = 5 + i * 47
      // parts from the catalogue start with their minimum quantity
      const quantity = ({ least }: Goods, n: number) => Math.max(1 + n, orderType < 'X004' ? least : 0)
      // The two parts come from separate ranges, 4 to 11 and 0 to 3, so an order never has the
      // same part twice.
      const goods = [spareParts[4 + (i % 8)]!, spareParts[i % 4]!]
      settle(
        {
          orderNo: nextNumber('DB', owner, 1200),
          orderType,
          accessoryType: 1,
          orderStatus,
          createTime: hoursAgo(hours + 9),
          submitTime: orderStatus === '01' ? undefined : hoursAgo(hours + 9),
          owner,
          sender: from(i),
          receiver: to(i),
          delivery: {},
          lines: goods.map((one, n) => transferLine(one, quantity(one, n), n)),
          shipped: [],
        },
        hours,
      )
    }

  // stock for everything that the senders still have to ship
  const open = orders().rows.filter(order => isTransfer(order) && order.orderStatus !== '01')
  for (const order of open) {
    // Orders of the same sender share its stock, so the quantities are added up. If two orders
    // wait for 3 and 4 pieces of a part, both ask for 7, whereas separate checks could count the
    // same 4 pieces twice.
    const waiting = open.filter(({ sender }) => sender === order.sender).flatMap(({ lines }) => lines)
    // Copies of the lines, so the quantities of the stored order stay as they are.
    const lines = order.lines.map(line => ({
      ...line,
      orderQty: sum(waiting, ({ goods, pendShipQty }) => (goods === line.goods ? pendShipQty : 0)),
    }))
    supply({ ...order, lines }, 4)
  }
}

// ---- orders for the maker's staff to review

const underReview = () =>
  [24, 18].forEach((quantity, i) => {
    const goods = [spareParts[i]!, spareParts[4]!, spareParts[8]!]
    const lines = linesFor(yuantu, goods, ({ least }) => Math.max(least, quantity))
    // Stored directly and not submitted, so no balance is checked or charged. The review then
    // changes the status from "02" to "10".
    const order = orders().insert(ordered(yuantu, 30 + i * 20, lines))
    review(
      order,
      people.find(({ account }) => account === 'provider')!,
      order.submitTime,
    )
  })

// ---- urgent orders for repairs

const forRepairs = () =>
  [yuantu, ...own].forEach((buyer, i) => {
    const hours = 7 + i * 5
    const lines = linesFor(buyer, [spareParts[9 + i * 2]!], ({ least }) => (isBuyer(buyer) ? least : 1))
    const orderType = isBuyer(buyer) ? 'Z004' : 'Z002'
    // These orders keep the status "02", so settle stores them without shipping anything.
    settle(ordered(buyer, hours, lines, { orderType, billNo: `GD${2560310 + i}` }), hours)
  })

// the dev server reloads this file after a change, and must not add the orders again
if (!orders().rows.length) {
  // Transfers come after the purchases, so their stock check already sees what the purchases have
  // added and taken.
  purchases()
  transferred()
  underReview()
  forRepairs()
}
