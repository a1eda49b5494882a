import dayjs from 'dayjs'
import type { orderSettle, SettledModel, SettleParams, submitSettle } from '@/api/saleCart'
import { bundlesOf, factsOf, hidesPrice, soldModel, stockOfModel } from './agentGoods'
import { feeOf, placeOrder, rates, type Ordered } from './agentOrders'
import {
  cartOf,
  companyOf,
  entriesOf,
  headerOf,
  packingName,
  quantity,
  type CartLine,
  type Entry,
} from './cart'
import { total } from './units'
import { fail, post } from '../../kit/calls'
import { now } from '../../kit/sample'
import type { Header } from '../../world/buyers'
import { vehicleAccountOf } from '../../world/vehicleAccounts'

/** The part of an entry that is delivered in one period. The lines have the quantities for that period. */
interface Portion extends Entry {
  dateFlag: string
  items: CartLine[]
}

const expireSeconds = 300
const settlements = new Map<Header, { portions: Portion[]; until: number }>()

/** The quantities of a line that are in stock, planned, or neither. Batteries are always in stock. */
function split({ article, pctQty }: CartLine) {
  if (article.categoryCode === 'A03') return [pctQty, 0, 0]
  const stock = stockOfModel(article.model!).find(({ partCode }) => partCode === article.code)
  const there = Math.min(pctQty, stock?.handInventory ?? 0)
  const planned = Math.min(pctQty - there, stock?.planningScheduling ?? 0)
  return [there, planned, pctQty - there - planned]
}

/** Splits an entry by delivery period. Bundles are delivered with the first vehicles. */
function portionsOf(entry: Entry): Portion[] {
  const windows = [0, 1, 2].map(i =>
    entry.products.map(line => ({ ...line, pctQty: split(line)[i]! })).filter(({ pctQty }) => pctQty),
  )
  const first = Math.max(
    0,
    windows.findIndex(products => products.length),
  )
  return windows
    .map((products, i) => ({
      ...entry,
      dateFlag: String(i + 1),
      products,
      items: (i === first && entry.items) || [],
    }))
    .filter(({ products, items }) => products.length + items.length)
}

const ordered = (lines: CartLine[]): Ordered[] =>
  lines.map(({ article, pctQty }) => ({ article, orderQty: pctQty }))
const linesIn = (portions: Portion[]) => portions.flatMap(({ products, items }) => [...products, ...items])
const distinct = <Value>(values: Value[]) => [...new Set(values)]
const companiesOf = (lines: CartLine[]) => distinct(lines.map(({ article }) => companyOf(article)))

function settledModel(portion: Portion): SettledModel {
  const model = soldModel(portion.modelCode)
  const lines = linesIn([portion])
  return {
    pctModelCode: portion.modelCode,
    pctModelName: model.productModelName,
    globalCarStatus: portion.globalCarStatus,
    globalCarStatusName: packingName(portion.globalCarStatus),
    hiddenPrice: hidesPrice(model) ? '1' : '0',
    pctPics: model.pictures,
    pctModelColorList: portion.products.map(({ article, pctQty }) => {
      const { pctCode, color, categoryCode, sellVoltageCapacity, batteryBrand } = factsOf(article)
      return {
        pctCode,
        pctColor: color,
        categoryCode,
        sellVoltageCapacity,
        batteryBrand,
        pctNum: pctQty,
        originalPrice: article.price,
        totalFee: feeOf([{ article, orderQty: pctQty }]),
        assignNum: portion.dateFlag === '1' ? pctQty : 0,
        dateAssignVOList: [],
      }
    }),
    pctModelPackageList: bundlesOf(model).flatMap(({ productPackage: { packageCode, packageName } }) => {
      const items = portion.items.filter(line => line.packageCode === packageCode)
      if (!items.length) return []
      return {
        productPackageCode: packageCode,
        productPackageName: packageName,
        totalChannelPrice: feeOf(ordered(items)),
        packageNum: items[0]!.packageQty ?? 0,
        modelQueryPackageDetailVOList: items.map(({ article, pctQty }) => ({
          pctCode: article.code,
          pctName: article.name,
          pctPrice: article.price,
          pctNum: pctQty,
        })),
      }
    }),
    companyFeeVOList: companiesOf(lines).map(saleCompany => ({
      saleCompany,
      fee: feeOf(ordered(lines), saleCompany).toFixed(2),
      pctModelTotalNum: total(lines, line => (companyOf(line.article) === saleCompany ? line.pctQty : 0)),
    })),
  }
}

