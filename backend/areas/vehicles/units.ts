import type { ScannedUnit } from '@/api/saleShipment'
import { factsOf, type Article } from './agentGoods'
import { fail } from '../../kit/calls'
import type { Department } from '../../world/people'
import { stockOf } from '../../world/stock'

/** A vehicle or battery with a code. */
export interface Unit {
  code: string
  article: Article
  place: 'shipment' | 'agent' | 'toStore' | 'store' | 'sold'
  /** The agent or store that has the unit, has sold it, or will receive it. */
  holder: Department
  since: string
}

export const units = new Map<string, Unit>()

let lastNumber = 200000

/** Creates a unit that the maker has shipped. */
export function newUnit(article: Article, holder: Department, since: string): Unit {
  const start =
    article.categoryCode === 'A03' ? 'BAT26' : `LZT${article.model!.productModelCode.slice(0, 2)}2AB5RA`
  const unit: Unit = { code: `${start}${++lastNumber}`, article, place: 'shipment', holder, since }
  units.set(unit.code, unit)
  return unit
}

export function relocate(moved: Unit[], place: Unit['place'], holder: Department, since: string) {
  for (const unit of moved) Object.assign(unit, { place, holder, since })
}

/** The messages for a unit in the wrong place, by the expected and the actual place. */
const elsewhere: Record<Unit['place'], Partial<Record<Unit['place'], string>> & { else: string }> = {
  shipment: { else: '已签收' },
  agent: { shipment: '尚未签收入库', sold: '已售出', else: '已发货' },
  toStore: { shipment: '尚未发往本店', agent: '尚未发往本店', else: '已签收' },
  store: { sold: '已售出', else: '不在本店库存中' },
  sold: { else: '不是本店售出的，或已退货' },
}

/** Why the unit is not at this place of the agent or store, or undefined if it is. */
export function whyNotAt(place: Unit['place'], holder: Department, code: string) {
  const unit = units.get(code)
  if (!unit) return `${code} 不存在`
  if (![unit.holder, unit.holder.merchant].includes(holder) && unit.holder !== holder.merchant)
    return `${code} 不属于当前${holder.merchant ? '门店' : '代理商'}`
  return unit.place === place && unit.holder === holder
    ? undefined
    : `${code} ${elsewhere[place][unit.place] ?? elsewhere[place].else}`
}

/** The units with these codes. Fails with a message for the first one that is not there. */
export const unitsAt = (place: Unit['place'], holder: Department, codes: string[]) =>
  codes.map((code, i) => {
    const reason = codes.indexOf(code) < i ? `${code} 重复` : whyNotAt(place, holder, code)
    return reason ? fail(500, reason) : units.get(code)!
  })

export const scanned = ({ code, article, holder }: Unit): ScannedUnit => ({
  ...factsOf(article),
  vinOrSn: code,
  price: article.price,
  quantity: stockOf(holder, article)?.totalQty ?? 0,
})

/** The stock of an article without codes. */
export function uncodedStock(owner: Department, article: Article) {
  const line = stockOf(owner, article)
  return line ? line.totalQty - line.serials.length : 0
}

export const codesOf = (some: Unit[]) => some.map(({ code }) => code)

export const total = <Row>(rows: Row[], figure: (row: Row) => unknown) =>
  rows.reduce((sum, row) => sum + Math.round(Number(figure(row) ?? 0) * 100), 0) / 100
