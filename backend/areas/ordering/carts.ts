import type { ProductLine } from '@/api/aftersaleLine'
import type { CartType } from '@/api/aftersaleCart'
import { defaultHeader, merchants, stores } from '../../world/buyers'
import { Collection } from '../../kit/collection'
import { derivatives, spareParts, type Goods } from '../../world/goods'
import type { Department, User } from '../../world/people'
import { rows } from '../../kit/sample'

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

/** Removes the ordered lines from the cart. Lines from elsewhere have no `cartId`. */
export function takeFromCart(user: User, lines: { cartId?: string }[]) {
  const ids = lines.map(({ cartId }) => cartId)
  cartOf(user).remove(cartOf(user).rows.flatMap(({ id }) => (ids.includes(id) ? id : [])))
}
