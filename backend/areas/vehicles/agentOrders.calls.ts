/*
 * Serves an agent's orders to the maker: listing, detail, cancelling and paying, plus a statistic
 * that stores use as well. An agent's orders are read through ordersOf, which first ships what is
 * due, so a handler sees the current status. That status decides through dispatchOf which actions
 * are offered, and the cancel and pay handlers test the same list again before they change the
 * order.
 */
import type { fetchOrderStatistic } from '@/api/sale'
import type {
  cancelAgentOrder,
  fetchAgentOrderPage,
  fetchAgentOrderPageDetail,
  fetchAgentOrderQuickQuery,
  payAgentOrder,
} from '@/api/saleOrder'
import { hidesPrice } from './agentGoods'
import { cancel, duesOf, feeOf, goodsIn, ordersOf, pay, type Ordered, type VehicleOrder } from './agentOrders'
import { storeOrdersOf } from './distributions'
import { statusNames } from './seeds'
import { total } from './units'
import { fail, get, post } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { picture } from '../../kit/pictures'
import type { User } from '../../world/people'
import { vehicleAccounts } from '../../world/vehicleAccounts'

/**
 * Searches only the orders of the user's own department, so the number of another agent's order
 * fails just like an unknown one.
 */
const find = (user: User, orderNo?: string) =>
  ordersOf(user.department).rows.find(one => one.orderNo === orderNo) ?? fail(500, '订单不存在或已删除')

/**
 * The keys are order statuses. Those with a leading zero need quotes to stay strings, while 12
 * becomes '12' by itself. A status without an entry, such as '06' or '99', allows no action.
 */
const actions: Record<string, string[]> = {
  12: ['cancel', 'pay'],
  '02': ['cancel'],
  '04': ['sign'],
  '05': ['sign'],
}
const dispatchOf = ({ orderStatus }: VehicleOrder) => actions[orderStatus] ?? []

const priced = ({ article, orderQty }: Ordered) => ({
  pctName: article.variant?.partName ?? article.name,
  originalPrice: article.price,
  orderQty,
})

/**
 * The price of all goods less all rebates: goods for 10000 with rebates of 300 and 200 give 9500.
 * For "M002" this is still the full amount, not the advance payment.
 */
const amountOf = (order: VehicleOrder) =>
  total([feeOf(goodsIn(order)), ...Object.values(order.rebates).map(rebate => -rebate)], Number)

export default [
  post<typeof fetchAgentOrderPage>('/zentrik-sale/order/merchant/page')(({ user, body }) => {
    const page = ordersOf(user.department).page(body)
    return { ...page, records: page.records.map(({ orderNo, orderStatus }) => ({ orderNo, orderStatus })) }
  }),
  post<typeof fetchAgentOrderQuickQuery>('/zentrik-sale/order/merchant/page/quickQuery')(() => ({
    quickQueryItems: [['-1', '全部'] as const, ...statusNames].map(([itemCode, itemName]) => ({
      itemCode,
      itemName,
    })),
  })),
  get<typeof fetchAgentOrderPageDetail>('/zentrik-sale/order/orderPageDetail')(({ user, query }) => {
    const order = find(user, query.orderNo)
    return {
      orderItemDetailQueryVOList: order.lines.map(({ spareItems, ...line }) => {
        const { code, shape, model, variant } = line.article
        return {
          ...priced(line),
          pctCode: code,
          pctColor: variant?.color || variant?.batteryBrand,
          pctPics: model?.pictures ?? [{ pictureUrl: picture(shape, code) }],
          priceHidden: hidesPrice(model) ? '1' : '0',
          spareItems: spareItems.map(priced),
        }
      }),
      createTime: order.submitTime,
      totalPctNum: total(goodsIn(order), ({ orderQty }) => orderQty),
      orderPriceHidden: order.lines.some(({ article }) => hidesPrice(article.model)) ? '1' : '0',
      orderAmount: amountOf(order),
      dispatch: dispatchOf(order),
    }
  }),

  post<typeof cancelAgentOrder>('/zentrik-sale/order/cancelOrder')(({ user, query }) => {
    const order = find(user, query.orderNo)
    // A paid order can ship during the lookup above, once its due time has passed, and is then
    // refused here.
    if (!dispatchOf(order).includes('cancel')) return { code: 500, msg: '订单已发货或已失效，不能取消' }
    cancel(order)
    return { code: 200, msg: null }
  }),
  post<typeof payAgentOrder>('/zentrik-sale/order/app/pay')(({ user, query }) => {
    const order = find(user, query.orderNo)
    // Stops a second payment. The pay function does not look at the status and would charge the
    // accounts again.
    if (!dispatchOf(order).includes('pay')) failAsRepeat(500, '订单不是待支付状态')
    const isPaid = pay(order)
    // Counts what falls on accounts of type '10' and leaves out the rebates, which come from type
    // '30'. An "M002" order for 10000 without rebates occupies 3000 at a plan rate of 30.
    const occupied = total(duesOf(order), ({ account, amount }) =>
      account?.accountType === '10' ? amount : 0,
    )
    // A balance that is too low is no error here: the answer has payStatus '0' and the order stays
    // unpaid.
    return {
      payStatus: isPaid ? '1' : '0',
      noRebateAmount: amountOf(order),
      preOccupyAmount: order.orderType === 'M002' ? occupied : 0,
      curOccupyAmount: occupied,
      availableAmount: total(vehicleAccounts, ({ header, accountType, accountBalance }) =>
        header === order.header && accountType === '10' ? accountBalance : 0,
      ),
    }
  }),

  // vehicles that agents have ordered from the maker, or stores from their agents
  post<typeof fetchOrderStatistic>('/zentrik-sale/order/indexOrderStatistic')(({ user, body }) => {
    // The huge page size brings all matching orders in one page; with a normal size the sum below
    // would miss the rest.
    const during = (field: string) => ({
      size: Number.MAX_SAFE_INTEGER,
      items: [{ field, fieldQueryType: 12, fieldValue: `${body.startDate},${body.endDate}` }],
    })
    // The date field differs because store records have a createTime but no submitTime.
    const orders = user.store
      ? storeOrdersOf(user).page(during('createTime')).records
      : ordersOf(user.department).page(during('submitTime')).records
    // Cancelled orders and accessories of category A03 add nothing, and spare items are not looked
    // at: 2 vehicles and 3 accessories give 2.
    const value = total(
      orders.flatMap((order): Ordered[] => (order.orderStatus === '99' ? [] : order.lines)),
      ({ article, orderQty }) => (article.categoryCode === 'A03' ? 0 : orderQty),
    )
    return { series: { points: [{ value }] }, summary: { weekTotal: value, monthTotal: value } }
  }),
]
