import { sumFigures } from './sum'

const categoriesOf = { vehicles: ['A01', 'A02'], accessories: ['A03'], shortDistance: ['A04'] }

export type GoodsKind = keyof typeof categoriesOf

/** How many units of each kind an agent's lines hold. A line of any other category counts nowhere. */
export function totalsByKind<Line>(
  lines: readonly Line[] | null | undefined,
  category: (line: Line) => string | null | undefined,
  quantity: (line: Line) => unknown,
): Record<GoodsKind, number> {
  const total = (kind: GoodsKind) =>
    sumFigures(lines, line => (categoriesOf[kind].includes(category(line) ?? '') ? quantity(line) : 0))
  return {
    vehicles: total('vehicles'),
    accessories: total('accessories'),
    shortDistance: total('shortDistance'),
  }
}
