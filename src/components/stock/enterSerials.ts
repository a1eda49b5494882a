import SerialSheet from './SerialSheet.vue'
import { openSheet } from '@/shell/sheets'

/** What the orders whose lines go by serial number call the name and the quantity of a line. */
const orders = {
  wholesale: { name: 'pctName', quantity: 'pendShipQty', label: 'inventoryTransfer.shipmentQuantity' },
  transfer: { name: 'pctName', quantity: 'orderQty', label: 'inventoryTransfer.shipmentQuantity' },
  stocking: { name: 'pctName', quantity: 'orderQty', label: 'inventoryTransfer.inventoryQty' },
  storeReturn: { name: 'pctName', quantity: 'orderQty', label: 'inventoryTransfer.returnQty' },
  factoryReturn: {
    name: 'sparePartsName',
    quantity: 'sendQuantity',
    label: 'inventoryTransfer.shipmentQuantity',
  },
} as const

interface SerialLine extends Partial<Record<(typeof orders)[keyof typeof orders]['name'], string>> {
  pendShipQty?: number | string
  orderQty?: number | string
  sendQuantity?: number | string
  /** Entered on this phone, one for each unit, blank where there is none yet. */
  snInfoList?: string[] | null
  /** Those that the order was stored with. */
  vehicleInfoList?: string[] | null
}

/** Lets the user enter the serial numbers of a line's units, and gives the new list. */
export function enterSerials(order: keyof typeof orders, line: SerialLine): Promise<string[]> {
  const { name, quantity, label } = orders[order]
  // what a wholesale order stores are units that were shipped before
  const stored = order === 'wholesale' ? [] : line.vehicleInfoList
  return openSheet(SerialSheet, {
    name: line[name] ?? '',
    quantity: Number(line[quantity] ?? 0),
    label,
    known: (line.snInfoList?.length ? line.snInfoList : stored) ?? [],
  })
}
