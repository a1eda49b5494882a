/*
 * Answers the retail screens: lists and details of sales and refunds, look-up of a unit by its
 * code, saving, and a count of vehicles sold. Reads are limited by `isVisible`, while writes first
 * turn the user into an occasion, the seller and the assistant's name, and leave checks and stock
 * movements to `sales`. A completed sale also activates its vehicles, which puts them among the
 * newly activated ones that `supplementRetailOut` checks.
 */
import type { fetchProductPage } from '@/api/goodsPrice'
import type { fetchRetailStatistic } from '@/api/stock'
import type {
  getRetailOutItemBySn,
  getRetailRefundItemBySn,
  RetailLine,
  retailOutDetail,
  RetailOutboundRecord,
  retailOutPage,
  retailOutSave,
  retailRefundPage,
  retailRefundSave,
  RetailRow,
  supplementRetailOut,
} from '@/api/stockRetail'
import {
  activate,
  codesIn,
  isCompleted,
  isVehicle,
  piecesIn,
  refunds,
  sales,
  saveRefund,
  saveSale,
  shelfOf,
} from './sales'
import './seeds'
import { fail, ok, post } from '../../kit/calls'
import { matches, pageOf, type PageQuery } from '../../kit/query'
import { retailPrice } from '../../world/goods'
import type { User } from '../../world/people'
import { isVisible } from '../../world/stock'
import type { StockOrder } from '../../world/stockOrders'
import { newlyActivated } from '../../world/vehicles'
import { vehicleForCoupon } from '../daily/vehicles'
import { articleOf, articles, factsOf, type Article } from '../vehicles/agentGoods'
import { uncodedStock, units, whyNotAt } from '../vehicles/units'

const orders = '/zentrik-stock/zentrik/stockOutIn'

/**
 * Only users of a merchant of kind 'agent' may sell or take back. The goods belong to the user's
 * department, not to the merchant as a whole.
 */
const occasionOf = ({ merchant, department, name }: User) =>
  merchant?.kind === 'agent' ? { seller: department, by: name } : fail(500, '没有权限进行此操作')

/** An article with the field names for sales and refunds. */
function productOf(article: Article): RetailLine {
  // The client expects `applicableModel` where `factsOf` says `pctModelCode`, hence the renaming.
  const { pctModelCode: applicableModel, pctModelName: applicableModelName, color } = factsOf(article)
  return { productCode: article.code, productName: article.name, applicableModel, applicableModelName, color }
}

/**
 * Serves sales and refunds alike. The query is spread after the default sort, so a sort sent by
 * the client wins.
 */
function listOf(some: typeof sales, user: User, query: PageQuery) {
  const page = some.where(isVisible(user)).page({ sortField: 'createTime', sortOrder: 'desc', ...query })
  const records = page.records.map(
    ({ outInBoundCode, outInBoundType, createTime, outBoundDate, details }): RetailRow => ({
      outInBoundCode,
      createTime,
      outBoundDate,
      outInBoundType: String(outInBoundType),
      totalQty: piecesIn(details),
    }),
  )
  // Keeps the paging figures and replaces only the rows.
  return { ...page, records }
}

/**
 * Builds the full record of a sale or refund. Codes stored as numbers go out as text, and the
 * pieces are split into vehicles and parts by the category of each line.
 */
function recordOf(order: StockOrder): RetailOutboundRecord {
  const { outInBoundCode, shopAssistantName, wareHouseName, outBoundDate, createTime, details } = order
  return {
    outInBoundCode,
    shopAssistantName,
    wareHouseName,
    outBoundDate,
    createTime,
    outInBoundType: String(order.outInBoundType),
    stockAdjustStatus: String(order.stockAdjustStatus),
    relatedOrderNo: order.relatedOrderNo,
    remark: order.remark,
    vehicleCount: piecesIn(details.filter(isVehicle)),
    partsCount: piecesIn(details.filter(line => !isVehicle(line))),
    detailList: details.map(({ goodsCode, serialNumber, totalQty, relatedOriginalNo }) => {
      const article = articleOf(goodsCode)
      const { pctModelName, color } = factsOf(article)
      // The stock held now, not at the time of the sale. It is left out for a line with a serial
      // number, where a count of uncoded pieces would mean nothing.
      const quantity = serialNumber ? undefined : uncodedStock(order.owner, article)
      return {
        productCode: article.code,
        productName: article.name,
        pctModelName,
        color,
        vin: serialNumber,
        totalQty,
        quantity,
        relatedOriginalNo,
      }
    }),
  }
}

/**
 * The detail route filters by visibility before it searches, so a number that belongs to someone
 * else gets the same refusal as one that does not exist.
 */
