import type { ProductCategory, ProductModel, ProductSeries } from '@/api/goodsPrice'
import type { AccessoryPackage, VehicleBundle, VehicleModel, VehicleStock, VehicleVariant } from '@/api/sale'
import type { GoodsSum } from '@/api/stockGoods'
import { dictionaries } from '../../world/dictionaries'
import type { Goods } from '../../world/goods'
import { fail } from '../../kit/calls'
import { picture } from '../../kit/pictures'
import { models, series } from '../../world/vehicles'

/** The goods that agents order from the maker: vehicles with their packing and certificate, and batteries. */

export const categories: ProductCategory[] = [
  { categoryCode: 'A01', categoryName: '电动摩托车' },
  { categoryCode: 'A02', categoryName: '电动自行车' },
  { categoryCode: 'A03', categoryName: '电池&配件' },
  { categoryCode: 'A04', categoryName: '短交通' },
]
const categoryOf: Record<string, string> = { L: 'A01', S: 'A01', M: 'A02', K: 'A02', T: 'A04', V: 'A04' }

export const agentSeries: ProductSeries[] = [
  ...series.map(({ seriesCode, seriesName }) => ({
    seriesCode,
    productSeriesAbbr: seriesCode === 'V' ? 'V-Go' : seriesName.slice(0, 2),
    productCategoryCode: categoryOf[seriesCode]!,
  })),
  // the winter models of "L", with the same name
  { seriesCode: 'LW', productSeriesAbbr: '领航', productCategoryCode: 'A01' },
]

export interface Sold extends ProductModel {
  category: string
  series?: string
  collection?: string
  /** The codes of the production bases. */
  bases: string[]
  price: number
}

const tags = [['新品', '有货'], ['引流'], ['计划'], ['有货'], []]
const pictures = (key: string, shape: 'vehicle' | 'battery' = 'vehicle') => [
  { pictureType: '1', pictureUrl: picture(shape, `${key} 1`) },
  { pictureType: '2', pictureUrl: picture(shape, key) },
]

export const sold: Sold[] = [
  ...models.flatMap(({ modelCode, modelName, seriesCode }, m) =>
    ['', ' 长续航', ' 冬季款'].map((edition, e) => ({
      modelId: String(7101 + m * 10 + e),
      productModelCode: `${modelCode}-${e + 1}`,
      productModelName: `${modelName}${edition}`,
      pictures: pictures(`${modelCode}${e}`),
      tags: tags[(m + e) % tags.length]!.map(tagName => ({ tagName })),
      category: categoryOf[seriesCode]!,
      series: seriesCode === 'L' && e === 2 ? 'LW' : seriesCode,
      collection: categoryOf[seriesCode] === 'A02' && e === 2 ? 'WINTER' : modelCode,
      bases: e ? ['1', '2'] : ['1', '2', '3'],
      price: 2199 + m * 310 + e * 260,
    })),
  ),
  ...['石墨烯电池', '锂电池', '快速充电器'].map((productModelName, i) => ({
    modelId: String(7201 + i),
    productModelCode: `E${i + 1}`,
    productModelName,
    pictures: pictures(productModelName, 'battery'),
    category: 'A03',
    bases: ['1', '2', '3'],
    price: 520 + i * 340,
  })),
]

export const soldModel = (code?: string) =>
  sold.find(({ productModelCode }) => productModelCode === code) ?? fail(500, '产品不存在或已下架')

export const collections = [
  ...models.map(({ modelCode, seriesCode }) => ({
    productCollection: modelCode,
    productCollectionName: modelCode,
    seriesCode,
    categoryCode: categoryOf[seriesCode]!,
    pictures: pictures(`${modelCode}0`),
  })),
  // a collection without a series in the list
  {
    productCollection: 'WINTER',
    productCollectionName: '冬季专区',
    seriesCode: 'W',
    categoryCode: 'A02',
    pictures: pictures('冬季'),
  },
]

// ---- the details of a model

