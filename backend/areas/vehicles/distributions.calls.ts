/*
 * Connects requests of agents and stores to the goods that move between them: store orders, the
 * agent's stock list, shipping to a store and signing there. Request lines are turned into
 * parcels, which hold either units with a code or a plain count. The handlers check these parcels
 * before they pass them to distribute or receive, because those two book what they get without
 * comparing it with what is available.
 */
import type {
  CodedLine,
  getSaleOrderDetail,
  getStoreOrderPage,
  scanOrderPct,
  storeScanPct,
  storeSignCreateOrder,
  storeSignDetail,
  storeSignPage,
  submitDistributionOrder,
} from '@/api/saleOrder'
import type { agentGoodsSumPage } from '@/api/stockGoods'
import { articleOf, articles, factsOf, goodsSumOf, type Article } from './agentGoods'
import {
  distribute,
  distributionsOf,
  looseOnTheWay,
  receive,
  storeOrdersOf,
  type Parcel,
  type StoreRecord,
} from './distributions'
import { scanned, total, uncodedStock, units, unitsAt, whyNotAt } from './units'
import { fail, get, ok, post } from '../../kit/calls'
import type { Collection } from '../../kit/collection'
import { pageOf } from '../../kit/query'
import { stores } from '../../world/buyers'
import { stockOf } from '../../world/stock'

/**
 * The caller passes records that are already narrowed to the user, so a number that belongs to
 * others is not found.
 */
const find = (records: Collection<StoreRecord>, number?: string) =>
  records.rows.find(({ orderNo }) => orderNo === number) ?? fail(500, '订单不存在或已删除')

const asOrder = ({ orderNo, orderStatus, store, createTime }: StoreRecord) => ({
  orderNo,
  orderStatus,
  storeName: store.name,
  createTime,
  effectiveTime: createTime,
})

/**
 * The total counts pieces over all lines, not lines.
 */
const asDistribution = ({ orderNo, orderStatus, createTime, lines }: StoreRecord) => ({
  orderNo,
  orderStatus,
  orderType: '2',
  createTime,
  orderTotalQty: total(lines, ({ orderQty }) => orderQty),
})

const linesOf = ({ lines }: StoreRecord) =>
  lines.map(({ article, orderQty, snList }): CodedLine => {
    const { pctCode, pctName, pctModelName, color, categoryCode } = factsOf(article)
    return { pctCode, pctName, pctModelName, pctColor: color, orderQty, snList, productDto: { categoryCode } }
  })

/**
 * Refuses zero, negative and fractional counts. The empty list of units marks goods without a
 * code; the distribution order replaces it when codes were given.
 */
const loose = ({ pctCode, pctNum }: { pctCode?: string; pctNum: number }): Parcel => ({
  article: articleOf(pctCode),
  count: Number.isInteger(pctNum) && pctNum > 0 ? pctNum : fail(400, '产品数量不能为0'),
  units: [],
})

/** Refuses more goods without a code than are available, even if they are spread over several parcels. */
function checkLoose(parcels: Parcel[], available: (article: Article) => number, words: string) {
  // Also keeps a request without lines from creating an empty delivery.
  if (!parcels.length) fail(500, '请添加产品')
  for (const { article } of parcels) {
    // With 5 available, parcels of 3 and 4 are refused, since together they want 7. Parcels with
    // units count as 0 here, because their codes are checked elsewhere.
    const wanted = total(parcels, one => (one.article === article && !one.units.length ? one.count : 0))
    if (wanted > available(article)) fail(500, `${article.name}${words} ${available(article)} 件`)
  }
}

