import { shallowReactive } from 'vue'
import { expenseTypes, labelIn, type Codes } from './codes'
import type { SettlementFilter } from './rules'
import type { FilterSection } from '@/components/list/filter'
import type { Option } from '@/components/form/options'
import type { Fact, ListRecord } from '@/components/list/listRecord'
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

/**
 * The many fields of a list, as cards: the number, the status and the amount have their places, `first` are the facts below
 * the number, and the others appear when the card is `opened`.
 */
export function asCards<Row extends object>(
  columns: Fact<Row>[],
  places: Record<'number' | 'status' | 'amount' | 'year' | 'month', keyof Row & string>,
  first: Partial<Record<keyof Row & string, Partial<Fact<Row>>>>,
) {
  const { number, status, amount, year, month } = places
  const opened = shallowReactive(new Set<Row>())
  const column = (name: string) => columns.find(({ field }) => field === name)!
  const text = (row: Row, name: keyof Row) => row[name] as string | null | undefined
  const taken = [...Object.values(places), ...Object.keys(first)]
  const looks = Object.entries(first) as [string, Partial<Fact<Row>>][]
  const shown: Pick<ListRecord<Row>, 'number' | 'status' | 'amount' | 'facts'> = {
    number: row => text(row, number),
    status: row => ({ text: labelIn(column(status).options as Codes, row[status]) ?? text(row, status) }),
    amount: row => text(row, amount),
    facts: [
      {
        ...column(month),
        value: row =>
          [row[year], row[month]]
            .filter(Boolean)
            .map(part => String(part).padStart(2, '0'))
            .join('-'),
      },
      ...looks.filter(([name]) => column(name)).map(([name, look]) => ({ ...column(name), ...look })),
      ...columns
        .filter(({ field }) => !taken.includes(field!))
        .map(fact => ({ dashZero: true, ...fact, when: (row: Row) => opened.has(row) })),
    ],
  }
  return { shown, opened }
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
