import { computed } from 'vue'
import type { ProductLine } from '@/api/aftersaleLine'
import { atLeast, isWhole, type QuantityCheck } from '@/components/record/quantityChecks'
import { t } from '@/locale'
import { useCurrentUser } from '@/signin/currentUser'

/** What the quantity of a line is held to, by who orders it. */
export function useOrderLimits() {
  const { isMerchant, isDirect } = useCurrentUser()
  /** The minimum order quantity applies only to those who buy from the maker. */
  const isBuyer = computed(() => isMerchant.value || isDirect.value)

  function limitsOf({ minOrderQty }: ProductLine): QuantityCheck[] {
    const least = Number(minOrderQty)
    const positive = atLeast(1, t('sparePartsOrder.messages.cannotLessThanOne'))
    if (!isBuyer.value || !least) return [positive, isWhole()]
    return [atLeast(least, `${t('sparePartsOrder.messages.cannotLessThanMin')}${least}`), positive, isWhole()]
  }

  /** For a box that counts another quantity than the ordered one. The limits still apply to the ordered quantity. */
  const limitsBeside = (line: ProductLine): QuantityCheck[] =>
    line.pctQty === undefined
      ? []
      : limitsOf(line).map(limit => ({ ...limit, fails: () => limit.fails(Number(line.pctQty) - 1) }))

  return { isBuyer, limitsOf, limitsBeside }
}
