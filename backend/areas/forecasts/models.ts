/*
 * Builds the forecast rows once, when the module loads, and answers queries from that list. Each
 * sold model's products are first narrowed to one production base and certified model, then split
 * by packing status, so one model can give several entries with the same model code. A query
 * filters the entries, copies those that match and narrows the products in the copies, which
 * leaves the shared list as it was.
 */
import type { ForecastProduct, ModelForecastQuery, ModelForecastRow } from '@/api/saleForecast'
import { picture } from '../../kit/pictures'
import { detailOf, sold } from '../vehicles/agentGoods'

/** The models in a forecast: each type of packing of a model, from its first production base. */

interface Product extends ForecastProduct {
  partName: string
  suggestQuantity: number
}

interface Model extends ModelForecastRow {
  channelGuidePrice: number
  series?: string
  collection?: string
  products: Product[]
}

/** Invented numbers that depend only on the product's code, so they are the same in every call. */
function figuresOf(partCode: string) {
  // Each step stays below 9973, so long codes cannot overflow. For the code "AB" the sum is 65,
  // then (65 * 31 + 66) % 9973 = 2081. That gives a history of 2081 % 48 = 17, a stock of 2081 %
  // 23 = 11 and a prediction of 20, so 9 are suggested and the end inventory is 0, not -9.
  const seed = [...partCode].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 9973, 0)
  const [historyActive, stock] = [seed % 48, seed % 23]
  const predictActive = Math.round(historyActive * 1.15)
  return {
    historyActive,
    predictActive: String(predictActive),
    predictNextMonthBeginInventory: stock,
    predictNextMonthEndInventory: Math.max(0, stock - predictActive),
    suggestQuantity: Math.max(0, predictActive - stock),
  }
}

export const models = sold.flatMap(model => {
  const { products, globalCarStatuses } = detailOf(model)
  const first = products![0]!
  // If the product list is empty, the callback does not run, so the missing first product does no
  // harm and the model simply gives no entry.
  const variants = products!.filter(
    one =>
      one.productOriginLocation === first.productOriginLocation &&
      one.certifiedModel === first.certifiedModel,
  )
  return [...new Set(variants.map(one => one.globalCarStatus))].map((globalCarStatus): Model => {
    // Has at least one product, because the status was taken from these same variants. The price
    // of the entry relies on that.
    const packed = variants.filter(one => one.globalCarStatus === globalCarStatus)
    return {
      modelCode: model.productModelCode,
      modelName: model.productModelName,
      modelPictureUrl: model.pictures?.[0]?.pictureUrl,
      channelGuidePrice: Number(packed[0]!.channelPrice),
      categoryCode: model.category,
      globalCarStatus,
      series: model.series,
      collection: model.collection,
      products: packed.map(({ id, partCode, partName, color, sellVoltageCapacity, batteryBrand }) => ({
        id,
        partCode,
        partName: `${partName} ${color || batteryBrand}`,
        picture: picture(color ? 'vehicle' : 'battery', partCode),
        color,
        sellVoltageCapacity,
        batteryBrand,
        productCategoryCode: model.category,
        globalCarStatusLabel: globalCarStatuses?.find(({ code }) => code === globalCarStatus)?.name,
        ...figuresOf(partCode),
      })),
    }
  })
})

/**
 * A missing or empty list of codes sets no limit.
 */
const allows = (codes: unknown[] | undefined, code: unknown) => !codes?.length || codes.includes(code)

export const modelsFor = (query: Omit<ModelForecastQuery, 'items'>) =>
  models
    .filter(
      model =>
        allows(query.modelCodes, model.modelCode) &&
        allows(query.globalCarStatusList, model.globalCarStatus) &&
        allows(query.productCategoryCodes, model.categoryCode) &&
        allows(query.productSeriesCodes, model.series) &&
        allows(query.productCollections, model.collection),
    )
    .map(model => ({
      ...model,
      products: model.products.filter(product => allows(query.partCodeList, product.partCode)),
    }))
    .filter(model => model.products.length)
