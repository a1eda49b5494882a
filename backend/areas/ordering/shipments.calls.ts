/*
 * Ships orders, signs for what arrives, and answers queries about deliveries, boxes and logistics
 * numbers. It keeps no state of its own: the views are computed for each call from the `shipped`
 * items of the orders. The delivery list, the box calls and the tracking all start from
 * sentTogether(), which groups these items by one of their numbers. Calls that change something
 * first look up an order or a box for the user, then leave the change and the new order status to
 * ship() or sign().
 */
import dayjs from 'dayjs'
import type { LogisticsTrack, queryLogistics } from '@/api/aftersaleLogistics'
import type {
  batchSignOrders,
  DispatchOrderDetail,
  fetchShipPage,
  fetchStoreOfMerchantPage,
  fetchStoreOfMerchantPendShipPage,
  getPendSignBox,
  getShipDetail,
  PendingShipStoreOrder,
  PendingSignBox,
  shipOrder,
  signBox,
  signOrder,
} from '@/api/aftersaleShipment'
import { fail, get, post } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { isTransfer, orders, ship, sign, type Order, type Shipped } from './orders'
import { pageOfOrders, shippedLine, summaryOf, visibleTo } from './orderViews'
import type { User } from '../../world/people'
import { pageOf } from '../../kit/query'
import { find, findFor } from './orders.calls'

// ---- shipping: from merchants to their stores

const storeOrders = (user: User) =>
  visibleTo(user).where(order => order.sender === user.department && !isTransfer(order) && !order.srcOrderNo)

/**
 * The status is not enough. An order with 10 units shipped and 4 of them signed for has status 05
 * but nothing left to ship, so a line must also have pending units.
 */
const toShip = (user: User) =>
  storeOrders(user).where(
    ({ orderStatus, lines }) =>
      ['02', '03', '05', '16'].includes(orderStatus) && lines.some(({ pendShipQty }) => pendShipQty > 0),
  )

/**
 * The first two characters of the order number are replaced: SO200120600 becomes 45200120600.
 * `goods` and `snInfoList` are taken out of the lines and not sent to the app.
 */
const pendingOrder = ({ orderNo, receiver, submitTime, lines }: Order): PendingShipStoreOrder => ({
  orderNo,
  sapOrderNo: `45${orderNo.slice(2)}`,
  orgName: receiver.name,
  submitTime,
  orderItemVOS: lines.map(({ goods: _goods, snInfoList: _units, ...line }) => line),
})

function shipFor(user: User, orderNo: string, shipItems: Parameters<typeof ship>[1]) {
  // ship() checks quantities, stock and serial numbers, but neither the status nor the user, so
  // that has to happen here. toShip() leaves out transfers, which therefore go through findFor().
  const order = find(user, orderNo)
  if (isTransfer(order)) findFor('ship', user, orderNo)
  else if (!toShip(user).rows.includes(order)) failAsRepeat(500, '当前状态下不能发货')
  ship(order, shipItems)
}

// ---- shipped goods

interface Sent {
  order: Order
  /**
   * The same objects as in `order.shipped`, not copies. sign() sets their signDate, and the
   * order's new status is then worked out from `order.shipped`.
   */
  items: Shipped[]
}

/** The goods that were shipped under the same number. */
function sentTogether(by: 'deliveryNo' | 'boxNo' | 'logisticsNo', mine: (order: Order) => boolean): Sent[] {
  // orders() first carries out what the maker has due, so new deliveries are included. Groups
  // never span two orders. Numbers are collected in the order of shipping and then reversed, which
  // puts the latest of an order first. A number comes from an existing item, so no group is empty
  // and callers can read items[0].
  return orders()
    .where(mine)
    .rows.flatMap(order =>
      [...new Set(order.shipped.map(item => item[by]))].reverse().map(number => ({
        order,
        items: order.shipped.filter(item => item[by] === number),
      })),
    )
}

/**
 * Adds up quantities, because items are not pieces: 3 units with serial numbers are three items of
 * 1, but 3 units without are one item of 3.
 */
const piecesOf = (items: Shipped[]) => items.reduce((sum, { quantity }) => sum + quantity, 0)

