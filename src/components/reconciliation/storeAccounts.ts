/*
 * Describes the stores' side of the two shared account screens: `storeOverview` lists quotas under
 * a general tab and a tab per kind of store, and `storeDetails` lists the movements of one quota.
 * The counts decide the tabs, and the tab then decides the filter, the call for the list and the
 * columns. A row passes its codes, names and balance to the details as page parameters. There,
 * `typeRows` tells subsidy and reward accounts from the rest, which changes the columns and the
 * date field of the search.
 */
import { merchants, storeOwners } from './parties'
import {
  dayColumn,
  shortDictLabels,
  withoutTypesOf,
  type DetailsSide,
  type Dict,
  type Kind,
  type OverviewSide,
  type TypeRow,
} from './sides'
import {
  fetchAccountOverviewList,
  fetchAccountStatistics,
  fetchStoreAccountOverview,
  fetchStoreAccountTypeCounts,
  type AccountDocument,
  type AccountRow,
  type Amounts,
} from '@/api/financeAccount'
import type { Column } from '@/components/record/DataTable.vue'
import { rewardTypes } from '@/components/settlement/codes'
import { t } from '@/locale'
import { dataOf } from '@/signin/reply'
import { formatAmount } from '@/utils/money'
import { monthItem } from '@/utils/month'
import { oneOf, queryItems } from '@/utils/query'

/** The quotas of stores with their merchants. */

const key = (name: string) => `storeReconciliation.${name}`
const [storeTypes, quotaTypes, subsidyTypes] = [
  'store_service_range',
  'reconciliation_store_limit_type',
  'rebate_type_constant',
] as const

const statistics = (keys: Record<string, string>) =>
  Object.entries(keys).map(([label, count]) => ({ label: key(label), key: count }))

/**
 * Has no `code`, so the tab itself doesn't limit its list to a store type, and no account types,
 * so it takes none away from the other tabs in `withoutTypesOf`.
 */
const allStores: Kind = {
  type: 'stores',
  label: key('overview'),
  accountTypes: [],
  tableTitle: key('quotaInfo'),
  statistics: statistics({
    cashTotal: 'storeSalesPaymentSum',
    depositTotal: 'storeMarginAccountSum',
    subsidyTotal: 'storeRebateAccountSum',
    rewardTotal: 'storeRewardAccountSum',
  }),
}
/**
 * In the order of the counts given to `buildStoreTabs`. The account types don't mean the same as
 * for customers: 40 is a reward here, but the spare part account there.
 */
const storeKinds: Kind[] = [
  {
    type: 'experience_store',
    label: key('experienceStore'),
    code: '1',
    accountTypes: ['10', '20', '30', '40'],
    tableTitle: key('overviewQuery'),
    statistics: statistics({
      loanQuota: 'salesAccountTotalAmount',
      salesDepositQuota: 'marginPaymentSalesTotalAmount',
      salesSubsidyQuota: 'rebatePaymentSalesTotalAmount',
      salesRewardQuota: 'rebatePaymentBlockedSalesTotalAmount',
    }),
  },
  {
    type: 'service_store',
    label: key('serviceStore'),
    code: '2',
    accountTypes: ['50', '60', '70', '80'],
    tableTitle: key('overviewQuery'),
    statistics: statistics({
      sparePartQuota: 'sparePartAccountTotalAmount',
      afterSalesDepositQuota: 'marginPaymentServiceTotalAmount',
      afterSalesSubsidyQuota: 'rebatePaymentServiceTotalAmount',
      afterSalesRewardQuota: 'rebatePaymentBlockedServiceTotalAmount',
    }),
  },
]

export function buildStoreTabs(...counts: [retail: number, service: number]) {
  const held = storeKinds.filter((_, place) => counts[place]! > 0)
  // Counts of 3 and 0 give one tab, 2 and 5 give three, and two zeros leave the general tab alone,
  // so there is always a first tab.
  return held.length === 1 ? held : [allStores, ...held]
}

