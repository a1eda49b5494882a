import type { CartType } from '@/api/aftersaleCart'
import type { Side } from '@/api/aftersaleOrder'
import { accessoryKind, orderKind } from '../rules/orderCodes'
import type { OrderingPage } from '../rules/orderingSide'
import type { Checkout } from '../rules/orderParams'

export interface Purchase {
  cartType: CartType
  accessoryType: number | string
  orderType: string
  /** Each unit needs its identification before the line can be ordered. */
  isTraced?: boolean
  /** Merchants see suggested quantities, and the parts have to fit the vehicles they are ordered for. */
  isAdvised?: boolean

  /** The storage entry with the order for the checkout. */
  storedAs: string
  checkout: OrderingPage
  params: Checkout
  /** The page that shows the order after the submit. */
  next: OrderingPage

  account?: PurchaseAccount
  memoLabel: string
  totalLabel: string
  /** Shows how much the buyer saves. */
  showsDiscount?: boolean
}

interface PurchaseAccount {
  /** "40" the header's balance for parts, "50" the store's quota, "60" the header's rebates. */
  type: '40' | '50' | '60'
  label: string
  /** The order is paid from this account, so any missing amount has to be paid in. */
  pays?: boolean
}

const spareParts = {
  cartType: '01',
  accessoryType: accessoryKind.spareParts,
  isTraced: true,
  storedAs: 'sparePartsCheckoutOrderData',
  checkout: 'spare-parts/checkout',
  next: 'my-orders/list',
  memoLabel: 'derivativesOrdering.orderRemark',
  totalLabel: 'derivativesOrdering.totalAfterDiscount',
} satisfies Partial<Purchase>

const derivatives = {
  cartType: '02',
  accessoryType: String(accessoryKind.derivatives),
  storedAs: 'derivativesCheckoutOrderData',
  checkout: 'derivatives-ordering/checkout',
  next: 'derivatives-ordering/payment',
  memoLabel: 'derivativesOrdering.orderRemark',
  totalLabel: 'derivativesOrdering.totalAfterDiscount',
  showsDiscount: true,
} satisfies Partial<Purchase>

/** The kinds of purchase: by the goods and the buyer, with all their differences from the cart to the order. */
export const purchases = {
  spareParts: {
    provider: {
      ...spareParts,
      orderType: orderKind.merchantOrder,
      isAdvised: true,
      params: 'providerParts',
      account: { type: '40', label: 'derivativesOrdering.accountBalance', pays: true },
      showsDiscount: true,
    },
    store: {
      ...spareParts,
      orderType: orderKind.storeOrder,
      params: 'storeParts',
      account: { type: '50', label: 'derivativesOrdering.partsQuota', pays: true },
      memoLabel: 'derivativesOrdering.shippingInfo',
      totalLabel: 'derivativesOrdering.totalPrice',
    },
  },
  derivatives: {
    provider: {
      ...derivatives,
      orderType: orderKind.merchantOrder,
      params: 'providerDerivatives',
      account: { type: '60', label: 'derivativesOrdering.rebateBalance' },
    },
    store: { ...derivatives, orderType: orderKind.storeOrder, params: 'storeDerivatives' },
  },
} satisfies Record<string, Record<Side, Purchase>>

export type PurchasedGoods = keyof typeof purchases
