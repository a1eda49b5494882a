/*
 * Follows goods from an agent to its stores in two collections of the same shape: what stores have
 * ordered and what agents have sent. Shipping and signing each change the stock, the place of the
 * units and the quantities in the records. Both are booked on the deliveries and also on the
 * store's orders, starting with the oldest. Goods with a code are followed by their codes in
 * snList, others by the number in loose, and the status of a record follows from its line
 * quantities.
 */
import type { OrderRecord } from '@/api/aftersaleOrder'
import type { Article } from './agentGoods'
import { feeOf, type Ordered } from './agentOrders'
import { codesOf, relocate, total, type Unit } from './units'
import { Collection } from '../../kit/collection'
import { now } from '../../kit/sample'
import type { Department, User } from '../../world/people'
import { move } from '../../world/stock'

/**
 * shipQty stays within orderQty because bookShipped takes no more than the line still lacks.
 */
interface StoreLine extends Ordered {
  shipQty: number
  signQty: number
  /** The codes of the shipped units. */
  snList: string[]
  /** The quantity without a code that is still on its way. */
  loose: number
}

/** An order from a store to its agent, or a delivery from the agent. */
export interface StoreRecord {
  id: string
  orderNo: string
  orderStatus: string
  store: Department
  createTime: string
  signDate?: string
  lines: StoreLine[]
}

/** A quantity of an article: units with a code, or pieces without. */
export interface Parcel {
  article: Article
  count: number
  units: Unit[]
}

const storeOrders = new Collection<StoreRecord>([])
const distributions = new Collection<StoreRecord>([], { orderType: () => '2' })

/**
 * A store sees its own records, and an agent sees those of all its stores.
 */
const isOf = (user: User) => (one: StoreRecord) => [one.store, one.store.merchant].includes(user.department)
export const storeOrdersOf = (user: User) => storeOrders.where(isOf(user))
export const distributionsOf = (user: User) => distributions.where(isOf(user))

/**
 * Orders and deliveries share this counter, so an order ending in 510001 may be followed by a
 * delivery ending in 510002.
 */
let lastNumber = 510000
const newRecord = (prefix: string, store: Department, goods: Ordered[], createTime: string) => ({
  orderNo: `${prefix}${store.id}${++lastNumber}`,
  orderStatus: '02',
  store,
  createTime,
  lines: goods.map(line => ({ ...line, shipQty: 0, signQty: 0, snList: [], loose: 0 })),
})

export const placeStoreOrder = (store: Department, goods: Ordered[], time: string) =>
  storeOrders.insert(newRecord('MO', store, goods, time))

/**
 * Signing goes before shipping. Of 5 ordered pieces, 3 shipped give '03' and 5 shipped '04'; after
 * that, 2 signed give '05' and 5 signed '06'. If nothing has moved, the status stays as it is.
 */
function restate(record: StoreRecord) {
  const { lines } = record
  if (lines.some(line => line.signQty))
    record.orderStatus = lines.every(line => line.signQty === line.orderQty) ? '06' : '05'
  else if (lines.some(line => line.shipQty))
    record.orderStatus = lines.every(line => line.shipQty === line.orderQty) ? '04' : '03'
}

/**
 * The rows are taken to be newest first. The filter makes a new array, so reverse does not disturb
 * the collection.
 */
const oldestFirst = (records: Collection<StoreRecord>, store: Department) =>
  records.rows.filter(one => one.store === store).reverse()

/** Adds shipped goods to the orders that are waiting for them. */
function bookShipped(records: StoreRecord[], { article, count, units }: Parcel) {
  const codes = codesOf(units)
  for (const record of records)
    for (const line of record.lines.filter(one => one.article === article)) {
      // With 5 pieces for orders that lack 3 and 4, the first takes 3 and the second 2. What no
      // order is waiting for is booked on the delivery alone.
      const taken = Math.min(count, line.orderQty - line.shipQty)
      count -= taken
      line.shipQty += taken
      // Removing the codes from the front gives each code to one line only, as many as the line
      // took.
      if (units.length) line.snList.push(...codes.splice(0, taken))
      else line.loose += taken
      restate(record)
    }
}

