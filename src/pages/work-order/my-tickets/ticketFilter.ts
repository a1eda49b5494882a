import type { FilterSection } from '@/components/list/filter'
import { t } from '@/locale'
import { withRows } from '@/utils/late'
import type { Period } from '@/utils/query'
import type { useDict } from '@/utils/useDict'

export interface TicketFilter {
  quickFilter?: string
  serviceType?: string[]
  serviceMethod?: string[]
  rating?: string[]
  createDate?: Period
  appointmentDate?: Period
  timeSlot?: string[]
}

export const filterDictionaries = [
  'work_order_quick_search',
  'service_type',
  'service_mode',
  'service_evalution',
  'work_order_time_span',
]

export function filterSections({ options }: ReturnType<typeof useDict>): FilterSection<TicketFilter>[] {
  const stars = withRows(options('service_evalution'), rows =>
    rows.map(({ value }) => ({ value, label: '★'.repeat(Number(value) || 0) })),
  )
  const spans = options('work_order_time_span')
  const usualSpans = ['morning', 'afternoon'].map(value => ({ value, label: t(`workOrder.list.${value}`) }))
  return [
    {
      key: 'quickFilter',
      title: t('workOrder.list.quick'),
      options: options('work_order_quick_search'),
      keep: true,
      excludes: ['createDate'],
    },
    {
      key: 'serviceType',
      title: t('myTickets.serviceType'),
      options: options('service_type'),
      multiple: true,
    },
    {
      key: 'serviceMethod',
      title: t('myTickets.serviceMethod'),
      options: options('service_mode'),
      multiple: true,
    },
    { key: 'rating', title: t('workOrder.tabs.evaluation'), options: stars, multiple: true },
    {
      key: 'createDate',
      title: t('workOrder.list.created'),
      type: 'period',
      months: [],
      excludes: ['quickFilter'],
    },
    { key: 'appointmentDate', title: t('myTickets.appointmentDate'), type: 'period', months: [] },
    {
      key: 'timeSlot',
      title: t('createTicket.appointmentTime'),
      options: spans.late ? usualSpans : spans,
      multiple: true,
    },
  ]
}

export const filterFields = (filter: TicketFilter) => ({
  timeCategoryQuickSearch: filter.quickFilter || undefined,
  serviceTypeList: filter.serviceType ?? [],
  serviceModeList: filter.serviceMethod ?? [],
  serviceEvaluationList: filter.rating ?? [],
  timeSpanCategoryList: filter.timeSlot ?? [],
  createStartTime: filter.createDate?.from ?? '',
  createEndTime: filter.createDate?.to ?? '',
  bookingStartTime: filter.appointmentDate?.from ?? '',
  bookingEndTime: filter.appointmentDate?.to ?? '',
})
