/*
 * Handles an agent's cart: counting, listing, adding, changing and deleting lines, and splitting
 * chosen lines by sales company. An account code is turned into a header by headerOf, which fails
 * if the user has no such header, and changes by id go through cartsOf, which holds only the
 * user's lines. Products and bundle items are stored as the same kind of line, found or created by
 * lineFor.
 */
import type { addSaleCartItem, updateSaleCartNum } from '@/api/sale'
import type { deleteVehicleCartLines, fetchCartCompanyFees, fetchVehicleCart } from '@/api/saleCart'
import { articleOf, soldModel } from './agentGoods'
import { cartModel, cartOf, cartsOf, companyOf, entriesOf, headerOf, lineFor, quantity } from './cart'
import { total } from './units'
import { fail, get, post } from '../../kit/calls'
import { vehicleAccountOf } from '../../world/vehicleAccounts'

export default [
  get<number>('/zentrik-sale/cart/merchant/cartCount')(
    ({ user, query }) =>
      cartsOf(user).rows.filter(
        line => !line.packageCode && line.header.sapCustomerCode === query.sapCustomerCode,
      ).length,
  ),
  get<typeof fetchVehicleCart>('/zentrik-sale/cart/merchant/finishedAutomobile/cartList')(
    ({ user, query }) => {
      const entries = entriesOf(cartOf(headerOf(user, query.sapCustomerCode)).rows.reverse())
      // An empty cart gives an empty list, not a group without entries.
      return entries.length ? [{ finishedAutomobileDetailList: entries.map(cartModel) }] : []
    },
  ),

  post<typeof addSaleCartItem>('/zentrik-sale/cart/merchant/addItem')(({ user, body }) => {
    // Articles without a variant are refused here; they can enter the cart only as items of a
    // bundle.
    const products = body.cartItemProductList.map(line => {
      const article = articleOf(line.pctCode)
      const { productModelCode, globalCarStatus } = article.variant ?? fail(500, '该产品不能单独订购')
      return { line, article, modelCode: productModelCode, globalCarStatus, count: quantity(line.pctQty) }
    })
    const items = body.cartItemPackageList.map(line => ({
      line,
      article: articleOf(line.partCode),
      modelCode: soldModel(line.pctModelCode).productModelCode,
      // a bundle has the same packing as the vehicles that it was added with
      globalCarStatus: products[0]?.globalCarStatus ?? '01',
      packageCode: line.packageCode,
      count: quantity(line.pctQty),
    }))
    // The headers are resolved for all lines before the loop below stores the first one, so an
    // unknown account leaves the cart unchanged.
    const added = [...products, ...items].map(one => ({
      ...one,
      header: headerOf(user, one.line.sapCustomerCode),
    }))
    // The request line and the count are taken out because lineFor compares and stores all fields
    // it is given.
    for (const { line, count, ...wanted } of added) {
      const stored = lineFor(wanted)
      stored.pctQty += count
      // Both quantities add up over repeated requests: 1 bundle in the cart and 2 more give 3.
      if (line.cartType === '02') stored.packageQty = (stored.packageQty ?? 0) + line.packageQty
    }
  }),
  post<typeof updateSaleCartNum>('/zentrik-sale/cart/updateCartNum')(({ user, body }) => {
    // Here the new quantity replaces the old one, unlike in addItem.
    const pctQty = quantity(body.pctQty)
    if (body.cartType === '01') return cartsOf(user).update(body.id, { pctQty }).id
    const packageQty = quantity(body.packageQty)
    // A bundle item is found by its content instead of its id, since it may not be in the cart
    // yet; lineFor then adds it.
    const { id } = lineFor({
      header: headerOf(user, body.sapCustomerCode),
      article: articleOf(body.pctCode),
      modelCode: soldModel(body.pctModelCode).productModelCode,
      globalCarStatus: body.globalCarStatus,
      packageCode: body.packageCode,
    })
    return cartsOf(user).update(id, { pctQty, packageQty }).id
  }),
  post<typeof deleteVehicleCartLines>('/zentrik-sale/cart/deleteCart')(({ user, query }) =>
    cartsOf(user).remove((query.ids ?? '').split(',')),
  ),

  post<typeof fetchCartCompanyFees>('/zentrik-sale/cart/saleOrgListByCartIds')(({ user, body }) => {
    const header = headerOf(user, body.sapCustomerCode)
    // Ids of lines under another header are ignored.
    const lines = cartOf(header).rows.filter(({ id }) => body.cartIdList.includes(id))
    // The set leaves one row per company: vehicles for 6000 and accessories for 200 give two rows
    // with these fees.
    return [...new Set(lines.reverse().map(({ article }) => companyOf(article)))].map(saleCompany => ({
      saleCompany,
      businessLicenseName: `${header.customerName} ${saleCompany}`,
      pctFee: total(lines, ({ article, pctQty }) =>
        companyOf(article) === saleCompany ? article.price * pctQty : 0,
      ),
      accountBalance: vehicleAccountOf(header, saleCompany, '10')?.accountBalance,
    }))
  }),
]
