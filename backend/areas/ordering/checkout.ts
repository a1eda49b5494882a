/*
 * Takes an order from the app's form to a paid order that its sender can ship. Writing stores a
 * draft with prices from the catalogue, and submitting checks it, charges the buyer and sets the
 * next status. Spare parts are charged in full at once and are then released or, for large orders
 * to the maker, put under review. Derivatives use up the rebate at once and wait for a separate
 * payment. The steps change the stored order itself, and the ones that go back return the money
 * with a negative charge.
 */
import type { ProductLine } from '@/api/aftersaleLine'
import type { OrderAddress, OrderParams, SubmitVerdict } from '@/api/aftersaleOrder'
import { startApproval } from '../../world/approvals'
import { balanceOf, charge, defaultHeader, headersOf } from '../../world/buyers'
import { fail } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { goodsOf, lineOf, listPrice, priceFor, type Goods } from '../../world/goods'
import {
  activityDiscounts,
  amountOf,
  isTransfer,
  makerActs,
  nextNumber,
  orders,
  rebateDiscounts,
  sum,
  type Order,
  type OrderLine,
} from './orders'
import { departments, type User } from '../../world/people'
import { money, now } from '../../kit/sample'

/** The steps of a new order: it is stored, checked, paid for, and passed to the sender. */

const maker = departments.find(({ kind }) => kind === 'maker')!

/** Orders of at least this amount are reviewed by the maker's staff. */
const reviewed = 20_000

/**
 * Stores of both kinds order from their merchant, and everyone else buys from the maker. This
 * decides the sender, the order type and whether minimum quantities apply.
 */
export const isBuyer = ({ kind }: Pick<User, 'kind'>) => kind !== 'store' && kind !== 'agentStore'

/** A line at the price in the catalogue, whatever the app sends. */
export function orderLine(
  goods: Goods,
  quantity: number,
  i: number,
  user: Pick<User, 'kind'>,
  more: ProductLine = {},
) {
  const pctPrice = priceFor(user, goods)
  // For goods with id 7, the second line (i = 1) gets the id "702" and the item number "20".
  // Nothing is shipped yet, so the whole quantity is pending.
  const line: OrderLine = {
    ...lineOf(goods, pctPrice),
    id: `${goods.id}${String(i + 1).padStart(2, '0')}`,
    itemNo: String((i + 1) * 10),
    goods,
    orderQty: quantity,
    shipQty: 0,
    pendShipQty: quantity,
    pctFee: Math.round(pctPrice * quantity * 100) / 100,
    itemMemo: more.itemMemo,
    batteryWithCar: more.batteryWithCar,
    vehicleInfoList: more.vehicleInfoList,
    snInfoList: more.vehicleInfoList,
  }
  // Worked out last because the discount is calculated from the finished line. Without an activity
  // there is no entry, and the fee is 0.
  line.activityDiscountFee = activityDiscounts([line])[0]?.discountAmount ?? 0
  return line
}

/** A line of a transfer between a merchant and its stores, at list price. */
export function transferLine(goods: Goods, quantity: number, i: number): OrderLine {
  // The kind is needed just to build the line. The total and the activity discount that come from
  // it are replaced below.
  const line = orderLine(goods, quantity, i, { kind: 'provider' })
  return {
    ...line,
    productDto: { ...line.productDto, applyCarVOList: line.applicableCarList },
    leastQuantity: goods.least,
    pctFee: Math.round(listPrice(goods) * quantity * 100) / 100,
    activityDiscountFee: 0,
  }
}

/** Distributes the rebate over the lines, up to their total. */
function applyRebate(order: Pick<Order, 'lines' | 'rebateAmount'>) {
  // A line that already has an activity discount gets no share of the rebate.
  const eligible = order.lines.filter(line => !line.activityDiscountFee)
  const shares = rebateDiscounts(eligible, order.rebateAmount ?? 0)
  eligible.forEach((line, i) => (line.rebateDiscountFee = shares[i]!.discountAmount))
  // The amount really used replaces the amount asked for, since submitting charges this field. If
  // 500 is asked for and the eligible lines take 300, then 300 is charged.
  order.rebateAmount = sum(eligible, line => line.rebateDiscountFee)
}

