import type {
  fetchOldPartsReturnDetailPage,
  fetchOldPartsReturnStatistics,
  OldPartEntry,
} from '@/api/aftersaleOldParts'
import type {
  fetchReturnableItems,
  fetchReturnableOrderLines,
  fetchReturnOrder,
  fetchReturnOrderPage,
  saveReturnOrder,
  StoredReturnOrder,
  submitReturnOrder,
} from '@/api/aftersaleReturn'
import { fail, get, post } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { pageOf } from '../../kit/query'
import { now } from '../../kit/sample'
import { oldParts, overdueStatusOf, type OldPart } from '../../world/oldParts'
import type { User } from '../../world/people'
import { isVisible } from '../../world/stock'
import { nextNumber } from '../ordering/orders'
import { asItem, asOrderLine, boughtLines, cents, reverseItems } from './returnable'
import { advance, check, leftOf, returnedOf, returnOrders, submit, type Return } from './returnOrders'
import './returnSeeds'

const ordersOf = (user: User) => returnOrders().where(isVisible(user))

function draftOf(user: User, id: unknown) {
  const order = ordersOf(user).get(id)
  if (order.owner !== user.department) fail(500, '只能修改本单位创建的退货单')
  return order.orderStatus === 1
    ? order
    : failAsRepeat(500, `退货单 ${order.returnOrderCode} 已提交，不能修改`, order)
}

const view = ({ owner: _owner, due: _due, countyName, ...order }: Return): StoredReturnOrder => ({
  ...order,
  districtName: countyName,
})

/** The user's old parts. Reading the return orders first updates the parts' statuses. */
function partsOf(user: User) {
  returnOrders()
  return oldParts.where(isVisible(user))
}

function asEntry(part: OldPart): OldPartEntry {
  const { id, workOrderCode, storeName, createTime, priceMerchant } = asItem(part)
  return {
    id,
    workOrderCode,
    storeName,
    createTime,
    priceMerchant,
    oldPartCode: part.goods.code,
    oldPartName: part.goods.name,
    returnOrderCode: part.returnOrderCode,
    returnStatus: part.returnStatus,
    overdueStatus: overdueStatusOf(part),
  }
}

/** An empty filter or search matches everything. */
const has = (text: string | undefined, wanted?: string) =>
  !wanted || !!text?.toLowerCase().includes(wanted.toLowerCase())
const is = (code: string | undefined, wanted?: string) => !wanted || code === wanted

export default [
  post<typeof fetchReturnOrderPage>('/zentrik-aftersale/returnOrder/page')(({ user, body }) => {
    const page = ordersOf(user).page({ sortField: 'createTime', sortOrder: 'desc', ...body })
    return { ...page, records: page.records.map(view) }
  }),
  post<typeof fetchReturnOrder>('/zentrik-aftersale/returnOrder/detail')(({ user, query }) =>
    view(ordersOf(user).get(query.id)),
  ),
  post<typeof saveReturnOrder>('/zentrik-aftersale/returnOrder/createOrUpdate')(({ user, body }) => {
    const { department: owner, merchant = fail(500, '只有服务商和门店可以创建退货单') } = user
    const stored = body.id ? draftOf(user, body.id) : undefined
    const order = {
      ...stored,
      ...body,
      // set by the backend, whatever the body contains
      owner,
      merchantCode: merchant.code,
      merchantName: merchant.name,
      orderStatus: 1,
      signDetailList: [],
      rejectDetailList: [],
      due: undefined,
      createTime: stored?.createTime ?? now(),
      returnOrderCode: stored?.returnOrderCode ?? '',
      returnCategory: stored?.returnCategory ?? Number(body.returnCategory),
      detailList: body.detailList ?? stored?.detailList ?? [],
    }
    check(user, order)
    order.returnOrderCode ||= nextNumber('RT', owner, 3000)
    order.associatedOrderCode = order.detailList[0]!.afterSaleOrderCode ?? order.detailList[0]!.workOrderCode
    return {
      id: (stored ? advance(stored, { ...order, id: stored.id }) : advance(returnOrders().insert(order), {}))
        .id,
    }
  }),
  post<typeof submitReturnOrder>('/zentrik-aftersale/returnOrder/submit')(({ user, query }) => {
    const order = draftOf(user, query.id)
    submit(user, order)
    return { id: order.id }
  }),

  post<typeof fetchReturnableItems>('/zentrik-aftersale/returnOrder/queryAbleToReturnDetail')(
    ({ user, body }) => {
      const parts =
        Number(body.returnCategory) === 1
          ? partsOf(user).rows.filter(part => !part.returnOrderCode)
          : reverseItems.where(isVisible(user)).rows
      const found = parts.filter(
        ({ owner, header, goods, snCode }) =>
          is(owner.code, body.storeCode) &&
          is(header.sapCustomerCode, body.invoiceHeadCode || body.sapCustomerCode) &&
          has(goods.name, body.sparePartsName) &&
          has(snCode, body.snCode),
      )
      return pageOf(found.map(asItem), { ...body, sortField: 'createTime', sortOrder: 'desc' })
    },
  ),
  get<typeof fetchReturnableOrderLines>('/zentrik-aftersale/order/availableUsePage')(({ user, query }) => {
    const found = boughtLines().filter(bought => {
      const { order, line, serials } = bought
      const isStillHere = (serial: string) =>
        !returnedOf(bought).some(one => one.snInfoList?.includes(serial))
      return (
        isVisible(user)({ owner: order.receiver }) &&
        order.receiver.code === (query.queryCode || user.department.code) &&
        is(order.header?.sapCustomerCode, query.sapCustomerCode) &&
        has(line.goods.name, query.pctName) &&
        (!query.vin || serials.some(serial => has(serial, query.vin) && isStillHere(serial)))
      )
    })
    return pageOf(
      found.map(bought => asOrderLine(bought, leftOf(bought))),
      query,
    )
  }),

  post<typeof fetchOldPartsReturnDetailPage>('/zentrik-aftersale/oldPartsReturnFactoryDetail/page')(
    ({ user, body }) => {
      const page = partsOf(user).page({ ...body })
      return { ...page, records: page.records.map(asEntry) }
    },
  ),
  post<typeof fetchOldPartsReturnStatistics>(
    '/zentrik-aftersale/oldPartsReturnFactoryDetail/oldPartsReturnFactoryStatistics',
  )(({ user }) => {
    const items = partsOf(user)
      .rows.filter(part => part.returnStatus === 1)
      .map(asItem)
    const sum = (field: 'returnAmount' | 'quantity') =>
      cents(items.reduce((all, item) => all + Number(item[field]), 0))
    return { priceMerchant: sum('returnAmount'), quantity: sum('quantity') }
  }),
]
