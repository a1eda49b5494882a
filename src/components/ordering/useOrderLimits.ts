import type { ProductLine } from '@/api/aftersaleLine'
import { atLeast, isWhole, type QuantityCheck } from '@/components/record/quantityChecks'
import { t } from '@/locale'
import { currentBuyer } from './rules/buyers'

/** Gives the limits for the ordered quantity of a line. They depend on who orders. */
export function useOrderLimits() {
  const { fromMaker } = currentBuyer()
  return ({ minOrderQty }: ProductLine): QuantityCheck[] => {
    const least = Number(minOrderQty)
    const positive = atLeast(1, t('sparePartsOrder.messages.cannotLessThanOne'))
    if (!fromMaker || !least) return [positive, isWhole()]
    return [atLeast(least, `${t('sparePartsOrder.messages.cannotLessThanMin')}${least}`), positive, isWhole()]
  }
}
