import type { PendingShipLine, PendingShipStoreOrder } from '@/api/aftersaleShipment'
import { enteredIn, hasSerials, repeatedSerial } from '@/components/stock/serials'
import { t } from '@/locale'
import { handover } from '@/utils/handover'

/** A line of a store's order while it is chosen and shipped: `pendShipQty` is what goes out now. */
export interface DeliveryLine extends PendingShipLine {
  pendShipQty: number
  /** How much of it is still to be shipped. */
  most: number
  selected: boolean
}

export interface StoreOrder extends PendingShipStoreOrder {
  orderItemVOS: DeliveryLine[]
}

/**
 * Makes the orders of one page. A line that is loaded again stays as the user left it, unless some of it has been shipped
 * since.
 */
export function storeOrders() {
  const lines = new Map<string, DeliveryLine>()

  function asLine(orderNo: string | undefined, line: PendingShipLine): DeliveryLine {
    const most = Number(line.pendShipQty ?? line.orderQty)
    const key = `${orderNo} ${line.itemNo}`
    const before = lines.get(key)
    const { pendShipQty, selected } = before?.most === most ? before : line
    const made = { ...line, most, pendShipQty: Number(pendShipQty ?? 0), selected: !!selected }
    lines.set(key, made)
    return made
  }
  return (order: PendingShipStoreOrder): StoreOrder => ({
    ...order,
    orderItemVOS: (order.orderItemVOS ?? []).map(line => asLine(order.orderNo, line)),
  })
}

/** The lines that were chosen of an order, on their way to the page that ships them. */
export const deliveryData = handover<Omit<StoreOrder, 'orderItemVOS'> & { selectedItems: DeliveryLine[] }>(
  'deliveryData',
)

/** What is wrong with the serial numbers of the first line where something is. */
export function validateSnItems(lines: PendingShipLine[]): string | undefined {
  const say = (key: string) => t(`wholesaleOutbound.snValidation.${key}`)
  for (const line of lines) {
    const { pctCode, pctName, pendShipQty, snInfoList, snList } = line
    if (!hasSerials(line)) {
      if (snList?.length) return `${say('product')} ${pctName ?? pctCode} ${say('unexpectedSn')}`
    } else if (!snInfoList) {
      return `${say('product')} ${pctCode} ${say('missingSn')}`
    } else if (enteredIn(line) !== Number(pendShipQty)) {
      const [entered, wanted] = [`(${enteredIn(line)})`, `(${pendShipQty})`]
      return `${say('product')} ${pctCode} ${say('snQuantity')}${entered}${say('shipQuantity')}${wanted}${say('noMatch')}`
    }
  }
  return repeatedSerial(lines)
}
