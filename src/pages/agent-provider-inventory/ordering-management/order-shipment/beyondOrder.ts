import type { CodedLine, StoreOrderDetail } from '@/api/saleOrder'
import { countOf, type Collected, type UnitLine } from '@/components/stock/collected'
import { sumBy } from '@/utils/decimal'
import { listOf } from '@/utils/listOf'
import { sameCode } from '@/utils/sameCode'
import { unshipped } from './shipTo'

/** The goods of a shipment that an order does not wait for, or not for so many, with the surplus. */
export function beyondOrder(lines: UnitLine<Collected>[], { orderStatus, orderItemList }: StoreOrderDetail) {
  const isWaiting = sameCode(orderStatus, unshipped)
  const ordered = isWaiting ? listOf<CodedLine>(orderItemList) : []
  // nothing is known of an order without lines
  if (isWaiting && !ordered.length) return []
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
