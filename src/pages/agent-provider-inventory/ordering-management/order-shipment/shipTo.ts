import type { StoreOrderDetail } from '@/api/saleOrder'
import type { Collected } from '@/components/stock/collected'
import { vehiclePages } from '@/components/vehicles/pages'
import { goodsToShip } from '@/components/vehicles/shipping/collectings'
import { openPage } from '@/shell/pages'

/** Ships the goods as a distribution to the order's store, because there is no call that accepts the order's number. */
export function shipTo({ storeName, orderNo, orderItemList }: StoreOrderDetail, entries: Collected[]) {
  goodsToShip.give({ storeName, orderNo, ordered: orderItemList, entries })
  return openPage(vehiclePages.shipForm, { mode: 'distribution' })
}
