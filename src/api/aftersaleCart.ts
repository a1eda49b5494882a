import type { ProductLine } from './aftersaleLine'
import type { BillingHeader } from './beforesaleHeader'
import { get, patient, post, type PageResult } from '@/signin/request'

/** "01" holds spare parts, "02" derivatives. */
export type CartType = '01' | '02'

/** A merchant has its own carts for every billing header. */
type CartKey = { cartType: CartType; sapCustomerCode: string }

export const fetchMerchantCartList = (params: CartKey) =>
  get<{ cartItemVOList: ProductLine[] }[] | null>('/zentrik-aftersale/cart/merchant/cartList', params)

export const fetchStoreCartList = (params: CartKey) =>
  get<ProductLine[] | null>('/zentrik-aftersale/cart/store/cartList', params)

// in the background: a failure to update the cart's badge needs no message
export const fetchMerchantCartCount = (params: { cartType: CartType }) =>
  get<number>('/zentrik-aftersale/cart/merchant/cartCount', params, { background: true })

export const fetchStoreCartCount = (params: { cartType: CartType }) =>
  get<number>('/zentrik-aftersale/cart/store/cartCount', params, { background: true })

type NewCartLine = CartKey & { pctCode: string; pctQty: number }

export const addMerchantCartItem = (line: NewCartLine) =>
  post('/zentrik-aftersale/cart/merchant/addItem', line, patient)

export const addStoreCartItem = (line: NewCartLine) =>
  post('/zentrik-aftersale/cart/store/addItem', line, patient)

/** Sends the memo only if it has changed. */
export const updateSpareCartNum = (line: {
  id: string
  pctCode: string
  pctQty: number
  itemMemo?: string
}) => post('/zentrik-aftersale/cart/updateCartNum', line)

export const deleteSpareCartItems = (ids: string[]) => post('/zentrik-aftersale/cart/deleteCart', ids)

/** The store's quota for parts. Some stores have none. */
export const fetchStoreAccountInfo = () =>
  get<Pick<BillingHeader, 'accountDtoList'> | null>('/zentrik-aftersale/cart/store/account')

// ---- suggested quantities

/** How many pieces of a part a merchant should order, and the demand behind that number. */
export interface Suggestion {
  suggestionQty?: number
  /** The initial stock of a new store. */
  baseLayQty?: number
  storeQty?: number
  stockQty?: number
  transitQty?: number
  stockingQty?: number
}

export const fetchSuggestionSum = (params: { pctCode: string }) =>
  get<Suggestion | null>('/zentrik-aftersale/cart/suggestionSum', params)

export interface SuggestionSource {
  id: string
  createTime?: string | null
  sourceStoreName: string
  /** A code of the dictionary "suggestions_source_type". */
  sourceType: string
  sourceQty: number
  sourceCode: string
}

export const fetchSuggestionSourcePage = (params: { pctCode: string; current: number; size: number }) =>
  get<PageResult<SuggestionSource>>('/zentrik-aftersale/suggestionSourceDetail/suggestionPage', params)
