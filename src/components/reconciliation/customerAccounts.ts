/*
 * Describes the customers' side of the two shared account screens: `customerOverview` for the
 * balances per business, and `customerDetails` for the entries of one account. Both rest on
 * `businessKinds`, which ties a tab to its account types and amounts. In the overview, the counts
 * decide the tabs, and one choice of tab, customers and filter then feeds both the amounts and the
 * conditions of the list. `details.query` turns a row into page parameters, and `customerDetails`
 * reads its account back by the same names, so the two have to change together.
 */
import { billingHeaders } from './parties'
import {
  dayColumn,
  kindOfAccount,
  shortDictLabels,
  withoutTypesOf,
  type AmountsByKind,
  type DetailsSide,
  type Dict,
  type Kind,
  type OverviewSide,
  type TypeRow,
} from './sides'
import {
  fetchAccountOverviewList,
  fetchAccountStatistics,
  fetchMerchantAccountTypeCounts,
  type AccountDocument,
  type AccountRow,
  type StatisticsQuery,
} from '@/api/financeAccount'
import type { Column } from '@/components/record/DataTable.vue'
import { t } from '@/locale'
import { dataOf } from '@/signin/reply'
import { formatMoney } from '@/utils/money'
import { monthItem, monthKey, monthParts } from '@/utils/month'
import { withRows } from '@/utils/late'
import { oneOf, queryItems } from '@/utils/query'

/** The accounts of billing headers with the maker. */

const key = (name: string) => `customerReconciliation.${name}`
const [companies, accountTypes, paymentTypes, rebateTypes] = [
  'sales_company',
  'reconciliation_customer_account_type',
  'reconciliation_customer_payment_type',
  'rebate_type_constant',
] as const

/**
 * Only these companies are offered in the filter. `companyName` searches the same short list, so a
 * row from another company, such as `N999`, shows its code instead of a label.
 */
const salesCompanyCodes = ['N129', 'N107', 'N132', 'N101', 'N135', 'N115']
const companyOptions = (dict: Dict) =>
  withRows(dict.options(companies), rows => rows.filter(({ value }) => salesCompanyCodes.includes(value)))
const companyName = ({ salesCompanyId: code }: AccountRow, dict: Dict) =>
  companyOptions(dict).rows.find(({ value }) => value === code)?.label ?? code

/**
 * Keyed by account type. The tabs and `customerDetails.balance` both take the field names from
 * here, so the details of an account read the same amount as its tab.
 */
const balanceFields = {
  10: 'salesPaymentTotalAmount',
  20: 'marginPaymentSalesTotalAmount',
  30: 'rebatePaymentSalesTotalAmount',
  40: 'sparePartTotalAmount',
  50: 'marginPaymentServiceTotalAmount',
  60: 'rebatePaymentServiceTotalAmount',
}
const credit = { label: key('creditAmount'), key: 'creditTotalAmount' }

/**
 * The order matters: `buildBusinessTabs` matches the counts to these entries by position. An
 * account type may belong to one entry only, because `kindOfAccount` returns the first match.
 */
const businessKinds: Kind[] = [
  {
    type: 'agent',
    label: key('agentBusiness'),
    code: '01',
    accountTypes: ['10', '20', '30'],
    tableTitle: key('overviewQuery'),
    statistics: [
      { label: key('agentAccountTotal'), key: 'salesAccountTotalAmount' },
      { label: key('loanAccountAvailable'), key: balanceFields[10], tooltip: key('loanAccountTooltip') },
      { label: key('salesPaymentMaterial'), key: 'salesPaymentMaterialTotalAmount' },
      { label: key('salesMarginAccount'), key: balanceFields[20] },
      { label: key('salesRebateAvailable'), key: balanceFields[30] },
      credit,
    ],
  },
  {
    type: 'service',
    label: key('serviceBusiness'),
    code: '02',
    accountTypes: ['40', '50', '60'],
    tableTitle: key('overviewQuery'),
    statistics: [
      { label: key('serviceAccountTotal'), key: 'serviceAccountTotalAmount' },
      { label: key('sparePartTotal'), key: balanceFields[40] },
      { label: key('serviceMarginAccount'), key: balanceFields[50] },
      { label: key('serviceRebateAvailable'), key: balanceFields[60] },
      credit,
    ],
  },
]

/**
 * Keeps the tabs with at least one account. Counts of 0 and 5 leave only the service tab, and two
 * zeros leave no tab at all.
 */
