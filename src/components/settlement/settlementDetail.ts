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

/** A table with details of a settlement. */
export interface Breakdown<Row extends object = object> {
  title: string
  columns: Column<Row>[]
  fetch(query: PageQuery): Promise<PageReply<Row>>
  /** The field with the number of the settlement. */
  by: string
  failure: string
}

/** Drops the row type, so that tables with different rows can be in one list. */
export const breakdown = <Row extends object>(table: Breakdown<Row>) => table as unknown as Breakdown

/** Without a number it loads nothing, because the backend would return the rows of all settlements. */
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

/** The two fees for extended cover have different labels for providers and stores. */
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