export default [
  post<typeof retailOutPage>(`${orders}/retailOutPage`)(({ user, body }) => listOf(sales, user, body)),
  post<typeof retailRefundPage>(`${orders}/retailRefundPage`)(({ user, body }) =>
    listOf(refunds, user, body),
  ),
  post<typeof retailOutDetail>(`${orders}/retailOutDetail`)(({ user, query }) =>
    recordOf(
      [...sales.rows, ...refunds.rows]
        .filter(isVisible(user))
        .find(({ outInBoundCode }) => outInBoundCode === query.outInBoundCode) ??
        fail(500, '单据不存在或已删除'),
    ),
  ),

  post<typeof getRetailOutItemBySn>(`${orders}/getRetailOutItemBySn`)(({ user, body: { sn, storeCode } }) => {
    // Without a `storeCode` the request is the coupon look-up, which does not depend on the
    // seller's stock and so skips the check in `occasionOf`.
    if (storeCode === undefined) return ok<RetailLine | null>(vehicleForCoupon(sn))
    const { seller } = occasionOf(user)
    const reason = whyNotAt(shelfOf(seller), seller, sn)
    // A unit that cannot be sold is a normal answer here: null data along with the reason, not a
    // failed request.
    if (reason) return ok<RetailLine | null>(null, reason)
    const { article } = units.get(sn)!
    const { pctCode, pctName, pctModelCode, pctModelName: applicableModelName, color } = factsOf(article)
    return ok<RetailLine | null>({
      vin: sn,
      pctCode,
      pctName,
      pctModelCode,
      applicableModelName,
      color,
      retailPrice: retailPrice(article),
      totalQty: 1,
    })
  }),
  post<typeof retailOutSave>(`${orders}/retailOutSave`)(({ user, body }) => {
    // `saveSale` throws when it refuses, so nothing gets activated then. A draft activates nothing
    // either, because its goods have not left the stock.
    const sale = saveSale(body, occasionOf(user))
    // the buyer would activate the vehicle; here, the completed sale does it
    if (isCompleted(sale)) for (const code of codesIn(sale.details)) activate(code)
    return { outInBoundCode: sale.outInBoundCode }
  }),
  post<typeof supplementRetailOut>(`${orders}/supplementRetailOut`)(({ user, query: { serialNumber } }) => {
    // This route is for vehicles activated before they were booked out; others have to go through
    // the normal sale.
    if (!newlyActivated.some(({ vin }) => vin === serialNumber)) fail(500, '该车辆尚未激活')
    // Booked as a completed sale of one unit, with the same checks. A second call fails because
    // the unit is no longer on the shelf. No activation follows, as the vehicle already has one.
    saveSale({ detailList: [{ vin: serialNumber, totalQty: 1 }], saveType: 2 }, occasionOf(user))
    return null
  }),

  post<typeof getRetailRefundItemBySn>(`${orders}/getRetailRefundItemBySn`)(
    ({ user, body: { sn } }): RetailLine | null =>
      whyNotAt('sold', user.department, sn)
        ? null
        : { ...productOf(units.get(sn)!.article), vin: sn, totalQty: 1 },
  ),
  post<typeof fetchProductPage>('/zentrik-goods-price/product/page')(({ body }) => {
    // a vehicle can only be returned by its VIN
    const products = articles
      .filter(({ categoryCode }) => categoryCode === 'A03')
      .map(article => ({
        partCode: article.code,
        partName: article.name,
        productModelCode: factsOf(article).pctModelCode,
        productCategoryCode: article.categoryCode,
      }))
    return pageOf(products, body)
  }),
  post<typeof retailRefundSave>(`${orders}/retailRefundSave`)(({ user, body }) => {
    // Passes the lines on as sent; `saveRefund` checks them against this seller's completed sales.
    saveRefund(body.detailList, occasionOf(user))
    return null
  }),

  post<typeof fetchRetailStatistic>(`${orders}/indexRetailStatistic`)(({ user, body }) => {
    // Both ends of the period go into one filter value, joined by a comma, for `matches` to
    // compare with the date of booking out.
    const period = [
      { field: 'outBoundDate', fieldQueryType: 12, fieldValue: `${body.timeStart},${body.timeEnd}` },
    ]
    // Drafts are left out, since their goods have not been sold.
    const sold = sales.where(isVisible(user)).rows.filter(sale => isCompleted(sale) && matches(sale, period))
    // Counts pieces and not orders, and ignores parts: a sale of 1 vehicle and 2 chargers adds 1.
    return { totalRetailCount: piecesIn(sold.flatMap(({ details }) => details).filter(isVehicle)) }
  }),
]
