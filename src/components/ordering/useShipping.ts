import { orderOf } from './rules/orderOf'
import { getOrderDetail } from '@/api/aftersaleOrder'
import { shipOrder } from '@/api/aftersaleShipment'
import { t } from '@/locale'
import { useWrite } from '@/utils/useWrite'

/** How much of each line of an order is still to be shipped, by `itemNo`. */
type Left = Record<string, number>

/** Ships a part of an order. The backend would ship the same part again, so after a lost answer the order is read first. */
export function useShipping() {
  const write = useWrite()
  return (shipment: Parameters<typeof shipOrder>[0], left: Left) => {
    const { orderNo } = shipment
    return write(shipOrder, shipment, {
      key: `ship ${orderNo}`,
      before: () => left,
      arrived: async before =>
        orderOf(await getOrderDetail({ orderNo })).orderItemList.some(
          ({ itemNo, pendShipQty }) => Number(pendShipQty ?? Infinity) < (before[itemNo ?? ''] ?? 0),
        ),
      unanswered: t('app.shipmentUnanswered'),
    })
  }
}
