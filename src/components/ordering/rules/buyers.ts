import { orderKind } from './orderCodes'
import type { Side } from '@/api/aftersaleOrder'
import { useCurrentUser } from '@/signin/currentUser'

interface BuyerKind {
  /** Whether its addresses, orders and payments are those of a merchant or of a store. */
  kind: Side
  /** Whose cart and checkout pages it uses. */
  buysAs: Side
  /** Only the maker has minimum quantities, and sends boxes with a code. */
  fromMaker: boolean
  /** The kind of order whose billing headers it chooses from. Without it, the merchant's header is used. */
  headersFor?: string
  /** The buyer's code in the calls for parts. Despite its name, it is not a flag. */
  isMerchant: 1 | 2 | 3
}

/** Who buys parts and derivatives, and how. */
export const buyers = {
  provider: {
    kind: 'provider',
    buysAs: 'provider',
    fromMaker: true,
    headersFor: orderKind.merchantOrder,
    isMerchant: 1,
  },
  /** A store that the maker supplies directly. */
  directStore: {
    kind: 'store',
    buysAs: 'provider',
    fromMaker: true,
    headersFor: orderKind.storeOrder,
    isMerchant: 3,
  },
  /** A store that its merchant supplies. */
  store: { kind: 'store', buysAs: 'store', fromMaker: false, isMerchant: 2 },
} satisfies Record<string, BuyerKind>

/** How the user buys. Pages of one side give that side. */
export function currentBuyer(side?: Side): BuyerKind {
  const { isDirect, isMerchant } = useCurrentUser()
  if (isDirect.value) return buyers.directStore
  return (side ? side === 'provider' : isMerchant.value) ? buyers.provider : buyers.store
}
