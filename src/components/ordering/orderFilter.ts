import type { Option } from '@/components/form/options'
import type { FilterSection } from '@/components/list/filter'
import { t } from '@/locale'
import { oneOf, type Period } from '@/utils/query'

/** The filter of most lists of orders. */
export interface OrderFilter {
  orderStatus?: (string | number)[]
  orderType?: (string | number)[]
  orderTime: Period
}

export const recentMonths = () =>
  (['recentMonth', 'recentThreeMonths', 'recentSixMonths'] as const).map((name, i) => ({
    value: [1, 3, 6][i]!,
    label: t(`serviceInventoryMgt.adjustment.filter.${name}`),
  }))

/** The sections for the given options, and the time. */
export function orderFilterSections(
  options: Partial<Record<'orderStatus' | 'orderType', Option[]>>,
): FilterSection<OrderFilter>[] {
  const titles = { orderStatus: 'order.status', orderType: 'order.orderType' } as const
  const chips = (['orderStatus', 'orderType'] as const).flatMap((key): FilterSection<OrderFilter>[] =>
    options[key] ? [{ key, title: t(titles[key]), options: options[key], multiple: true }] : [],
  )
  return [
    ...chips,
    { key: 'orderTime', title: t('filterPopup.orderTime'), type: 'period', months: recentMonths() },
  ]
}

/** The conditions except for the time, which differs between the lists. */
export const orderFilterItems = ({ orderStatus, orderType }: OrderFilter) => [
  oneOf('orderStatus', orderStatus),
  oneOf('orderType', orderType),
]