export const buildBusinessTabs = (...counts: [agent: number, service: number]) =>
  businessKinds.filter((_, place) => counts[place]! > 0)

/**
 * Returns the amounts of both businesses although the call names one, so the caller has to pick by
 * `kind.type`. An empty reply gives undefined for both.
 */
async function amountsOf(query: StatisticsQuery, { type }: Kind): Promise<AmountsByKind> {
  const all = dataOf(await fetchAccountStatistics(query, type))
  return { agent: all?.agentMerchantStatistics, service: all?.serviceMerchantStatistics }
}

/** Blocked, credit and available amounts exist only for the current month. */
export const ofPresent = (field: keyof AccountRow) => (row: AccountRow) => {
  const { year, month } = monthParts(monthKey())
  // Months are compared as one running number, so the turn of the year needs no special case:
  // December 2024 is 2024 * 12 + 12 = 24300, and January 2025 is 24301. Later months are not past
  // and keep their value.
  const isPast = Number(row.year) * 12 + Number(row.month) < year * 12 + month
  return isPast ? undefined : row[field]
}

export const customerOverview: OverviewSide = {
  title: key('title'),
  dictionaries: [companies, accountTypes, paymentTypes],
  async count() {
    const counts = dataOf(await fetchMerchantAccountTypeCounts())
    const [agent, service] = [Number(counts?.LOAN_ACCOUNT ?? 0), Number(counts?.SPARE_PARTS_ACCOUNT ?? 0)]
    return { kinds: buildBusinessTabs(agent, service), total: agent + service }
  },
  customers: () => billingHeaders,
  needsCustomer: true,
  card: () => ({ title: key('myAccount'), leads: true }),
  // With one tab or none, the customer type becomes a filter. With two, the tab itself sets it,
  // and the account types of the other tab are removed: the agent tab loses 40, 50 and 60.
  sections: (kind, kinds, dict) => [
    ...(kinds.length > 1
      ? []
      : [
          {
            key: 'customerType' as const,
            title: t('filterPopup.accountQuery'),
            options: businessKinds.map(({ code, label }) => ({ value: code!, label: t(label) })),
            multiple: true,
          },
        ]),
    {
      key: 'accountType',
      title: t('filterPopup.accountType'),
      options: withoutTypesOf(
        dict.options(accountTypes),
        kinds.filter(({ type }) => type !== kind.type),
      ),
      multiple: true,
    },
    {
      key: 'salesCompany',
      title: t('filterPopup.salesCompany'),
      options: companyOptions(dict),
      multiple: true,
      columns: 2,
    },
  ],
  amounts: ({ kind, customerCodes, filter }) =>
    amountsOf({ customerCodes, salesCompanies: filter.salesCompany ?? [] }, kind),
  // The tab's own code is added at the end, whatever the filter holds. Choices that were not made
  // give no condition.
  conditions: ({ kind, customerCodes, filter }, month) =>
    queryItems([
      monthItem('dateMonth', month),
      oneOf('customerType', filter.customerType),
      oneOf('accountType', filter.accountType),
      oneOf('salesCompanyId', filter.salesCompany),
      oneOf('customerCode', customerCodes),
      oneOf('customerType', kind.code),
    ]),
  list: fetchAccountOverviewList,
  owner: 'customerName',
  // `income` is a column of the service tab only. The last three amounts go through `ofPresent`,
  // so they are undefined in rows of past months.
  columns: (kind, _total, dict) => [
    { label: key('accountType'), field: 'accountType', dict: accountTypes },
    { label: key('paymentType'), field: 'paymentType', dict: paymentTypes },
    { label: key('customerName'), field: 'customerName' },
    { label: key('salesCompany'), value: row => companyName(row, dict) },
    {
      label: key('openingBalance'),
      field: 'openingBalance',
      as: 'amount',
      tooltip: key('openingBalanceTooltip'),
    },
    ...(kind.type === 'service' ? [{ label: key('income'), field: 'income', as: 'amount' } as const] : []),
    { label: key('expense'), field: 'expense', as: 'amount' },
    { label: key('bookValue'), field: 'bookValue', as: 'amount', tooltip: key('bookValueTooltip') },
    {
      label: key('occupied'),
      value: ofPresent('blockedAmount'),
      as: 'amount',
      tooltip: key('occupiedTooltip'),
    },
    { label: key('creditLine'), value: ofPresent('creditLine'), as: 'amount' },
    {
      label: key('availableBalance'),
      value: ofPresent('accountBalance'),
      as: 'amount',
      tooltip: key('availableBalanceTooltip'),
    },
  ],
  details: {
    path: '/pages/customer-reconciliation-management/details/index',
    // The company's name travels with the row, because the details don't load the dictionary of
    // sales companies.
    query: (row, yearMonth, dict) => ({
      accountType: row.accountType,
      salesCompanyId: row.salesCompanyId,
      salesCompanyName: companyName(row, dict),
      customerName: row.customerName,
      customerCode: row.customerCode,
      paymentType: row.paymentType,
      yearMonth,
    }),
  },
}

