import { expenseTypes, labelIn } from './codes'
import { numberItems } from './rules'
import type { Settlement } from '@/api/financeSettlement'
import type { PageQuery } from '@/api/query'
import type { Column } from '@/components/record/DataTable.vue'
import type { InfoRow } from '@/components/record/InfoRows.vue'
import { t } from '@/locale'
import { failsWith } from '@/signin/failure'
import { formatAmount } from '@/utils/money'
import type { PageReply } from '@/utils/usePagedList'

/** One of the tables that break a settlement down. */
export interface Breakdown<Row extends object = object> {
  title: string
  columns: Column<Row>[]
  fetch(query: PageQuery): Promise<PageReply<Row>>
  /** The field in which its rows have the settlement's number. */
  by: string
  failure: string
}

/** Columns and rows fit each other; from here on, tables of different rows stand side by side. */
export const breakdown = <Row extends object>(table: Breakdown<Row>) => table as unknown as Breakdown

/** Without a number nothing is asked: the backend would answer with everybody's rows. */
export const rowsOf =
  <Row extends object>({ fetch, by, failure }: Omit<Breakdown<Row>, 'title' | 'columns'>, number?: string) =>
  async (page: PageQuery) =>
    number?.trim() ? fetch({ ...page, items: numberItems(by, number) }).catch(failsWith(t(failure))) : []

export const expenseTypeRow: InfoRow<Settlement> = {
  label: 'afterSales.expenseApply.labelExpenseType',
  field: 'expenseType',
  value: ({ expenseType }) => labelIn(expenseTypes, expenseType),
}

const fee = (label: string, field: keyof Settlement): InfoRow<Settlement> => ({
  label,
  value: settlement => formatAmount(settlement[field]),
  as: 'amount',
})

/** Provider and store have their own words for the two fees of extended cover. */
export const feeRows = (equityService: string, equityOnSite: string): InfoRow<Settlement>[] => [
  { label: 'afterSales.expenseApply.labelSettlementYear', field: 'year' },
  {
    label: 'afterSales.expenseApply.labelSettlementMonth',
    value: ({ month }) => month && `${month}${t('afterSales.expenseApply.month')}`,
  },
  fee('afterSales.expenseApply.labelWarrantyFee', 'warrantyServiceFee'),
  fee('afterSales.expenseApply.labelOnsiteTowFee', 'onSiteFee'),
  fee(equityService, 'equityServiceFee'),
  fee(equityOnSite, 'equityOnSiteFee'),
  fee('afterSales.expenseApply.labelPrizeAmount', 'rewardAmount'),
]
