import '../vehicles/seeds'
import { activate, saveRefund, saveSale } from './sales'
import { hoursAgo, rows } from '../../kit/sample'
import { stores } from '../../world/buyers'
import { people, type Department } from '../../world/people'
import { move } from '../../world/stock'
import { articleOf, articles, type Article } from '../vehicles/agentGoods'
import { codesOf, newUnit, relocate, type Unit } from '../vehicles/units'

const firstOf = (modelCode: string) => articles.find(({ model }) => model?.productModelCode === modelCode)!
const [charger, battery] = ['E348V12AhT', 'E248V12AhT'].map(articleOf) as [Article, Article]
const [bestSeller, ...others] = ['M5-1', 'L7-1', 'L5-3', 'K3-2', 'V2-1', 'S9-1'].map(firstOf)

/** The initial goods, from before the oldest stored order. */
const opening = { relatedDocumentCode: 'FX860001', time: hoursAgo(4400) }
function stockUp(store: Department, article: Article, count: number) {
  const arrived = rows(count, () => newUnit(article, store, opening.time))
  relocate(arrived, 'store', store, opening.time)
  move(store, article, count, 1, { ...opening, serials: codesOf(arrived) })
  return arrived
}

function seedStore(seller: Department, saleCount: number) {
  stockUp(seller, bestSeller!, saleCount + 6)
  stockUp(seller, battery, 4)
  move(seller, charger, 60, 1, opening)
  const shelves = others.map(article => stockUp(seller, article, Math.ceil(saleCount / others.length) + 3))
  const next = (i: number) => shelves[i % shelves.length]!.shift()!

  const by = people.find(({ departments }) => departments.includes(seller))?.name ?? '钱思远'
  const at = (hours: number) => ({ seller, by, time: hoursAgo(hours) })
  const lineOf = ({ code }: Unit) => ({ vin: code, totalQty: 1 })
  const chargers = (totalQty: number) => ({ productCode: charger.code, totalQty })

  // the oldest first: two from more than three months ago, the newest from yesterday and from the last hour
  for (let i = saleCount - 1; i >= 0; i--) {
    const hours = i < saleCount - 2 ? i * 24 : 2400 + i * 24
    const unit = next(i)
    const isDraft = i % 9 === 2
    const detailList = [lineOf(unit), ...(i % 2 ? [chargers(2)] : [])]
    saveSale(
      { detailList, remark: i % 4 ? '' : '老客户介绍，赠送首保', saveType: isDraft ? 1 : 2 },
      { ...at(hours), relatedOrderNo: i % 9 === 4 ? `O2O26${seller.id}${100 + i}` : undefined },
    )
    if (i % 10 === 5) saveRefund([lineOf(unit), chargers(1)], at(hours - 20))
    else if (!isDraft && i < saleCount - 2) activate(unit.code, hoursAgo(hours))
  }
  // vehicles that were activated by their buyers but not booked out of the stock
  for (let i = 0; i < 8; i++) activate(next(i).code, hoursAgo(5 + i * 90))
}

for (const [i, store] of stores.filter(({ kind }) => kind === 'agentStore').entries())
  seedStore(store, i ? 10 : 36)