/** Stores the order from the app, or changes the existing one with this number. */
export function write(user: User, body: OrderParams): Order {
  // Without a number, or with one that is not found, a new order with a new number is created.
  const existing = body.orderNo && orders().rows.find(({ orderNo }) => orderNo === body.orderNo)
  if (existing && existing.owner !== user.department) fail(500, '订单不存在或已删除')
  // Only a draft ("01") or a refused order ("11") can be changed. Either one is a draft again
  // afterwards.
  if (existing && !['01', '11'].includes(existing.orderStatus)) failAsRepeat(500, '订单已提交，不能修改')

  const accessoryType = Number(body.accessoryType)
  const buys = isBuyer(user)
  // The billing header is looked up among the user's own. If the code sent is not there, the
  // default header is used below.
  const chosen = headersOf(user).rows.find(
    ({ sapCustomerCode }) => sapCustomerCode === body.header?.sapCustomerCode,
  )
  const order: Omit<Order, 'id'> = {
    orderNo: existing ? existing.orderNo : nextNumber('SO', user.department, 20600),
    orderType: buys ? 'Z003' : 'Z001',
    accessoryType,
    orderStatus: '01',
    createTime: existing ? existing.createTime : now(),
    owner: user.department,
    sender: buys ? maker : user.merchant!,
    receiver: user.department,
    header: chosen ?? defaultHeader(user.merchant?.code),
    delivery: deliveryOf(body),
    orderMemo: body.orderMemo,
    rebateAmount: buys && accessoryType === 2 ? Number(body.rebateAmount) || 0 : 0,
    lines: (body.orderItemSubmitDtoList ?? []).map((line, i) =>
      orderLine(
        goodsOf(line.pctCode) ?? fail(500, `没有商品 ${line.pctCode}`),
        Number(line.orderQty) || 0,
        i,
        user,
        line,
      ),
    ),
    shipped: [],
  }
  // This must come before storing, because it changes the lines and the rebate amount of the
  // order.
  applyRebate(order)
  if (existing) return orders().update(existing.id, order)
  // Lines that did not come from the cart have no id and are dropped here. The ids later tell
  // takeFromCart which cart lines to reduce.
  const cartIds = body.orderItemSubmitDtoList?.flatMap(({ cartId }) => cartId ?? [])
  return orders().insert({ ...order, cartIds })
}

const deliveryOf = (body: OrderParams): OrderAddress => ({
  warehouseCode: body.warehouseCode,
  warehouseName: body.warehouseName,
  province: body.province,
  provinceName: body.provinceName,
  city: body.city,
  cityName: body.cityName,
  district: body.district,
  districtName: body.districtName,
  detailAddr: body.detailAddr,
  linkMan: body.linkMan,
  linkPhone: body.linkPhone,
})

/** The reasons for refusing an order. */
function objections({ lines, receiver, header, accessoryType, rebateAmount = 0, ...order }: Order) {
  const payer = { buyer: receiver, header }
  const main: string[] = []
  if (!lines.length) main.push('订单没有商品')
  if (!order.delivery.warehouseCode) main.push('收货地址无仓库编码')
  // Only spare parts are paid from this account on submission. For other orders the balance stays
  // undefined, and the check below is skipped.
  const balance = accessoryType === 1 ? balanceOf(payer, '40') : undefined
  if (balance !== undefined && amountOf({ lines }) > balance)
    main.push(`账户余额不足：余额 ${money(balance)}，本单 ${money(amountOf({ lines }))}`)
  // A missing rebate account counts as 0, so an order without a rebate still passes.
  if (rebateAmount > (balanceOf(payer, '60') ?? 0)) main.push('返利余额不足')

  const items = lines.flatMap(({ goods, orderQty, pctCode = '' }) => {
    const least = isBuyer(receiver) ? goods.least : 1
    // Each entry is a message if the check fails, and the filter keeps the messages. One line can
    // have several.
    const errors = [
      goods.isOff && '已下架，请选择替代料',
      !listPrice(goods) && '暂无价格，不能下单',
      orderQty < least && `订购数量不能小于最小订购量${least}`,
    ].filter(error => typeof error === 'string')
    return errors.length
      ? { pctCode, itemFieldErrorList: [{ errorMsgList: errors.map(errMsg => ({ errMsg })) }] }
      : []
  })
  return { main, items }
}

