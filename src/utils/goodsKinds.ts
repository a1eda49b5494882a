import { sumBy } from './decimal'

/** A product category and a quantity. */
export type Counted = [categoryCode: string | null | undefined, quantity: unknown]

/** The category of batteries and accessories. The items of bundles also count as accessories. */
export const accessoryCategory = 'A03'
export const isAccessory = (categoryCode?: string | null) => categoryCode === accessoryCategory

const countOf = (goods: Counted[], ...codes: string[]) =>
  sumBy(goods, ([code, quantity]) => (codes.includes(code ?? '') ? quantity : 0))

/** The quantities as orders and forecasts show them. */
export const countByKind = (goods: Counted[]) => ({
  vehicles: countOf(goods, 'A01', 'A02'),
  accessories: countOf(goods, accessoryCategory),
  shortTraffic: countOf(goods, 'A04'),
})
export type KindCounts = ReturnType<typeof countByKind>

/** The quantities as a warehouse shows them: everything except accessories is a vehicle. */
export function countVehiclesAndParts(goods: Counted[]) {
  const parts = countOf(goods, accessoryCategory)
  return { vehicles: sumBy(goods, ([, quantity]) => quantity) - parts, parts }
}
