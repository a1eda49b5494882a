import { computed, reactive } from 'vue'
import { fetchRebateDiscountList, type OrderRecord } from '@/api/aftersaleOrder'
import { t } from '@/locale'
import { Cancelled, toastError } from '@/shell/message'
import { rebateBalance } from '../rules/billing'
import { rebateItems } from '../rules/ordering'
import { needLoaded } from '@/utils/sources'
import { useLatest } from '@/utils/useLatest'
import { isUnseen, usePending } from '@/utils/usePending'

/** The rebate of a saved order, and its distribution over the lines. */
export function useRebate(order: () => OrderRecord) {
  const discounts = useLatest(async (rebateAmount: number) => {
    if (!rebateAmount) return []
    const { orderType, orderItemList } = order()
    const query = { orderType, rebateAmount, itemList: rebateItems(orderItemList) }
    return (await fetchRebateDiscountList(query)).data ?? []
  })

  let correctedAt = 0
  usePending(async () => {
    // one tick later, so that the field for the amount has emitted its pending input
    await Promise.resolve()
    if (isUnseen(correctedAt)) throw new Cancelled()
    await needLoaded(discounts)
  })

  /** Sets the rebate. Returns the amount that can actually be used. */
  function use(wanted: number): number {
    const balance = Number(rebateBalance(order().headerDto)) || 0
    const amount = Math.max(0, Math.min(wanted, balance))
    if (wanted < 0) toastError(t('derivativesOrdering.rebateCannotNegative'))
    if (wanted > balance) toastError(t('derivativesOrdering.rebateExceedBalance'))
    if (amount !== wanted) correctedAt = Date.now()
    order().rebateAmount = amount
    void discounts.load(amount)
    return amount
  }

  /** Undefined while the order has the discounts that it was loaded with. */
  const info = computed(() => (discounts.state === 'idle' ? undefined : (discounts.data ?? [])))
  return reactive({ discounts, info, use })
}
