/*
 * Holds the settlements and derives rows, lines and amounts from them. A settlement has one share
 * for each store, a share has jobs, and a job has cost lines. Bills are in a collection of their
 * own and refer to the settlement's number and the share's code. `settlementsOf` and `sharesOf`
 * select what a user can read, and the row functions build on `summary` and `feesOf`. `moveTo`
 * changes a status and copies it to the bills, whereas the status of a share is not stored but
 * looked up in `followers`.
 */
import type {
  CostLine,
  Fees,
  OwnStoreSettlement,
  ProviderSettlement,
  StoreSettlement,
  WorkOrderLine,
} from '@/api/financeSettlement'
import { Collection } from '../../kit/collection'
import { now } from '../../kit/sample'
import { bills } from '../../world/bills'
import type { Header } from '../../world/buyers'
import type { Department, User } from '../../world/people'

/** Settlements. Only cost lines and bills contain amounts; all totals are calculated from them. */

export const status = { pending: '1', frozen: '2', created: '3', processing: '4', settled: '5', waived: '6' }

/** For each status of a provider settlement: the status of its store settlements and of its bills. */
const followers: Record<string, { store: string; bill: string }> = {
  [status.pending]: { store: '1', bill: '10' },
  [status.frozen]: { store: '5', bill: '50' },
  [status.created]: { store: '1', bill: '10' },
  [status.processing]: { store: '2', bill: '20' },
  [status.settled]: { store: '3', bill: '30' },
  [status.waived]: { store: '4', bill: '40' },
}

/**
 * The amount is a required number here because `paidFor` adds it up.
 */
export interface Cost extends CostLine {
  storeActualSettlementAmount: number
}

export interface Job extends WorkOrderLine {
  costs: Cost[]
}

/** A store settlement. */
export interface Share {
  /**
   * Bills refer to this code in `storeSettlementId`, so it must be unique among the shares.
   */
  code: string
  /**
   * `sharesOf` compares stores by identity, so this has to be the same object as the user's store,
   * not a copy.
   */
  store: Department
  jobs: Job[]
  /** The result of the payment, if it is not just a success. */
  paymentStatus?: string
}

export interface Settlement {
  id: string
  number: string
  header: Header
  year: number
  month: number
  expenseType: string
  /**
   * Must be one of the values of `status`, since the lookups in `followers` have no fallback.
   */
  status: string
  shares: Share[]
  expenseNumber?: string
  /**
   * Set by `moveTo` when the settlement is settled and cleared on any other status. `asShareRow`
   * takes its presence as a sign that payment took place.
   */
  paymentDate?: string
  remarks?: string
  createTime: string
}

export const settlements = new Collection<Settlement>([])

/** The settlements that the user can read. Users of a store see those of its provider. */
export const settlementsOf = (user: User) =>
  settlements.rows.filter(
    ({ header }) => user.kind === 'maker' || header.merchantCode === user.merchant?.code,
  )

/** The store settlements that the user can read, with their provider settlements. */
export const sharesOf = (user: User) =>
  settlementsOf(user).flatMap(settlement =>
    settlement.shares
      .filter(({ store }) => !user.store || store === user.store)
      .map(share => ({ settlement, share })),
  )

/** Changes the status of a provider settlement, its store settlements and its bills. */
export function moveTo(settlement: Settlement, next: string, time = now()) {
  // The object is changed directly, so callers must pass the stored settlement and not a copy.
  settlement.status = next
  // `time` must start with `YYYY-MM-DD`, as the first ten characters become the date.
  settlement.paymentDate = next === status.settled ? time.slice(0, 10) : undefined
  const billStatus = followers[next]!.bill
  // Only bills that are already linked are reached. Whoever links a bill later has to call
  // `moveTo` again, even with the same status.
  for (const { id } of bills.where(bill => bill.providerSettlementId === settlement.number).rows)
    bills.update(id, {
      settlementStatus: billStatus,
      storeSettlementStatus: billStatus,
      storeSettlementDate: settlement.paymentDate,
      providerSettlementStatus: billStatus,
      providerSettlementDate: settlement.paymentDate,
    })
}

/**
 * Adds whole cents to avoid the drift of decimal fractions: 0.1 and 0.2 become 10 + 20 = 30 cents,
 * or 0.3. An empty list gives 0, and an amount that is not a number makes the whole sum `NaN`.
 */
export const total = (amounts: unknown[]) =>
  amounts.reduce<number>((cents, amount) => cents + Math.round(Number(amount) * 100), 0) / 100

/**
 * Uses the amount after the store's factor, so a price of 45 with factor 1.05 counts as 47.25.
 */
const paidFor = (costs: Cost[]) => total(costs.map(cost => cost.storeActualSettlementAmount))

/**
 * A cost of another type would be part of the total from `paidFor` but of none of these four fees.
 */