export const packings = [
  { code: '02', name: '整车-含电池' },
  { code: '01', name: '裸车-无电' },
]
const colours = ['星空灰', '珍珠白', '曜石黑', '薄荷绿']

function variantsOf({ modelId, productModelCode, productModelName, bases, price }: Sold): VehicleVariant[] {
  const variant = { productModelCode, partName: productModelName }
  return bases.flatMap(base =>
    packings.flatMap((packing, p) =>
      ['A', 'B'].flatMap(version =>
        colours.slice(0, version === 'A' ? 4 : 2).map((color, c) => ({
          ...variant,
          id: `${modelId}${base}${p}${version}${c}`,
          partCode: `ZT${productModelCode}${base}${packing.code}${version}${c}`,
          productOriginLocation: base,
          globalCarStatus: packing.code,
          certifiedModel: `TDR${productModelCode}${version}`,
          color,
          channelPrice: price + (packing.code === '02' ? 680 : 0),
        })),
      ),
    ),
  )
}

const batteriesOf = ({ modelId, productModelCode, productModelName, price }: Sold): VehicleVariant[] =>
  ['48V12Ah', '60V20Ah', '72V45Ah'].flatMap((sellVoltageCapacity, i) =>
    ['天能', '超威'].map(batteryBrand => ({
      id: `${modelId}${i}${batteryBrand}`,
      partCode: `${productModelCode}${sellVoltageCapacity}${batteryBrand === '天能' ? 'T' : 'C'}`,
      partName: `${productModelName} ${sellVoltageCapacity}`,
      productModelCode,
      productOriginLocation: '1',
      globalCarStatus: '',
      certifiedModel: '',
      color: '',
      sellVoltageCapacity,
      batteryBrand,
      channelPrice: price + i * 180,
    })),
  )

const item = (
  productCode: string,
  productName: string,
  channelPrice: number,
  minCount = 1,
  maxCount = 2,
) => ({
  productCode,
  productName,
  channelPrice,
  minCount,
  maxCount,
})
const helmet = item('PJ101', '3C 认证头盔', 59.9)
const packages: AccessoryPackage[] = [
  {
    packageCode: 'PK01',
    packageName: '骑行安全包',
    items: [helmet, item('PJ102', 'U 型防盗锁', 32.5, 1, 1)],
  },
  {
    packageCode: 'PK02',
    packageName: '四季出行包',
    items: [helmet, item('PJ103', '双人雨衣', 45.8), item('PJ104', '挡风被', 68, 0.5, 1.5)],
  },
  { packageCode: 'PK03', packageName: '珍珠白专属包', items: [item('PJ105', '同色尾箱', 128, 1, 1)] },
]

export function bundlesOf(model: Sold): VehicleBundle[] {
  if (model.category === 'A03') return []
  const white = variantsOf(model).find(one => one.globalCarStatus === '01' && one.color === '珍珠白')!
  const general = { relationType: '1', relationCode: model.productModelCode }
  return [
    { ...general, bundleType: '0' },
    { ...general, bundleType: '1' },
    { relationType: '2', relationId: white.id, relationCode: white.partCode, bundleType: '0' },
  ].map((relation, i) => ({ id: `${model.modelId}9${i}`, ...relation, productPackage: packages[i]! }))
}

/** Whether the price is hidden. One model has not been announced yet. */
export const hidesPrice = (model?: Sold) => model?.productModelCode === 'S9-3'

