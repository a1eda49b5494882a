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

const { completed, closed, cancelled } = workOrderStatus

/** Whether the order has ended. */
export const isOver = (orderStatus: unknown) =>
  [completed, closed, cancelled].some(status => status === String(orderStatus))
