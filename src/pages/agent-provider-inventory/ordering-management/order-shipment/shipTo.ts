import type { StoreOrder } from '@/api/saleOrder'
import type { Collected } from '@/components/stock/collected'
import { vehiclePages } from '@/components/vehicles/pages'
import { goodsToShip } from '@/components/vehicles/shipping/collectings'
import { openPage } from '@/shell/pages'

/** The status of an order for which nothing has been shipped yet. Only then can it be shipped. */
export const unshipped = '02'

/** Ships the goods as a distribution to the order's store, because there is no call that accepts the order's number. */
export function shipTo({ storeName, orderNo }: StoreOrder, entries: Collected[]) {
  goodsToShip.give({ storeName, orderNo, entries })
  return openPage(vehiclePages.shipForm, { mode: 'distribution' })
}
