/*
 * Follows an agent through the handlers from filtering models to the cart: one model is found by
 * name, its detail and stock are compared, and it is put in the cart for one of two accounts.
 */
import { expect, it } from 'vitest'
import type { ProductModel } from '@/api/goodsPrice'
import type { VehicleModel, VehicleStock } from '@/api/sale'
import type { PageResult } from '@/signin/request'
import { signIn } from '../../testing'

it('lets an agent find a model, see what is in stock of it, and collect it for one account', async () => {
  const agent = await signIn('agent')
  const find = async (filter: object) =>
    (
      await agent.post<PageResult<ProductModel>>('/zentrik-goods-price/product/page-v2', {
        current: 1,
        size: 20,
        ...filter,
      })
    ).data
  expect(await find({ productSeriesCodes: ['L'], productOriginLocation: '3' })).toMatchObject({ total: 2 })
  const [model] = (await find({ productModelName: 'l7 pro 长续航' })).records

  const query = { modelCode: model!.productModelCode, sapCode: '10210101' }
  const detail = await agent.post<VehicleModel>('/zentrik-sale/cart/finishedAutomobileDetail', query)
  const stock = await agent.post<VehicleStock[]>('/zentrik-sale/cart/inventory/quantity', query)
  const { products } = detail.data
  // Each part in stock must be among the products of the detail, but the detail may hold products
  // that are not in stock.
  expect(products.map(({ partCode }) => partCode)).toEqual(
    expect.arrayContaining(stock.data.map(({ partCode }) => partCode)),
  )

  const count = async (account: string) =>
    (await agent.get(`/zentrik-sale/cart/merchant/cartCount?cartType=01&sapCustomerCode=${account}`)).data
  // The same line is posted twice, which raises one stored line to 4 pieces. The count is of
  // lines, so it stays 1, and the other account stays at 0.
  const line = { cartType: '01', sapCustomerCode: '10210101', pctCode: products[0]!.partCode, pctQty: 2 }
  for (let time = 0; time < 2; time++)
    await agent.post('/zentrik-sale/cart/merchant/addItem', {
      cartItemProductList: [line],
      cartItemPackageList: [],
    })
  expect([await count('10210101'), await count('10210102')]).toEqual([1, 0])
})
