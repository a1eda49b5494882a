import type * as api from '@/api/coupons'
import { couponOrders, findCoupon, mayVerify, statusOf, whyNot, type CouponOrder, type Item } from './coupons'
import { isWithin } from './owners'
import { findVehicle } from './vehicles'
import { failAsRepeat } from '../../kit/repeats'
import { fail, ok, post } from '../../kit/calls'
import { pageOf } from '../../kit/query'
import { now } from '../../kit/sample'
import type { User } from '../../world/people'
import { activate, saveSale } from '../retail/sales'
import { units } from '../vehicles/units'

const verifiedOf = ({ items }: CouponOrder) => items.filter(({ verified }) => verified)
const amountOf = (items: Item[]) =>
  items.reduce((cents, item) => cents + Math.round(item.payAmount * 100), 0) / 100
const yesOrNo = (holds: boolean) => (holds ? '是' : '否')

function rowOf(order: CouponOrder): api.O2oOrderRecord {
  const { id, orderNo, outOrderNo, channel, createTime, updateTime, items } = order
  return {
    id,
    orderNo,
    outOrderNo,
    channel,
    createTime,
    updateTime,
    verifyStatus: statusOf(order),
    totalQuantity: items.length,
  }
}

function detailOf(order: CouponOrder, asked?: Item): api.O2oOrderDetail {
  const { orderNo, outOrderNo, channel, receiverPhone, remark, items } = order
  const verified = verifiedOf(order)
  return {
    orderNo,
    outOrderNo,
    channel,
    receiverPhone,
    remark,
    verifyStatus: statusOf(order),
    payTime: order.createTime,
    payAmount: amountOf(items),
    totalQuantity: items.length,
    pageActualTotalAmount: amountOf(verified),
    pageTotalQuantity: verified.length,
    verifyTime: verified.at(-1)?.verified?.time,
    storeName: order.store.name,
    verifyStoreName: verified.at(-1)?.verified?.store.name,
    isNeedAddOfflineFee: yesOrNo(items.some(({ areaPrice }) => areaPrice)),
    isSupportChoosingStore: '是',
    isSupportSameCityVerify: yesOrNo(order.isCityWide),
    orderDetailVoList: items.map(item => ({ ...item, verified: undefined, flag: item === asked })),
  }
}

function usableCoupon(user: User, couponCode: string) {
  const reason = whyNot(user, couponCode)
  return reason ? fail(500, reason) : findCoupon(couponCode)!
}

const vinOf = (code: string) => findVehicle(code)?.vin ?? code.trim().toUpperCase()

/** Books the vehicle out of the store's stock, as a sale for the customer's order. Fails if it is not there. */
function handOver(code: string, { orderNo }: CouponOrder, { store, name }: User) {
  const vin = vinOf(code)
  const unit = units.get(vin)
  if (unit) {
    if (unit.article.categoryCode === 'A03') fail(500, `${vin} 不是整车`)
    const occasion = { seller: store!, by: name, relatedOrderNo: orderNo }
    saveSale({ detailList: [{ vin, totalQty: 1 }], saveType: 2 }, occasion)
    return activate(vin)
  }
  // a vehicle that is in nobody's stock can be handed over too, once
  const handedOver = couponOrders.rows.flatMap(({ items }) => items.flatMap(item => item.vehicleSn || []))
  if (handedOver.some(one => vinOf(one) === vin)) fail(500, `${vin} 已用于其他券码的核销`)
}

export default [
  post<typeof api.queryO2oOrders>('/toc-order/order/queryAppOrderInfo')(({ user, body }) =>
    pageOf(couponOrders.rows.filter(({ store }) => isWithin(user, store)).map(rowOf), body),
  ),
  post<typeof api.queryO2oVerifyOrders>('/toc-order/order/queryCommonVerifyAppOrderInfo')(
    ({ user, body }) => {
      const verifications = couponOrders.rows.flatMap(order =>
        verifiedOf(order)
          .filter(({ verified }) => isWithin(user, verified!.store))
          .map(({ detailId, verified, quantity, model, payAmount }): api.O2oOrderRecord => ({
            ...rowOf(order),
            id: detailId,
            verifyTime: verified!.time,
            quantity,
            model,
            price: payAmount,
          })),
      )
      return pageOf(verifications, body)
    },
  ),

  post<typeof api.verifyCouponPreCheck>('/toc-order/coupon/verifyPreCheck')(({ user, body }) => {
    const reason = whyNot(user, body.couponCode)
    return ok<boolean>(!reason, reason)
  }),
  post<typeof api.fetchO2oVerifyDetail>('/toc-order/coupon/order-verify-detail')(({ user, body }) => {
    if (!body.orderNo) {
      const { order, item } = usableCoupon(user, body.couponCode)
      return detailOf(order, item)
    }
    const order = couponOrders.rows.find(({ orderNo }) => orderNo === body.orderNo)
    return order && (isWithin(user, order.store) || mayVerify(user, order))
      ? detailOf(order)
      : fail(500, '订单不存在')
  }),
  post<typeof api.verifyO2oCoupon>('/toc-order/coupon/verify')(({ user, body }) => {
    const known = findCoupon(body.couponCode)
    const { order, item } = known?.item.verified
      ? failAsRepeat(500, '该券码已核销', known)
      : usableCoupon(user, body.couponCode)
    if (item.categoryType === '1') {
      if (!body.vehicleSn?.trim()) fail(500, '请先扫码或输入车架号')
      // in a repeated request, it has already been handed over
      if (body.vehicleSn !== item.vehicleSn) handOver(body.vehicleSn, order, user)
    }
    order.updateTime = now()
    Object.assign(item, {
      verifyStatus: 10,
      verified: { time: order.updateTime, store: user.store! },
      vehicleSn: body.vehicleSn,
      model: body.model || item.model,
    })
    return { toBeVerifyCount: order.items.filter(({ verifyStatus }) => verifyStatus === 1).length }
  }),
]
