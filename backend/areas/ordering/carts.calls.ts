/*
 * Answers the app's cart requests and works out how much of a product to suggest ordering. The
 * cart handlers start from cartOf(user), so they work on the rows of the caller's department, and
 * the lists are priced on the way out. Merchants and stores add products through the same
 * function. The suggestions do not read the cart: the sum and the source page both derive their
 * quantities from the product code, so the two agree.
 */
import type { ProductLine, updateItemSnInfo } from '@/api/aftersaleLine'
import type {
  addMerchantCartItem,
  addStoreCartItem,
  CartType,
  deleteSpareCartItems,
  fetchMerchantCartCount,
  fetchMerchantCartList,
  fetchStoreCartCount,
  fetchStoreCartList,
  fetchSuggestionSourcePage,
  fetchSuggestionSum,
  Suggestion,
  SuggestionSource,
  updateSpareCartNum,
} from '@/api/aftersaleCart'
import { fail, get, post } from '../../kit/calls'
import { cartOf, type CartLine } from './carts'
import { goodsOf, lineOf, priceFor } from '../../world/goods'
import { departments, type Department, type User } from '../../world/people'
import { pageOf } from '../../kit/query'
import { hoursAgo, rows } from '../../kit/sample'
import { stockOf } from '../../world/stock'
import { isOpen, workOrders } from '../workOrders/orders'
import { isTransfer, orders } from './orders'

/**
 * A cart line stores no price, so the price is looked up for the caller on every request. The
 * amount is rounded to two decimals because 0.1 * 3 gives 0.30000000000000004, which becomes 0.3
 * here.
 */
function shown({ id, goods, pctQty, itemMemo, snInfoList }: CartLine, user: User): ProductLine {
  const price = priceFor(user, goods)
  return {
    ...lineOf(goods, price),
    id,
    pctQty,
    pctAmount: Math.round(price * pctQty * 100) / 100,
    itemMemo,
    snInfoList,
  }
}

type Key = Record<string, string | undefined>

const linesFor = (user: User, { cartType, sapCustomerCode }: Key) =>
  cartOf(user)
    .rows.filter(line => line.cartType === cartType && line.sapCustomerCode === sapCustomerCode)
    .map(line => shown(line, user))

/**
 * Counts lines, not pieces, across the billing headers: a line with 5 pieces counts as 1.
 */
const count = (user: User, cartType?: string) =>
  cartOf(user).rows.filter(line => line.cartType === cartType).length

interface Added {
  cartType: CartType
  sapCustomerCode: string
  pctCode: string
  pctQty: number
}

/** Adds a product to the cart. If it is already there, its quantity is increased. */
function add(user: User, { cartType, sapCustomerCode, pctCode, pctQty }: Added) {
  const goods = goodsOf(pctCode) ?? fail(500, '商品不存在或已下架')
  const quantity = Number(pctQty)
  // Written as a negation so that NaN is refused too: Number('abc') > 0 is false.
  if (!(quantity > 0)) fail(500, '订购数量不能小于1')
  const line = cartOf(user).rows.find(
    one => one.cartType === cartType && one.sapCustomerCode === sapCustomerCode && one.goods === goods,
  )
  // The quantity must be a number by now. With the text '3', += would turn a quantity of 2 into
  // '23' instead of 5.
  if (line) line.pctQty += quantity
  else cartOf(user).insert({ owner: user.department, cartType, sapCustomerCode, goods, pctQty: quantity })
}

// ---- suggested quantities

/** The store's documents for a kind of demand: "1" for open work orders, "2" for orders. Safety stock has none. */
function documentsOf(store: Department, sourceType: string) {
  if (sourceType === '1')
    return workOrders.rows
      .filter(order => order.store === store && isOpen(order))
      .map(order => order.orderCode)
  if (sourceType !== '2') return []
  return orders()
    .rows.filter(order => order.receiver === store && !isTransfer(order))
    .map(order => order.orderNo)
}

/**
 * The rows follow from the character codes of the product code, so repeated requests get the same
 * quantities. For 'A1' the seed is 65 + 49 = 114, which gives 14 + 114 % 14 = 16 rows, the first
 * with a quantity of 1 + 114 % 4 = 3.
 */