function storeAccountColumns({ type }: Kind, total: number, dict: Dict): Column<AccountRow>[] {
  const store: Column<AccountRow>[] = total > 1 ? [{ label: key('storeName'), field: 'store' }] : []
  const quota: Column<AccountRow> = {
    label: key('quotaType'),
    value: row => dict.nameOf(quotaTypes, row.accountType),
  }
  const amount = (label: string, field: keyof AccountRow) => ({
    label: key(label),
    field,
    as: 'amount' as const,
  })
  // `accountBalance` appears in both layouts, as the current quota in the general tab and as the
  // remaining quota in the others. Only the others add the opening balance, income and expense.
  return type === 'stores'
    ? [
        ...store,
        { label: key('businessScope'), value: row => dict.nameOf(storeTypes, row.storeType) },
        quota,
        amount('currentQuota', 'accountBalance'),
      ]
    : [
        ...store,
        quota,
        amount('openingBalance', 'openingBalance'),
        amount('income', 'income'),
        amount('expense', 'expense'),
        amount('remainingQuota', 'accountBalance'),
      ]
}

export const storeOverview: OverviewSide = {
  title: key('headerTitle'),
  dictionaries: [storeTypes, quotaTypes],
  async count() {
    const counts = dataOf(await fetchStoreAccountTypeCounts())
    const [retail, service] = [Number(counts?.LOAN_QUOTA ?? 0), Number(counts?.SPARE_PARTS_QUOTA ?? 0)]
    return { kinds: buildStoreTabs(retail, service), total: retail + service }
  },
  emptyText: key('empty'),
  customers: isStoreUser => (isStoreUser ? storeOwners : merchants),
  hasStores: true,
  card: isStoreUser => ({
    title: key(isStoreUser ? 'mySummary' : 'quotaSummary'),
    tip: key('statisticsTips'),
  }),
  sections(kind, kinds, dict) {
    const chips = { multiple: true, columns: 2 }
    // The first tab is the general one or the only one. Either way it can filter by store type,
    // and `others` stays empty, so no account type is removed. An experience tab beside the
    // service tab loses 50 to 80.
    const isFirst = kind.type === kinds[0]?.type
    const others = isFirst ? [] : kinds.filter(({ type }) => type !== kind.type)
    const scope = {
      key: 'storeType' as const,
      title: t('filterPopup.storeTypeTitle'),
      options: dict.options(storeTypes),
    }
    return [
      ...(isFirst ? [{ ...chips, ...scope }] : []),
      {
        ...chips,
        key: 'accountType',
        title: t('filterPopup.accountTypeTitle'),
        options: withoutTypesOf(dict.options(quotaTypes), others),
      },
    ]
  },
  async amounts({ kind: { type }, customerCodes, storeCodes, filter }) {
    // Store types are sent only from the general tab. The other tabs send an empty list, even if
    // the filter still holds a choice.
    const query = { customerCodes, storeCodes, storeTypes: (type === 'stores' && filter.storeType) || [] }
    const all = dataOf(await fetchAccountStatistics(query, type))
    // Flattens the reply, so a statistic is found by its key whether it lies at the top or in one
    // of the two nested groups. If a key occurs twice, the service group wins, being spread last.
    // An empty reply gives an object without amounts.
    return {
      [type]: { ...(all as Amounts), ...all?.experienceStoreStatistics, ...all?.serviceStoreStatistics },
    }
  },
  conditions({ kind, customerCodes, storeCodes, filter }, month) {
    const inMonth = { ...monthItem('dateMonth', month)!, equal: true }
    return queryItems([
      inMonth,
      oneOf('storeType', filter.storeType),
      oneOf('accountType', filter.accountType),
      oneOf('customerGroupCode', customerCodes),
      oneOf('storeCode', storeCodes),
      oneOf('storeType', kind.code),
    ])
  },
  // The general tab has its own call, which takes no kind.
  list: (query, kind) =>
    kind === 'stores' ? fetchStoreAccountOverview(query) : fetchAccountOverviewList(query, kind),
  owner: 'store',
  columns: storeAccountColumns,
  details: {
    path: '/pages/store-reconciliation-management/details/index',
    // `accountBalance` has to be passed on, since `storeDetails.balance` reads it from the
    // parameters.
    query: (row, yearMonth) => ({
      storeType: row.storeType,
      storeCode: row.storeCode,
      storeName: row.store,
      customerName: row.customer,
      customerCode: row.customerCode,
      accountType: row.accountType,
      yearMonth,
      accountBalance: row.accountBalance,
    }),
  },
}

