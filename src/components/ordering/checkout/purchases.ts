import type { CartType } from '@/api/aftersaleCart'
import type { Side } from '@/api/aftersaleOrder'
import type { OrderingPage } from '../rules/orderingSide'
import type { Checkout } from '../rules/orderParams'

export interface Purchase {
  cartType: CartType
  accessoryType: number | string
  orderType: string
  /** Every unit needs its records before the line can go to the checkout. */
  isTraced?: boolean
  /** Merchants are told how many to order, and the vehicles that parts are for have to fit. */
  isAdvised?: boolean

  /** The storage entry in which the checkout finds its order. */
  storedAs: string
  checkout: OrderingPage
  params: Checkout
  /** Where a submitted order is followed. */
  next: OrderingPage

  account?: PurchaseAccount
  memoLabel: string
  totalLabel: string
  /** Tells how much the buyer saves. */
  showsDiscount?: boolean
}

export interface PurchaseAccount {
  /** "40" is the header's balance for parts, "50" the store's quota, "60" the header's rebates. */
  type: '40' | '50' | '60'
  label: string
  /** The order is paid from this account, so a shortfall has to be paid in. */
  pays?: boolean
}

const spareParts = {
  cartType: '01',
  accessoryType: 1,
  isTraced: true,
  storedAs: 'sparePartsCheckoutOrderData',
  checkout: 'spare-parts/checkout',
  next: 'my-orders/list',
  memoLabel: 'derivativesOrdering.orderRemark',
  totalLabel: 'derivativesOrdering.totalAfterDiscount',
} satisfies Partial<Purchase>

const derivatives = {
  cartType: '02',
  accessoryType: '2',
  storedAs: 'derivativesCheckoutOrderData',
  checkout: 'derivatives-ordering/checkout',
  next: 'derivatives-ordering/payment',
  memoLabel: 'derivativesOrdering.orderRemark',
  totalLabel: 'derivativesOrdering.totalAfterDiscount',
  showsDiscount: true,
} satisfies Partial<Purchase>

/** What is bought, by whom, and all that differs between these on the way from the cart to the order. */
export const purchases = {
  spareParts: {
    provider: {
      ...spareParts,
      orderType: 'Z003',
      isAdvised: true,
      params: 'providerParts',
      account: { type: '40', label: 'derivativesOrdering.accountBalance', pays: true },
      showsDiscount: true,
    },
    store: {
      ...spareParts,
      orderType: 'Z001',
      params: 'storeParts',
      account: { type: '50', label: 'derivativesOrdering.partsQuota', pays: true },
      memoLabel: 'derivativesOrdering.shippingInfo',
      totalLabel: 'derivativesOrdering.totalPrice',
    },
  },
  derivatives: {
    provider: {
      ...derivatives,
      orderType: 'Z003',
      params: 'providerDerivatives',
      account: { type: '60', label: 'derivativesOrdering.rebateBalance' },
    },
    store: { ...derivatives, orderType: 'Z001', params: 'storeDerivatives' },
  },
} satisfies Record<string, Record<Side, Purchase>>

export type PurchasedGoods = keyof typeof purchases
