/** The values of an order's `orderType` that the app tells apart. `orderTypeMap` has the texts of all there are. */
export const orderKind = {
  storeOrder: 'Z001',
  merchantOrder: 'Z003',
  storeRefund: 'Z010',
  merchantRefund: 'Z011',
  storeTransfer: 'X002',
  merchantTransfer: 'X003',
  /** From a merchant to its store. */
  stocking: 'X004',
  /** And back. */
  storeReturn: 'X005',
} as const

/** The same of its `orderStatus`. */
export const orderStage = {
  /** The app's own, for an order that was never saved. */
  new: '00',
  draft: '01',
  submitted: '02',
  partlyShipped: '03',
  shipped: '04',
  partlySigned: '05',
  toPay: '12',
  paid: '16',
  cancelled: '99',
} as const
