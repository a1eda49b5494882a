import dayjs from 'dayjs'
import { rows } from '../../kit/sample'
import { bills } from '../../world/bills'
import { headers, quotaOf, stores, type Header } from '../../world/buyers'
import { bookingsOf, type Booking } from '../../world/ledger'
import { departments, type Department, type User } from '../../world/people'
import { vehicleAccounts } from '../../world/vehicleAccounts'

/**
 * An account. Only the current balance and the entries are stored. All earlier amounts are calculated from them, so
 * that each month starts with the closing balance of the previous one, and the cart shows the same balance.
 */
export interface Account {
  accountType: string
  /** The current balance. */
  available: number
  creditLine?: number
  /** Newest first. */
  documents: Booking[]
}

export interface HeaderAccount extends Account {
  header: Header
  salesCompanyId: string
  /** "01" sales, "02" service. */
  customerType: string
  paymentType?: string
}

export interface StoreAccount extends Account {
  store: Department
  /** "1" retail, "2" service. */
  storeType: string
}

export const sum = (amounts: (number | undefined)[]) =>
  amounts.reduce<number>((cents, amount = 0) => cents + Math.round(amount * 100), 0) / 100

const start = dayjs()
/** The last months, newest first, as in "2025-03". */
export const lastMonths = (count: number) =>
  rows(count, back => dayjs().subtract(back, 'month').format('YYYY-MM'))

export function figuresOf({ available, creditLine = 0, documents }: Account, month: string) {
  const amounts = (which: (time: string) => boolean) =>
    documents.filter(({ time }) => which(time.slice(0, 7))).map(({ amount }) => amount)
  const blockedAmount = sum(documents.map(one => one.blockedAmount))
  const bookValue = sum([available, -creditLine, -blockedAmount, -sum(amounts(time => time > month))])
  const ofMonth = amounts(time => time === month)
  const isPast = month < lastMonths(1)[0]!
  return {
    openingBalance: sum([bookValue, -sum(ofMonth)]),
    income: sum(ofMonth.filter(amount => amount > 0)),
    expense: sum(ofMonth.filter(amount => amount < 0)),
    bookValue,
    blockedAmount: isPast ? 0 : blockedAmount,
    creditLine: isPast ? 0 : creditLine,
    accountBalance: isPast ? bookValue : available,
  }
}

// ---- sample entries

/** The type of the entry, its amount in steps, and a remark. */
type Story = [documentType: string, steps: number, memo?: string][]
const stories = {
  goods: [
    ['银行回款', 3, '对公转账'],
    ['运费结算', -1.25],
    ['款项调整', 0, '抬头更正，金额不变'],
    ['物料扣款', -1.5, '宣传物料'],
  ],
  deposit: [
    ['保证金缴纳', 2, '按合同补缴'],
    ['保证金扣款', -0.5, '违规扣款'],
  ],
  rebate: [
    ['返利发放', 2, '月度政策兑现'],
    ['返利使用', -1.5],
    ['返利发放', 1],
  ],
  reward: [
    ['月度销量达标', 3],
    ['陈列不规范', -1],
  ],
} satisfies Record<string, Story>

/** Six months of entries. They are the same in every call, because they depend only on the arguments. */
function sample(
  code: string,
  story: Story,
  step: number,
  more?: (i: number) => Partial<Booking>,
  count = story.length,
) {
  return rows(6, back => {
    const month = start.subtract(back, 'month').startOf('month')
    return rows(count, (i): Booking => {
      const [documentType, steps, memo] = story[i % story.length]!
      const day = month.add(Math.floor((i * (back ? 28 : start.date())) / count), 'day')
      return {
        documentType,
        documentNumber: `PZ${month.format('YYMM')}${code.slice(-6)}${String(i + 1).padStart(2, '0')}`,
        amount: sum([steps * step * (1 + back / 10)]),
        time: day.format('YYYY-MM-DD HH:mm:ss'),
        memo,
        ...more?.(i),
      }
    })
  }).flat()
}

const newestFirst = (...lists: Booking[][]) => lists.flat().sort((a, b) => b.time.localeCompare(a.time))
const subsidy = (i: number) => ({ subsidyType: String(1 + (i % 3)) })

// ---- billing headers

export const margins = { performance: '4', decoration: '5', renovation: '6' }

export const companyOf = ({ merchantCode }: Header) => (merchantCode.startsWith('F51') ? 'N135' : 'N129')

