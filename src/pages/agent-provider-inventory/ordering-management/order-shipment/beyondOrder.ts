import type { CodedLine } from '@/api/saleOrder'
import { countOf, type Collected, type UnitLine } from '@/components/stock/collected'
import { sumBy } from '@/utils/decimal'

/** The goods of a shipment that a store has not ordered, or not so many of, with the surplus. */
export function beyondOrder(lines: UnitLine<Collected>[], ordered: CodedLine[]) {
  // the name is all that every order has
  const keyOf = ({ pctCode, pctName }: Collected | CodedLine) =>
    ordered.every(line => line.pctCode) ? pctCode : pctName
  return [...new Set(lines.map(keyOf))]
    .map(key => {
      const shipped = lines.filter(line => keyOf(line) === key)
      const wanted = ordered.filter(line => keyOf(line) === key)
      const surplus = sumBy(shipped, countOf) - sumBy(wanted, ({ orderQty }) => Number(orderQty) || 0)
      return [shipped[0]!.pctName, surplus] as const
    })
    .filter(([, surplus]) => surplus > 0)
}