function sourcesOf(user: User, pctCode = ''): SuggestionSource[] {
  const from = departments.filter(({ merchant }) => merchant && merchant === user.merchant)
  const seed = [...pctCode].reduce((sum, sign) => sum + sign.charCodeAt(0), 0)
  return rows(from.length && seed ? 14 + (seed % 14) : 0, i => {
    const store = from[(i + seed) % from.length]!
    // The kind changes after one round through the stores. With 3 stores and a seed of 114, rows 0
    // to 2 get "1", rows 3 to 5 "2" and rows 6 to 8 "3".
    const sourceType = String(1 + ((Math.floor(i / from.length) + seed) % 3))
    // This can be empty. The index below is then NaN, and sourceCode is undefined.
    const documents = documentsOf(store, sourceType)
    return {
      id: `${pctCode}${i}`,
      createTime: hoursAgo(2 + i * 9 + (seed % 5)),
      sourceStoreName: store.name,
      sourceType,
      sourceQty: 1 + ((i * 3 + seed) % 4),
      sourceCode: documents[(i + seed) % documents.length],
    }
  })
}

function suggestionFor(user: User, pctCode = ''): Suggestion {
  const goods = goodsOf(pctCode)
  const storeQty = sourcesOf(user, pctCode).reduce((sum, { sourceQty }) => sum + sourceQty, 0)
  const stockQty = (goods && stockOf(user.department, goods)?.totalQty) ?? 0
  const stockingQty = (goods?.least ?? 1) * 2
  const baseLayQty = goods?.least ?? 1
  const transitQty = stockQty % 4
  // What is needed minus what is there or on its way. With a minimum of 5, a demand of 30 and a
  // stock of 10, this is 30 + 10 + 5 - 10 - 2 = 33.
  const missing = storeQty + stockingQty + baseLayQty - stockQty - transitQty
  // A well-stocked product gives a negative number, which is shown as 0.
  return { suggestionQty: Math.max(0, missing), baseLayQty, storeQty, stockQty, transitQty, stockingQty }
}

export default [
  // the lines in a merchant's cart are grouped by company
  get<typeof fetchMerchantCartList>('/zentrik-aftersale/cart/merchant/cartList')(({ user, query }) => {
    const cartItemVOList = linesFor(user, query)
    return cartItemVOList.length ? [{ sapCustomerCode: query.sapCustomerCode, cartItemVOList }] : []
  }),
  get<typeof fetchStoreCartList>('/zentrik-aftersale/cart/store/cartList')(({ user, query }) =>
    linesFor(user, query),
  ),
  get<typeof fetchMerchantCartCount>('/zentrik-aftersale/cart/merchant/cartCount')(({ user, query }) =>
    count(user, query.cartType),
  ),
  get<typeof fetchStoreCartCount>('/zentrik-aftersale/cart/store/cartCount')(({ user, query }) =>
    count(user, query.cartType),
  ),
  post<typeof addMerchantCartItem>('/zentrik-aftersale/cart/merchant/addItem')(({ user, body }) =>
    add(user, body),
  ),
  post<typeof addStoreCartItem>('/zentrik-aftersale/cart/store/addItem')(({ user, body }) => add(user, body)),
  post<typeof updateSpareCartNum>('/zentrik-aftersale/cart/updateCartNum')(
    ({ user, body: { id, pctQty, itemMemo } }) => {
      if (!(Number(pctQty) > 0)) fail(500, '订购数量不能小于1')
      // The memo is passed on only if the app sent one, so a mere change of quantity leaves it
      // out. An empty text counts as sent.
      cartOf(user).update(id, { pctQty: Number(pctQty), ...(itemMemo !== undefined && { itemMemo }) })
    },
  ),
  post<typeof updateItemSnInfo>('/zentrik-aftersale/cart/updateItemSnInfo')(({ user, body }) => {
    cartOf(user).update(body.id, { snInfoList: body.snInfoList })
  }),
  post<typeof deleteSpareCartItems>('/zentrik-aftersale/cart/deleteCart')(({ user, body }) =>
    cartOf(user).remove(body),
  ),

  get<typeof fetchSuggestionSum>('/zentrik-aftersale/cart/suggestionSum')(({ user, query }) =>
    suggestionFor(user, query.pctCode),
  ),
  get<typeof fetchSuggestionSourcePage>('/zentrik-aftersale/suggestionSourceDetail/suggestionPage')(
    ({ user, query }) =>
      pageOf(sourcesOf(user, query.pctCode), { current: Number(query.current), size: Number(query.size) }),
  ),
]
