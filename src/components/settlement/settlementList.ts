import { expenseTypes } from './codes'
import type { SettlementFilter } from './rules'
import type { FilterSection } from '@/components/list/filter'
import type { Option } from '@/components/form/options'
import { t } from '@/locale'
import { usePage } from '@/shell/page'

/** Shared settings of the three settlement lists. */
export const settlementList = {
  size: 20,
  end: 'total',
  dashZero: true,
  noPull: true,
  canChoose: () => true,
} as const

/**
 * The tabs of a list. An overview page opens a tab by its word in the page's address (`field`). The tab's value is the
 * status code for the backend.
 */
export function useTabs(field: string, byWord: Record<string, { value: string; label: string }>) {
  return { tabs: Object.values(byWord), firstTab: byWord[usePage()?.query[field] ?? '']?.value }
}

export const filterSections = (statuses: Option[]): FilterSection<SettlementFilter>[] => [
  { key: 'settlementStatus', title: t('afterSales.settlementList.settlementStatus'), options: statuses },
  {
    key: 'period',
    title: t('afterSales.settlementList.settlementTime'),
    type: 'period',
    months: [
      { value: 1, label: t('afterSales.settlementList.timeRange1Month') },
      { value: 3, label: t('afterSales.settlementList.timeRange3Month') },
    ],
    placeholders: { from: 'afterSales.settlementList.startTime', to: 'afterSales.settlementList.endTime' },
    oneDay: 'dropped',
  },
  { key: 'expenseType', title: t('afterSales.settlementList.expenseType'), options: expenseTypes },
]