export function detailOf(model: Sold): VehicleModel {
  const isVehicle = model.category !== 'A03'
  const products = isVehicle ? variantsOf(model) : batteriesOf(model)
  const origins = dictionaries.get('product_origin_location') ?? []
  return {
    modelCode: model.productModelCode,
    modelName: model.productModelName,
    categoryCode: model.category,
    modelPictures: model.pictures,
    isPriceShow: hidesPrice(model) ? '1' : '0',
    channelGuidePrice: model.price,
    wholesalePrice: model.price + 200,
    singleCarPrice: model.price + 900,
    productBrand: '岚拓',
    batteryType: '石墨烯',
    voltageCapacity: '72V45Ah',
    motorRatedPower: '1200W',
    productOriginLocations: origins
      .filter(({ dictKey }) => model.bases.includes(dictKey))
      .map(({ dictKey, dictValue }) => ({ code: dictKey, name: dictValue })),
    globalCarStatuses: isVehicle
      ? model.bases.flatMap(relationCode => packings.map(packing => ({ ...packing, relationCode })))
      : [],
    certifiedModels: isVehicle
      ? model.bases.flatMap(relationCode =>
          packings.flatMap(({ code: relationCode2 }) =>
            [...new Set(products.map(({ certifiedModel }) => certifiedModel))].map(code => ({
              code,
              name: code,
              relationCode,
              relationCode2,
            })),
          ),
        )
      : [],
    products,
    bundles: bundlesOf(model),
  }
}

/** The stock of a model. Some variants have neither stock nor planned production. */
export const stockOfModel = (model: Sold): VehicleStock[] =>
  variantsOf(model)
    .filter((_, i) => i % 9 !== 8)
    .map(({ partCode, productModelCode, productOriginLocation, globalCarStatus, certifiedModel }, i) => ({
      partCode,
      productModelCode,
      productOriginLocation,
      globalCarStatus,
      certifiedModel,
      handInventory: (i * 37) % 160,
      planningScheduling: (i % 4) * 60,
    }))

// ---- the same models as goods for shipping and stock

export interface Article extends Goods {
  categoryCode: string
  /** Both are undefined for the items of bundles. */
  model?: Sold
  variant?: VehicleVariant
}

const article = (code: string, name: string, price: number, more: Partial<Article>): Article => ({
  id: code,
  code,
  name,
  price,
  least: 1,
  shape: 'part',
  models: [],
  category: ['整车业务', '配件'],
  categoryCode: 'A03',
  isTraded: true,
  ...more,
})

/** `isSerial`: each unit has a code when the maker ships it. */
export const articles: Article[] = [
  ...sold.flatMap(model => {
    const isVehicle = model.category !== 'A03'
    const isCharger = model.productModelCode === 'E3'
    return (isVehicle ? variantsOf(model) : batteriesOf(model)).map(variant =>
      article(
        variant.partCode,
        `${variant.partName} ${variant.color || variant.batteryBrand}`,
        variant.channelPrice,
        {
          categoryCode: model.category,
          shape: isVehicle ? 'vehicle' : isCharger ? 'charger' : 'battery',
          isSerial: !isCharger,
          models: isVehicle ? [model.productModelCode.slice(0, 2)] : [],
          model,
          variant,
        },
      ),
    )
  }),
  ...[...new Set(packages.flatMap(({ items }) => items))].map(one =>
    article(one.productCode, one.productName, one.channelPrice, {}),
  ),
]

const byCode = new Map(articles.map(one => [one.code, one]))
export const articleOf = (code?: string) => byCode.get(code ?? '') ?? fail(500, '产品不存在或已下架')

/** The data of an article, with the field names of most replies. */
export const factsOf = ({ code, name, categoryCode, model, variant }: Article) => ({
  pctCode: code,
  pctName: name,
  pctModelCode: model?.productModelCode ?? code,
  pctModelName: model?.productModelName ?? name,
  categoryCode,
  color: variant?.color,
  sellVoltageCapacity: variant?.sellVoltageCapacity,
  batteryBrand: variant?.batteryBrand,
})

/** An article in a list of what is in stock without a code. */
export function goodsSumOf(article: Article, totalQty: number): GoodsSum {
  const { pctCode, pctName, pctModelCode, pctModelName, categoryCode } = factsOf(article)
  return {
    goodsCode: pctCode,
    goodsName: pctName,
    totalQty,
    pctModelCode,
    pctModelName,
    productCategoryCode: categoryCode,
    productCategoryName: categories.find(one => one.categoryCode === categoryCode)?.categoryName,
  }
}
