import type { StockOutInLine, StockOutInOrder } from '@/api/stockOutIn'
import { Collection } from '../kit/collection'
import { addressesOf, warehouseOf } from './buyers'
import { fitting, type Goods } from './goods'
import type { Department } from './people'

/** An in/out order: the record of goods that entered or left a merchant's or store's stock. Every movement has one. */
export interface StockOrder extends StockOutInOrder {
  id: string
  owner: Department
  outInBoundCode: string
  outInBoundType: number
  /** 1 out, 2 in. */
  outInBoundFlag: 1 | 2
  createTime: string
  /** In a refund, the lines contain the number of the sale. */
  details: (StockOutInLine & { relatedOriginalNo?: string })[]
  remark?: string
  /** For a write-off: the customer's order. */
  relatedOrderNo?: string
}

export const stockOrders = new Collection<StockOrder>([])

let lastNumber = 250000
let lastLine = 500000

/** Stores an order without moving goods. By default it is completed and has no lines. */
export function openStockOrder(
  owner: Department,
  more: Pick<StockOrder, 'outInBoundType' | 'outInBoundFlag' | 'createTime'> & Partial<StockOrder>,
) {
  const merchant = owner.merchant ?? owner
  const wareHouseCode = warehouseOf(owner)
  const address = addressesOf(owner).rows.find(one => one.warehouseCode === wareHouseCode)
  return stockOrders.insert({
    owner,
    outInBoundCode: `${more.outInBoundFlag === 1 ? 'CK' : 'RK'}${owner.id}${++lastNumber}`,
    stockAdjustStatus: 2,
    locCode: '1',
    wareHouseCode,
    wareHouseName:
      address && `${address.provinceName}${address.cityName}${address.countyName}${address.detailedAddress}`,
    wareHouseType: owner.merchant ? 2 : 1,
    merchantId: merchant.id,
    merchantCode: merchant.code,
    merchantName: merchant.name,
    ...(owner.merchant && { storeId: owner.id, storeCode: owner.code, storeName: owner.name }),
    updateUser: '系统',
    updateTime: more.createTime,
    details: [],
    ...more,
  })
}

export const stockOrderLine = (goods: Goods, totalQty: number, serialNumber = ''): StockOutInLine => ({
  id: String(++lastLine),
  goodsCode: goods.code,
  goodsName: goods.name,
  applicableModel: fitting(goods)
    .map(({ modelName }) => modelName)
    .join(),
  serialNumber,
  totalQty,
})

const businesses: Record<number, string> = {
  1: '门店订单',
  2: '采购订单',
  3: '调拨单',
  4: '工单',
  5: '工单',
  8: '调拨单',
  9: '门店订单',
}

interface Movement {
  owner: Department
  goods: Goods
  /** Negative for outgoing goods. */
  quantity: number
  type: number
  document: string
  /** The name of the document's type, if it does not follow from `type`. */
  business?: string
  serials: string[]
  time: string
}

/** Adds a movement to the in/out order with the same owner, type and document. */
export function book({ owner, goods, quantity, type, document, business, serials, time }: Movement) {
  const own = stockOrders.rows.filter(order => order.owner === owner)
  // adjustments and sales are in/out orders themselves and already have their lines
  if (own.some(order => order.outInBoundCode === document)) return
  const outInBoundFlag = quantity < 0 ? 1 : 2
  const isSame = (order: StockOrder) =>
    order.sourceCode === document && order.outInBoundType === type && order.outInBoundFlag === outInBoundFlag
  const order =
    (document && own.find(isSame)) ||
    openStockOrder(owner, {
      outInBoundType: type,
      outInBoundFlag,
      createTime: time,
      sourceCode: document,
      sourceType: document && (business ?? businesses[type]),
      ...((type === 4 || type === 5) && { isworkorder: true, workNo: document }),
    })
  order.details.push(
    ...(serials.length
      ? serials.map(serial => stockOrderLine(goods, 1, serial))
      : [stockOrderLine(goods, Math.abs(quantity))]),
  )
}
