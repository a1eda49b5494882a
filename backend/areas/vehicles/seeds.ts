/*
 * Fills the in-memory data with sample trade for each merchant of kind agent as soon as the module
 * is loaded. Per agent, orders to the maker come first: they are placed, and the older ones
 * shipped and signed for. Store orders follow, because they draw on units that are already at the
 * agent, and new units start in a shipment. Times count back from now in hours, with the oldest
 * records made first.
 */
import { articleOf, articles, sold } from './agentGoods'
import { placeOrder, ship, sign, type Ordered } from './agentOrders'
import { distribute, placeStoreOrder, receive, type Parcel } from './distributions'
import { units } from './units'
import { hoursAgo } from '../../kit/sample'
import { headers, merchants, stores } from '../../world/buyers'
import type { Department } from '../../world/people'
import { move } from '../../world/stock'

/**
 * The entries follow the course of an order, not the numbers: 02 comes after 18.
 */
export const statusNames = [
  ['01', '待提交'],
  ['12', '待支付'],
  ['14', '已支付'],
  ['16', '待分配'],
  ['17', '部分分配'],
  ['18', '全部分配'],
  ['02', '待发货'],
  ['03', '部分发货'],
  ['04', '全部发货'],
  ['05', '部分签收'],
  ['06', '全部签收'],
  ['99', '已失效'],
] as const

const vehicleModels = sold.filter(({ category }) => category !== 'A03')
/**
 * The model index wraps around, so a caller can pass any non-negative number. The colour index
 * does not wrap, so the model needs that many articles.
 */
const vehicle = (model: number, colour = 0) =>
  articles.filter(one => one.model === vehicleModels[model % vehicleModels.length])[colour]!
const [battery, charger] = ['E160V20AhT', 'E360V20AhT'].map(articleOf)

/**
 * Varies the goods by the order's number. For example, 4 gives 3 vehicles with accessories, 2 of
 * another model in its second colour, 4 batteries and 10 chargers, while 5 gives only 4 vehicles
 * without accessories and 2 others.
 */
function goodsOf(i: number) {
  const line = (article = vehicle(0), orderQty = 1, spareItems: Ordered[] = []) => ({
    article,
    orderQty,
    spareItems,
  })
  const accessories = ['PJ101', 'PJ102'].map(code => ({ article: articleOf(code), orderQty: 3 }))
  return [
    line(vehicle(i * 7), 3 + (i % 2), i % 2 ? [] : accessories),
    line(vehicle(i * 7 + 9, 1), 2),
    ...(i % 4 ? [] : [line(battery, 4), line(charger, 10)]),
  ]
}

function seedOrders(agent: Department) {
  const [rich, poor] = headers.rows.filter(({ merchantCode }) => merchantCode === agent.code)
  // An undefined header falls back to the first one, which also covers an agent without a second
  // header.
  const place = (i: number, orderStatus: string, hours: number, header = rich!) =>
    placeOrder({
      agent,
      header,
      orderType: i % 3 ? 'M003' : 'M002',
      orderStatus,
      submitTime: hoursAgo(hours),
      lines: goodsOf(i),
      rebates: {},
    })

  // the older shipments have been signed for; of the newer ones, every third partly
  for (let i = 44; i > 0; i--) {
    const shipment = ship(place(i, '02', i * 100 + 48), hoursAgo(i * 100))
    if (i > 8) sign(shipment, undefined, hoursAgo(i * 100 - 30))
    else if (i % 3 === 0) sign(shipment, [shipment.lines[0]!.units[0]!.unit], hoursAgo(i * 100 - 30))
  }
  for (const [i, status] of ['99', '01', '03', '18', '17', '16', '14', '02'].entries())
    place(i + 1, status, 120 - i * 12)
  place(5, '12', 6, poor)
  place(4, '12', 2)
  // old batteries without a code
  move(agent, battery!, 12, 2, { relatedDocumentCode: 'YD870001', time: hoursAgo(4600) })
}

function seedStores(agent: Department) {
  const own = stores.filter(({ merchant }) => merchant === agent)
  const inStock = [...units.values()].filter(
    ({ holder, place, article }) => holder === agent && place === 'agent' && article.categoryCode !== 'A03',
  )
  // The final status of each sample order: 6 signed for, 5 partly, 4 on its way, 3 partly shipped, 2 waiting. Chargers
  // are only sent with orders that are signed for, because goods without a code are assigned to the oldest waiting
  // order.
  const stories = [...'6666666666666666666666666655443322222']
  for (const [i, story] of stories.entries()) {
    const store = own[i % own.length]!
    const hours = (stories.length - i) * 22
    const [first, second] = [0, 1].map((): Parcel => {
      // Taking the unit out of the list keeps two sample orders from sharing it. Orders that stay
      // waiting pick the eighth from the end, or the first if fewer are left. They only need its
      // article, and the unit itself stays with the agent.
      const [unit] = inStock.splice(story === '2' ? -8 : 0, 1)
      return { article: unit!.article, count: 1, units: [unit!] }
    }) as [Parcel, Parcel]
    const parcels = [
      first,
      second,
      ...(story === '6' && i % 3 === 0 ? [{ article: charger!, count: 2, units: [] }] : []),
    ]
    // Two units of the same article become one order line with quantity 2.
    const goods = [...new Set(parcels.map(({ article }) => article))].map(article => ({
      article,
      orderQty: parcels.reduce((sum, one) => sum + (one.article === article ? one.count : 0), 0),
    }))
    placeStoreOrder(store, goods, hoursAgo(hours))
    if (story === '2') continue
    distribute(store, story === '3' ? [first] : parcels, hoursAgo(hours - 6))
    if (story >= '5') receive(store, story === '5' ? [first] : parcels, hoursAgo(hours - 18))
  }
}

for (const agent of merchants.filter(({ kind }) => kind === 'agent')) {
  seedOrders(agent)
  seedStores(agent)
}
