import { orderOf } from './rules/orderOf'
import { getOrderDetail, type OrderRecord } from '@/api/aftersaleOrder'
import { shipOrder } from '@/api/aftersaleShipment'
import { t } from '@/locale'
import { useLatest } from '@/utils/useLatest'
import { useWrite } from '@/utils/useWrite'

/** How much of each line of an order is still to be shipped, by `itemNo`. */
type Left = Record<string, number>

/** Whether less is left of one of the lines. */
const isShipped = ({ orderItemList }: OrderRecord, left: Left) =>
  orderItemList.some(({ itemNo, pendShipQty }) => Number(pendShipQty ?? Infinity) < (left[itemNo ?? ''] ?? 0))

/**
 * Ships a part of an order, of which the user saw so much `left`. The backend would ship the same part again, so the
 * order is read first, whether a colleague has been faster or an answer was lost.
 */
export function useShipping() {
  const write = useWrite()
  return (shipment: Parameters<typeof shipOrder>[0], left: Left) => {
    const { orderNo, shipItems } = shipment
    const order = useLatest(async () => orderOf(await getOrderDetail({ orderNo })))
    const isOrdered = ({ pctCode }: (typeof shipItems)[number]) =>
      order.data!.orderItemList.some(line => line.pctCode === pctCode)
    return write(shipOrder, shipment, {
      key: `ship ${orderNo}`,
      over: order,
      open: () => shipItems.every(isOrdered) && !isShipped(order.data!, left),
      before: () => left,
      arrived: async before => isShipped(orderOf(await getOrderDetail({ orderNo })), before),
      unanswered: t('app.shipmentUnanswered'),
    })
  }
}
