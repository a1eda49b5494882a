/** The costs of a closing store for its renovation and equipment, compared with the rest of its deposit. */
import type { BelongInfo, RenovationCostRow, RenovationOverview } from '@/api/beforesaleStoreClosure'
import { t } from '@/locale'
import { sumBy } from '@/utils/decimal'

type Figure = RenovationCostRow['totalInvestmentAmount']

const isGiven = (value: unknown) => value !== '' && value !== null && value !== undefined
const numberOf = (value: Figure) => (Number.isFinite(Number(value)) ? Number(value) : 0)

/** Rounded in floating point, like the amounts that the backend has stored. Other texts are returned unchanged. */
export function toAmount(value: Figure) {
  if (!isGiven(value)) return ''
  return Number.isFinite(Number(value)) ? Number(value).toFixed(2) : String(value)
}

export function toPercent(share: Figure) {
  const text = String(share ?? '').trim()
  return !text || text.includes('%') ? text : `${text}%`
}

export const costTypes = { renovation: '1', equipment: '2', total: '-1' } as const
const labels: Record<string, string> = { 1: 'renovationCost', 2: 'equipmentCost', '-1': 'total' }
export const costLabel = ({ costType, costTypeLabel }: RenovationCostRow) =>
  labels[costType ?? ''] ? t(`storeClose.detail.${labels[costType!]}`) : (costTypeLabel ?? '')
/** The stored labels are the same in every language; the screens translate the type instead. */
const storedLabels: Record<string, string | undefined> = { 1: '装修费用', 2: '设备费用' }

/** "1" sales, "2" service, "3" both, or empty if neither closes. */
export function projectTypeOf(closing: string[]) {
  const sides = ['1', '2'].filter(side => closing.includes(side))
  return sides.length === 2 ? '3' : (sides[0] ?? '')
}

function costRow(costType: string, share: Figure, more?: RenovationCostRow): RenovationCostRow {
  return {
    costType,
    costTypeLabel: storedLabels[costType],
    totalInvestmentAmount: '',
    storeBearRatio: String(share ?? ''),
    storeNeedBearAmount: '',
    storeSpecialApprovalAmount: '',
    zentrikActualBearAmount: '',
    remark: '',
    ...more,
  }
}

export function buildCostRows(fee: Figure, share: Figure, equipmentShare: Figure) {
  const amounts = {
    totalInvestmentAmount: toAmount(fee),
    ...sharesOf({ totalInvestmentAmount: fee, storeBearRatio: share }),
  }
  return [
    costRow(costTypes.renovation, share, isGiven(fee) ? amounts : undefined),
    costRow(costTypes.equipment, equipmentShare),
  ]
}

const storeBears = (row: RenovationCostRow) =>
  numberOf(isGiven(row.storeSpecialApprovalAmount) ? row.storeSpecialApprovalAmount : row.storeNeedBearAmount)

/** The maker's share is negative if a special approval makes the store pay more than the total. */
export function sharesOf(row: RenovationCostRow) {
  const total = numberOf(row.totalInvestmentAmount)
  const storeNeedBearAmount = toAmount((numberOf(row.storeBearRatio) / 100) * total)
  return {
    storeNeedBearAmount,
    zentrikActualBearAmount: toAmount(total - storeBears({ ...row, storeNeedBearAmount })),
  }
}

/** A row as it is stored after the user has changed it. */
export const adjusted = (row: RenovationCostRow): RenovationCostRow => ({
  ...row,
  ...sharesOf(row),
  totalInvestmentAmount: toAmount(row.totalInvestmentAmount),
  storeBearRatio: String(row.storeBearRatio ?? ''),
  storeSpecialApprovalAmount: toAmount(row.storeSpecialApprovalAmount),
})

export const storedCostRows = (rows?: RenovationCostRow[] | null): RenovationCostRow[] =>
  (rows ?? [])
    .map(row => ({
      ...row,
      costType: String(row.costType ?? ''),
      costTypeLabel: row.costTypeLabel || storedLabels[row.costType ?? ''],
    }))
    .filter(({ costType }) => costType && costType !== costTypes.total)

/** The first cost row for the renovation and the first for the equipment. The others are ignored. */
export const mainCostRows = (rows: RenovationCostRow[]) =>
  [costTypes.renovation, costTypes.equipment].flatMap(type => rows.find(row => row.costType === type) ?? [])

export function withTotalRow(rows: RenovationCostRow[]): RenovationCostRow[] {
  const total = sumBy(mainCostRows(rows), 'totalInvestmentAmount')
  return rows.length ? [...rows, { costType: costTypes.total, totalInvestmentAmount: toAmount(total) }] : []
}

/** A closure that was submitted without its costs. Zeros would have the whole deposit refunded, or nothing. */
export const withoutCosts = (summary: RenovationOverview): RenovationOverview => ({
  ...summary,
  remainingDepositAmount: '',
  currentDeductionAmount: '',
  needAdditionalDeductionAmount: '',
  refundableDepositAmount: '',
})

function amountsOf(
  { remainingDepositAmount, currentDeductionAmount }: RenovationOverview,
  rows: RenovationCostRow[],
) {
  // `withoutCosts`, and the backend may turn the empty text into null
  if (!rows.length && (currentDeductionAmount === '' || currentDeductionAmount === null)) return {}
  const deduction = sumBy(rows, storeBears)
  const deposit = numberOf(remainingDepositAmount)
  return {
    currentDeductionAmount: toAmount(deduction),
    needAdditionalDeductionAmount: toAmount(Math.max(deduction - deposit, 0)),
    refundableDepositAmount: toAmount(Math.max(deposit - deduction, 0)),
  }
}

export function recalculateSummary(
  summary: RenovationOverview,
  rows: RenovationCostRow[],
): RenovationOverview {
  const [company, header] = [summary.belongSalesCompanyName ?? '', summary.belongHeaderName ?? '']
  return {
    ...summary,
    ...amountsOf(summary, rows),
    remainingDepositSalesCompany: summary.remainingDepositSalesCompany || company,
    additionalDeductionSalesCompany: summary.additionalDeductionSalesCompany || company,
    remainingDepositTitle: summary.remainingDepositTitle || header,
    additionalDeductionTitle: summary.additionalDeductionTitle || header,
  }
}

/** The fields of the summary that depend on the store's `BelongInfo`. */
export function belongingOf(info: BelongInfo): RenovationOverview {
  const [company, companyCode] = [info.belongSalesCompanyName ?? '', info.belongSalesCompanyCode ?? '']
  const isCentre = ['true', '1'].includes(String(info.isAuthorizedServiceCenter))
  return {
    remainingDepositSalesCompany: info.remainingDepositSalesCompany || company,
    remainingDepositSalesCompanyCode: info.remainingDepositSalesCompanyCode || companyCode,
    additionalDeductionSalesCompany: info.additionalDeductionSalesCompany || company,
    additionalDeductionSalesCompanyCode: info.additionalDeductionSalesCompanyCode || companyCode,
    remainingDepositTitle: info.remainingDepositTitle || info.belongHeaderName || '',
    remainingDepositTitleCode: info.remainingDepositTitleCode || info.belongHeaderCode || '',
    additionalDeductionUndertaker: String(info.additionalDeductionUndertaker ?? '') || (isCentre ? '2' : '1'),
    additionalDeductionUndertakerLabel: info.additionalDeductionUndertakerLabel ?? '',
    belongSalesCompanyName: company || info.remainingDepositSalesCompany || '',
    belongHeaderName: info.belongHeaderName || info.remainingDepositTitle || '',
  }
}
