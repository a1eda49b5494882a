import { orderOf } from './rules/orderOf'
import { piecesIn } from './rules/ordering'
import { getOrderDetail, type OrderRecord, type ShippedLine } from '@/api/aftersaleOrder'
import { shipOrder } from '@/api/aftersaleShipment'
import { Cancelled } from '@/shell/message'
import { goodsText } from '@/utils/goodsText'
import { optional } from '@/utils/sources'
import { useLatest } from '@/utils/useLatest'
import { useWrite } from '@/utils/useWrite'

/** The quantity still to be shipped for each line, by `itemNo`. */
type Left = Record<string, number>

/** Whether less is left of a line than the user saw. */
const isShipped = ({ orderItemList }: OrderRecord, left: Left) =>
  orderItemList.some(({ itemNo, pendShipQty }) => Number(pendShipQty ?? Infinity) < (left[itemNo ?? ''] ?? 0))

const shippedIn = (order?: OrderRecord) => order && [...order.pendSignItemList, ...order.signedItemList]

/** Whether one of these deliveries has just these pieces. */
function isAmong(lines: ShippedLine[], pieces: string) {
  const deliveries = new Set(lines.map(({ deliveryNo }) => deliveryNo))
  return [...deliveries].some(
    number => piecesIn(lines.filter(({ deliveryNo }) => deliveryNo === number)) === pieces,
  )
}

/**
 * Ships part of an order. `left` is what the user saw as not yet shipped. The backend does not notice a repeated
 * shipment, so the order is read first: a colleague may have shipped it. Then the user is told, and `outdated` opens a
 * page that shows what is left.
 */
export function useShipping(outdated?: () => Promise<unknown>) {
  const write = useWrite()
  return (shipment: Parameters<typeof shipOrder>[0], left: Left) => {
    const { orderNo, shipItems } = shipment
    const order = useLatest(async () => orderOf(await getOrderDetail({ orderNo })))
    // the order is the buyer's, so the backend may refuse to show it
    const known = () => (order.error?.reply ? undefined : order.data)
    const open = (now = known()) =>
      !now ||
      (shipItems.every(({ pctCode }) => now.orderItemList.some(line => line.pctCode === pctCode)) &&
        !isShipped(now, left))
    return write(shipOrder, shipment, {
      key: `ship ${orderNo}`,
      name: goodsText(shipItems.map(({ pctName, pctCode, shipQty }) => [pctName ?? pctCode, shipQty])),
      over: optional(order),
      open,
      before: () => ({
        shipped: shippedIn(known())?.map(({ shipItemId }) => shipItemId),
        pieces: piecesIn(shipItems.map(({ pctCode, shipQty: orderQty }) => ({ pctCode, orderQty }))),
      }),
      arrived: ({ shipped, pieces }) =>
        !!shipped &&
        isAmong(shippedIn(known())?.filter(({ shipItemId }) => !shipped.includes(shipItemId)) ?? [], pieces),
      similar: ({ shipped }) => !shipped || !known(),
    }).catch(async (error: unknown) => {
      if (error instanceof Cancelled && order.data && !open()) await outdated?.()
      throw error
    })
  }
}
