import type { ProductLine } from '@/api/aftersaleLine'
import { atLeast, isWhole, type QuantityCheck } from '@/components/record/quantityChecks'
import { t } from '@/locale'
import { currentBuyer } from './rules/buyers'

/** The limits for the quantity of a line. They depend on who orders. */
export function useOrderLimits() {
  const { fromMaker } = currentBuyer()

  function limitsOf({ minOrderQty }: ProductLine): QuantityCheck[] {
    const least = Number(minOrderQty)
    const positive = atLeast(1, t('sparePartsOrder.messages.cannotLessThanOne'))
    if (!fromMaker || !least) return [positive, isWhole()]
    return [atLeast(least, `${t('sparePartsOrder.messages.cannotLessThanMin')}${least}`), positive, isWhole()]
  }

  /** The limits for a box that changes another quantity of the line. They still check the ordered quantity. */
  const limitsBeside = (line: ProductLine): QuantityCheck[] =>
    line.pctQty === undefined
      ? []
      : limitsOf(line).map(limit => ({ ...limit, fails: () => limit.fails(Number(line.pctQty) - 1) }))

  return { fromMaker, limitsOf, limitsBeside }
}
