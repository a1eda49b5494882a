import { accessoryCategory, countByKind, type Counted } from '@/utils/goodsKinds'
import type { DeliveryAddress } from '@/api/beforesaleAddress'
import type {
  CompanyAccounts,
  DeliveryWindow,
  OrderSettleRecord,
  SettledModel,
  SettleParams,
} from '@/api/saleCart'
import { sumBy, cutToCents, exact, roundToCents, times } from '@/utils/decimal'
import { sameCode } from '@/utils/sameCode'
import { sortLettersFirst } from '@/utils/sortLettersFirst'

export type OrderModel = SettledModel & { checked: boolean }
export type OrderWindow = DeliveryWindow & { checked: boolean; below: OrderModel[] }

/** A settlement with the user's ticks and rebates. */
export interface Settlement {
  bases: { code: string; checked: boolean; below: OrderWindow[] }[]
  accounts: CompanyAccounts[]
  /** Both rates are fractions, not percentages. */
  planRate: number
  rebateLimitRate: number
}

export const settlementOf = (record: OrderSettleRecord): Settlement => ({
  bases: sortLettersFirst(record.pctBaseVOList, ({ pctBaseCode }) => String(pctBaseCode ?? '')).map(base => ({
    code: base.pctBaseCode,
    checked: true,
    below: (base.dateRangeVOList ?? []).map(window => ({
      ...window,
      checked: true,
      below: (window.itemModelQueryVOList ?? []).map(model => ({ ...model, checked: true })),
    })),
  })),
  accounts: record.orderSettleAccountVOList ?? [],
  planRate: times(record.planRate, 0.01),
  rebateLimitRate: times(record.rebateLimitRate, 0.01),
})

const tickedIn = ({ below }: OrderWindow) => below.filter(({ checked }) => checked)
const isNear = ({ dateFlag }: OrderWindow) => sameCode(dateFlag, 1)
const ticked = ({ bases }: Settlement, takes: (window: OrderWindow) => boolean = () => true) =>
  bases.flatMap(({ below }) => below.filter(takes).flatMap(tickedIn))

export const hidesPrice = ({ hiddenPrice }: SettledModel) => sameCode(hiddenPrice, 1)

function sumCompanyFees(saleCompany: string, models: SettledModel[]) {
  const fees = models.map(model =>
    (model.companyFeeVOList ?? []).filter(one => sameCode(one.saleCompany, saleCompany)),
  )
  // every fee of a model repeats the model's quantity
  return {
    fee: sumBy(fees.flat(), 'fee'),
    count: sumBy(fees, ([first]) => first?.pctModelTotalNum),
  }
}

/**
 * The amounts at a sales company. Near deliveries are paid in full, minus the rebate; for later ones, only the part
 * given by `planRate`.
 */
export function figuresOf(settlement: Settlement, account: CompanyAccounts) {
  const { saleCompany, goodsAccount, rebateAccount } = account
  const near = sumCompanyFees(saleCompany, ticked(settlement, isNear))
  const later = sumCompanyFees(
    saleCompany,
    ticked(settlement, window => !isNear(window)),
  )
  const balance = exact(goodsAccount?.accountBalance)
  const rebateBalance = exact(rebateAccount?.accountBalance)
  const rebate = exact(rebateAccount?.useAmount)
  const nearOccupied = exact(near.fee - rebate)
  const laterOccupied = times(later.fee, settlement.planRate)
  const occupied = exact(nearOccupied + laterOccupied)
  const total = exact(nearOccupied + roundToCents(laterOccupied))
  return {
    account,
    nearCount: near.count,
    laterCount: later.count,
    nearOccupied,
    laterOccupied,
    occupied,
    total,
    balance,
    shortfall: Math.max(0, exact(total - balance)),
    balanceAfter: Math.max(0, exact(balance - occupied)),
    rebate,
    maxRebate: Math.max(0, cutToCents(Math.min(times(near.fee, settlement.rebateLimitRate), rebateBalance))),
    rebateAfter: exact(rebateBalance - rebate),
  }
}

