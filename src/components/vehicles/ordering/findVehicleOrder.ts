/*
 * Gives `traceOfNew` what it needs to recognise a sent order among those in the backend. The sent
 * products become texts such as 'A 2', and the order numbers of the list are the candidates. The
 * lines of a candidate are then compared with these texts, first by code and then by code and
 * quantity.
 */
import type { SettleParams } from '@/api/saleCart'
import { fetchAgentOrderPage, fetchAgentOrderPageDetail, type AgentOrderLine } from '@/api/saleOrder'
import { dataOf } from '@/signin/reply'
import { traceOfNew } from '@/utils/traceOfNew'

/**
 * Reads a single page, so only the first 20 orders of the list can be candidates.
 */
async function newestNumbers() {
  const page = dataOf(await fetchAgentOrderPage({ current: 1, size: 20, items: [] }))
  return (page?.records ?? []).map(({ orderNo }) => orderNo)
}

/**
 * Quantities are compared as text, so `Number` has to bring '2.00' and 2 to the same form, here
 * and in `isOwn`.
 */
const productsIn = ({ baseDtoList }: SettleParams) =>
  baseDtoList
    .flatMap(base => base.dateRangeDtoList.flatMap(window => window.itemModelDtoList))
    .flatMap(model => [
      ...model.pctModelColorDtoList,
      ...model.pctModelPackageList.flatMap(bundle => bundle.modelQueryPackageDetailDtoList),
    ])
    .map(({ pctCode, pctNum }) => `${pctCode} ${Number(pctNum)}`)

/** For `useWrite`: finds a submitted order. It was not there before, and contains exactly the sent products. */
export const findVehicleOrder = (order: SettleParams) =>
  traceOfNew({
    about: () => productsIn(order),
    rows: newestNumbers,
    idOf: orderNo => orderNo,
    async match(orderNo, products) {
      const lines = dataOf(await fetchAgentOrderPageDetail({ orderNo }))?.orderItemDetailQueryVOList ?? []
      // The space after the code keeps a line with 'A1' from matching a sent 'A12 1'.
      const isAmong = ({ pctCode }: AgentOrderLine) => products.some(one => one.startsWith(`${pctCode} `))
      // Returns the lines themselves for `isOwn`, or else false. The length has to be checked
      // because `every` is true for an empty list.
      return lines.length > 0 && lines.every(isAmong) && lines
    },
    isOwn: (lines, products) =>
      lines.every(({ pctCode, orderQty }) => products.includes(`${pctCode} ${Number(orderQty)}`)),
  })
