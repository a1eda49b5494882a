import { currentBuyer } from './buyers'
import type { Side } from '@/api/aftersaleOrder'

const folders: Record<Side, string> = {
  provider: '/pages/service-provider-inventory',
  store: '/pages/service-portal-inventory',
}

/** The side of a page depends on what the buyer is, or on how it buys. */
const pages = {
  'spare-parts/shop-cart': 'buysAs',
  'spare-parts/checkout': 'buysAs',
  'spare-parts/order-sign-detail': 'buysAs',
  'derivatives-ordering/shop-cart': 'buysAs',
  'derivatives-ordering/checkout': 'buysAs',
  'derivatives-ordering/payment': 'kind',
  'derivatives-ordering/return-order': 'kind',
  'my-orders/list': 'kind',
} as const

export type OrderingPage = keyof typeof pages

export const pageOfSide = (page: OrderingPage, side: Side) => `${folders[side]}/${page}/index`

/** The address of an ordering page, as seen from a page of this side. */
export const orderingPage = (page: OrderingPage, from: Side) =>
  pageOfSide(page, currentBuyer(from)[pages[page]])
