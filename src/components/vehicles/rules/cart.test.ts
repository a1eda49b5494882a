import { expect, it } from 'vitest'
import { cartOf, deletionOf, settleLinesOf, shortfallOf, totalsOf } from './cart'
import { stockOf } from './configurator'
import { countVehiclesAndParts } from '@/utils/goodsKinds'
import { isTicked, tick } from './ticks'
import type { VehicleStock } from '@/api/sale'
import type { CartModel } from '@/api/saleCart'

const line = (cartId: string, pctQty: string) => ({ cartId, partCode: cartId, pctQty, channelPrice: 0.1 })
const bundle = (id: string, packageQty: number) => ({
  id,
  packageQty,
  productPackage: {
    items: [{ cartId: packageQty ? id : null, productCode: id, pctQty: packageQty, channelPrice: 0.2 }],
  },
})
const sample = () =>
  cartOf([
    { productOriginLocation: '无锡', categoryCode: 'A04', products: null, bundles: [bundle('alone', 1)] },
    {
      productOriginLocation: 'TJ',
      modelCode: 'M5',
      categoryCode: 'A02',
      isPriceShow: '1',
      products: [line('a', '1'), line('b', '2')],
      bundles: [bundle('full', 3), bundle('empty', 0)],
    },
  ] as unknown as CartModel[])

it('adds up what is ticked, and settles the variants before the items', () => {
  const cart = sample()
  expect(totalsOf(cart)).toEqual({
    counts: { vehicles: 3, accessories: 4, shortTraffic: 0 },
    amount: 1.1,
    isHidden: true,
  })
  cart[0]!.below[0]!.bundles[1]!.checked = true
  expect(settleLinesOf(cart).map(({ cartId }) => cartId)).toEqual(['a', 'b', 'full', 'alone'])
  expect(shortfallOf({ saleCompany: '', pctFee: '0.3', accountBalance: 0.1 })).toBe(0.2)
})

it("finds a line's stock by the code of its model", () => {
  const rows = ['K3', 'M5'].map(productModelCode => ({ partCode: 'a', productModelCode }) as VehicleStock)
  expect(stockOf(sample()[0]!.below[0]!.below[0]!, rows)).toBe(rows[1])
})

it('passes a tick down to lines and filled bundles, and up from the lines alone', () => {
  const cart = sample()
  const [base] = cart
  const model = base!.below[0]!
  tick(model.below[0]!, false)
  expect([isTicked(model), isTicked(base!), totalsOf(cart).isHidden]).toEqual([false, false, true])
  tick(base!, false)
  expect(totalsOf(cart).isHidden).toBe(false)
  tick(base!, true)
  expect(model.bundles.map(({ checked }) => checked)).toEqual([true, false])
  tick(model.bundles[0]!, false)
  expect(isTicked(base!)).toBe(true)
})

it('orders the bundles of a model without lines only while the model is ticked', () => {
  const cart = sample()
  const ordered = (checked: boolean) => {
    for (const base of cart) tick(base, checked)
    return settleLinesOf(cart).map(({ cartId }) => cartId)
  }
  expect([ordered(false), ordered(true)]).toEqual([[], ['a', 'b', 'full', 'alone']])
})

it('deletes all bundles of a model that loses its lines, and of one without lines only those ticked', () => {
  const cart = sample()
  tick(cart[1]!.below[0]!.bundles[0]!, false)
  const { ids, bundles } = deletionOf(cart)
  expect([ids, bundles.map(({ bundle }) => bundle.id)]).toEqual([
    ['a', 'b'],
    ['full', 'empty'],
  ])
})

it('counts as a vehicle in a warehouse whatever is no accessory', () => {
  expect(
    countVehiclesAndParts([
      ['A01', '2'],
      ['A04', 3],
      [null, 1],
      ['A03', 5],
    ]),
  ).toEqual({ vehicles: 6, parts: 5 })
})