function bookSigned(records: StoreRecord[], { article, count, units }: Parcel, time: string) {
  for (const record of records)
    for (const line of record.lines.filter(one => one.article === article)) {
      // Coded goods are signed on the lines that list their codes, however many others are open.
      // Loose goods fill the lines in order, up to what is on its way.
      const taken = units.length
        ? units.filter(({ code }) => line.snList.includes(code)).length
        : Math.min(count, line.loose)
      if (!taken) continue
      count -= taken
      line.signQty += taken
      // Lowers the quantity on its way, so that the same pieces cannot be signed twice. Codes stay
      // in snList after signing.
      if (!units.length) line.loose -= taken
      record.signDate = time
      restate(record)
    }
}

/** Takes goods out of the agent's stock and ships them to a store. */
export function distribute(store: Department, parcels: Parcel[], time = now()) {
  const goods = parcels.map(({ article, count }) => ({ article, orderQty: count }))
  // The delivery is created first because the stock movements below refer to its number. Its lines
  // come from the same parcels, so they have room for all the goods.
  const distribution = distributions.insert(newRecord('PH', store, goods, time))
  for (const parcel of parcels) {
    const { article, count, units } = parcel
    move(store.merchant!, article, -count, 9, {
      relatedDocumentCode: distribution.orderNo,
      serials: codesOf(units),
      time,
    })
    relocate(units, 'toStore', store, time)
    bookShipped([distribution], parcel)
    // The parcel is booked a second time on the store's open orders, which may want less than was
    // sent or nothing at all.
    bookShipped(oldestFirst(storeOrders, store), parcel)
  }
  return distribution
}

/** The quantity without a code that is on its way to the store. */
export const looseOnTheWay = (store: Department, article: Article) =>
  total(
    oldestFirst(distributions, store).flatMap(({ lines }) => lines),
    line => (line.article === article ? line.loose : 0),
  )

/** Adds delivered goods to the store's stock. */
export function receive(store: Department, parcels: Parcel[], time = now()) {
  for (const parcel of parcels) {
    const { article, count, units } = parcel
    const sent = oldestFirst(distributions, store)
    // Finds the delivery by the first unit's code, so a parcel should hold units of one delivery.
    // Loose goods belong to the oldest delivery that still has some on its way.
    const brings = (line: StoreLine) =>
      line.article === article && (units[0] ? line.snList.includes(units[0].code) : line.loose > 0)
    // Must be read before bookSigned lowers the loose quantity, or the delivery could no longer be
    // found. It is undefined if no delivery matches.
    const relatedDocumentCode = sent.find(({ lines }) => lines.some(brings))?.orderNo
    move(store, article, count, 1, { relatedDocumentCode, serials: codesOf(units), time })
    relocate(units, 'store', store, time)
    bookSigned(sent, parcel, time)
    bookSigned(oldestFirst(storeOrders, store), parcel, time)
  }
}

/**
 * A store's order for vehicles in the format of the after-sales service. Undefined if there is none with this number.
 */
export function vehicleOrderRecord(user: User, number?: string): OrderRecord | undefined {
  // Looks only at orders that the user may see, so another store's number also gives undefined.
  const order = storeOrdersOf(user).rows.find(({ orderNo }) => orderNo === number)
  return (
    order && {
      orderNo: order.orderNo,
      orderType: 'Z005',
      accessoryType: 1,
      orderStatus: order.orderStatus,
      storeName: order.store.name,
      createTime: order.createTime,
      submitTime: order.createTime,
      orderAmount: feeOf(order.lines),
      dispatch: [],
      orderItemList: order.lines.map(line => ({
        pctCode: line.article.code,
        pctName: line.article.name,
        pctPrice: line.article.price,
        pctFee: feeOf([line]),
        orderQty: line.orderQty,
      })),
      pendSignItemList: [],
      signedItemList: [],
    }
  )
}
