import type {
  fetchBatteryReturnDetail,
  fetchBatteryReturnPage,
  fetchPlanPickUpSupplier,
  fetchReturnableOldPartsOrders,
  saveBatteryReturn,
  submitBatteryReturns,
} from '@/api/aftersaleBatteryReturn'
import { fail, post } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { pageOf } from '../../kit/query'
import { now } from '../../kit/sample'
import { approvalRecord, mayRead } from '../../world/approvals'
import type { User } from '../../world/people'
import { isVisible } from '../../world/stock'
import { nextNumber } from '../ordering/orders'
import { asBundled, demands, demandView, holderOf, review, suppliers, waitsForPickUp } from './demands'
import { returnOrders } from './returnOrders'
import './returnSeeds'

function draftOf(user: User, id: unknown) {
  const demand = demands.where(isVisible(user)).get(id)
  if (demand.owner !== user.department) fail(500, '只能修改本单位创建的发运需求')
  return demand.approvalStatus === 1
    ? demand
    : failAsRepeat(500, `发运需求 ${demand.batteryReturnFactoryCode} 已提交，不能修改`, demand)
}

function checkOrders(user: User, ids: string[], demandId?: string) {
  if (!ids.length) fail(500, '请选择旧件返厂单')
  for (const id of ids) {
    const order = returnOrders().where(isVisible(user)).get(id)
    const holder = holderOf(order)
    if (holder && holder.id !== demandId)
      fail(500, `旧件返厂单 ${order.returnOrderCode} 已在发运需求 ${holder.batteryReturnFactoryCode} 中`)
    if (!waitsForPickUp(order)) fail(500, `${order.returnOrderCode} 不是待取件的电池返厂单`)
  }
}

export default [
  post<typeof fetchBatteryReturnPage>('/zentrik-aftersale/batteryReturnFactory/page')(({ user, body }) => {
    const page = demands.where(isVisible(user)).page({ ...body })
    return { ...page, records: page.records.map(demandView) }
  }),
  post<typeof fetchBatteryReturnDetail>('/zentrik-aftersale/batteryReturnFactory/detail')(
    ({ user, body }) => {
      const isOwn = isVisible(user)
      return demandView(
        body.id
          ? demands.where(one => isOwn(one) || mayRead(user, one.batteryReturnFactoryCode)).get(body.id)
          : approvalRecord(user, body.taskId, {
              rows: demands.rows,
              field: 'batteryReturnFactoryCode',
              isOwn,
            }),
      )
    },
  ),
  post<typeof saveBatteryReturn>('/zentrik-aftersale/batteryReturnFactory/createOrUpdate')(
    ({ user, body }) => {
      const { department: owner, merchant = fail(500, '只有服务商可以创建发运需求') } = user
      const stored = body.id ? draftOf(user, body.id) : undefined
      const returnOrderIdList = [...new Set(body.returnOrderIdList ?? stored?.returnOrderIdList)]
      checkOrders(user, returnOrderIdList, stored?.id)
      return demands.save({
        ...body,
        owner,
        merchantCode: merchant.code,
        merchantName: merchant.name,
        approvalStatus: 1,
        returnOrderIdList,
        batteryReturnFactoryCode: stored?.batteryReturnFactoryCode ?? nextNumber('DC', owner, 5000),
        createTime: stored?.createTime ?? now(),
      }).id
    },
  ),
  post<typeof submitBatteryReturns>('/zentrik-aftersale/batteryReturnFactory/batchSubmit')(
    ({ user, query }) => {
      const drafts = [...new Set((query.ids ?? '').split(','))].map(id => draftOf(user, id))
      for (const demand of drafts) review(demand, user)
    },
  ),
  post<typeof fetchPlanPickUpSupplier>('/zentrik-aftersale/batteryReturnFactory/getPlanPickUpSupplier')(
    ({ query }) => ({
      planPickUpSupplier: suppliers[query.provinceCode ?? ''],
    }),
  ),
  post<typeof fetchReturnableOldPartsOrders>(
    '/zentrik-aftersale/batteryReturnFactory/queryOldPartsReturnFactory',
  )(({ user, body }) => {
    const free = returnOrders().rows.filter(
      order => isVisible(user)(order) && waitsForPickUp(order) && !holderOf(order),
    )
    const items = [{ field: 'returnOrderCode', fieldQueryType: 3, fieldValue: body.returnOrderCode }]
    return pageOf(free.map(asBundled), { ...body, items })
  }),
]
