import type { O2oOrderDetail, O2oOrderItem } from '@/api/coupons'
import { personOf } from './owners'
import { productOf } from './vehicles'
import { Collection } from '../../kit/collection'
import { hoursAgo, rows } from '../../kit/sample'
import { derivatives, retailPrice } from '../../world/goods'
import type { Department, User } from '../../world/people'
import { models, vehicles } from '../../world/vehicles'

export interface Item extends O2oOrderItem {
  couponCode: string
  verifyStatus: number
  payAmount: number
  model?: string
  verified?: { time: string; store: Department }
}

export interface CouponOrder extends Pick<
  O2oOrderDetail,
  'outOrderNo' | 'channel' | 'receiverPhone' | 'remark'
> {
  id: string
  orderNo: string
  store: Department
  /** Any store in the same city can verify it. */
  isCityWide: boolean
  createTime: string
  updateTime: string
  items: Item[]
}

export const couponOrders = new Collection<CouponOrder>([])

export function statusOf({ items }: CouponOrder) {
  const has = (status: number) => items.some(item => item.verifyStatus === status)
  if (has(1)) return has(10) ? 15 : 0
  return has(10) ? 10 : 20
}

const cityOf = (store: Department) => store.code.slice(2, 6)

export const mayVerify = ({ store }: User, order: CouponOrder) =>
  !!store && (store.code === order.store.code || (order.isCityWide && cityOf(store) === cityOf(order.store)))

export function findCoupon(couponCode?: string) {
  for (const order of couponOrders.rows) {
    const item = order.items.find(one => one.couponCode === couponCode?.trim())
    if (item) return { order, item }
  }
  return undefined
}

const closed: Record<number, string> = { 10: '该券码已核销', 31: '该券码已过期', 40: '该券码已冻结' }

/** Why this user cannot verify the coupon, or undefined. */
export function whyNot(user: User, couponCode: string) {
  const coupon = findCoupon(couponCode)
  if (!coupon) return '券码不存在，请核对后重试'
  if (!user.store) return '请切换到门店账号后核销'
  if (!mayVerify(user, coupon.order)) return '该券码不属于当前门店'
  const { verifyStatus } = coupon.item
  return verifyStatus === 1 ? undefined : (closed[verifyStatus] ?? '该券码已失效')
}

// ---- sample data

/** The statuses of an order's items. The first item is a vehicle. */
const kinds = [[1, 1, 1], [1], [10], [10, 1], [1, 31], [20], [1, 40], [10, 10], [30, 25], [1, 32]]

function sampleItem(
  order: Omit<CouponOrder, 'id' | 'items'>,
  i: number,
  place: number,
  verifyStatus: number,
): Item {
  const couponCode = `QM${order.store.id}${String(i + 1).padStart(2, '0')}${place + 1}`
  const [model, goods] = [models[i % models.length]!, derivatives[(i + place) % derivatives.length]!]
  const { productName } = place ? { productName: goods.name } : productOf(model)
  const verified = verifyStatus === 10 ? { time: order.updateTime, store: order.store } : undefined
  const vehicle = {
    categoryType: '1',
    color: '星空灰',
    payAmount: 2999 + (i % 5) * 300,
    areaPrice: i % 3 ? 0 : 100,
    managementReportModel: model.modelCode,
    model: model.modelName,
    vehicleSn: verified && vehicles[i % vehicles.length]!.vin,
  }
  return {
    detailId: couponCode.slice(2),
    couponCode,
    verifyStatus,
    verified,
    productName,
    quantity: 1,
    thirdProductName: `【到店自提】${productName}`,
    ...(place ? { categoryType: '2', payAmount: retailPrice(goods), model: goods.name } : vehicle),
  }
}

function seed(store: Department, count: number) {
  rows(count, i => {
    const order = {
      orderNo: `O2O26${store.id}${100 + i}`,
      outOrderNo: `68${store.id}${204518 + i * 7919}`,
      channel: String((i % 4) + 1),
      store,
      isCityWide: i % 10 === 1,
      receiverPhone: `139${51200000 + i * 1373}`,
      remark: i % 4 ? '' : '周末到店提车，请提前充满电',
      // the last orders are older than three months, the initial filter of the list
      createTime: hoursAgo(30 + i * 28),
      updateTime: hoursAgo(4 + i * 28),
    }
    const items = kinds[i % kinds.length]!.map((status, place) => sampleItem(order, i, place, status))
    return couponOrders.insert({ ...order, items })
  })
}

for (const account of ['agentstore', 'store']) seed(personOf(account).departments[0]!, 84)
seed(personOf('manager').departments[1]!, 10)
