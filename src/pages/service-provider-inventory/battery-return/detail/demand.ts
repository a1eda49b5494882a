import type { BatteryReturnLine, BatteryReturnOrder, BundledOrder } from '@/api/aftersaleBatteryReturn'
import { batteryReturnStatus } from '@/components/ordering/rules/orderStatusMaps'
import type { InfoRow } from '@/components/record/InfoRows.vue'
import { deliveryOf } from '@/components/returns/returnAddress'

export const orderFacts: InfoRow<BundledOrder>[] = [
  { label: 'batteryReturn.oldPartsOrder', field: 'returnOrderCode', as: 'code' },
  { label: 'batteryReturn.returnContent', field: 'returnFactoryContent' },
  { label: 'batteryReturn.returnTotal', field: 'orderTotal' },
]

export const contentFacts: InfoRow<BatteryReturnLine>[] = [
  { label: 'batteryReturn.returnContents.returnFactoryDetail', field: 'detailRowCode', as: 'code' },
  { label: 'batteryReturn.returnContents.returnOrderNo', field: 'returnOrderCode', as: 'code' },
  { label: 'batteryReturn.returnContents.sparePartsCode', field: 'sparePartsCode', as: 'code' },
  { label: 'batteryReturn.returnContents.sparePartsName', field: 'sparePartsName' },
  { label: 'batteryReturn.returnContents.snCode', field: 'snCode', as: 'code' },
  { label: 'batteryReturn.returnContents.shipmentQuantity', field: 'sendQuantity' },
  { label: 'batteryReturn.returnContents.signOffQuantity', field: 'signQuantity' },
]

/** The data that is sent with every action of an approval. */
export function orderDetailOf(rawData?: BatteryReturnOrder | null) {
  const demand: Partial<BatteryReturnOrder> = rawData ?? {}
  const {
    batteryReturnFactoryCode,
    planPickUpSupplier,
    merchantCode,
    merchantName,
    createTime,
    orderAmount,
  } = demand
  return {
    id: demand.id ?? '',
    approvalStatus: demand.approvalStatus ?? 0,
    statusClass: batteryReturnStatus(demand.approvalStatus).tone,
    baseInfo: {
      batteryReturnFactoryCode,
      planPickUpSupplier,
      merchantCode,
      merchantName,
      createTime,
      orderAmount,
    },
    deliveryInfo: deliveryOf(demand),
    detailList: demand.returnOrderList ?? [],
    returnOrderDetailList: demand.returnOrderDetailList ?? [],
    rawData,
  }
}
