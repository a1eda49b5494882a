import type { PendingShipLine, PendingShipStoreOrder } from '@/api/aftersaleShipment'
import { leftToShip } from '@/components/ordering/rules/ordering'
import { enteredIn, hasSerials, repeatedSerial } from '@/components/stock/serials'
import { t } from '@/locale'
import { handover } from '@/utils/handover'

/** A line of a store's order. `pendShipQty` is the quantity to ship now. */
export interface DeliveryLine extends PendingShipLine {
  pendShipQty: number
  /** The quantity that has not been shipped. */
  most: number
  /** `pendShipQty` as loaded. */
  given: number
  selected: boolean
}

export interface StoreOrder extends PendingShipStoreOrder {
  orderItemVOS: DeliveryLine[]
}

/** The stores' orders with the user's choice and quantities. */
export function storeOrders() {
  const lines = new Map<string, DeliveryLine>()

  function asLine(orderNo: string | undefined, line: PendingShipLine): DeliveryLine {
    const most = leftToShip(line)
    const key = `${orderNo} ${line.itemNo}`
    const before = lines.get(key)
    const { pendShipQty, selected } = before?.most === most ? before : line
    const made = {
      ...line,
      most,
      given: Number(line.pendShipQty ?? 0),
      pendShipQty: Number(pendShipQty ?? 0),
      selected: !!selected,
    }
    lines.set(key, made)
    return made
  }
  return {
    /** Converts a loaded order. Its lines keep the user's input, unless part of a line has been shipped meanwhile. */
    take: (order: PendingShipStoreOrder): StoreOrder => ({
      ...order,
      orderItemVOS: (order.orderItemVOS ?? []).map(line => asLine(order.orderNo, line)),
    }),
    /** The lines with another quantity than loaded, even in an order that a search hides now. */
    changed: () => [...lines.values()].filter(({ pendShipQty, given }) => pendShipQty !== given),
  }
}

/** Passes the chosen lines of an order to the page that ships them. */
export const deliveryData = handover<Omit<StoreOrder, 'orderItemVOS'> & { selectedItems: DeliveryLine[] }>(
  'deliveryData',
)

const key = (name: string) => `wholesaleOutbound.snValidation.${name}`

/** The first error in the serial numbers of the lines. */
export function validateSnItems(lines: PendingShipLine[]): string | undefined {
  const product = t(key('product'))
  for (const line of lines) {
    const { pctCode, pctName, pendShipQty, snInfoList, snList } = line
    if (!hasSerials(line)) {
      if (snList?.length) return `${product} ${pctName ?? pctCode} ${t(key('unexpectedSn'))}`
    } else if (!snInfoList) {
      return `${product} ${pctCode} ${t(key('missingSn'))}`
    } else if (enteredIn(line) !== Number(pendShipQty)) {
      const entered = `${t(key('snQuantity'))}(${enteredIn(line)})`
      const wanted = `${t(key('shipQuantity'))}(${pendShipQty})`
      return `${product} ${pctCode} ${entered}${wanted}${t(key('noMatch'))}`
    }
  }
  return repeatedSerial(lines)
}
