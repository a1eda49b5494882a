import type {
  fetchAgencyProductList,
  fetchAgencyProductSeriesList,
  fetchProductPageV2,
  ProductModel,
  queryProductCollections,
} from '@/api/goodsPrice'
import type {
  addSaleCartItem,
  fetchCartInventoryQuantity,
  fetchSaleOrderHeaderList,
  getFinishedVehicleDetail,
  SaleOrderHeader,
  updateSaleCartNum,
} from '@/api/sale'
import { agentSeries, categories, collections, detailOf, sold, stockOfModel } from './agentGoods'
import { headersOf } from '../../world/buyers'
import { fail, get, post } from '../../kit/calls'
import { Collection } from '../../kit/collection'
import type { Department, User } from '../../world/people'
import { pageOf } from '../../kit/query'

/** Vehicles ("01") and the parts of accessory packages ("02") that an agent collected for one account. */
interface CartLine {
  id: string
  owner: Department
  sapCustomerCode?: string
  cartType: '01' | '02'
  pctCode?: string
  pctQty: number
}
const cart = new Collection<CartLine>([])
const cartOf = ({ department }: User) => cart.where(({ owner }) => owner === department)

function add(user: User, { pctQty, ...added }: Omit<CartLine, 'id' | 'owner'>) {
  const line = cartOf(user).rows.find(
    ({ sapCustomerCode, cartType, pctCode }) =>
      sapCustomerCode === added.sapCustomerCode && cartType === added.cartType && pctCode === added.pctCode,
  )
  if (line) line.pctQty += pctQty
  else cart.insert({ owner: user.department, pctQty, ...added })
}

const isOneOf = (wanted: string[] | undefined, code?: string) =>
  !wanted?.length || wanted.includes(code ?? '')

const modelOf = (code: string) =>
  sold.find(({ productModelCode }) => productModelCode === code) ?? fail(500, '产品不存在或已下架')

export default [
  get<typeof fetchSaleOrderHeaderList>('/zentrik-sale/order/headerList')(({ user }): SaleOrderHeader[] =>
    headersOf(user).rows.map(({ sapCustomerCode, customerName = '', isDefaultHeader }) => ({
      sapCustomerCode,
      customerName,
      isDefaultAgentHeader: Number(isDefaultHeader),
    })),
  ),
  get<typeof fetchAgencyProductList>('/zentrik-goods-price/agency/product/list')(() => categories),
  get<typeof fetchAgencyProductSeriesList>('/zentrik-goods-price/agency/product/series-list')(
    () => agentSeries,
  ),
  post<typeof queryProductCollections>('/zentrik-goods-price/agency/product/product-collection-query')(
    () => collections,
  ),
  post<typeof fetchProductPageV2>('/zentrik-goods-price/product/page-v2')(({ body }) => {
    const { current, size, productOriginLocation, productModelName = '' } = body
    const found = sold.filter(
      model =>
        (!productOriginLocation || model.bases.includes(productOriginLocation)) &&
        isOneOf(body.productCategoryCodes, model.category) &&
        isOneOf(body.productSeriesCodes, model.series) &&
        isOneOf(body.productCollections, model.collection) &&
        model.productModelName.toLowerCase().includes(productModelName.trim().toLowerCase()),
    )
    return pageOf<ProductModel>(found, { current, size })
  }),
  post<typeof getFinishedVehicleDetail>('/zentrik-sale/cart/finishedAutomobileDetail')(({ body }) =>
    detailOf(modelOf(body.modelCode)),
  ),
  post<typeof fetchCartInventoryQuantity>('/zentrik-sale/cart/inventory/quantity')(({ body }) =>
    stockOfModel(modelOf(body.modelCode)),
  ),

  get<number>('/zentrik-sale/cart/merchant/cartCount')(
    ({ user, query }) =>
      cartOf(user).rows.filter(
        ({ cartType, sapCustomerCode }) =>
          cartType === query.cartType && sapCustomerCode === query.sapCustomerCode,
      ).length,
  ),
  post<typeof addSaleCartItem>('/zentrik-sale/cart/merchant/addItem')(({ user, body }) => {
    for (const line of body.cartItemProductList) add(user, line)
    for (const { partCode, ...line } of body.cartItemPackageList) add(user, { ...line, pctCode: partCode })
  }),
  post<typeof updateSaleCartNum>('/zentrik-sale/cart/updateCartNum')(
    ({ user, body }) =>
      (body.id
        ? cartOf(user).update(body.id, { pctQty: body.pctQty })
        : cart.insert({ owner: user.department, ...body })
      ).id,
  ),
]
