import { filled, only, rowsOf, texts, type Mapping } from './draft'
import type { HeadTransfer, MovedStore } from '@/api/beforesaleStoreChange'
import { withFlags } from '@/components/store/flags'

const blank = {
  ...texts('fromMerchantCode', 'fromMerchantName', 'fromCustomerCode', 'fromCustomerName', 'serviceRange'),
  ...texts('toMerchantCode', 'toMerchantName', 'toCustomerCode', 'toCustomerName'),
}

export const isComplete = (heads: HeadTransfer) =>
  [
    heads.fromMerchantCode,
    heads.fromCustomerCode,
    heads.serviceRange,
    heads.toMerchantCode,
    heads.toCustomerCode,
  ].every(Boolean)

/** All stores of the old head move, unless the user removes them. */
export const movesOf = (stores: unknown, heads: HeadTransfer): MovedStore[] =>
  rowsOf(stores).map(store => ({
    ...store,
    ...heads,
    ...only(store, 'fromCustomerCode', 'fromCustomerName'),
    change: true,
  }))

/** A head change has no single store. The heads are stored only in the rows of their stores. */
export const transfer: Mapping = {
  read({ adjustmentList }) {
    const moves = rowsOf(adjustmentList).map(store => withFlags(store, 'change'))
    return { store: {}, change: filled(blank, moves[0]), moves }
  },
  start: () => ({ change: { ...blank } }),
  build: ({ moves }) => ({ adjustmentList: moves }),
}
