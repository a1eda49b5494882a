import { sumBy } from './decimal'

/** So many of a product category. */
export type Counted = [categoryCode: string | null | undefined, quantity: unknown]

/** The category of batteries and accessories, among which the items of bundles count too. */
export const accessoryCategory = 'A03'
export const isAccessory = (categoryCode?: string | null) => categoryCode === accessoryCategory

const countOf = (goods: Counted[], ...codes: string[]) =>
  sumBy(goods, ([code, quantity]) => (codes.includes(code ?? '') ? quantity : 0))

/** As orders and forecasts count. */
export const countByKind = (goods: Counted[]) => ({
  vehicles: countOf(goods, 'A01', 'A02'),
  accessories: countOf(goods, accessoryCategory),
  shortTraffic: countOf(goods, 'A04'),
})
export type KindCounts = ReturnType<typeof countByKind>

/** As a warehouse counts: whatever is no accessory is a vehicle. */
export function countVehiclesAndParts(goods: Counted[]) {
  const parts = countOf(goods, accessoryCategory)
  return { vehicles: sumBy(goods, ([, quantity]) => quantity) - parts, parts }
}