function accountsOfHeader(header: Header): HeaderAccount[] {
  const { sapCustomerCode: sap } = header
  const isFirst = sap.endsWith('01')
  const storeCode = stores.find(({ merchant }) => merchant?.code === header.merchantCode)?.code
  const of = (accountType: string, salesCompanyId: string) => ({
    header,
    accountType,
    salesCompanyId,
    customerType: accountType < '40' ? '01' : '02',
  })

  function spent(accountType: string, company: string, code: string, available: number): HeaderAccount {
    const isRebate = ['30', '60'].includes(accountType)
    const isMain = isFirst && !isRebate && company === companyOf(header)
    const own = sap + accountType
    const made = isRebate
      ? sample(own, stories.rebate, isFirst ? 120 : 0.1, i => ({ ...subsidy(i), storeCode }))
      : sample(own, stories.goods, isFirst ? 420.5 : 8, undefined, isMain ? 24 : undefined)
    const open = { documentType: '未清订单', documentNumber: `WQ${own}`, amount: 0, blockedAmount: -1860 }
    const held = isMain ? [{ ...open, time: start.format('YYYY-MM-DD 00:00:00') }] : []
    const documents = newestFirst(bookingsOf(code), held, made)
    return { ...of(accountType, company), available, creditLine: isMain ? 5000 : 0, documents }
  }
  const margin = (
    accountType: string,
    paymentType: string,
    available: number,
    company = companyOf(header),
  ) => ({
    ...of(accountType, company),
    paymentType,
    available,
    documents: sample(sap + accountType + paymentType, stories.deposit, 200, () => ({
      paymentType,
      storeCode,
    })),
  })
  const marginsOf = (accountType: string, deposit: unknown) => [
    margin(accountType, margins.performance, Number(deposit ?? 0)),
    ...(isFirst
      ? [margin(accountType, margins.decoration, 8000), margin(accountType, margins.renovation, 5000)]
      : []),
  ]

  const sales = vehicleAccounts
    .filter(one => one.header.sapCustomerCode === sap)
    .map(one => spent(one.accountType, one.saleCompany, one.accountCode, one.accountBalance))
  const service = (header.accountDtoList ?? []).map(({ accountType, accountBalance }) =>
    spent(accountType, companyOf(header), sap + accountType, Number(accountBalance)),
  )
  return [
    ...sales,
    ...(sales.length ? marginsOf('20', header.saleDeposit) : []),
    ...service,
    ...(service.length ? marginsOf('50', header.afterSalesDeposit) : []),
    ...(sap === '10200101' ? [margin('50', margins.performance, 3000, 'N115')] : []),
  ].sort((a, b) => a.accountType.localeCompare(b.accountType))
}

/**
 * Whether the user can read a merchant's accounts: the maker's staff and the merchant's own people can, its stores
 * cannot.
 */
export const mayRead = (user: User, merchantCode: string) =>
  user.kind === 'maker' || user.department.code === merchantCode

/** The billing headers, oldest first, except for those of customers that have not been approved. */
export const allHeaders = () =>
  headers.rows.filter(header => header.sapCustomerCode).sort((a, b) => Number(a.id) - Number(b.id))

export const headerAccounts = (which: (header: Header) => boolean) =>
  allHeaders()
    .filter(header => departments.some(({ code }) => code === header.merchantCode) && which(header))
    .flatMap(accountsOfHeader)

// ---- stores

const billsOf = (store: Department) =>
  bills.rows
    .filter(bill => bill.storeCode === store.code && bill.approvalStatus === '30')
    .map((bill): Booking => ({
      amount: bill.amount,
      time: bill.createTime,
      rpType: bill.rewardType,
      rpReason: bill.reason,
      rpNumber: bill.billId,
      settlementDate: bill.storeSettlementDate,
      sapDocumentNumber: bill.storeSettlementId,
    }))

function accountsOfStore(store: Department): StoreAccount[] {
  const quota = quotaOf(store)
  if (quota === undefined) return []
  const isRetail = store.kind === 'agentStore'
  const [goods, deposit, subsidies, reward] = isRetail ? ['10', '20', '30', '40'] : ['50', '60', '70', '80']
  const rewards = isRetail
    ? sample(store.code, stories.reward, 100).map(one => ({
        ...one,
        rpType: one.amount > 0 ? '30' : '20',
        rpReason: one.documentType,
        rpNumber: one.documentNumber,
      }))
    : billsOf(store)
  const account = (accountType: string, available: number, ...documents: Booking[][]): StoreAccount => ({
    store,
    accountType,
    available,
    storeType: isRetail ? '1' : '2',
    documents: newestFirst(...documents),
  })
  return [
    account(goods!, quota, bookingsOf(store.code), sample(store.code + goods, stories.goods, 150)),
    account(deposit!, 5000, sample(store.code + deposit, stories.deposit, 100)),
    account(subsidies!, 1680, sample(store.code + subsidies, stories.rebate, 60, subsidy)),
    account(reward!, sum(rewards.map(({ amount }) => amount)), rewards),
  ]
}

export const storeAccountsOf = (user: User) =>
  stores.filter(store => store === user.store || mayRead(user, store.merchant!.code)).flatMap(accountsOfStore)