const margin: TypeRow = {
  label: 'customerDetails.paymentType',
  title: 'storeReconciliation.selectPaymentType',
  field: 'paymentType',
  options: dict => dict.options(paymentTypes),
}
/**
 * The entries call this field `subsidyType`, while the page's parameter is `rebateType`, so
 * `preset` has to be set.
 */
const rebate: TypeRow = {
  label: 'customerDetails.rebateType',
  title: 'storeReconciliation.selectSubsidyType',
  field: 'subsidyType',
  preset: 'rebateType',
  options: dict => dict.options(rebateTypes),
}
/**
 * Accounts 10 and 40 have no type row. `documentColumns` compares these objects by identity, so 20
 * and 50 have to share the one `margin`.
 */
const typeRows: DetailsSide['typeRows'] = { 20: margin, 30: rebate, 50: margin, 60: rebate }

function documentColumns(accountType: string, dict: Dict): Column<AccountDocument>[] {
  const column = (field: keyof AccountDocument, as?: Column['as']) => ({
    label: `customerDetails.${field}`,
    field,
    as,
  })
  const [type, store, memo] = [column('documentType'), column('storeCode', 'code'), column('memo')]
  const booked = [column('documentNumber', 'code'), column('income', 'amount'), column('expense', 'amount')]
  const blocked = column('blockedAmount', 'amount')
  const posted = dayColumn('customerDetails.postingDate', 'postingDate')

  const row = typeRows[accountType]
  if (!row)
    return [type, ...booked, { ...blocked, tooltip: 'customerDetails.blockedAmountTooltip' }, posted, memo]
  const named: Column<AccountDocument> = {
    label: row.label,
    value: document => shortDictLabels(document[row.field] as string, row.options(dict)),
  }
  // A margin account shows the payment type in place of the document type and has no blocked
  // amount. A rebate account keeps both and puts its rebate types before the memo.
  return row === margin
    ? [named, ...booked, posted, store, memo]
    : [type, ...booked, blocked, posted, store, named, memo]
}

export const customerDetails: DetailsSide = {
  title: 'customerDetails.title',
  tableTitle: 'customerDetails.detailQuery',
  dictionaries: [accountTypes, paymentTypes, rebateTypes],
  kinds: businessKinds,
  owner: [
    { label: 'customerDetails.customerName', field: 'customerName' },
    {
      label: 'customerDetails.businessScope',
      value: ({ accountType }) => t(kindOfAccount(businessKinds, accountType)?.label ?? ''),
    },
    { label: 'customerDetails.salesCompany', field: 'salesCompanyName' },
  ],
  accountType: { label: 'customerDetails.accountType', field: 'accountType', dict: accountTypes },
  balanceLabel: 'customerDetails.accountBalance',
  // Loads the statistics for this one customer and company, then picks the field by account type:
  // 20 in an agent account reads `marginPaymentSalesTotalAmount`. Without a customer code, it
  // returns a dash before any call.
  async balance({ customerCode, salesCompanyId = '', accountType }, kind, month) {
    if (!customerCode) return '-'
    const query = { customerCodes: [customerCode], salesCompanies: [salesCompanyId], ...monthParts(month) }
    const amounts = await amountsOf(query, kind)
    return formatMoney(amounts[kind.type]?.[balanceFields[Number(accountType) as keyof typeof balanceFields]])
  },
  typeRows,
  // `types` is undefined until the user chooses a type, and an empty `salesCompanyId` gives no
  // condition either.
  conditions: (account, month, types) =>
    queryItems([
      monthItem('dateMonth', month),
      oneOf('accountType', account.accountType),
      types,
      oneOf('salesCompanyId', account.salesCompanyId),
      oneOf('customerCode', account.customerCode),
    ]),
  columns: documentColumns,
}
