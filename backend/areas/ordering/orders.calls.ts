/*
 * Answers the calls about spare part orders: lists, details, discounts, drafts, submission,
 * deletion, withdrawal and refunds. Reading goes through find, which looks among the orders
 * visible to the user, and then through the views. Deleting, withdrawing and refunding go through
 * findFor, which also requires the action to be possible in the present status. Drafts and
 * submissions are written from the request body first, and a submission is then judged on the
 * written order.
 */
import type { ProductLine } from '@/api/aftersaleLine'
import type {
  deleteOrders,
  fetchActivityDiscountList,
  fetchOrderItems,
  fetchRebateDiscountList,
  fetchSpareMerchantOrderPage,
  fetchSpareStoreOrderPage,
  getOrderDetail,
  getOrderDetailByApplyCode,
  getOrderRefundAmount,
  OrderParams,
  refundOrder,
  saveOrderDraft,
  submitOrder,
  SubmitVerdict,
  withdrawOrder,
} from '@/api/aftersaleOrder'
import { approvalRecord } from '../../world/approvals'
import { fail, get, post, type Call } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { takeFromCart } from './carts'
import { remove, submit, withdraw, write } from './checkout'
import { activityDiscounts, makerActs, nextNumber, orders, rebateDiscounts, type Order } from './orders'
import { detailOf, may, pageOfOrders, summaryOf, visibleTo } from './orderViews'
import type { User } from '../../world/people'
import type { PageQuery } from '../../kit/query'
import { now } from '../../kit/sample'
import { vehicleOrderRecord } from '../vehicles/distributions'
import './orderSeeds'

/**
 * An order that exists but is hidden from the user fails with the same message as one that does
 * not exist.
 */
export const find = (user: User, orderNo = '') =>
  visibleTo(user).rows.find(one => one.orderNo === orderNo) ?? fail(500, '订单不存在或已删除')

/** Finds the order. Fails if the user cannot perform this action now. */
export function findFor(action: string, user: User, orderNo = '') {
  // Visibility is settled first, so the message about the status is reached only for an order that
  // the user can see.
  const order = find(user, orderNo)
  return may(order, user, action) ? order : failAsRepeat(500, '当前状态下不能进行此操作', order)
}

/** The orders that the user has placed or receives. Orders to ship are in other lists. */
const pageFor = (user: User, body: PageQuery, forStores: boolean) =>
  pageOfOrders(
    visibleTo(user).where(({ owner, receiver }) =>
      user.kind === 'maker' ? !!receiver.merchant === forStores : [owner, receiver].includes(user.department),
    ),
    body,
    summaryOf,
  )

/** Finds the order of an approval, also for the people who decide about it. */
const findApplication = (user: User, applyCode?: string) =>
  approvalRecord(user, applyCode, {
    rows: orders().rows,
    field: 'applyCode',
    // An order that the user can see by the usual rules counts as their own here. For the others,
    // approvalRecord has to decide.
    isOwn: order => visibleTo(user).rows.includes(order),
  })

// ---- the amount of a refund

type Returned = Pick<ProductLine, 'pctCode' | 'orderQty'>[]

/**
 * Gives back the share of what was really paid, after both discounts. A line of 4 with a fee of
 * 100 and discounts of 5 and 15 was paid with 80, so returning 1 gives 80 * 1 / 4 = 20. The sum is
 * rounded to cents once, at the end.
 */
const refundAmount = ({ lines }: Order, returned: Returned) =>
  Math.round(
    returned.reduce((total, { pctCode, orderQty }) => {
      // Lines are matched by part code, and a code that the order does not have adds nothing to
      // the amount.
      const line = lines.find(one => one.pctCode === pctCode)
      if (!line) return total
      const paid = line.pctFee - Number(line.activityDiscountFee ?? 0) - Number(line.rebateDiscountFee ?? 0)
      return total + (paid * Number(orderQty)) / line.orderQty
    }, 0) * 100,
  ) / 100

/**
 * Takes back goods that are not shipped yet and records them as a new order that points to the
 * original. Both refusals return before anything is changed, so a refused request leaves the order
 * as it was. Entries with a quantity of zero are dropped, and a request with nothing else is
 * refused.
 */