const windowsOf = (portions: Portion[]) =>
  [3, 7, undefined].flatMap((days, i) => {
    const within = portions.filter(({ dateFlag }) => dateFlag === String(i + 1))
    if (!within.length) return []
    return {
      dateFlag: String(i + 1),
      estimatedDeliveryDate: days ? dayjs().add(days, 'day').format('YYYY-MM-DD 00:00:00') : null,
      pctTotalNum: total(linesIn(within), ({ pctQty }) => pctQty),
      pctTotalFee: feeOf(ordered(linesIn(within))),
      itemModelQueryVOList: within.map(settledModel),
    }
  })

function accountsAt(header: Header, saleCompany: string) {
  const [goodsAccount, rebateAccount] = (['10', '30'] as const).map(type => {
    const account = vehicleAccountOf(header, saleCompany, type)
    return account && { accountCode: account.accountCode, accountBalance: account.accountBalance }
  })
  return { saleCompany, goodsAccount, rebateAccount: rebateAccount && { ...rebateAccount, useAmount: 0 } }
}

const isSent = ({ baseDtoList }: SettleParams, portion: Portion) =>
  baseDtoList
    .find(({ pctBaseCode }) => pctBaseCode === portion.base)
    ?.dateRangeDtoList.find(({ dateFlag }) => dateFlag === portion.dateFlag)
    ?.itemModelDtoList.some(
      one => one.pctModelCode === portion.modelCode && one.globalCarStatus === portion.globalCarStatus,
    )

function rebatesIn({ modelAccountSumDtoList }: SettleParams, header: Header, near: Portion[]) {
  const rebates = modelAccountSumDtoList.map(({ saleCompanyCode, accountDtoList }) => {
    const used = accountDtoList.find(({ accountType }) => accountType === '30')?.useAmount ?? 0
    const balance = vehicleAccountOf(header, saleCompanyCode, '30')?.accountBalance ?? 0
    const limit = (feeOf(ordered(linesIn(near)), saleCompanyCode) * rates.rebateLimitRate) / 100
    if (used < 0 || used > Math.min(balance, limit) + 0.001) fail(500, '使用的返利超出了可用额度')
    return [saleCompanyCode, used] as const
  })
  return Object.fromEntries(rebates)
}

/** The lines of an order. The items of bundles belong to the first vehicle of the delivery. */
const orderLines = ({ products, items }: Portion) =>
  products.length
    ? ordered(products).map((line, i) => ({ ...line, spareItems: i ? [] : ordered(items) }))
    : ordered(items).map(line => ({ ...line, spareItems: [] }))

export default [
  post<typeof orderSettle>('/zentrik-sale/order/orderSettle')(({ user, body }) => {
    const header = headerOf(user, body.sapCustomerCode)
    const lines = body.settleDetailDtoList
      .map(({ cartId, pctQty }) => ({ ...cartOf(header).get(cartId), pctQty: quantity(pctQty) }))
      .filter(({ pctQty }) => pctQty)
    const portions = entriesOf(lines).flatMap(portionsOf)
    if (!portions.length) fail(500, '请选择要结算的商品')
    settlements.set(header, { portions, until: Date.now() + expireSeconds * 1000 })
    return {
      ...rates,
      expireSeconds,
      pctBaseVOList: distinct(portions.map(({ base }) => base)).map(pctBaseCode => ({
        pctBaseCode,
        dateRangeVOList: windowsOf(portions.filter(({ base }) => base === pctBaseCode)),
      })),
      orderSettleAccountVOList: companiesOf(lines).map(saleCompany => accountsAt(header, saleCompany)),
    }
  }),

  post<typeof submitSettle>('/zentrik-sale/order/submitSettle')(({ user, body }) => {
    const header = headerOf(user, body.sapCustomerCode)
    const settlement = settlements.get(header)
    if (!settlement || settlement.until < Date.now()) fail(500, '结算已失效，请返回购物车重新下单')
    const sent = settlement.portions.filter(portion => isSent(body, portion))
    if (!sent.length) fail(500, '尚未选中产品')
    if (!body.warehouseCode) fail(500, '请选择收货地址')
    const near = sent.filter(({ dateFlag }) => dateFlag === '1')
    const later = sent.filter(portion => !near.includes(portion))
    const rebates = rebatesIn(body, header, near)

    settlements.delete(header)
    const order = { agent: user.department, header, orderStatus: '12', submitTime: now() }
    if (later.length)
      placeOrder({ ...order, orderType: 'M002', lines: later.flatMap(orderLines), rebates: {} })
    if (near.length) placeOrder({ ...order, orderType: 'M003', lines: near.flatMap(orderLines), rebates })
    const cart = cartOf(header)
    for (const { id, pctQty } of linesIn(sent)) {
      const line = cart.rows.find(one => one.id === id)
      if (line && (line.pctQty -= pctQty) <= 0) cart.remove([id])
    }
  }),
]
