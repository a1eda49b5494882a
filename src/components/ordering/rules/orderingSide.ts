import type { Side } from '@/api/aftersaleOrder'
import { useCurrentUser } from '@/signin/currentUser'

const folders: Record<Side, string> = {
  provider: '/pages/service-provider-inventory',
  store: '/pages/service-portal-inventory',
}

/**
 * A store that the maker supplies directly uses the merchants' pages to buy, and the stores' pages to track its orders.
 */
const directSides = {
  'spare-parts/shop-cart': 'provider',
  'spare-parts/checkout': 'provider',
  'spare-parts/order-sign-detail': 'provider',
  'derivatives-ordering/shop-cart': 'provider',
  'derivatives-ordering/checkout': 'provider',
  'derivatives-ordering/payment': 'store',
  'derivatives-ordering/return-order': 'store',
  'my-orders/list': 'store',
} satisfies Record<string, Side>

export type OrderingPage = keyof typeof directSides

export const pageOfSide = (page: OrderingPage, side: Side) => `${folders[side]}/${page}/index`

/** The address of an ordering page, as seen from a page of this side. */
export const orderingPage = (page: OrderingPage, from: Side) =>
  pageOfSide(page, useCurrentUser().isDirect.value ? directSides[page] : from)
