/*
 * Holds the cart lines of all agents in one collection and shapes them for display. Access is
 * narrowed by header or by user, and lineFor keeps equal requests on a single line. For display,
 * entriesOf groups the lines by model, packing and production base, and cartModel adds the model's
 * facts and its bundles to each group. Headers and articles are compared by identity, so a line
 * must refer to the shared objects and not to copies.
 */
import type { CartModel } from '@/api/saleCart'
import { articleOf, bundlesOf, hidesPrice, packings, soldModel, type Article } from './agentGoods'
import { fail } from '../../kit/calls'
import { Collection } from '../../kit/collection'
import { headersOf, type Header } from '../../world/buyers'
import type { User } from '../../world/people'
import { saleCompanies } from '../../world/vehicleAccounts'

/** A variant, or an item of a bundle, in an agent's cart for one billing header. */
export interface CartLine {
  id: string
  header: Header
  article: Article
  pctQty: number
  modelCode: string
  globalCarStatus: string
  /** Only set for items of bundles. */
  packageCode?: string
  /**
   * The number of bundles, kept on each stored item of the bundle, while pctQty counts the pieces
   * of that item.
   */
  packageQty?: number
}

const cart = new Collection<CartLine>([])

/**
 * A user who is no agent and a code that is not among the user's headers both end in the same
 * error.
 */
export const headerOf = (user: User, code?: string) =>
  (user.kind === 'agent' && headersOf(user).rows.find(one => one.sapCustomerCode === code)) ||
  fail(500, '抬头不存在')

export const cartOf = (header: Header) => cart.where(line => line.header === header)
/**
 * Covers all headers of the agent's department; for other kinds of users the result is empty.
 */
export const cartsOf = (user: User) =>
  cart.where(({ header }) => user.kind === 'agent' && header.merchantCode === user.department.code)

/** Finds the line for an article in the cart, or adds an empty one. */
export const lineFor = (wanted: Omit<CartLine, 'id' | 'pctQty' | 'packageQty'>) =>
  cart.rows.find(line => Object.entries(wanted).every(([field, value]) => line[field as 'id'] === value)) ??
  cart.insert({ ...wanted, pctQty: 0 })

/**
 * Accepts 0 and 5 but refuses -1, 1.5 and the string '5', because Number.isInteger does not
 * convert its argument.
 */
export const quantity = (value: unknown) =>
  Number.isInteger(value) && Number(value) >= 0 ? Number(value) : fail(400, '数量必须是不小于 0 的整数')

export const companyOf = ({ categoryCode }: Article) =>
  categoryCode === 'A03' ? saleCompanies.accessories : saleCompanies.vehicles

/** The lines with the same model, packing and production base. */
export interface Entry {
  modelCode: string
  globalCarStatus: string
  base: string
  products: CartLine[]
  /**
   * The items of bundles. They are in the first entry of their model and packing, because they have no production base.
   */
  items?: CartLine[]
}

/**
 * Works in two passes. Products come first and create the entries, so that bundle items can join
 * an entry that exists. Lines of one model and packing with the bases '3', '3' and '1' give two
 * entries, and only the first can hold bundle items.
 */
export function entriesOf(lines: CartLine[]): Entry[] {
  const entries: Entry[] = []
  const alike = (line: CartLine) =>
    entries.filter(one => one.modelCode === line.modelCode && one.globalCarStatus === line.globalCarStatus)
  function add(line: CartLine, base: string) {
    const { modelCode, globalCarStatus } = line
    // The search for similar entries runs before the new one is pushed, so only the first of its
    // model and packing gets a list of items.
    entries.push({
      modelCode,
      globalCarStatus,
      base,
      products: [],
      items: alike(line).length ? undefined : [],
    })
    return entries.at(-1)!
  }
  for (const line of lines.filter(({ packageCode }) => !packageCode)) {
    const base = line.article.variant!.productOriginLocation
    const entry = alike(line).find(one => one.base === base) ?? add(line, base)
    entry.products.push(line)
  }
  for (const line of lines.filter(({ packageCode }) => packageCode)) {
    // The first similar entry is the one with a list of items, which the next line relies on.
    // Without products of this model and packing, the model's first base is used.
    const entry = alike(line)[0] ?? add(line, soldModel(line.modelCode).bases[0]!)
    entry.items!.push(line)
  }
  // Drops an entry that has nothing but bundle items with a bundle count of 0. Products stay even
  // with a quantity of 0.
  return entries.filter(({ products, items }) => products.length || items?.some(line => line.packageQty))
}

export const packingName = (code: string) => packings.find(one => one.code === code)?.name

export function cartModel({ modelCode, globalCarStatus, base, products, items }: Entry): CartModel {
  const model = soldModel(modelCode)
  return {
    id: `${modelCode} ${base} ${globalCarStatus}`,
    modelCode,
    modelName: model.productModelName,
    productOriginLocation: base,
    globalCarStatus,
    globalCarStatusName: packingName(globalCarStatus),
    categoryCode: model.category,
    isPriceShow: hidesPrice(model) ? '1' : '0',
    modelPictures: model.pictures,
    products: products.map(({ id, article, pctQty }) => ({ ...article.variant!, cartId: id, pctQty })),
    bundles: (items ? bundlesOf(model) : []).map(({ productPackage, ...bundle }) => {
      // The bundles come from what the model offers, not from the cart, so a bundle that was never
      // added appears with quantities of 0 and no cart ids.
      const stored = items!.filter(({ packageCode }) => packageCode === productPackage.packageCode)
      const filled = productPackage.items.map(item => {
        const line = stored.find(({ article }) => article === articleOf(item.productCode))
        return { ...item, cartId: line?.id, pctQty: line?.pctQty ?? 0 }
      })
      return {
        ...bundle,
        packageQty: stored[0]?.packageQty ?? 0,
        productPackage: { ...productPackage, items: filled },
      }
    }),
  }
}
