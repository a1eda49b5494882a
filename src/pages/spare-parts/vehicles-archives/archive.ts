/*
 * Describes how a vehicle's archive is laid out: cards for the single `info` object, and tables
 * for the lists beside it. Both are plain data, with keys of texts as titles and labels, and hold
 * no vehicle's values. A page takes the rows of a table from the archive under the name in `list`.
 * The types tie fields and list names to `VehicleArchive`, so a renamed member there is meant to
 * show up at compile time.
 */
import type { VehicleArchive } from '@/api/productRecord'
import type { Column } from '@/components/record/DataTable.vue'
import type { InfoRow } from '@/components/record/InfoRows.vue'

/** The cards of a vehicle's archive. */
export const facts: { title: string; rows: InfoRow<NonNullable<VehicleArchive['info']>>[] }[] = [
  {
    title: 'spareParts.chanPinXinXi',
    rows: [
      { label: 'createTicket.vin', field: 'vin', as: 'code' },
      { label: 'spareParts.cheLiangSnHao', field: 'vehicleSn', as: 'code' },
      { label: 'orderDetail.table.productName', field: 'partName' },
      { label: 'spareParts.cheLiangJiHuoRiQi', field: 'activateTime', as: 'code' },
    ],
  },
  {
    title: 'ticketDetail.productCategory',
    rows: [
      { label: 'ticketDetail.productCategory', field: 'classifyName' },
      { label: 'filterPopup.productSeries', field: 'seriesName' },
      { label: 'createTicket.productModel', field: 'modelName' },
    ],
  },
  {
    title: 'ticketDetail.criticalComponent',
    rows: [
      { label: 'ticketDetail.batteryType', field: 'batteryModel' },
      { label: 'ticketDetail.batterySn', field: 'batterySn', as: 'code' },
      { label: 'ticketDetail.motorSn', field: 'motorSn', as: 'code' },
      { label: 'ticketDetail.controllerSn', field: 'controlSn', as: 'code' },
    ],
  },
  {
    title: 'spareParts.shengChanXiaoShouRiQi',
    rows: [
      { label: 'zentrikDeliveries.shipDate', field: 'deliverGoodsTime', as: 'code' },
      { label: 'spareParts.shengChanRuKuRiQi', field: 'productionInStoreTime', as: 'code' },
    ],
  },
]

/**
 * Everything besides `info` is taken for a list. A new member of the archive that is not an array
 * must be excluded here as well, because `table` indexes the type with `number`.
 */
type ListName = Exclude<keyof VehicleArchive, 'info'>

/**
 * `List` is inferred from the second argument, so the columns are typed by the rows of that very
 * list: those of `batteryList` are described by its own row type. The cast then drops the row
 * type, which lets tables with different rows stand in one array. It goes through `unknown` and
 * checks nothing, so the parameter type is the place where mistakes are caught.
 */
const table = <List extends ListName>(
  title: string,
  list: List,
  columns: Column<NonNullable<VehicleArchive[List]>[number]>[],
) => ({ title, list, columns: columns as unknown as Column[] })

/**
 * The 7 days and 3 months in two of the titles are only text: nothing here limits the rows by
 * time, so the lists must arrive with the right period. `orderNo` occurs in two tables with
 * different labels, as a service order in one and a stock adjustment in the other.
 */
export const tables = [
  table('spareParts.liShiDianChiJiLu', 'batteryList', [
    { label: 'ticketDetail.batterySn', field: 'batterySn', as: 'code' },
    { label: 'spareParts.shouCiShiYongShiJian', field: 'firstUseTime', as: 'code' },
    { label: 'spareParts.zuiHouShiYongShiJian', field: 'lastUseTime', as: 'code' },
  ]),
  table('ticketDetail.vehicleFault7Days', 'faultList', [
    { label: 'ticketDetail.repairMeasure.faultCode', field: 'faultCode', as: 'code' },
    { label: 'ticketDetail.faultDescription', field: 'faultDetails' },
    { label: 'spareParts.guZhangShiJian', field: 'faultTime', as: 'code' },
  ]),
  table('ticketDetail.vehicleReplacementRecord3Months', 'payedList', [
    { label: 'ticketDetail.serviceWorkOrder', field: 'orderNo', as: 'code' },
    { label: 'createTicket.serviceShop', field: 'store' },
    { label: 'ticketDetail.partCode', field: 'partCode', as: 'code' },
    { label: 'ticketDetail.partName', field: 'partName' },
    { label: 'ticketDetail.repairAction', field: 'measures' },
    { label: 'spareParts.beiJianGengHuanShiJian', field: 'payedTime', as: 'code' },
  ]),
  table('spareParts.lingShouJiLu', 'retailList', [
    { label: 'spareParts.kuCunTiaoZhengDanHao', field: 'orderNo', as: 'code' },
    { label: 'spareParts.chuKuShiJian', field: 'workOrderCloseTime', as: 'code' },
    { label: 'filterPopup.productSeries', field: 'productSeries' },
    { label: 'spareParts.applicableModel', field: 'productModel' },
    { label: 'spareParts.wuLiaoBianMa', field: 'partCode', as: 'code' },
    { label: 'spareParts.wuLiaoJianCheng', field: 'partName' },
    { label: 'zentrikDeliveries.quantity', field: 'partSnNumber', as: 'code' },
  ]),
]
