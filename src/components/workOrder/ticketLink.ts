import type { WorkOrderKeys } from '@/api/aftersaleWorkOrder'
import type { WorkOrderBase } from '@/api/aftersaleWorkOrderDetail'
import { openPage } from '@/shell/pages'

export const ticketPath = '/pages/work-order/ticket-detail/index'
export const myTicketsPath = '/pages/work-order/my-tickets/index'

/** Determines the tab that opens first. */
type Origin = 'reviewManagement' | 'sparePart'

/** The query for an order's page. `id` is the order's number. */
export const ticketLink = ({ orderCode, richOrderCode }: WorkOrderKeys, from?: Origin) => ({
  id: orderCode,
  richOrderCode,
  ...(from && { from }),
})

/**
 * The internal ids of orders. One call of the order's page needs the id, and can start earlier if a list has already
 * stored it here.
 */
export const knownIds = new Map<string, string>()

/** `order.id` is the internal id, if the list has it. */
export function openTicket(order: WorkOrderKeys & { id?: string | null }, from?: Origin) {
  if (order.id) knownIds.set(order.richOrderCode, order.id)
  return openPage(ticketPath, ticketLink(order, from))
}

/** Tells one assignment of an order from the next, even if the engineer is the same. */
export const assignedIn = ({ engineerName, dispatchWorkerTime }: Partial<WorkOrderBase>) =>
  [engineerName, dispatchWorkerTime].filter(Boolean).join(' ')
