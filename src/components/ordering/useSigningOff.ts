import type { ShippedLine } from '@/api/aftersaleOrder'
import { signOrder } from '@/api/aftersaleShipment'
import type { Latest } from '@/utils/useLatest'
import { useWrite } from '@/utils/useWrite'

interface Shipped {
  orderNo: string
  pendSignItemList: ShippedLine[]
}

/** Signs for the goods that the user saw as waiting, except those that a colleague has signed for meanwhile. */
export function useSigningOff(
  record: Latest<Shipped | null>,
  itemsOf = (lines: ShippedLine[]): Partial<ShippedLine>[] => lines,
) {
  const write = useWrite()
  return () => {
    const { orderNo, pendSignItemList } = record.data!
    const seen = pendSignItemList.map(({ shipItemId }) => shipItemId)
    const waiting = () => record.data!.pendSignItemList.filter(({ shipItemId }) => seen.includes(shipItemId))
    return write(signOrder, () => ({ orderNo, signItems: itemsOf(waiting()) }), {
      key: `order ${orderNo}`,
      over: record,
      open: () => waiting().length,
      arrived: () => !waiting().length,
    })
  }
}
