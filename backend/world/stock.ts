import type { StockLine, StockTransaction } from '@/api/stockQuery'
import { merchants, stores, warehouseOf } from './buyers'
import { fail } from '../kit/calls'
import { Collection } from '../kit/collection'
import { derivatives, fitting, spareParts, type Goods } from './goods'
import { notePastRepair, workshopOf } from './pastRepairs'
import type { Department, User } from './people'
import { picture } from '../kit/pictures'
import { hoursAgo, now } from '../kit/sample'
import { book, openStockOrder, stockOrderLine } from './stockOrders'

/** The stock of a product at a merchant or store. */
export interface Stock extends Omit<StockLine, 'totalQty'> {
  owner: Department
  goods: Goods
  totalQty: number
  /** The serial numbers in stock, oldest first. Empty for goods without serial numbers. */
  serials: string[]
}

interface Transaction extends StockTransaction {
  owner: Department
  goods: Goods
}

/**
 * The reason for a movement: 1 and 2 received, 3 transferred in, 4 to 7 used, sold or counted, 8 transferred out, 9
 * shipped to a store, 12 sold at retail, 13 written off, 14 taken back.
 */
type MovementType = 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 9 | 12 | 13 | 14

let lastSerial = 250100000
export const newSerials = (product: Goods, quantity: number) =>
  product.isSerial ? Array.from({ length: quantity }, () => `${product.code.slice(0, 2)}${++lastSerial}`) : []

function stockLine(owner: Department, goods: Goods, totalQty: number): Omit<Stock, 'id'> {
  return {
    owner,
    goods,
    totalQty,
    serials: newSerials(goods, totalQty),
    goodsCode: goods.code,
    goodsName: goods.name,
    applicableModelName: fitting(goods)
      .map(({ modelName }) => modelName)
      .join(),
    wareHouseCode: warehouseOf(owner),
    productPictureClientVO: { pictureUrl: picture(goods.shape, goods.code) },
  }
}

/** Merchants have all parts, enough for their stores. Stores have some of them. */
export const stock = new Collection<Stock>(
  [...merchants, ...stores].flatMap((owner, d) =>
    [...spareParts, ...derivatives]
      .filter((_, i) => !owner.merchant || (i + d) % 3)
      .map((goods, i) => {
        const some = 1 + ((i * 7 + d) % 5)
        return stockLine(
          owner,
          goods,
          owner.merchant ? some + (goods.least > 5 ? 12 : 0) : goods.least * 6 + some * 4,
        )
      }),
  ),
  {
    ownerCode: ({ owner }) => owner.code,
    wareHouseType: ({ owner }) => (owner.merchant ? 2 : 1),
    partNameAndCode: ({ goodsName, goodsCode, serials }) => [goodsName, goodsCode, ...serials],
  },
)

export const transactions = new Collection<Transaction>([], {
  ownerCode: ({ owner }) => owner.code,
  transactionDate: ({ createTime }) => createTime,
  transactionFlag: ({ quantity }) => (quantity < 0 ? 1 : 2),
})

export const stockOf = (owner: Department, goods: Goods) =>
  stock.rows.find(one => one.owner === owner && one.goods === goods)

/** Fails if the owner has fewer of these goods. */
export function needStock(owner: Department, goods: Goods, quantity: number) {
  const held = stockOf(owner, goods)?.totalQty ?? 0
  if (quantity > held) fail(500, `${goods.name}库存不足，现有 ${held} 件`)
}

/**
 * Adds goods to the stock, or removes them if the quantity is negative. The movement is added to the log and to an
 * in/out order. `business` is the name of the document's type, if it does not follow from `type`. Returns the serial
 * numbers of the units.
 */
export function move(
  owner: Department,
  goods: Goods,
  quantity: number,
  transactionType: MovementType,
  {
    relatedDocumentCode = '',
    serials = [] as string[],
    time = now(),
    business = undefined as string | undefined,
  } = {},
): string[] {
  needStock(owner, goods, -quantity)
  const line = stockOf(owner, goods) ?? stock.insert(stockLine(owner, goods, 0))
  line.totalQty += quantity
  const moved = quantity > 0 ? serials : takeOut(line, -quantity, serials)
  if (quantity > 0) line.serials.push(...moved)
  transactions.insert({
    owner,
    goods,
    createTime: time,
    transactionType,
    quantity,
    goodsName: goods.name,
    goodsCode: goods.code,
    relatedDocumentCode,
    ownerName: owner.name,
  })
  book({
    owner,
    goods,
    quantity,
    type: transactionType,
    document: relatedDocumentCode,
    business,
    serials: moved,
    time,
  })
  return moved
}

/**
 * Removes units from the stock. If a typed serial number does not exist, the oldest unit is removed instead, so that
 * the quantity stays right.
 */
function takeOut({ goods, serials }: Stock, quantity: number, typed: string[]) {
  // traded goods are never exchanged for another unit, and may have no serial number
  if (goods.isTraded)
    return typed.flatMap(code => (serials.includes(code) ? serials.splice(serials.indexOf(code), 1) : []))
  if (!goods.isSerial) return []
  return Array.from({ length: quantity }, (_, i) => {
    const known = serials.indexOf(typed[i]?.trim() ?? '')
    const [taken] = serials.splice(Math.max(0, known), 1)
    return typed[i]?.trim() || taken!
  })
}

/** False for goods that agents trade. The lists of the service side leave them out. */
export const isPart = ({ goods }: { goods: Goods }) => !goods.isTraded

export const isAgentSide = ({ owner }: { owner: Department }) => (owner.merchant ?? owner).kind === 'agent'

/** Whether the user can see the owner's stock. Merchants also see that of their stores. */
export const isVisible = (user: User) =>
  function ({ owner }: { owner: Department }) {
    return user.kind === 'maker' || owner === user.department || owner.merchant === user.department
  }

/** Stores a completed adjustment for the oldest unit of the line, and returns its number. */
function sampleAdjustment({ owner, goods, serials }: Stock, outInBoundType: number, createTime: string) {
  const details = [stockOrderLine(goods, 1, serials[0])]
  const outBoundDate = createTime.slice(0, 10)
  return openStockOrder(owner, { outInBoundType, outInBoundFlag: 1, createTime, outBoundDate, details })
    .outInBoundCode
}

// daily use and sales of parts
for (const [i, owner] of [...merchants, ...stores].entries())
  for (let n = 40; n > 0; n--) {
    const part = spareParts[(n * 5 + i * 3) % 40]!
    const line = stockOf(owner, part)
    if (!line || line.totalQty < 3) continue
    const [store, time] = [workshopOf(owner), hoursAgo(n * 11 + i)]
    const type = store ? ([4, 4, 5, 6, 4, 7] as const)[n % 6]! : n % 3 ? 6 : 7
    const used = { goods: part, isCovered: type === 4, newSerial: line.serials[0] }
    const relatedDocumentCode =
      store && type < 6 ? notePastRepair({ store, time, part: used }) : sampleAdjustment(line, type, time)
    move(owner, part, -1, type, { relatedDocumentCode, time })
  }
