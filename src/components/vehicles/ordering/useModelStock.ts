import { computed } from 'vue'
import { fetchCartInventoryQuantity } from '@/api/sale'
import { useLatest } from '@/utils/useLatest'

/** The maker's stock of a model. `rows` is undefined while loading, and empty after a failure. */
export function useModelStock() {
  const stock = useLatest(fetchCartInventoryQuantity)
  const rows = computed(() => (stock.state === 'loading' ? undefined : (stock.data ?? [])))
  return { rows, load: stock.load }
}
