import dayjs from 'dayjs'
import type { PartySource } from './parties'
import type { AccountDocument, AccountKind, AccountRow, Amounts } from '@/api/financeAccount'
import type { PageQuery, QueryItem } from '@/api/query'
import type { FilterSection } from '@/components/list/filter'
import type { Column } from '@/components/record/DataTable.vue'
import type { InfoRow } from '@/components/record/InfoRows.vue'
import type { Query, QueryInput } from '@/shell/address'
import { withRows, type Offer } from '@/utils/late'
import { sameCode } from '@/utils/sameCode'
import type { useDict } from '@/utils/useDict'
import type { PageReply } from '@/utils/usePagedList'

/**
 * The two screens for accounts are shared by customers' accounts and stores' quotas. A side describes the differences.
 */

export type Dict = Pick<ReturnType<typeof useDict>, 'options' | 'nameOf'>

export interface Statistic {
  label: string
  /** The field with the amount. */
  key: string
  tooltip?: string
}

/** A tab of the overview. */
export interface Kind {
  type: AccountKind
  label: string
  /** The `customerType` or `storeType` of the tab. Undefined for all stores. */
  code?: string
  accountTypes: string[]
  statistics: Statistic[]
  tableTitle: string
}

export type AmountsByKind = Partial<Record<AccountKind, Amounts | null>>

export type AccountFilter = Partial<
  Record<'customerType' | 'storeType' | 'accountType' | 'salesCompany', string[]>
>

/** The user's choice. The card and the table are both loaded for it. */
export interface Choice {
  kind: Kind
  customerCodes: string[]
  storeCodes: string[]
  filter: AccountFilter
}

export interface OverviewSide {
  title: string
  /** Dictionaries to load at the start. */
  dictionaries: string[]
  /** Returns the tabs and the total number of accounts. */
  count(): Promise<{ kinds: Kind[]; total: number }>
  /** The text for a user without accounts. If undefined, the page is empty below the tabs. */
  emptyText?: string
  customers(isStoreUser: boolean): PartySource
  /** The card needs a customer, so the picker requires one. Otherwise, nothing is loaded before the first choice. */
  needsCustomer?: boolean
  hasStores?: boolean
  card(isStoreUser: boolean): { title: string; tip?: string; leads?: boolean }
  sections(kind: Kind, kinds: Kind[], dict: Dict): FilterSection<AccountFilter>[]
  /** Loads the amounts of the chosen tab, and of other tabs if the call returns them too. */
  amounts(choice: Choice): Promise<AmountsByKind>
  conditions(choice: Choice, month: string): QueryItem[]
  list(query: PageQuery, kind: AccountKind): Promise<PageReply<AccountRow>>
  /** The field with the name of the account's owner. */
  owner: 'customerName' | 'store'
  columns(kind: Kind, total: number, dict: Dict): Column<AccountRow>[]
  details: { path: string; query(row: AccountRow, month: string, dict: Dict): QueryInput }
}

/** The row that filters the entries of an account by their type. */
export interface TypeRow {
  label: string
  title: string
  /** The field of the entries. It is also the name of the page's parameter, unless `preset` is set. */
  field: keyof AccountDocument
  preset?: string
  options(dict: Dict): Offer<{ value: string; label: string }>
}

export interface DetailsSide {
  title: string
  tableTitle: string
  dictionaries: string[]
  kinds: Kind[]
  /** The owner of the account. Month, account type and balance follow below. */
  owner: InfoRow<Query>[]
  accountType: InfoRow<Query>
  balanceLabel: string
  balance(account: Query, kind: Kind, month: string): Promise<string>
  typeRows: Partial<Record<string, TypeRow>>
  /** `types`: the condition from the type row, if the user has chosen a type. */
  conditions(account: Query, month: string, types?: QueryItem): QueryItem[]
  columns(accountType: string, dict: Dict): Column<AccountDocument>[]
}

export const kindOfAccount = (kinds: Kind[], accountType?: string) =>
  kinds.find(kind => kind.accountTypes.includes(accountType ?? ''))

/**
 * Removes the account types that belong to the other tabs. The first tab of the stores, and a single tab, offer all
 * types.
 */
export const withoutTypesOf = <Option extends { value: string }>(options: Offer<Option>, others: Kind[]) =>
  withRows(options, rows => rows.filter(({ value }) => !kindOfAccount(others, value)))

const longest = 15

/** The labels of codes with commas, cut to the width of a row. */
export function shortDictLabels(
  codes: string | null | undefined,
  { rows }: Offer<{ value: unknown; label: string }>,
) {
  const labels = String(codes ?? '')
    .split(',')
    .filter(code => code.trim())
    .map(code => rows.find(({ value }) => sameCode(value, code))?.label ?? code)
    .join(', ')
  return labels.length > longest ? `${labels.slice(0, longest)}...` : labels
}

export const dayColumn = (label: string, field: keyof AccountDocument): Column<AccountDocument> => ({
  label,
  as: 'code',
  value: ({ [field]: day }) => (day && dayjs(day).isValid() ? dayjs(day).format('YYYY/M/D') : undefined),
})
