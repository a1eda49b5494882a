import type { StoreOrder } from '@/api/saleOrder'
import type { Collected } from '@/components/stock/collected'
import { vehiclePages } from '@/components/vehicles/pages'
import { goodsToShip } from '@/components/vehicles/shipping/collectings'
import { openPage } from '@/shell/pages'

/** Goods for an order go out as a distribution to its store: no call takes the order's number. */
export function shipTo({ storeName }: StoreOrder, entries: Collected[]) {
  goodsToShip.give({ storeName, entries })
  return openPage(vehiclePages.shipForm, { mode: 'distribution' })
}
