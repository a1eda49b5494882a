/*
 * Answers the requests an agent makes while choosing what to order: the billing headers, the
 * filter options, the page of models, and the detail and stock of one model. Only the headers
 * depend on the user; the rest reads the shared lists of agentGoods. The page narrows the sold
 * models by the filters, and the code of a model found there then leads to its detail and stock
 * through soldModel.
 */
import type {
  fetchAgencyProductList,
  fetchAgencyProductSeriesList,
  fetchProductPageV2,
  ProductModel,
  queryProductCollections,
} from '@/api/goodsPrice'
import type {
  fetchCartInventoryQuantity,
  fetchSaleOrderHeaderList,
  getFinishedVehicleDetail,
  SaleOrderHeader,
} from '@/api/sale'
import { agentSeries, categories, collections, detailOf, sold, soldModel, stockOfModel } from './agentGoods'
import { headersOf } from '../../world/buyers'
import { get, post } from '../../kit/calls'
import { pageOf } from '../../kit/query'

/**
 * A missing or empty list sets no limit: ['L'] lets only code 'L' pass, while [] lets all codes
 * pass.
 */
const isOneOf = (wanted: string[] | undefined, code?: string) =>
  !wanted?.length || wanted.includes(code ?? '')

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
    // A model must meet all conditions at once. The name may match in part and in either case, and
    // a blank name matches every model.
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
    detailOf(soldModel(body.modelCode)),
  ),
  post<typeof fetchCartInventoryQuantity>('/zentrik-sale/cart/inventory/quantity')(({ body }) =>
    stockOfModel(soldModel(body.modelCode)),
  ),
]
