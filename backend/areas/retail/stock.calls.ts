import type { fetchVehicleStockStatistics } from '@/api/stock'
import type { storeGoodsSumPage } from '@/api/stockGoods'
import type { fetchVehicleStockPage, getVehicleStockDetail, VehicleStockRow } from '@/api/stockVehicles'
import './seeds'
import { fail, post } from '../../kit/calls'
import { matches, pageOf, type Fields } from '../../kit/query'
import { departments, type Department, type User } from '../../world/people'
import { isVisible, stock, type Stock } from '../../world/stock'
import { series } from '../../world/vehicles'
import { articleOf, articles, categories, factsOf, goodsSumOf, type Article } from '../vehicles/agentGoods'
import { total, uncodedStock, units } from '../vehicles/units'

const heldFor = (user: User) =>
  stock.where(isVisible(user)).rows.filter(({ goods, totalQty }) => goods.isTraded && totalQty > 0)

const categoryOf = ({ goodsCode }: Stock) => articleOf(goodsCode).categoryCode
const piecesIn = (lines: Stock[]) => total(lines, line => line.totalQty)
const warehouseTypeOf = ({ owner }: Stock) => (owner.merchant ? 2 : 1)

const fields: Fields<Stock> = {
  warehouseType: warehouseTypeOf,
  ownerCode: ({ owner }) => owner.code,
  productCategoryCode: categoryOf,
  productSeriesCode: ({ goodsCode }) => articleOf(goodsCode).model?.series,
  pctModelName: ({ goodsCode }) => factsOf(articleOf(goodsCode)).pctModelName,
}

const brands: Record<string, string> = { A01: '岚拓电动', A02: '岚拓电自' }

function rowOf(article: Article, totalQty: number): VehicleStockRow {
  const { pctModelName, color } = factsOf(article)
  const name = series.find(({ seriesCode }) => article.model?.series?.startsWith(seriesCode))?.seriesName
  const productSeriesName = name && (brands[article.categoryCode] ?? '') + name
  // batteries of a model differ only in capacity and brand, which are part of their names
  return {
    goodsCode: article.code,
    productSeriesName,
    pctModelName: color ? pctModelName : article.name,
    color,
    totalQty,
  }
}

/** Whether the store is run by its agent. All others are franchises. */
const isCompanyStore = ({ code }: Department) => code === 'MD320571'

export default [
  post<typeof fetchVehicleStockPage>('/zentrik-stock/zentrik/stock/app/page')(({ user, body }) => {
    const held = heldFor(user)
    const found = held.filter(line => matches(line, body.items, fields))
    const rows = [...new Set(found.map(({ goodsCode }) => goodsCode))]
      .sort()
      .reverse()
      .map(code => rowOf(articleOf(code), piecesIn(found.filter(({ goodsCode }) => goodsCode === code))))

    const anyCategory = body.items?.filter(({ field }) => field !== 'productCategoryCode')
    const counted = held.filter(line => matches(line, anyCategory, fields))
    const categoryCountList = categories.map(({ categoryCode }) => ({
      productCategoryCode: categoryCode,
      totalQty: piecesIn(counted.filter(line => categoryOf(line) === categoryCode)),
    }))
    return { ...pageOf(rows, { current: body.current, size: body.size }), categoryCountList }
  }),

  post<typeof getVehicleStockDetail>('/zentrik-stock/zentrik/stock/app/detail')(({ user, body }) => {
    const { code, name } = articleOf(body.goodsCode)
    const owner = departments.find(one => one.code === body.ownerCode)
    if (body.ownerCode && !(owner && isVisible(user)({ owner }))) fail(500, '无权查看该库存')
    const stockSerialList = heldFor(user)
      .filter(line => line.goodsCode === code && warehouseTypeOf(line) === body.warehouseType)
      .filter(line => !owner || line.owner === owner)
      .flatMap(({ serials }) => serials)
      .map(serialNumber => ({ serialNumber, createTime: units.get(serialNumber)?.since }))
    return { goodsCode: code, goodsName: name, stockSerialList }
  }),

  post<typeof storeGoodsSumPage>('/zentrik-stock/zentrik/stock/storeGoodsSumPage')(({ user, body }) => {
    const held = heldFor(user).map(({ goods }) => goods)
    const rows = articles
      .filter(article => held.includes(article) && uncodedStock(user.department, article) > 0)
      .map(article => goodsSumOf(article, uncodedStock(user.department, article)))
    return pageOf(rows, body)
  }),

  post<typeof fetchVehicleStockStatistics>('/zentrik-stock/zentrik/stock/vehicleStockStatistics')(
    ({ user }) => {
      const vehicles = heldFor(user).filter(line => categoryOf(line) !== 'A03')
      const at = (place: (owner: Department) => unknown) =>
        piecesIn(vehicles.filter(({ owner }) => place(owner)))
      return {
        merchantQuantity: at(owner => !owner.merchant),
        directStoreQuantity: at(isCompanyStore),
        leagueStoreQuantity: at(owner => owner.merchant && !isCompanyStore(owner)),
      }
    },
  ),
]