const subsidy: TypeRow = {
  label: key('subsidyType'),
  title: key('selectSubsidyType'),
  field: 'subsidyType',
  options: dict => dict.options(subsidyTypes),
}
const reward: TypeRow = {
  label: key('rewardType'),
  title: key('selectRpType'),
  field: 'rpType',
  // These types come from a constant, not from a dictionary. Their values become text, as
  // `TypeRow` requires.
  options: () => ({ rows: rewardTypes.map(({ value, label }) => ({ value: String(value), label })) }),
}
/**
 * Compared by identity in `movementColumns` and in the conditions, so both accounts of a pair have
 * to share one object.
 */
const typeRows: DetailsSide['typeRows'] = { 30: subsidy, 40: reward, 70: subsidy, 80: reward }

function movementColumns(accountType: string, dict: Dict): Column<AccountDocument>[] {
  const column = (field: keyof AccountDocument, as?: Column['as']) => ({ label: key(field), field, as })
  const day = (field: keyof AccountDocument) => dayColumn(key(field), field)
  const amounts = [column('income', 'amount'), column('expense', 'amount')]
  // Rewards have a layout of their own, with two dates and a reason. Of the accounts below, 30 and
  // 70 get an extra column with their subsidy types, while 10, 20, 50 and 60 do without it.
  if (typeRows[accountType] === reward)
    return [
      day('settlementDate'),
      day('createDate'),
      ...amounts,
      { ...column('rpType'), options: rewardTypes },
      column('rpReason'),
      column('rpNumber', 'code'),
      column('sapDocumentNumber', 'code'),
    ]
  const named: Column<AccountDocument> = {
    label: subsidy.label,
    value: row => shortDictLabels(row.subsidyType, subsidy.options(dict)),
  }
  return [
    column('documentType'),
    column('documentNumber', 'code'),
    ...amounts,
    ...(typeRows[accountType] === subsidy ? [named] : []),
    day('occurTime'),
    column('memo'),
  ]
}

export const storeDetails: DetailsSide = {
  title: key('detailsTitle'),
  tableTitle: key('detailList'),
  dictionaries: [storeTypes, quotaTypes, subsidyTypes],
  kinds: storeKinds,
  owner: [
    { label: key('storeName'), value: ({ storeName, storeCode }) => storeName || storeCode },
    { label: key('businessScope'), field: 'storeType', dict: storeTypes },
    { label: key('customer'), value: ({ customerName, customerCode }) => customerName || customerCode },
  ],
  accountType: { label: key('accountType'), field: 'accountType', dict: quotaTypes },
  balanceLabel: key('remainingQuota'),
  // there is no call for the remaining quota, so this uses the one from the overview
  balance: async ({ accountBalance }) => formatAmount(accountBalance),
  typeRows,
  // Rewards are searched by `createDate` and other accounts by `occurTime`. A missing account type
  // has no type row, so it uses `occurTime` as well.
  conditions: ({ storeCode, accountType = '' }, month, types) =>
    queryItems([
      oneOf('storeCode', storeCode),
      monthItem(typeRows[accountType] === reward ? 'createDate' : 'occurTime', month),
      oneOf('accountType', accountType),
      types,
    ]),
  columns: movementColumns,
}
