/*
 * Serves the product catalogue: searches, part details, categories, fitting vehicles, replacements
 * and warranties. A search filters and pages the raw goods first, using the table of fields, and
 * then converts the records of that page into one of two shapes: one with the caller's price for
 * ordering, one with the retail price for looking up parts. Categories, replacements and
 * warranties are built once when the module loads, so they do not follow later changes to the
 * goods.
 */
import type {
  CataloguePart,
  fetchActivityPartsPage,
  fetchApplyCarList,
  fetchDerivativeList,
  fetchPartPage,
  fetchPartTips,
  fetchProductModelList,
  fetchProductSeriesList,
  fetchReplaceMaterialList,
  getPartDetail,
  ReplaceMaterial,
  SparePart,
} from '@/api/goodsPart'
import type { fetchPartWarrantyPage, PartWarranty } from '@/api/productRecord'
import type { fetchActivityList } from '@/api/promotion'
import { fail, get, post } from '../../kit/calls'
import {
  activities,
  derivatives,
  fitting,
  goodsOf,
  listPrice,
  picturesOf,
  priceFor,
  retailPrice,
  spareParts,
  type Goods,
} from '../../world/goods'
import type { User } from '../../world/people'
import { pageOf, type Fields } from '../../kit/query'
import { stock } from '../../world/stock'
import { models, series, vehicles } from '../../world/vehicles'

/** The fields to search the catalogue by. */
const fields: Fields<Goods> = {
  // Each function reads from a product the value, or the list of values, that a search term of
  // this name is compared with.
  partCode: ({ code }) => code,
  partName: ({ name }) => name,
  partNameAndCode: ({ code, name }) => [code, name],
  product: ({ code, name }) => [code, name],
  // the part's own serial number, or the VIN of a matching vehicle
  vin: part => [
    ...stock.rows.filter(({ goods }) => goods === part).flatMap(({ serials }) => serials),
    ...vehicles.filter(({ model }) => part.models.includes(model.modelCode)).map(({ vin }) => vin),
  ],
  modelCode: part => part.models,
  // Contains codes and names alike, so the app can search for a model by either.
  productModel: part => fitting(part).flatMap(({ modelCode, modelName }) => [modelCode, modelName]),
  seriesCode: part => fitting(part).map(({ seriesCode }) => seriesCode),
  activityCode: ({ activity }) => activity?.id,
  // in these three fields, the app sends the names of categories instead of codes
  partOneCode: ({ category }) => category[0],
  partTwoCode: ({ category }) => category[1],
  derivativeCodeList: ({ category }) => category[0],
  // Given as text, in the same form as isOffShelfMall in the part details.
  isOffShelfMall: ({ isOff }) => (isOff ? '1' : '0'),
}

/**
 * A price of 0 means that there is none, so it is sent as null and not as a price of zero.
 */
const catalogued = (part: Goods, user: User): CataloguePart => ({
  partCode: part.code,
  partName: part.name,
  discountBackPrice: priceFor(user, part) || null,
  originalPrice: listPrice(part) || null,
  isSerialControlled: part.isSerial ? '1' : '0',
  applyCarVOList: fitting(part),
  leastQuantity: part.least,
  productPictureList: picturesOf(part),
  activityName: part.activity?.activityName,
  activityCode: part.activity?.id,
})

/**
 * The abbreviation is the name up to the first space or full-width bracket, so "Filter（A）" becomes
 * "Filter". A name with neither is kept whole.
 */
const described = (part: Goods): SparePart => ({
  id: part.id,
  partCode: part.code,
  partName: part.name,
  productAbbreviation: part.name.split(/[ （]/)[0],
  guidelinePrice: retailPrice(part) || undefined,
  isOffShelfMall: part.isOff ? '1' : '0',
  sparePartsRemarks: part.tip,
  productPictureList: picturesOf(part),
})

// ---- categories, in two levels

const sections = [derivatives, spareParts].flatMap((parts, type) =>
  [...new Set(parts.map(({ category }) => category[0]))].map((name, i) => ({
    id: `${type + 1}${i + 1}`,
    type: type + 1,
    name,
    children: [
      ...new Set(parts.filter(({ category }) => category[0] === name).map(part => part.category[1])),
    ],
  })),
)
/**
 * Ids grow by one position per level. Derivatives start with 1 and spare parts with 2, so the
 * third section of spare parts is "23", its first child is "231", and that child's code is
 * "FL231".
 */
const category = (id: string, derivativeName: string) => ({ id, derivativeName, derivativeCode: `FL${id}` })

// ---- further data about a part

