import type { Option } from '@/components/form/options'
import type { FilterSection } from '@/components/list/filter'
import { t } from '@/locale'
import { withRows, type MaybeLate } from '@/utils/late'
import { oneOf, periodItem, queryItem, type Period } from '@/utils/query'
import { useDict } from '@/utils/useDict'

/** Shared settings of the tables in the vehicle business. */
export const liveTable = { searchOn: 'leaving', renew: true, size: 30, end: 'total' } as const

/** The width of a column whose day and time share a line, where the phone is wide enough for that. */
export const timeWidth = 'clamp(10ch, 100vw - 266px, 15ch)'

/** The head of a column that has the store's name below the number. */
export const numberAndStore = () =>
  `${t('agentProviderOrder.orderNo')} / ${t('agentProviderOrder.storeName')}`

export interface TableFilter {
  statuses?: string[]
  types?: string[]
  period?: Period
}

export const chips = (
  key: 'statuses' | 'types',
  title: string,
  options: MaybeLate<Option>,
): FilterSection<TableFilter> => ({
  key,
  title: t(title),
  options,
  multiple: true,
})

export const periodSection = (title: string, oneDay?: 'dropped'): FilterSection<TableFilter> => ({
  key: 'period',
  title: t(title),
  type: 'period',
  months: [
    { value: 1, label: t('agentProviderOrder.recentMonth') },
    { value: 3, label: t('agentProviderOrder.recentThreeMonths') },
    { value: 6, label: t('agentProviderOrder.recentSixMonths') },
  ],
  oneDay,
})

/** The condition for a keyword. It is sent even if the keyword is empty. */
export const keywordItem = (field: string, keyword: string) => queryItem(field, 3, keyword)

export const daysItem = (field: string, { period = {} }: TableFilter) =>
  periodItem(field, period, { monthEnd: 'clamp', latest: '2999-01-01' })

/** The conditions of a list of orders or distributions. */
export const orderItems = (filter: TableFilter) => [
  oneOf('orderStatus', filter.statuses),
  oneOf('orderType', filter.types),
  daysItem('createTime', filter),
]

/** The chips for statuses of shipped or partly shipped orders. */
export function useShippedStatuses() {
  const dict = useDict(['order_status'])
  const options = () =>
    withRows(dict.options('order_status'), rows => rows.filter(({ value }) => /^0[3-6]$/.test(value)))
  return () => chips('statuses', 'agentProviderOrder.status', options())
}