function feesOf(costs: Cost[]): Required<Fees> {
  const ofType = (type: string) => paidFor(costs.filter(cost => cost.settlementAmountType === type))
  return {
    warrantyServiceFee: ofType('10'),
    equityServiceFee: ofType('20'),
    onSiteFee: ofType('30'),
    equityOnSiteFee: ofType('40'),
  }
}

/** The fields shared by the rows of providers and stores, and the total, whose name differs. */
function summary({ year, month, expenseType, header, createTime }: Settlement, shares: Share[]) {
  const costs = shares.flatMap(({ jobs }) => jobs.flatMap(job => job.costs))
  // Matched by the share's code and not by its store, so a bill that is not linked yet does not
  // count.
  const booked = bills.rows.filter(bill => shares.some(({ code }) => code === bill.storeSettlementId))
  const rewardAmount = total(booked.map(bill => bill.amount))
  const { customerName } = header
  return {
    row: {
      year,
      month,
      expenseType,
      customerName,
      ...feesOf(costs),
      rewardAmount,
      createUserName: '系统',
      createTime,
    },
    amount: total([paidFor(costs), rewardAmount]),
  }
}

/**
 * The first three characters decide: F510101 gets the first name, and all codes with other
 * beginnings get the second.
 */
export const companyOf = ({ merchantCode }: Header) =>
  merchantCode.startsWith('F51') ? '岚拓西南销售有限公司' : '岚拓华东销售有限公司'

export const amountOf = (some: Settlement[]) => total(some.map(one => summary(one, one.shares).amount))

/**
 * The status is the provider's own code, not the one from `followers`. `hasAttachment` depends on
 * whether there are remarks.
 */
export function asProviderRow(settlement: Settlement): ProviderSettlement {
  const { row, amount } = summary(settlement, settlement.shares)
  return {
    ...row,
    id: settlement.id,
    providerSettlementNumber: settlement.number,
    expensePaymentCode: settlement.expenseNumber,
    customerSapCode: settlement.header.sapCustomerCode,
    companyId: companyOf(settlement.header),
    invoiceAmount: amount,
    settlementStatus: settlement.status,
    hasAttachment: settlement.remarks ? 2 : 1,
    signedWaiver: settlement.status === status.waived ? 2 : 1,
    remarks: settlement.remarks,
  }
}

/**
 * A share has no reference to its settlement, so the two travel together.
 */
interface Placed {
  settlement: Settlement
  share: Share
}

function asShareRow({ settlement, share }: Placed) {
  const { row, amount } = summary(settlement, [share])
  // Without a payment date the status is '0', even if the share has a result of its own. With one,
  // that result wins over the default '3'. A share with '4' shows no date below, while one with
  // '10' does.
  const paymentStatus = settlement.paymentDate ? (share.paymentStatus ?? '3') : '0'
  return {
    ...row,
    id: share.code,
    storeCode: share.store.code,
    storeName: share.store.name,
    customerCode: settlement.header.merchantCode,
    settlementAmount: amount,
    settlementStatus: followers[settlement.status]!.store,
    paymentStatus,
    paymentDate: paymentStatus === '4' ? undefined : settlement.paymentDate,
    remark: settlement.remarks,
  }
}

/**
 * Differs from `asOwnStoreRow` only in the names of the three numbers.
 */
export const asStoreRow = (placed: Placed): StoreSettlement => ({
  ...asShareRow(placed),
  settlementCode: placed.share.code,
  providerSettlementNumber: placed.settlement.number,
  afterSaleExpenseOrder: placed.settlement.expenseNumber,
})

/**
 * `providerSettlementId` and `expensePaymentId` contain the readable numbers, not the ids of the
 * records.
 */
export const asOwnStoreRow = (placed: Placed): OwnStoreSettlement => ({
  ...asShareRow(placed),
  storeSettlementNumber: placed.share.code,
  providerSettlementId: placed.settlement.number,
  expensePaymentId: placed.settlement.expenseNumber,
})

/** The numbers that the queries for the lines of a store settlement contain. */
const numbersOf = ({ settlement, share }: Placed) => ({
  settlementCode: share.code,
  providerSettlementNumber: settlement.number,
})

/**
 * The costs are taken out of the job and replaced by their sums. Bills are not included, so the
 * lines of a share can add up to less than the amount in its row.
 */
export const workOrderLinesOf = (placed: Placed): WorkOrderLine[] =>
  placed.share.jobs.map(({ costs, ...job }) => ({
    ...job,
    ...numbersOf(placed),
    ...feesOf(costs),
    expenseType: placed.settlement.expenseType,
    settlementDate: placed.settlement.createTime.slice(0, 10),
    settlementStatus: followers[placed.settlement.status]!.store,
    settlementAmount: paidFor(costs),
  }))

/**
 * The numbers are spread last, so they win over fields of the same name in the cost.
 */
export const costLinesOf = (placed: Placed): CostLine[] =>
  placed.share.jobs.flatMap(job => job.costs.map(cost => ({ ...cost, ...numbersOf(placed) })))