/** The maker's deliveries. */
function deliveriesFor({ kind, department }: User): DispatchOrderDetail[] {
  // The maker sees all of its deliveries, any other user just those to the own department.
  const mine = ({ sender, receiver }: Order) =>
    sender.kind === 'maker' && (kind === 'maker' || receiver === department)
  // A delivery has status 4 only when every item is signed for. A partly signed one stays at 2.
  const deliveries = sentTogether('deliveryNo', mine).map(({ order, items }) => ({
    deliveryNo: items[0]!.deliveryNo,
    orderNo: order.orderNo,
    shipStatus: items.every(({ signDate }) => signDate) ? '4' : '2',
    shipSource: '3',
    shipDate: items[0]!.shipDate,
    logisticsNo: items[0]!.logisticsNo,
    logisticsCompany: items[0]!.logisticsCompany,
    orderQty: piecesOf(items),
    merchantName: summaryOf(order).merchantName,
    warehouseName: '岚拓华东备件中心',
    shipDetailItemList: [...new Set(items.map(({ line }) => line))].map(line => {
      // One line can have many items, one per serial number. They are merged into one entry, whose
      // snList is empty for goods without serial numbers.
      const own = items.filter(item => item.line === line)
      return {
        pctCode: line.goods.code,
        pctName: line.goods.name,
        orderQty: piecesOf(own),
        snList: own.flatMap(({ serial }) => (serial ? [{ snNumber: serial }] : [])),
      }
    }),
  }))
  // Dates are compared as text, which needs a fixed format that starts with the year. The
  // shipDetail call relies on this order: without a delivery number it takes the first match,
  // which is the latest delivery of the order.
  return deliveries.sort((a, b) => b.shipDate.localeCompare(a.shipDate))
}

// ---- signing for deliveries

const pending = ({ signDate }: Shipped) => !signDate

const findBox = (boxNo: string | undefined, mine: (order: Order) => boolean) =>
  sentTogether('boxNo', mine).find(({ items }) => items[0]!.boxNo === boxNo)

/** The goods in the user's box that have not been signed for. */
function boxOf({ department }: User, boxNo?: string): Sent {
  const box = findBox(boxNo, ({ receiver }) => receiver === department)
  // A partly signed box is still returned, with all its items. Both an unknown box and one with
  // nothing left to sign for end in the same error.
  return box?.items.some(pending) ? box : fail(500, '没有该箱单，或已全部签收')
}

/** Tells what is in a box, and whether it has been signed for. */
export function describeBox(user: User, boxNo: string) {
  // Unlike boxOf(), this also finds boxes that are completely signed for, and those of any order
  // that the user can see.
  const visible = visibleTo(user).rows
  const { items } = findBox(boxNo, order => visible.includes(order)) ?? fail(500, '箱单不存在或无权查看')
  const contents = [...new Set(items.map(({ line }) => line))].map(
    line => `${line.goods.name} ${piecesOf(items.filter(item => item.line === line))}件`,
  )
  const waiting = piecesOf(items.filter(pending))
  // With 5 pieces, 0 waiting gives 已签收, 5 waiting gives 待签收, and 3 waiting gives 其中3件待签收.
  const state = !waiting ? '已签收' : waiting === piecesOf(items) ? '待签收' : `其中${waiting}件待签收`
  return `内有${contents.join('、')}，${state}`
}

function shownBox({ order, items }: Sent): PendingSignBox {
  const waiting = items.filter(pending)
  return {
    boxNo: items[0]!.boxNo,
    logisticsNo: items[0]!.logisticsNo,
    orderSignBoxItemVOList: waiting.map(item => shippedLine(order, item)),
  }
}

function signAll(user: User, orderNos: string[]) {
  // if one of the orders cannot be signed for, none is
  const found = orderNos.map(orderNo => findFor('sign', user, orderNo))
  // All shipped items can be passed, because sign() skips those that already have a signDate.
  for (const order of found) sign(order, order.shipped)
}

// ---- tracking

