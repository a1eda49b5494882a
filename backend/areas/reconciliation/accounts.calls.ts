import type { fetchHeaderInfoFinancePage } from '@/api/beforesaleHeader'
import type * as api from '@/api/financeAccount'
import { fail, get, post } from '../../kit/calls'
import { pageOf, type PageQuery } from '../../kit/query'
import { rows } from '../../kit/sample'
import type { User } from '../../world/people'
import {
  allHeaders,
  figuresOf,
  headerAccounts,
  lastMonths,
  mayRead,
  storeAccountsOf,
  sum,
  type Account,
  type HeaderAccount,
  type StoreAccount,
} from './accounts'
import './seeds'

const finance = '/zentrik-finance'
const customerTypes: Record<string, string> = { agent: '01', service: '02' }
const storeTypes: Record<string, string> = { experience_store: '1', service_store: '2' }

const headersOf = (user: User) => allHeaders().filter(({ merchantCode }) => mayRead(user, merchantCode))
const accountsOf = (user: User) => headerAccounts(({ merchantCode }) => mayRead(user, merchantCode))

/**
 * Refuses a query that only asks for other users' accounts, because an empty reply would look like an empty account.
 */
function refuseOthers(user: User, asked: unknown, own: string[]) {
  const codes = String(asked ?? '')
    .split(',')
    .filter(Boolean)
  if (user.kind !== 'maker' && codes.length && !codes.some(code => own.includes(code)))
    fail(500, '无权查看该账户')
}
const ownCodes = (user: User) => headersOf(user).map(header => header.sapCustomerCode)
const askedFor = ({ items }: PageQuery, field: string) =>
  items?.find(item => item.field === field)?.fieldValue

const asHeaderRow = ({ header, accountType, salesCompanyId, customerType, paymentType }: HeaderAccount) => ({
  accountType,
  salesCompanyId,
  customerType,
  paymentType,
  customerCode: header.sapCustomerCode,
  customerName: header.customerName,
})
const asStoreRow = ({ store, storeType, accountType }: StoreAccount) => ({
  storeType,
  accountType,
  store: store.name,
  storeCode: store.code,
  customer: store.merchant!.name,
  customerCode: store.merchant!.code,
  customerGroupCode: store.merchant!.code,
})

/** The accounts of a kind, with the fields that a list can filter by. */
function listed(user: User, kind: string, query: PageQuery): { account: Account; row: api.AccountRow }[] {
  if (kind in customerTypes) {
    refuseOthers(user, askedFor(query, 'customerCode'), ownCodes(user))
    return accountsOf(user)
      .filter(({ customerType }) => customerType === customerTypes[kind])
      .map(account => ({ account, row: asHeaderRow(account) }))
  }
  return storeAccountsOf(user)
    .filter(({ storeType }) => kind === 'stores' || storeType === storeTypes[kind])
    .map(account => ({ account, row: asStoreRow(account) }))
}

function overview(user: User, kind: string, query: PageQuery) {
  const months = listed(user, kind, query).flatMap(({ account, row }) =>
    lastMonths(12).map(key => {
      const [year, month] = key.split('-').map(Number)
      return { account, key, row: { ...row, year, month, dateMonth: `${key}-01` } }
    }),
  )
  // calculates only the rows on the requested page
  const page = pageOf(
    months.map(({ row, ...source }) => ({ ...row, source })),
    query,
  )
  const records = page.records.map(({ source, ...row }): api.AccountRow => ({
    ...row,
    ...figuresOf(source.account, source.key),
  }))
  return { ...page, records }
}

function documents(user: User, kind: string, query: PageQuery) {
  const accounts = listed(user, kind, query)
  refuseOthers(
    user,
    askedFor(query, 'storeCode'),
    accounts.flatMap(({ row }) => row.storeCode ?? []),
  )
  const all = accounts.flatMap(({ account, row }) =>
    account.documents.map(({ amount, time, ...voucher }): api.AccountDocument & { dateMonth: string } => ({
      ...row,
      ...voucher,
      income: Math.max(amount, 0),
      expense: Math.min(amount, 0),
      postingDate: time,
      occurTime: time,
      createDate: time,
      dateMonth: time,
    })),
  )
  return pageOf(all, { ...query, sortField: 'occurTime', sortOrder: 'desc' })
}

