/** The values of `orderStatus`, in the order of a work order's life. */
export const workOrderStatus = {
  created: '1',
  toAssign: '2',
  toStart: '0',
  vehicleSent: '11',
  pickedUp: '12',
  inProgress: '3',
  completed: '4',
  closed: '5',
  cancelled: '6',
} as const

/** The values of `serviceMode`. */
export const serviceMode = { homeVisit: '1', inStore: '2', towing: '3' } as const

/** The values of `serviceType` that the code asks for. */
export const serviceType = { repair: '1', rescue: '2', preSale: '4' } as const

/** The values of `pullRepairMethod`: towed by an external company, or at the maker's rates. */
export const towedBy = { outsider: '1', maker: '2' } as const

/** The values of `repairFeeType`: the proof of an external company's fee. */
export const feeProof = { invoice: '1', photos: '2' } as const

const { completed, closed, cancelled } = workOrderStatus

/** Whether the order has ended. */
export const isOver = (orderStatus: unknown) =>
  [completed, closed, cancelled].some(status => status === String(orderStatus))