const stops = [
  { trackingTypeSc: 10, province: '浙江省', city: '金华市', address: '岚拓华东备件中心', remark: '已揽收' },
  { trackingTypeSc: 20, province: '浙江省', city: '杭州市', address: '萧山转运中心', remark: '' },
  {
    trackingTypeSc: 30,
    province: '浙江省',
    city: '杭州市',
    address: '西湖营业点',
    remark: '派送中，请保持电话畅通',
  },
  {
    trackingTypeSc: 40,
    province: '浙江省',
    city: '杭州市',
    address: '文三路仓库',
    remark: '已签收，签收人：前台',
  },
]

function tracksOf(logisticsNo?: string): LogisticsTrack[] {
  const sent = sentTogether('logisticsNo', () => true).find(
    ({ items }) => items[0]!.logisticsNo === logisticsNo,
  )
  if (!sent) fail(500, '未查询到该物流单号')
  // The first item stands for the whole shipment, so its signDate decides whether the last stop is
  // shown.
  const { shipDate, signDate } = sent.items[0]!
  const passed = stops.slice(0, signDate ? 4 : 3)
  const start = dayjs(shipDate)
  // Spreads the stops evenly from shipping to signing. Shipped at 08:00 and signed at 14:00, 6
  // hours over 3 gaps give 08:00, 10:00, 12:00 and 14:00. Without a signDate, dayjs(undefined) is
  // the current time, so the third stop is always reached just now.
  const step = dayjs(signDate).diff(start) / Math.max(1, passed.length - 1)
  const at = (i: number) => start.add(step * i).format('YYYY-MM-DD HH:mm:ss')
  return passed.map((stop, i) => ({
    ...stop,
    trackingDate: at(i),
    actualArriveDate: at(i),
    expectArriveDate: i === 2 && !signDate ? dayjs().add(6, 'hour').format('YYYY-MM-DD HH:mm:ss') : undefined,
  }))
}

export default [
  post<typeof fetchStoreOfMerchantPage>('/zentrik-aftersale/order/merchant/storeOfMerchantPage')(
    ({ user, body }) => pageOfOrders(storeOrders(user), body, summaryOf),
  ),
  post<typeof fetchStoreOfMerchantPendShipPage>(
    '/zentrik-aftersale/order/merchant/storeOfMerchantPendShipPage',
  )(({ user, body }) => pageOfOrders(toShip(user), body, pendingOrder)),
  post<typeof shipOrder>('/zentrik-aftersale/order/shipOrder')(({ user, body }) =>
    shipFor(user, body.orderNo, body.shipItems),
  ),

  post<typeof signOrder>('/zentrik-aftersale/order/sign')(({ user, body }) => {
    const order = findFor('sign', user, body.orderNo)
    // Ids that are not in this order are ignored. If no unsigned item remains, sign() fails.
    const ids = body.signItems.map(({ shipItemId }) => shipItemId)
    sign(
      order,
      order.shipped.filter(({ id }) => ids.includes(id)),
    )
  }),
  post<typeof batchSignOrders>('/zentrik-aftersale/order/batchSign')(({ user, body }) => signAll(user, body)),
  get<typeof getPendSignBox>('/zentrik-aftersale/order/pendSignBox')(({ user, query }) =>
    shownBox(boxOf(user, query.boxNo)),
  ),
  post<typeof signBox>('/zentrik-aftersale/order/signBox')(({ user, query }) => {
    const { order, items } = boxOf(user, query.boxNo)
    // Signs for this box only. If other goods of the order are still unsigned, its status becomes
    // 05.
    sign(order, items)
  }),

  post<typeof fetchShipPage>('/zentrik-aftersale/order/shipPage')(({ user, body }) => {
    // The lines are removed only after paging, because just the shipDetail call returns them.
    const page = pageOf(deliveriesFor(user), body)
    return { ...page, records: page.records.map(({ shipDetailItemList: _lines, ...delivery }) => delivery) }
  }),
  get<typeof getShipDetail>('/zentrik-aftersale/order/shipDetail')(
    ({ user, query }) =>
      deliveriesFor(user).find(
        ({ deliveryNo, orderNo }) =>
          orderNo === query.orderNo && (!query.deliveryNo || deliveryNo === query.deliveryNo),
      ) ?? fail(500, '发货单不存在'),
  ),
  get<typeof queryLogistics>('/zentrik-aftersale/order/logisticsQuery')(({ query }) =>
    tracksOf(query.logisticsNo),
  ),
]
