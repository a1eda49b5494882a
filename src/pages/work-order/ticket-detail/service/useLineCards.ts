import { useTabData, type WorkOrder } from '../useWorkOrder'
import * as views from './lineViews'
import { useItemLinks } from './useItemLinks'
import { fetchPartChangeList, removePartChange } from '@/api/aftersalePartChange'
import * as api from '@/api/aftersaleWorkOrderItems'
import { useDict } from '@/utils/useDict'
import type { Latest } from '@/utils/useLatest'

export interface LineCard<Line> {
  title: string
  source: Latest<unknown, never[]>
  lines(): Line[]
  summary(lines: Line[]): string
  view(line: Line): views.LineView
  open?(line: Line): unknown
  /** The start of the rights for adding and deleting, as in `workOrder:gift:add`. */
  rights?: string
  add?(): unknown
  remove?(id: string): Promise<unknown>
}

const card = <Line>(table: LineCard<Line>) => table

/** The five cards with lines, and their differences. */
export function useLineCards(order: WorkOrder) {
  const { orderCode: orderNo, richOrderCode } = order
  const which = (id: string) => ({ idList: [id], orderNo, richOrderNo: richOrderCode })
  const links = useItemLinks(order)
  const { nameOf } = useDict(['warranty_status', 'part_order_status'])

  const parts = useTabData(order, () => fetchPartChangeList({ orderNo }))
  const services = useTabData(order, () =>
    api.fetchNonRepairOtherDetail({ orderId: order.head.data?.id, richOrderCode }),
  )
  const gifts = useTabData(order, () => api.fetchGiftDistributionList(orderNo))

  return {
    parts: card({
      title: 'ticketDetail.spareParts.title',
      source: parts,
      lines: () => parts.data ?? [],
      summary: lines => views.paymentSummary(lines, 2),
      view: line => views.partView(line, nameOf),
      open: ({ id }) => links.part(id),
      rights: 'workOrder:sparePart',
      add: () => links.part(),
      remove: id => order.act(removePartChange, which(id)),
    }),
    services: card({
      title: 'ticketDetail.nonRepairService.title',
      source: services,
      lines: () => services.data ?? [],
      summary: lines => views.paymentSummary(lines, 1),
      view: line => views.serviceView(line, nameOf),
      open: line => links.service(line),
      rights: 'workOrder:nonRepairService',
      add: () => links.service(),
      remove: id => order.act(api.removeNonRepairOther, { ids: [id], orderNo, richOrderCode }),
    }),
    trips: card({
      title: 'repair.trips',
      source: order.tripLines,
      lines: () => order.tripLines.data ?? [],
      summary: lines => views.paymentSummary(lines, 1),
      view: line => views.tripView(line, nameOf),
      open: links.trip,
    }),
    gifts: card({
      title: 'ticketDetail.gift.title',
      source: gifts,
      lines: () => gifts.data?.records ?? [],
      summary: lines => views.giftSummary(lines, gifts.data?.total),
      view: views.giftView,
      rights: 'workOrder:gift',
      add: links.gifts,
      remove: ids => order.act(api.removeGiftDistribution, { ids }),
    }),
    usages: card({
      title: 'ticketDetail.rights.title',
      source: order.usages,
      lines: () => order.usages.data ?? [],
      summary: views.usageSummary,
      view: views.usageView,
      open: ({ id }) => links.usage(id),
      rights: 'workOrder:rights',
      remove: id => order.act(api.removeEquityUsage, which(id)),
    }),
  }
}
