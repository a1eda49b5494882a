import { expect, it } from 'vitest'
import { navigationOf } from './catalogue'
import {
  cartLinesOf,
  chooseBase,
  chooseCertified,
  choosePacking,
  configure,
  selectionOf,
  setVariant,
  variantsOnShow,
} from './configurator'
import { setPackages } from './bundles'
import type { VehicleBundle, VehicleModel } from '@/api/sale'

const variant = (
  id: string,
  productOriginLocation: string,
  globalCarStatus: string,
  certifiedModel: string,
) => ({
  id,
  productOriginLocation,
  globalCarStatus,
  certifiedModel,
  partCode: id,
  partName: id,
  productModelCode: 'M',
  color: id,
  channelPrice: 0.1,
})
const bundle = (id: string, bundleType: string, relationId?: string): VehicleBundle => ({
  id,
  bundleType,
  relationId,
  relationCode: relationId,
  relationType: relationId ? '2' : '1',
  productPackage: {
    packageCode: id,
    packageName: id,
    items: [{ productCode: 'I', productName: 'I', channelPrice: 0.2, minCount: 0.29, maxCount: 1 }],
  },
})
const model = (bundles: VehicleBundle[] = [bundle('general', '0')], categoryCode = 'A01'): VehicleModel => ({
  modelCode: 'M',
  modelName: 'M',
  categoryCode,
  bundles,
  productOriginLocations: ['1', '2'].map(code => ({ code, name: code })),
  globalCarStatuses: [
    { code: 'full', name: '整车', relationCode: '1' },
    { code: 'bare', name: '裸车-无电', relationCode: '1' },
    { code: 'bare', name: '裸车-无电', relationCode: '2' },
  ],
  certifiedModels: ['1 bare A', '1 bare B', '1 full A', '2 bare C'].map(text => {
    const [relationCode = '', relationCode2 = '', code = ''] = text.split(' ')
    return { relationCode, relationCode2, code, name: code }
  }),
  products: [
    variant('red', '1', 'bare', 'A'),
    variant('blue', '1', 'bare', 'B'),
    variant('grey', '2', 'bare', 'C'),
  ],
})

it.each([
  [undefined, 'A01', ['red']],
  ['2', 'A01', ['grey']],
  ['9', 'A01', []],
  ['9', 'A03', ['red', 'blue', 'grey']],
])('starts at base %s of a model in %s with %j', (base, category, shown) => {
  expect(variantsOnShow(configure(model([], category), base)).map(({ id }) => id)).toEqual(shown)
})

it('keeps quantities that are out of sight, with their packages, without sending them until the packing changes', () => {
  const chosen = configure(model())
  setVariant(chosen, chosen.variants[0]!, 100)
  expect(selectionOf(chosen)).toMatchObject({ carAmount: 100, packAmount: 100, totalPrice: 15.8 })
  chooseBase(chosen, '2')
  expect(cartLinesOf(chosen, 'S')).toMatchObject({
    cartItemProductList: [],
    cartItemPackageList: [{ packageQty: 0, pctQty: 0 }],
  })
  chooseBase(chosen, '1')
  setPackages(chosen.bundles[0]!, 60)
  chooseCertified(chosen, 'B')
  setVariant(chosen, chosen.variants[1]!, 2)
  expect(selectionOf(chosen)).toMatchObject({ carAmount: 2, packAmount: 2 })
  chooseCertified(chosen, 'A')
  expect(selectionOf(chosen)).toMatchObject({ carAmount: 100, packAmount: 60 })
  choosePacking(chosen, 'full')
  expect([chosen.variants[0]!.pctQty, selectionOf(chosen).bundles]).toEqual([0, []])
})

const ranked = [
  bundle('own 0', '0', 'red'),
  bundle('general 0', '0'),
  bundle('own 1', '1', 'red'),
  bundle('general 1', '1'),
]
it.each([0, 1, 2, 3])('carries a quantity into the first bundle by rank, from rank %i on', rank => {
  const chosen = configure(model([bundle('foreign', '0', 'blue'), ...ranked.slice(rank).reverse()]))
  setVariant(chosen, chosen.variants[0]!, 2)
  const { id, relationCode } = ranked[rank]!
  expect(cartLinesOf(chosen, 'S').cartItemPackageList).toMatchObject([
    { packageCode: id, packageQty: 2, pctCode: relationCode },
  ])
  chosen.bundles.at(-1)!.packageQty = 1
  setVariant(chosen, chosen.variants[0]!, 0)
  expect(chosen.bundles.at(-1)!.packageQty).toBe(0)
})

it('lists series of one name once, Latin names first', () => {
  const series = ['北', 'Z9', '爱', 'B2', '北'].map((productSeriesAbbr, i) => ({
    productSeriesAbbr,
    seriesCode: `${i}`,
    productCategoryCode: 'A01',
  }))
  const [category] = navigationOf([{ categoryCode: 'A01', categoryName: '' }], series, [])
  expect(category!.series.map(({ name, codes }) => `${name} ${codes.join()}`)).toEqual([
    'B2 3',
    'Z9 1',
    '爱 2',
    '北 0,4',
  ])
})