function statistics(user: User, kind: string, asked: api.StatisticsQuery): api.AccountStatistics {
  const among = (codes: string[] | undefined, code: string) =>
    !codes?.filter(Boolean).length || codes.includes(code)
  const month = asked.year ? `${asked.year}-${String(asked.month).padStart(2, '0')}` : lastMonths(1)[0]!
  const totalOf =
    (accounts: Account[]) =>
    (...types: string[]) =>
      sum(
        accounts
          .filter(one => types.includes(one.accountType))
          .map(one => figuresOf(one, month).accountBalance),
      )

  if (kind in customerTypes) {
    refuseOthers(user, asked.customerCodes, ownCodes(user))
    const accounts = accountsOf(user).filter(
      one =>
        among(asked.customerCodes, one.header.sapCustomerCode) &&
        among(asked.salesCompanies, one.salesCompanyId),
    )
    const total = totalOf(accounts)
    const credit = (type: string) =>
      sum(accounts.filter(one => one.customerType === type).map(one => one.creditLine))
    return {
      agentMerchantStatistics: {
        salesAccountTotalAmount: total('10', '20'),
        salesPaymentTotalAmount: total('10'),
        salesPaymentMaterialTotalAmount: 0,
        marginPaymentSalesTotalAmount: total('20'),
        rebatePaymentSalesTotalAmount: total('30'),
        creditTotalAmount: credit('01'),
      },
      serviceMerchantStatistics: {
        serviceAccountTotalAmount: total('40', '50'),
        sparePartTotalAmount: total('40'),
        marginPaymentServiceTotalAmount: total('50'),
        rebatePaymentServiceTotalAmount: total('60'),
        creditTotalAmount: credit('02'),
      },
    }
  }
  const total = totalOf(
    storeAccountsOf(user).filter(
      ({ store, storeType }) =>
        among(asked.customerCodes, store.merchant!.code) &&
        among(asked.storeCodes, store.code) &&
        among(asked.storeTypes, storeType),
    ),
  )
  return {
    storeSalesPaymentSum: total('10', '50'),
    storeMarginAccountSum: total('20', '60'),
    storeRebateAccountSum: total('30', '70'),
    storeRewardAccountSum: total('40', '80'),
    experienceStoreStatistics: {
      salesAccountTotalAmount: total('10'),
      marginPaymentSalesTotalAmount: total('20'),
      rebatePaymentSalesTotalAmount: total('30'),
      rebatePaymentBlockedSalesTotalAmount: total('40'),
    },
    serviceStoreStatistics: {
      sparePartAccountTotalAmount: total('50'),
      marginPaymentServiceTotalAmount: total('60'),
      rebatePaymentServiceTotalAmount: total('70'),
      rebatePaymentBlockedServiceTotalAmount: total('80'),
    },
  }
}

const count = (accounts: Account[], type: string) =>
  accounts.filter(({ accountType }) => accountType === type).length

const towns = ['合肥', '芜湖', '南昌', '赣州', '福州', '泉州', '济南', '青岛', '郑州', '洛阳', '武汉', '长沙']
const brands = ['骏驰', '绿行', '宏达', '安途', '飞越', '恒通', '顺风', '星辰', '万里', '联众']
/** Headers without accounts, so that the maker's list has a realistic length. */
const otherHeaders = rows(1200, i => ({
  id: String(700000 + i),
  customerCode: String(10900000 + i),
  customerName: `${towns[i % 12]}${brands[Math.floor(i / 12) % 10]}车业有限公司第${Math.floor(i / 120) + 1}经营部`,
}))

export default [
  post<typeof fetchHeaderInfoFinancePage>('/zentrik-beforesale/headerinfo/finance/page')(({ user, body }) => {
    // finance uses the SAP code, so headers without one are not included
    const own = headersOf(user)
      .filter(({ sapCustomerCode }) => sapCustomerCode)
      .map(({ id, sapCustomerCode, customerName }) => ({
        id,
        customerCode: sapCustomerCode,
        customerName,
      }))
    return pageOf(user.kind === 'maker' ? [...own, ...otherHeaders.slice(own.length)] : own, body)
  }),
  get<typeof api.fetchMerchantAccountTypeCounts>(`${finance}/account/count/account-types/merchant`)(
    ({ user }) => {
      const accounts = accountsOf(user)
      return { LOAN_ACCOUNT: count(accounts, '10'), SPARE_PARTS_ACCOUNT: count(accounts, '40') }
    },
  ),
  get<typeof api.fetchStoreAccountTypeCounts>(`${finance}/account/count/account-types/store`)(({ user }) => {
    const accounts = storeAccountsOf(user)
    return { LOAN_QUOTA: count(accounts, '10'), SPARE_PARTS_QUOTA: count(accounts, '50') }
  }),
  post<typeof api.fetchAccountStatistics, api.StatisticsQuery>(`${finance}/account/statistics/:kind`)(
    ({ user, params, body }) => statistics(user, params.kind!, body),
  ),
  post<typeof api.fetchAccountOverviewList, PageQuery>(`${finance}/account/overview/list/:kind`)(
    ({ user, params, body }) => overview(user, params.kind!, body),
  ),
  post<typeof api.fetchStoreAccountOverview>(`${finance}/store-account-sum/overview`)(({ user, body }) =>
    overview(user, 'stores', body),
  ),
  post<typeof api.fetchAccountDetailList, PageQuery>(`${finance}/account/detail/list/:kind`)(
    ({ user, params, body }) => documents(user, params.kind!, body),
  ),
]
