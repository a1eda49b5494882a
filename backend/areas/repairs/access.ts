import type { User } from '../../world/people'
import { changeOrder, openStatuses } from '../workOrders/orders'

export const anyStatus = [...openStatuses, '4', '5', '6']

/** The work order that a line is written to. New lines are taken only while the order is in processing. */
export const orderFor = (user: User, key: string, line: { id?: string | null }, right: string) =>
  changeOrder(user, key, line.id ? openStatuses : ['3'], right)
