import dayjs from 'dayjs'
import type { PartySource } from './parties'
import type { AccountDocument, AccountKind, AccountRow, Amounts } from '@/api/financeAccount'
import type { PageQuery, QueryItem } from '@/api/query'
import type { FilterSection } from '@/components/list/filter'
import type { Column } from '@/components/record/DataTable.vue'
import type { InfoRow } from '@/components/record/InfoRows.vue'
import type { Query, QueryInput } from '@/shell/address'
import { sameCode } from '@/utils/sameCode'
import type { useDict } from '@/utils/useDict'
import type { PageReply } from '@/utils/usePagedList'

/** Customers' accounts and stores' quotas are shown by the same two screens. A side says all that differs. */

export type Dict = Pick<ReturnType<typeof useDict>, 'options' | 'nameOf'>

export interface Statistic {
  label: string
  /** The field that holds the amount. */
  key: string
  tooltip?: string
}

/** A tab. */
export interface Kind {
  type: AccountKind
  label: string
  /** Its `customerType` or `storeType`; the tab of all stores has none. */
  code?: string
  accountTypes: string[]
  statistics: Statistic[]
  tableTitle: string
}

export type AmountsByKind = Partial<Record<AccountKind, Amounts | null>>

export type AccountFilter = Partial<
  Record<'customerType' | 'storeType' | 'accountType' | 'salesCompany', string[]>
>

/** Whose figures are shown. The card and the table are both loaded for this choice. */
export interface Choice {
  kind: Kind
  customerCodes: string[]
  storeCodes: string[]
  filter: AccountFilter
}

export interface OverviewSide {
  title: string
  /** Asked for at once, beside the counts. */
  dictionaries: string[]
  /** The tabs, and how many accounts there are in all. */
  count(): Promise<{ kinds: Kind[]; total: number }>
  /** Without it, a user who has no accounts sees nothing below the header and the tabs. */
  emptyText?: string
  customers(isStoreUser: boolean): PartySource
  /** The card needs a customer, and the picker asks for one. Else nothing is loaded before a first choice. */
  needsCustomer?: boolean
  hasStores?: boolean
  card(isStoreUser: boolean): { title: string; tip?: string; leads?: boolean }
  sections(kind: Kind, kinds: Kind[], dict: Dict): FilterSection<AccountFilter>[]
  /** Those of the chosen tab, and of others where they come along. */
  amounts(choice: Choice): Promise<AmountsByKind>
  conditions(choice: Choice, month: string): QueryItem[]
  list(query: PageQuery, kind: AccountKind): Promise<PageReply<AccountRow>>
  /** The table's columns, without the one that leads to the details. */
  columns(kind: Kind, total: number, dict: Dict): Column<AccountRow>[]
  details: { path: string; label: string; query(row: AccountRow, month: string, dict: Dict): QueryInput }
}

/** The row by which the documents of an account can be narrowed. */
export interface TypeRow {
  label: string
  title: string
  /** The field of the documents; also that of the page's query, unless `preset` names another. */
  field: keyof AccountDocument
  preset?: string
  options(dict: Dict): { value: string; label: string }[]
}

export interface DetailsSide {
  title: string
  tableTitle: string
  dictionaries: string[]
  kinds: Kind[]
  /** Whose account it is. The month, the account's type and its balance follow. */
  owner: InfoRow<Query>[]
  accountType: InfoRow<Query>
  balanceLabel: string
  balance(account: Query, kind: Kind, month: string): Promise<string>
  typeRows: Partial<Record<string, TypeRow>>
  /** `types`: the condition of the type row, if anything is chosen there. */
  conditions(account: Query, month: string, types?: QueryItem): QueryItem[]
  columns(accountType: string, dict: Dict): Column<AccountDocument>[]
}

export const kindOfAccount = (kinds: Kind[], accountType?: string) =>
  kinds.find(kind => kind.accountTypes.includes(accountType ?? ''))

/** The first tab of the stores, and an only tab, offer every account type; the others leave out their neighbour's. */
export const withoutTypesOf = <Option extends { value: string }>(options: Option[], others: Kind[]) =>
  options.filter(({ value }) => !kindOfAccount(others, value))

const longest = 15

/** The labels of codes that are joined by commas, cut to what fits into a row. */
export function shortDictLabels(
  codes: string | null | undefined,
  options: { value: unknown; label: string }[],
) {
  const labels = String(codes ?? '')
    .split(',')
    .filter(code => code.trim())
    .map(code => options.find(({ value }) => sameCode(value, code))?.label ?? code)
    .join(', ')
  return labels.length > longest ? `${labels.slice(0, longest)}...` : labels
}

export const dayColumn = (label: string, field: keyof AccountDocument): Column<AccountDocument> => ({
  label,
  as: 'code',
  value: ({ [field]: day }) => (day && dayjs(day).isValid() ? dayjs(day).format('YYYY/M/D') : undefined),
})
