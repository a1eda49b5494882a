import { amountOf, bundleOf, type Bundle, type BundleItem } from './bundles'
import type { Variant } from './configurator'
import { accessoryCategory, countByKind, type Counted } from '@/utils/goodsKinds'
import { isTicked } from './ticks'
import type { CartModel, CompanyFee } from '@/api/saleCart'
import { exact } from '@/utils/decimal'
import { sameCode } from '@/utils/sameCode'
import { sortLettersFirst } from '@/utils/sortLettersFirst'

export type CartLine = Variant & { cartId: string; checked: boolean }

export interface CartEntry extends Omit<CartModel, 'products' | 'bundles'> {
  checked: boolean
  below: CartLine[]
  bundles: Bundle[]
}

interface CartBase {
  code: string
  checked: boolean
  below: CartEntry[]
}

/** The cart by production base. Everything with a quantity is ticked. */
export function cartOf(models: CartModel[]): CartBase[] {
  const codes = new Set(models.map(({ productOriginLocation }) => productOriginLocation))
  return sortLettersFirst([...codes], code => String(code ?? '')).map(code => ({
    code,
    checked: true,
    below: models
      .filter(({ productOriginLocation }) => productOriginLocation === code)
      .map(({ products, bundles, ...model }) => ({
        ...model,
        checked: true,
        below: (products ?? []).map(line => ({
          ...line,
          // the stock of a line is found by the model's code, which the cart has only in the model
          productModelCode: model.modelCode,
          pctQty: exact(line.pctQty),
          checked: true,
        })),
        bundles: (bundles ?? []).map(bundleOf),
      })),
  }))
}

const entriesIn = (cart: CartBase[]) => cart.flatMap(({ below }) => below)
const tickedLines = ({ below }: CartEntry) => below.filter(({ checked }) => checked)
const tickedItems = ({ bundles }: CartEntry) =>
  bundles.flatMap(({ checked, items }) => (checked ? items : []))

export function totalsOf(cart: CartBase[]) {
  const entries = entriesIn(cart)
  return {
    counts: countByKind(
      entries.flatMap(entry => [
        ...tickedLines(entry).map(({ pctQty }): Counted => [entry.categoryCode, pctQty]),
        ...tickedItems(entry).map(({ pctQty }): Counted => [accessoryCategory, pctQty]),
      ]),
    ),
    amount: amountOf([...entries.flatMap(tickedLines), ...entries.flatMap(tickedItems)]),
    // one ticked line with a hidden price is enough, since the total would reveal it
    isHidden: entries.some(one => sameCode(one.isPriceShow, 1) && (isTicked(one) || tickedLines(one).length)),
  }
}

/** The ticked lines with their stored quantities: the variants, then the items of bundles. */
export function settleLinesOf(cart: CartBase[]) {
  const entries = entriesIn(cart)
  return [
    ...entries
      .flatMap(tickedLines)
      .map(({ cartId, partCode, pctQty }) => ({ cartId, pctCode: partCode, pctQty })),
    ...entries
      .flatMap(tickedItems)
      .map(({ cartId, productCode, pctQty }) => ({ cartId: cartId ?? '', pctCode: productCode, pctQty })),
  ].filter(({ cartId }) => cartId)
}

/** What to delete: the ticked lines and bundles, and all bundles of a model that loses all its lines. */
export function deletionOf(cart: CartBase[]) {
  const entries = entriesIn(cart)
  return {
    ids: entries.flatMap(tickedLines).map(({ cartId }) => cartId),
    bundles: entries.flatMap(entry =>
      entry.bundles
        .filter(({ checked }) => checked || (entry.below.length && isTicked(entry)))
        .map(bundle => ({ entry, bundle })),
    ),
  }
}

export const itemParams = (sapCustomerCode: string, entry: CartEntry, bundle: Bundle, item: BundleItem) => ({
  cartType: '02' as const,
  id: item.cartId ?? '',
  pctCode: item.productCode,
  pctQty: item.pctQty,
  packageQty: bundle.packageQty,
  pctModelCode: entry.modelCode,
  globalCarStatus: entry.globalCarStatus,
  packageCode: bundle.packageCode,
  sapCustomerCode,
})

/** The missing amount at a sales company. */
export const shortfallOf = ({ pctFee, accountBalance }: CompanyFee) =>
  Math.max(0, exact(exact(pctFee) - exact(accountBalance)))
