import SerialSheet from './SerialSheet.vue'
import { openSheet } from '@/shell/sheets'

/** The fields for the name and quantity of a line, for each type of order with serial numbers. */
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
  /** The serial numbers entered here: one for each unit, blank if missing. */
  snInfoList?: string[] | null
  /** The serial numbers stored with the order. */
  vehicleInfoList?: string[] | null
}

/** Asks for the serial numbers of a line's units and returns the new list. */
export function enterSerials(order: keyof typeof orders, line: SerialLine): Promise<string[]> {
  const { name, quantity, label } = orders[order]
  // a wholesale order stores the numbers of units that were shipped before
  const stored = order === 'wholesale' ? [] : line.vehicleInfoList
  return openSheet(SerialSheet, {
    name: line[name] ?? '',
    quantity: Number(line[quantity] ?? 0),
    label,
    known: (line.snInfoList?.length ? line.snInfoList : stored) ?? [],
  })
}