export function summaryOf(settlement: Settlement) {
  const companies = settlement.accounts.map(account => figuresOf(settlement, account))
  const models = ticked(settlement)
  const items = models
    .flatMap(model => model.pctModelPackageList ?? [])
    .flatMap(one => one.modelQueryPackageDetailVOList ?? [])
  return {
    companies,
    total: sumBy(companies, 'total'),
    shortfall: sumBy(companies, 'shortfall'),
    maxRebate: sumBy(companies, 'maxRebate'),
    isHidden: models.some(hidesPrice),
    counts: countByKind([
      ...models
        .flatMap(model => model.pctModelColorList ?? [])
        .map((line): Counted => [line.categoryCode, line.pctNum]),
      ...items.map(({ pctNum }): Counted => [accessoryCategory, pctNum]),
    ]),
  }
}
export type Summary = ReturnType<typeof summaryOf>

/** The total of the ticked goods. The rebates are reset whenever it changes. */
export const goodsTotalOf = (settlement: Settlement) =>
  sumBy(
    ticked(settlement),
    model =>
      sumBy(model.pctModelColorList, 'totalFee') + sumBy(model.pctModelPackageList, 'totalChannelPrice'),
  )

/** Uses as much of the typed rebate as possible. */
export function setRebate(settlement: Settlement, account: CompanyAccounts, typed: unknown) {
  const { maxRebate } = figuresOf(settlement, account)
  account.rebateAccount!.useAmount = roundToCents(Math.max(0, Math.min(Number(typed) || 0, maxRebate)))
}

/** Uses the largest possible rebates. An account without a `useAmount` uses none until the user enters one. */
export function resetRebates(settlement: Settlement) {
  for (const account of settlement.accounts)
    if ((account.rebateAccount?.useAmount ?? null) !== null) setRebate(settlement, account, Infinity)
}

const sentModel = ({
  pctModelCode,
  globalCarStatus,
  pctModelColorList,
  pctModelPackageList,
}: SettledModel) => ({
  pctModelCode,
  globalCarStatus,
  pctModelColorDtoList: (pctModelColorList ?? []).map(({ pctCode, pctNum, assignNum, dateAssignVOList }) => ({
    pctCode,
    pctNum,
    assignNum,
    dateAssignVOList,
  })),
  pctModelPackageList: (pctModelPackageList ?? []).map(({ productPackageCode, packageNum, ...bundle }) => ({
    productPackageCode,
    packageNum,
    modelQueryPackageDetailDtoList: (bundle.modelQueryPackageDetailVOList ?? []).map(
      ({ pctCode, pctNum }) => ({ pctCode, pctNum }),
    ),
  })),
})

export function settleParams(
  settlement: Settlement,
  order: { sapCustomerCode: string; orderMemo: string },
  address: DeliveryAddress,
): SettleParams {
  const { total, companies } = summaryOf(settlement)
  return {
    ...order,
    orderAmount: total,
    linkMan: address.contactPerson,
    linkPhone: address.contactPhone,
    province: address.province,
    city: address.city,
    district: address.county,
    detailAddr: address.detailedAddress,
    warehouseCode: address.warehouseCode,
    baseDtoList: settlement.bases.map(({ code, below }) => ({
      pctBaseCode: code,
      dateRangeDtoList: below
        .map(window => ({ dateFlag: window.dateFlag, itemModelDtoList: tickedIn(window).map(sentModel) }))
        .filter(({ itemModelDtoList }) => itemModelDtoList.length),
    })),
    modelAccountSumDtoList: companies.map(({ account, total, rebate }) => ({
      saleCompanyCode: account.saleCompany,
      accountDtoList: [
        { accountType: '10', accountCode: account.goodsAccount?.accountCode, useAmount: roundToCents(total) },
        {
          accountType: '30',
          accountCode: account.rebateAccount?.accountCode,
          useAmount: roundToCents(rebate),
        },
      ],
    })),
  }
}
