import type { User } from '../../world/people'
import { changeOrder, openStatuses } from '../workOrders/orders'

export const anyStatus = [...openStatuses, '4', '5', '6']

/** The work order to save a line in. New lines are only accepted during the work. */
export const orderFor = (user: User, key: string, line: { id?: string | null }, right: string) =>
  changeOrder(user, key, line.id ? openStatuses : ['3'], right)
