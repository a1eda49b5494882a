import type { User } from '../../world/people'
import { changeOrder, openStatuses } from '../workOrders/orders'

export const anyStatus = [...openStatuses, '4', '5', '6']

/** The order of a line that is written. New lines come only while it is in processing. */
export const orderFor = (user: User, key: string, line: { id?: string | null }, right: string) =>
  changeOrder(user, key, line.id ? openStatuses : ['3'], right)
