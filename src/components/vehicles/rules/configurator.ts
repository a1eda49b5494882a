import { amountOf, bundleOf, setPackages, type Bundle } from './bundles'
import { isAccessory } from '@/utils/goodsKinds'
import type { CartPackageLine, CartProductLine, VehicleModel, VehicleStock, VehicleVariant } from '@/api/sale'
import { sumBy } from '@/utils/decimal'
import { sameCode } from '@/utils/sameCode'

export interface Variant extends VehicleVariant {
  pctQty: number
  /** The packages that went out of sight with this variant. Undefined while it is visible. */
  hiddenPackages?: number
}

/** The user's choices for a model. */
export interface Configuration {
  model: VehicleModel
  base: string
  packing: string
  certified: string
  variants: Variant[]
  bundles: Bundle[]
}

/** The packing that most agents order. It is offered first. */
const barePacking = '裸车-无电'

export function packingsOf({ model, base }: Configuration) {
  const offered = (model.globalCarStatuses ?? []).filter(({ relationCode }) => sameCode(relationCode, base))
  return offered.sort((a, b) => Number(b.name === barePacking) - Number(a.name === barePacking))
}

export const certifiedOf = ({ model, base, packing }: Configuration) =>
  (model.certifiedModels ?? []).filter(
    one => sameCode(one.relationCode, base) && sameCode(one.relationCode2, packing),
  )

export const variantsOnShow = ({ model, variants, base, packing, certified }: Configuration) =>
  variants.filter(
    one =>
      isAccessory(model.categoryCode) ||
      (sameCode(one.productOriginLocation, base) &&
        sameCode(one.globalCarStatus, packing) &&
        sameCode(one.certifiedModel, certified)),
  )

export function configure(model: VehicleModel, baseCode?: string): Configuration {
  const chosen = {
    model,
    base: '',
    packing: '',
    certified: '',
    variants: (model.products ?? []).map(one => ({ ...one, pctQty: 0 })),
    bundles: (model.bundles ?? []).map(bundleOf),
  }
  chooseBase(chosen, baseCode || (model.productOriginLocations?.[0]?.code ?? ''))
  empty(chosen)
  return chosen
}

function empty({ variants, bundles }: Configuration) {
  for (const variant of variants) Object.assign(variant, { pctQty: 0, hiddenPackages: undefined })
  for (const bundle of bundles) {
    bundle.checked = false
    setPackages(bundle, 0)
  }
}

export function chooseBase(chosen: Configuration, base: string) {
  chosen.base = base
  choosePacking(chosen, packingsOf(chosen)[0]?.code ?? chosen.packing)
}

export function choosePacking(chosen: Configuration, packing: string) {
  if (packing !== chosen.packing) empty(chosen)
  chosen.packing = packing
  chooseCertified(chosen, certifiedOf(chosen)[0]?.code ?? chosen.certified)
}

/** Packages that were added for a variant go out of sight with it, and come back with it. */
export function chooseCertified(chosen: Configuration, certified: string) {
  chosen.certified = certified
  const shown = variantsOnShow(chosen)
  for (const variant of chosen.variants) {
    const bundle = bundleFor(chosen, variant)
    const isHidden = !shown.includes(variant)
    if (!bundle || isHidden === (variant.hiddenPackages !== undefined)) continue
    const moved = variant.hiddenPackages ?? Math.min(bundle.packageQty, variant.pctQty)
    variant.hiddenPackages = isHidden ? moved : undefined
    if (moved) setPackages(bundle, bundle.packageQty + (isHidden ? -moved : moved))
  }
}

/** Type "0" before type "1", and in each type the variant's own bundle before a general one. */
function bundleFor({ bundles }: Configuration, variant: Variant) {
  const isOwn = (one: Bundle) => sameCode(one.relationType, 2) && sameCode(one.relationId, variant.id)
  const isGeneral = (one: Bundle) => sameCode(one.relationType, 1)
  return [0, 1].flatMap(type =>
    [isOwn, isGeneral].flatMap(fits => bundles.filter(one => sameCode(one.bundleType, type) && fits(one))),
  )[0]
}

/** Sets the quantity of a variant. The difference is also added to one bundle. */
export function setVariant(chosen: Configuration, variant: Variant, quantity: number) {
  const bundle = bundleFor(chosen, variant)
  if (bundle) {
    bundle.checked = true
    setPackages(bundle, Math.max(0, bundle.packageQty + quantity - variant.pctQty))
  }
  variant.pctQty = quantity
}

/**
 * The variants and bundles to order. Variants that are not visible at the moment keep their quantities but are left
 * out.
 */
export function selectionOf(chosen: Configuration) {
  const variants = variantsOnShow(chosen).filter(({ pctQty }) => pctQty)
  const bundles = chosen.bundles.filter(({ checked }) => checked)
  return {
    variants,
    bundles,
    carAmount: sumBy(variants, 'pctQty'),
    packAmount: sumBy(bundles, 'packageQty'),
    totalPrice: amountOf([...variants, ...bundles.flatMap(({ items }) => items)]),
  }
}

export function cartLinesOf(chosen: Configuration, sapCustomerCode: string) {
  const { variants, bundles } = selectionOf(chosen)
  const line = { sapCustomerCode, pctModelCode: chosen.model.modelCode, pctModelName: chosen.model.modelName }
  return {
    sapCustomerCode,
    cartItemProductList: variants.map(
      ({ partCode, partName, pctQty, color, globalCarStatus }): CartProductLine => ({
        ...line,
        cartType: '01',
        pctCode: partCode,
        pctName: partName,
        pctQty,
        color,
        globalCarStatus,
      }),
    ),
    cartItemPackageList: bundles.flatMap(({ packageCode, packageName, packageQty, items, ...bundle }) =>
      items.map((item): CartPackageLine => ({
        ...line,
        cartType: '02',
        packageCode,
        packageName,
        packageQty,
        partCode: item.productCode,
        partName: item.productName,
        pctQty: item.pctQty,
        pctCode: sameCode(bundle.relationType, 2) ? bundle.relationCode : undefined,
      })),
    ),
  }
}

export const stockOf = (variant: VehicleVariant, stock: VehicleStock[]) =>
  stock.find(row =>
    (
      ['partCode', 'productModelCode', 'productOriginLocation', 'globalCarStatus', 'certifiedModel'] as const
    ).every(field => String(row[field] ?? '') === String(variant[field] ?? '')),
  )

/** The capacity and brand of a battery, or the colour of a vehicle. */
export const variantName = (
  { color, sellVoltageCapacity, batteryBrand }: Partial<VehicleVariant>,
  categoryCode?: string,
) => (isAccessory(categoryCode) ? [sellVoltageCapacity, batteryBrand].join(' ') : (color ?? ''))
