import { orderOf } from './rules/orderOf'
import { getOrderDetail, type OrderRecord } from '@/api/aftersaleOrder'
import { shipOrder } from '@/api/aftersaleShipment'
import { t } from '@/locale'
import { Cancelled } from '@/shell/message'
import { useLatest } from '@/utils/useLatest'
import { useWrite } from '@/utils/useWrite'

/** The quantity still to be shipped for each line, by `itemNo`. */
type Left = Record<string, number>

/** Whether less is left of a line than the user saw. */
const isShipped = ({ orderItemList }: OrderRecord, left: Left) =>
  orderItemList.some(({ itemNo, pendShipQty }) => Number(pendShipQty ?? Infinity) < (left[itemNo ?? ''] ?? 0))

/**
 * Ships part of an order. `left` is what the user saw as not yet shipped. The backend does not notice a repeated
 * shipment, so the order is read first: a colleague may have shipped it, or an earlier call may have arrived. Then the
 * user is told, and `outdated` opens a page that shows what is left.
 */
export function useShipping(outdated?: () => Promise<unknown>) {
  const write = useWrite()
  return (shipment: Parameters<typeof shipOrder>[0], left: Left) => {
    const { orderNo, shipItems } = shipment
    const order = useLatest(async () => orderOf(await getOrderDetail({ orderNo })))
    const isOrdered = ({ pctCode }: (typeof shipItems)[number]) =>
      order.data!.orderItemList.some(line => line.pctCode === pctCode)
    const open = () => shipItems.every(isOrdered) && !isShipped(order.data!, left)
    return write(shipOrder, shipment, {
      key: `ship ${orderNo}`,
      over: order,
      open,
      before: () => left,
      arrived: async before => isShipped(orderOf(await getOrderDetail({ orderNo })), before),
      unanswered: t('app.shipmentUnanswered'),
    }).catch(async (error: unknown) => {
      if (error instanceof Cancelled && order.data && !open()) await outdated?.()
      throw error
    })
  }
}
