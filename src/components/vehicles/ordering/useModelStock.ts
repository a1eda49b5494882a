import { computed, watch } from 'vue'
import { fetchCartInventoryQuantity } from '@/api/sale'
import { useLatest } from '@/utils/useLatest'

/** What the maker has of a model. There are no `rows` while they are on their way, and empty ones after a failure. */
export function useModelStock() {
  const stock = useLatest(fetchCartInventoryQuantity)
  // the order goes on without them, also without a network
  watch(
    () => stock.error,
    error => error?.tellHere(),
    { flush: 'sync' },
  )
  const rows = computed(() => (stock.state === 'loading' ? undefined : (stock.data ?? [])))
  return { rows, load: stock.load }
}