function refund(user: User, order: Order, body: Pick<OrderParams, 'orderItemSubmitDtoList'>): SubmitVerdict {
  const returned = body.orderItemSubmitDtoList.filter(({ orderQty }) => Number(orderQty) > 0)
  // The limit is what is still to be shipped, not what was ordered. A part that is not in the
  // order has a limit of 0 and is refused too, which is why the lookup further down can rely on
  // finding its line.
  const tooMany = returned.find(
    ({ pctCode, orderQty }) =>
      Number(orderQty) > (order.lines.find(line => line.pctCode === pctCode)?.pendShipQty ?? 0),
  )
  if (!returned.length) return { submitResult: false, mainErrorMessages: ['请填写退货数量'] }
  if (tooMany) return { submitResult: false, mainErrorMessages: [`商品${tooMany.pctCode}超出可退数量`] }

  const lines = returned.map(({ pctCode, orderQty }) => {
    const line = order.lines.find(one => one.pctCode === pctCode)!
    const quantity = Number(orderQty)
    // Lowers the pending quantity on the original order itself, so these goods are no longer left
    // to ship. The amount below is worked out from orderQty, which stays unchanged.
    line.pendShipQty -= quantity
    const pctFee = refundAmount(order, [{ pctCode, orderQty }])
    return {
      ...line,
      orderQty: quantity,
      pctFee,
      activityDiscountFee: 0,
      rebateDiscountFee: 0,
      pendShipQty: 0,
    }
  })
  // Comes before the insert, which spreads the order: the new one inherits the cleared due and
  // then sets its own status.
  Object.assign(order, { orderStatus: '13', due: undefined })
  // The fees in these lines are already net of discounts, so the line discounts and the rebate
  // amount are set to zero. Otherwise they would count a second time.
  const taken = orders().insert({
    ...order,
    orderNo: nextNumber('TK', user.department, 4200),
    orderType: order.orderType === 'Z003' ? 'Z011' : 'Z010',
    orderStatus: '31',
    createTime: now(),
    submitTime: now(),
    rebateAmount: 0,
    srcOrderNo: order.orderNo,
    lines,
    shipped: [],
  })
  makerActs(taken, 'refund')
  return { submitResult: true, orderVO: { orderNo: taken.orderNo } }
}

/** A number from the body or from the address. */
const numberIn = ({ query, body }: Pick<Call<Record<string, string>>, 'query' | 'body'>, field: string) =>
  body?.[field] ?? query[field]

/**
 * The client function given as a type to get or post fixes the types of the request and the reply.
 * The detail call asks for a vehicle order first and falls back to the orders here. The refund
 * amount needs no more than a visible order, while sending the refund needs the action to be
 * possible.
 */
export default [
  post<typeof fetchSpareMerchantOrderPage>('/zentrik-aftersale/order/merchant/page')(({ user, body }) =>
    pageFor(user, body, false),
  ),
  post<typeof fetchSpareStoreOrderPage>('/zentrik-aftersale/order/store/page')(({ user, body }) =>
    pageFor(user, body, true),
  ),
  get<typeof getOrderDetail>('/zentrik-aftersale/order/detail')(
    ({ user, query }) => vehicleOrderRecord(user, query.orderNo) ?? detailOf(find(user, query.orderNo), user),
  ),
  get<typeof getOrderDetailByApplyCode>('/zentrik-aftersale/order/detailByApplyCode')(({ user, query }) =>
    detailOf(findApplication(user, query.applyCode), user),
  ),
  get<typeof fetchOrderItems>('/zentrik-aftersale/order/orderItems')(({ user, query }) =>
    detailOf(find(user, query.orderNo), user)
      .orderItemList.filter(({ pctCode, pctName }) => `${pctCode} ${pctName}`.includes(query.pctCode ?? ''))
      // in this reply, `shipQty` is the quantity to ship now, not the shipped one
      .map(line => ({ ...line, shipQty: 0 })),
  ),

  post<typeof fetchActivityDiscountList>('/zentrik-aftersale/order/activityDiscountList')(({ body }) =>
    activityDiscounts(body.itemList),
  ),
  post<typeof fetchRebateDiscountList>('/zentrik-aftersale/order/rebateDiscountList')(({ body }) =>
    rebateDiscounts(body.itemList, Number(body.rebateAmount) || 0),
  ),

  post<typeof saveOrderDraft>('/zentrik-aftersale/order/draft')(({ user, body }) => {
    // a store's order for vehicles cannot be changed
    const { orderNo, createTime, submitTime } = vehicleOrderRecord(user, body.orderNo) ?? write(user, body)
    // The reply is cut to three fields, whichever of the two sources the record came from.
    return { orderNo, createTime, submitTime }
  }),
  post<typeof submitOrder>('/zentrik-aftersale/order/submit')(({ user, body }) => {
    // Tells an order created by this request from a stored draft. A refused draft stays stored,
    // while a refused new order is removed again below.
    const isNew = !body.orderNo
    const order = write(user, body)
    // Judging comes before the cart is touched, so a refused submission leaves the goods in the
    // cart.
    const verdict = submit(order, user)
    if (verdict.submitResult) takeFromCart(user, order)
    // a refused order is not stored
    else if (isNew) orders().remove([order.id])
    return verdict
  }),
  post<typeof deleteOrders, Record<string, string>>('/zentrik-aftersale/order/delete')(({ user, ...call }) =>
    remove(findFor('delete', user, numberIn(call, 'orderNos'))),
  ),
  post<typeof withdrawOrder, Record<string, string>>('/zentrik-aftersale/order/withdrawOrder')(
    ({ user, ...call }) => withdraw(findFor('withdraw', user, numberIn(call, 'orderNo'))),
  ),

  post<typeof getOrderRefundAmount>('/zentrik-aftersale/order/orderRefundAmount')(({ user, body }) =>
    refundAmount(find(user, body.orderNo), body.itemList),
  ),
  post<typeof refundOrder>('/zentrik-aftersale/order/refundOrder')(({ user, body }) =>
    refund(user, findFor('refund', user, body.srcOrderNo), body),
  ),
]