export const voucherOf = ({ orderNo }: Order, documentType = '备件订单') => ({
  documentType,
  documentNumber: orderNo,
})

/**
 * Nothing is changed or charged until the checks have passed, so after a refusal the draft is as
 * it was.
 */
export function submit(order: Order, user: User): SubmitVerdict {
  const { main, items } = objections(order)
  if (main.length || items.length)
    return { submitResult: false, mainErrorMessages: main, itemErrorMessages: items }

  const payer = { buyer: order.receiver, header: order.header }
  const amount = amountOf(order)
  order.submitTime = now()
  // Only the rebate is charged here. The order then waits in status "12" until pay is called.
  if (order.accessoryType === 2) {
    charge(payer, '60', order.rebateAmount ?? 0, voucherOf(order, '衍生品订单'))
    order.orderStatus = '12'
  } else {
    charge(payer, '40', amount, voucherOf(order))
    // The limit itself is included: 20000 is reviewed, 19999.99 is released at once. Orders from a
    // store to its merchant are not reviewed, whatever their amount.
    if (amount >= reviewed && order.sender === maker) review(order, user)
    else release(order)
  }
  return { submitResult: true, orderVO: { orderNo: order.orderNo } }
}

function release(order: Order) {
  order.orderStatus = '02'
  makerActs(order, 'ship')
}

/** Starts the review by the maker's staff. A refused order can be changed and submitted again. */
export function review(order: Order, by: Pick<User, 'id' | 'name'>, createTime = now()) {
  order.orderStatus = '10'
  // The first two letters are replaced, so "SO123" becomes "SP123".
  order.applyCode = `SP${order.orderNo.slice(2)}`
  // The order needs at least one line here. Submitting refuses an empty order before it gets this
  // far.
  const { goods } = order.lines[0]!
  startApproval(
    {
      pageKey: 'sparePartsOrderDetail',
      urlQuery: { taskId: order.applyCode },
      subject: `${goods.name}等 ${order.lines.length} 项，${money(amountOf(order))}`,
      by,
      // Runs when the review ends. The amount was charged on submission, so approval charges
      // nothing more and refusal gives it back. The lines cannot be rewritten in status "10", so
      // both amounts are the same.
      onEnd(approved) {
        if (approved) return release(order)
        order.orderStatus = '11'
        charge(
          { buyer: order.receiver, header: order.header },
          '40',
          -amountOf(order),
          voucherOf(order, '订单退款'),
        )
      },
    },
    { createTime },
  )
}

/** Turns the order back into a draft and refunds it. Transfers are not paid, so they have no refund. */
export function withdraw(order: Order) {
  if (!isTransfer(order))
    charge(
      { buyer: order.receiver, header: order.header },
      '40',
      -amountOf(order),
      voucherOf(order, '订单退款'),
    )
  // As a draft, the order can be written and submitted again.
  Object.assign(order, { orderStatus: '01', submitTime: undefined, due: undefined })
}

export function pay(order: Order) {
  // The status changes right below, so a second payment of the same order is refused here.
  if (order.orderStatus !== '12') failAsRepeat(500, '订单已支付或已取消')
  order.orderStatus = '16'
  makerActs(order, 'derivatives')
}

/** Deletes a draft or an unpaid order. A used rebate is refunded. */
export function remove(order: Order) {
  // A draft has not been charged yet, so there is nothing to give back for it.
  if (order.orderStatus === '12')
    charge(
      { buyer: order.receiver, header: order.header },
      '60',
      -(order.rebateAmount ?? 0),
      voucherOf(order, '订单退款'),
    )
  orders().remove([order.id])
}
