import type { DeliveryLine, StoreOrder } from '../delivery'
import { getOrderDetail } from '@/api/aftersaleOrder'
import { shipOrder } from '@/api/aftersaleShipment'
import { t } from '@/locale'
import { alert } from '@/shell/message'
import { RequestError } from '@/signin/request'
import { orderOf } from '@/components/ordering/rules/orderOf'

/** Orders whose last shipment had no answer: it may have arrived all the same. */
const unanswered = new Set<string>()

/** Those of the lines that went out since they were chosen. */
async function gone(orderNo: string, lines: DeliveryLine[]) {
  const { orderItemList } = orderOf(await getOrderDetail({ orderNo }))
  const leftOf = ({ itemNo, most }: DeliveryLine) =>
    orderItemList.find(line => line.itemNo === itemNo)?.pendShipQty ?? most
  return lines.filter(line => leftOf(line) < line.most)
}

/** Never ships twice over a connection that breaks. Gives whether the lines are on their way. */
export async function ship(
  { orderNo, sapOrderNo }: Pick<StoreOrder, 'orderNo' | 'sapOrderNo'>,
  lines: DeliveryLine[],
): Promise<boolean> {
  const before = unanswered.has(orderNo) ? await gone(orderNo, lines) : []
  unanswered.delete(orderNo)
  if (before.length) return before.length === lines.length
  try {
    await shipOrder({
      orderNo,
      sapOrderNo,
      shipItems: lines.map(({ itemNo, pctCode = '', pendShipQty, snInfoList }) => ({
        itemNo,
        pctCode,
        shipQty: pendShipQty,
        snInfoList,
      })),
    })
    return true
  } catch (error) {
    // a refusal is an answer, too
    if (error instanceof RequestError && !error.reply) {
      unanswered.add(orderNo)
      error.claim()
      await alert(t('app.shipmentUnanswered'))
    }
    throw error
  }
}
