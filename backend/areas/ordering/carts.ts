import type { ProductLine } from '@/api/aftersaleLine'
import type { CartType } from '@/api/aftersaleCart'
import { defaultHeader, merchants, stores } from '../../world/buyers'
import { Collection } from '../../kit/collection'
import { derivatives, spareParts, type Goods } from '../../world/goods'
import type { Department, User } from '../../world/people'
import { rows } from '../../kit/sample'
import type { Order } from './orders'

/** A line in a user's cart. Each billing header has its own cart. */
export interface CartLine extends Pick<ProductLine, 'itemMemo' | 'snInfoList'> {
  id: string
  owner: Department
  cartType: CartType
  sapCustomerCode?: string
  goods: Goods
  pctQty: number
}

const seed = (owner: Department, cartType: CartType, sapCustomerCode: string | undefined, goods: Goods) => ({
  owner,
  cartType,
  sapCustomerCode,
  goods,
  pctQty: owner.merchant && owner.kind !== 'directStore' ? 1 : goods.least,
})

const large = merchants[3]!

const cartLines = new Collection<CartLine>([
  ...[...merchants, ...stores].flatMap(owner => {
    const code = defaultHeader((owner.merchant ?? owner).code)?.sapCustomerCode
    return [
      // only products that can be ordered at once
      ...[4, 5, 8, 10, 17].map(i => seed(owner, '01', code, spareParts[i]!)),
      ...[0, 1, 2, 8].map(i => seed(owner, '02', code, derivatives[i]!)),
    ]
  }),
  // a merchant with a large cart
  ...rows(200, i => seed(large, '01', defaultHeader(large.code)?.sapCustomerCode, spareParts[i % 40]!)),
])

export const cartOf = ({ department }: User) => cartLines.where(({ owner }) => owner === department)

/** Takes the goods of a submitted order from the cart lines that it was made from. What was added since then stays. */
export function takeFromCart(user: User, order: Order) {
  const cart = cartOf(user)
  for (const { goods, orderQty } of order.lines) {
    const line = cart.rows.find(one => one.goods === goods && order.cartIds?.includes(one.id))
    if (line && (line.pctQty -= orderQty) <= 0) cart.remove([line.id])
  }
  order.cartIds = undefined
}