/** The replacements for a part: parts of the same category for the same models. */
export const replacements = spareParts.flatMap((part): ReplaceMaterial[] => {
  // The first match in catalogue order is taken, so a part has at most one replacement. There may
  // be none.
  const other = spareParts.find(
    one =>
      one !== part &&
      one.category[1] === part.category[1] &&
      one.models.some(model => part.models.includes(model)),
  )
  // One row for each model that both parts fit. If the part fits models A and B and the other fits
  // B and C, there is one row, for B. Without a replacement the filter drops every model, which is
  // why other can be asserted below.
  return fitting(part)
    .filter(({ modelCode }) => other?.models.includes(modelCode))
    .map(({ modelCode, modelName }) => ({
      id: `T${part.id}`,
      beforePartCode: part.code,
      beforePartName: part.name,
      afterPartCode: other!.code,
      afterPartName: other!.name,
      replaceType: '1',
      modelCode,
      modelName,
    }))
})

/**
 * Two policies per part, with i pairing the period with its labels: the first runs from the
 * vehicle's activation, the second from the purchase of the part. A battery is tested for first,
 * so one that also has a serial number gets 24 and not 36. The second period is 12 for all parts.
 */
export const warranties = spareParts.flatMap((part): PartWarranty[] =>
  [part.isBattery ? 24 : part.isSerial ? 36 : 6, 12].map((warrantyPeriod, i) => ({
    id: `${part.id}${i}`,
    partCode: part.code,
    warrantyPeriod,
    basisTime: ['车辆激活日期', '备件购买日期'][i],
    qualityPolicyName: `${part.category[1]}${['整车', '备件'][i]}质保政策`,
    warrantyRuleId: `ZB${part.id}${i}`,
  })),
)

export default [
  post<typeof fetchActivityPartsPage>('/zentrik-goods-price/part/participateActivitiesPage')(
    ({ user, body }) => {
      // Converted first, so that 1 and "1" both select the derivatives.
      const parts = Number(body.isDerivative) === 1 ? derivatives : spareParts
      // Products that are off the shelf are removed before paging, so they take up no places on a
      // page.
      const page = pageOf(
        parts.filter(({ isOff }) => !isOff),
        body,
        fields,
        ['partName', 'partCode', 'partNameAndCode', 'vin'],
      )
      // Prices and pictures are worked out after paging, for the records of this page alone.
      return { ...page, records: page.records.map(part => catalogued(part, user)) }
    },
  ),
  post<typeof fetchPartTips>('/zentrik-goods-price/materialtips/getTipsDescribeByPartCode')(({ body }) => ({
    tipsDescribe: goodsOf(body.partCode)?.tip,
  })),
  get<typeof fetchProductSeriesList>('/zentrik-goods-price/productseries/list')(() => series),
  get<typeof fetchProductModelList>('/zentrik-goods-price/productmodel/productModelList')(({ query }) =>
    models.filter(
      ({ seriesCode }) => !query.seriesCodeList || query.seriesCodeList.split(',').includes(seriesCode),
    ),
  ),
  get<typeof fetchDerivativeList>('/zentrik-goods-price/derivative/list')(({ query }) =>
    query.parentId
      ? (sections.find(({ id }) => id === query.parentId)?.children ?? []).map((name, i) =>
          category(`${query.parentId}${i + 1}`, name),
        )
      : sections.filter(({ type }) => String(type) === query.type).map(({ id, name }) => category(id, name)),
  ),
  post<typeof fetchActivityList>('/zentrik-promotion/activity/listAll')(() => activities),

  post<typeof fetchPartPage>('/zentrik-goods-price/part/page')(({ body }) => {
    // Unlike the search for ordering, this one keeps parts that are off the shelf. The app can
    // tell them apart by isOffShelfMall.
    const page = pageOf(spareParts, body, fields)
    return { ...page, records: page.records.map(described) }
  }),
  get<typeof getPartDetail>('/zentrik-goods-price/part/detail')(({ query }) =>
    described(spareParts.find(({ id }) => id === query.id) ?? fail(500, '备件不存在或已删除')),
  ),
  post<typeof fetchApplyCarList>('/zentrik-goods-price/applycar/list')(({ body }) => {
    // An unknown code gives an empty list, not an error.
    const part = goodsOf(body.partCode)
    return part ? fitting(part) : []
  }),
  post<typeof fetchReplaceMaterialList>('/zentrik-goods-price/replacematerial/list')(
    ({ body }) => pageOf(replacements, body).records,
  ),
  post<typeof fetchPartWarrantyPage>('/zentrik-product-record/zentrik/partWarrantyInfo/pagePartWarrantyInfo')(
    ({ body }) => pageOf(warranties, body),
  ),
]
