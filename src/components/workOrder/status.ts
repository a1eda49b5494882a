/** The values of a work order's `orderStatus`, in the order in which it passes through them. */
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

/** The values of its `serviceMode`. */
export const serviceMode = { homeVisit: '1', inStore: '2', towing: '3' } as const

const { completed, closed, cancelled } = workOrderStatus

/** Nothing more is done to it. */
export const isOver = (orderStatus: unknown) =>
  [completed, closed, cancelled].some(status => status === String(orderStatus))
