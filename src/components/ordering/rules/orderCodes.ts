/** The values of `orderType` that the code asks for. `orderTypeMap` has the texts of all values. */
export const orderKind = {
  storeOrder: 'Z001',
  merchantOrder: 'Z003',
  storeRefund: 'Z010',
  merchantRefund: 'Z011',
  storeTransfer: 'X002',
  merchantTransfer: 'X003',
  /** Goods that a merchant sends to its store. */
  stocking: 'X004',
  /** Goods that a store returns to its merchant. */
  storeReturn: 'X005',
} as const

/** The transfers that a side sends. The other side signs for them. */
export const sentBy = { provider: orderKind.stocking, store: orderKind.storeReturn }

/** The values of `accessoryType`. */
export const accessoryKind = { spareParts: 1, derivatives: 2 } as const

/** The values of `orderStatus` that the code asks for. */
export const orderStage = {
  /** An order that was never saved. The backend does not know this value. */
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

/** The statuses of orders with goods on their way, which the receiver has to sign for. */
export const toSign: string[] = [orderStage.partlyShipped, orderStage.shipped, orderStage.partlySigned]
