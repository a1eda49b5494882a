import type { WorkOrderKeys } from '@/api/aftersaleWorkOrder'
import { openPage } from '@/shell/pages'

export const ticketPath = '/pages/work-order/ticket-detail/index'
export const myTicketsPath = '/pages/work-order/my-tickets/index'

/** Decides the tab on which the order opens. */
type Origin = 'reviewManagement' | 'sparePart'

/** The query of an order's page. Its `id` is the order's number. */
export const ticketLink = ({ orderCode, richOrderCode }: WorkOrderKeys, from?: Origin) => ({
  id: orderCode,
  richOrderCode,
  ...(from && { from }),
})

/** One call of the order's page needs the internal id. Where a list knew it, that call need not wait for the head. */
export const knownIds = new Map<string, string>()

/** `order.id`, if given, is the work order's own. */
export function openTicket(order: WorkOrderKeys & { id?: string | null }, from?: Origin) {
  if (order.id) knownIds.set(order.richOrderCode, order.id)
  return openPage(ticketPath, ticketLink(order, from))
}
