import type { BatteryReturnOrder, BundledOrder } from '@/api/aftersaleBatteryReturn'
import { Collection } from '../../kit/collection'
import { now } from '../../kit/sample'
import { startApproval } from '../../world/approvals'
import type { Department, Person } from '../../world/people'
import { cents } from './returnable'
import { isOfBatteries, returnOrders, sendToFactory, type Return } from './returnOrders'

/** A battery return. */
export interface Demand extends BatteryReturnOrder {
  owner: Department
  batteryReturnFactoryCode: string
  approvalStatus: number
  returnOrderIdList: string[]
}

export const demands = new Collection<Demand>([])

/** The suppliers who collect batteries, by province. */
export const suppliers: Record<string, string | undefined> = {
  330000: '浙江绿循再生资源有限公司',
  320000: '江苏安途危险品运输有限公司',
  510000: '四川蜀安环保物流有限公司',
}

const ordersOf = (demand: Demand) => demand.returnOrderIdList.map(id => returnOrders().get(id))

/** The battery return that contains a return order. Returned and withdrawn ones are ignored. */
export const holderOf = ({ id }: Return) =>
  demands.rows.find(
    demand => ![3, 5].includes(demand.approvalStatus) && demand.returnOrderIdList.includes(id),
  )

export const waitsForPickUp = (order: Return) => order.orderStatus === 2 && isOfBatteries(order)

export const asBundled = ({
  id,
  returnOrderCode,
  detailList,
  orderTotal,
  orderAmount,
}: Return): BundledOrder => ({
  id,
  returnOrderCode,
  orderTotal,
  orderAmount,
  returnFactoryContent: [...new Set(detailList.map(line => line.sparePartsName))].join('、'),
  snCode: detailList.map(line => line.snCode).join(),
})

export function demandView(demand: Demand): BatteryReturnOrder {
  const { owner: _owner, returnOrderIdList: _ids, ...facts } = demand
  const orders = ordersOf(demand)
  return {
    ...facts,
    orderAmount: cents(orders.reduce((total, order) => total + Number(order.orderAmount), 0)),
    returnOrderList: orders.map(asBundled),
    returnOrderDetailList: orders.flatMap(({ detailList, returnOrderCode, signDetailList }) =>
      detailList.map(({ detailRowCode, sparePartsCode, sparePartsName, snCode, sendQuantity }) => ({
        detailRowCode,
        returnOrderCode,
        sparePartsCode,
        sparePartsName,
        snCode,
        sendQuantity,
        signQuantity: signDetailList?.length ? sendQuantity : 0,
      })),
    ),
  }
}

export function review(demand: Demand, by: Pick<Person, 'id' | 'name'>, createTime = now()) {
  demand.approvalStatus = 2
  const batteries = ordersOf(demand).reduce((total, order) => total + Number(order.orderTotal), 0)
  startApproval(
    {
      pageKey: 'batteryReturnDetail',
      urlQuery: { bizKey: demand.batteryReturnFactoryCode },
      subject: `电池 ${batteries} 组返厂`,
      by,
      onEnd(approved) {
        demand.approvalStatus = approved ? 4 : 3
        if (approved) ordersOf(demand).forEach(sendToFactory)
      },
    },
    { createTime },
  )
}
