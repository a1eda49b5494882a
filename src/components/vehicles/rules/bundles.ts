import type { AccessoryPackage, VehicleBundle } from '@/api/sale'
import { sumBy, exact, times } from '@/utils/decimal'

export type BundleItem = Omit<AccessoryPackage['items'][number], 'pctQty'> & { pctQty: number }

/** A bundle with the user's choices. */
export interface Bundle extends Omit<VehicleBundle, 'packageQty' | 'productPackage'> {
  packageCode: string
  packageName: string
  items: BundleItem[]
  packageQty: number
  checked: boolean
}

export const bundleOf = ({ productPackage, packageQty, ...bundle }: VehicleBundle): Bundle => ({
  ...bundle,
  ...productPackage,
  items: (productPackage?.items ?? []).map(item => ({ ...item, pctQty: exact(item.pctQty) })),
  packageQty: exact(packageQty),
  checked: exact(packageQty) > 0,
})

/** The minimum and maximum of an item for this many packages. Both may be fractions. */
export const rangeOf = ({ minCount, maxCount }: BundleItem, packageQty: number) =>
  [times(minCount, packageQty), times(maxCount, packageQty)] as const

/** Sets the number of packages. Each item is reset to its minimum. */
export function setPackages(bundle: Bundle, packageQty: number) {
  bundle.packageQty = packageQty
  for (const item of bundle.items) item.pctQty = Math.floor(rangeOf(item, packageQty)[0])
}

export const amountOf = (lines: { channelPrice: number; pctQty: number }[]) =>
  sumBy(lines, ({ channelPrice, pctQty }) => channelPrice * pctQty)