export default [
  post<typeof getStoreOrderPage>('/zentrik-sale/order/store/page')(({ user, body }) =>
    pageOf(storeOrdersOf(user).rows.map(asOrder), { sortField: 'createTime', sortOrder: 'desc', ...body }),
  ),
  get<typeof getSaleOrderDetail>('/zentrik-sale/order/detail')(({ user, query }) => {
    const order = find(storeOrdersOf(user), query.orderNo)
    return { ...asOrder(order), orderItemList: linesOf(order) }
  }),

  post<typeof agentGoodsSumPage>('/zentrik-stock/zentrik/stock/agentGoodsSumPage')(({ user, body }) => {
    const agent = user.merchant ?? fail(500, '当前用户不属于代理商')
    // for a store, also lists articles that its agent has run out of, because the last ones may be on their way
    const isListed = (article: Article) =>
      uncodedStock(agent, article) > 0 ||
      (user.store && (!article.isSerial || looseOnTheWay(user.store, article) > 0))
    const rows = articles
      .filter(article => stockOf(agent, article) && isListed(article))
      .map(article => goodsSumOf(article, uncodedStock(agent, article)))
    return pageOf(rows, body)
  }),
  post<typeof scanOrderPct>('/zentrik-sale/order/scanPct')(({ user, body }) =>
    scanned(unitsAt('agent', user.department, [body.vinOrSn])[0]!),
  ),
  post<typeof submitDistributionOrder>('/zentrik-sale/order/distributionOrder')(({ user, body }) => {
    const agent = user.department
    // The store must belong to the agent who sends the goods, not merely exist.
    const store =
      stores.find(one => one.code === body.storeCode && one.merchant === agent) ?? fail(500, '门店不存在')
    // The codes of all items are looked up together and then shared out again by each item's own
    // vinList.
    const named = unitsAt(
      'agent',
      agent,
      body.items.flatMap(({ vinList }) => vinList),
    )
    const parcels = body.items.map(item => {
      const parcel = { ...loose(item), units: named.filter(({ code }) => item.vinList.includes(code)) }
      // An item with codes needs exactly one unit per piece, all of its article: a count of 2 with
      // one code is refused. An item without codes passes as loose goods.
      const fits =
        parcel.units.length === parcel.count && parcel.units.every(one => one.article === parcel.article)
      return !parcel.units.length || fits ? parcel : fail(500, `${parcel.article.name}的条码与数量或产品不符`)
    })
    // Must come before distribute, which takes the goods out of stock at once.
    checkLoose(parcels, article => uncodedStock(agent, article), '库存不足，现有')
    distribute(store, parcels)
  }),

  post<typeof storeSignPage>('/zentrik-sale/order/app/storeSignPage')(({ user, body }) =>
    pageOf(distributionsOf(user).rows.map(asDistribution), body),
  ),
  get<typeof storeSignDetail>('/zentrik-sale/order/app/storeSignDetail')(({ user, query }) => {
    const distribution = find(distributionsOf(user), query.orderNo)
    return {
      ...asDistribution(distribution),
      signDate: distribution.signDate,
      orderItemList: linesOf(distribution),
    }
  }),
  post<typeof storeScanPct>('/zentrik-sale/order/app/storeScanPct')(({ user, body }) => {
    // The unit is looked up only when there is no reason against it. Otherwise the answer carries
    // null together with the reason.
    const reason = whyNotAt('toStore', user.department, body.vinOrSn)
    return ok(reason ? null : scanned(units.get(body.vinOrSn)!), reason)
  }),
  post<typeof storeSignCreateOrder>('/zentrik-sale/order/app/storeSignCreateOrder')(({ user, body }) => {
    const store = user.store ?? fail(500, '只有门店可以签收')
    // Each code becomes a parcel of its own, because receive finds the delivery by the first unit
    // of a parcel, and the scanned units may come from different deliveries.
    const parcels = [
      ...unitsAt('toStore', store, body.serialNumberList).map(unit => ({
        article: unit.article,
        count: 1,
        units: [unit],
      })),
      ...body.noCodeSignList.map(loose),
    ]
    // The limit is what is still on its way to this store, not the agent's stock.
    checkLoose(parcels, article => looseOnTheWay(store, article), '超出待签收数量，在途')
    receive(store, parcels)
  }),
]
