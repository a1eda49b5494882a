import { hoursAgo, rows } from '../../kit/sample'
import { merchants, stores, warehouseOf } from '../../world/buyers'
import { goodsOf, spareParts } from '../../world/goods'
import { people, type Department } from '../../world/people'
import { move, stockOf } from '../../world/stock'
import { stockOrders } from '../../world/stockOrders'
import { save, submit } from './adjustments'

/** Half a year of stock counts and counter sales, and some unfinished adjustments. */

function adjust(
  owner: Department,
  outInBoundType: number,
  goodsCode: string,
  totalQty: number,
  days: number,
) {
  const time = hoursAgo(days * 24 + 3)
  const clerk = people.find(({ departments }) => departments.includes(owner))
  const order = {
    outInBoundType,
    wareHouseCode: warehouseOf(owner),
    shopAssistantId: clerk?.id,
    shopAssistantName: clerk?.name,
    outBoundDate: time.slice(0, 10),
    details: [{ goodsCode, totalQty }],
  }
  return save(owner, order, time)
}

function seed(owner: Department) {
  const plenty = spareParts.filter(part => part.least > 5 && (stockOf(owner, part)?.totalQty ?? 0) > 10)
  const part = (i: number) => plenty[i % plenty.length]!

  // bought in the months before the oldest stored orders, and sold since
  rows(6, i => {
    const days = 175 - i * 28
    const bought = { relatedDocumentCode: `SO${owner.id}${19100 + i}`, time: hoursAgo((days + 2) * 24) }
    move(owner, part(i), 2, owner.merchant ? 1 : 2, bought)
    const order = adjust(owner, 6 + (i % 2), part(i).code, 2, days)
    submit(order, order.createTime)
  })

  const gone = stockOf(owner, goodsOf('HN4405-U')!)
  if (gone) {
    const order = adjust(owner, 7, gone.goodsCode, gone.totalQty, 9)
    submit(order, order.createTime)
  }

  for (const [days, stockAdjustStatus] of [1, 3, undefined].entries())
    Object.assign(adjust(owner, 7 - (days % 2), part(days).code, 1, days), { stockAdjustStatus })
}

// the dev server reloads this file after a change, and must not add the orders again
if (!stockOrders.rows.some(({ stockAdjustStatus }) => stockAdjustStatus === 3))
  [...merchants, ...stores].forEach(seed)
