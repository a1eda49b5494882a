/*
 * Turns chosen cart lines into a priced settlement, and a settlement into orders. Settling groups
 * the lines into entries, splits these into portions by delivery period, remembers the portions
 * for a limited time and returns them by base and period with fees and accounts. Submitting does
 * not take over the quantities sent by the client: it looks for a remembered settlement with the
 * same content and orders its portions. The goods then leave the cart, and settlements that share
 * a cart line with them are dropped.
 */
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
  /**
   * '1' is in stock, '2' is planned and '3' is neither. It is the index from split plus one, and
   * windowsOf and submitSettle rely on that.
   */
  dateFlag: string
  items: CartLine[]
}

const expireSeconds = 300
/** Colleagues can settle the same cart at the same time. */
let settlements: { header: Header; portions: Portion[]; until: number }[] = []

/** The quantities of a line that are in stock, planned, or neither. Batteries are always in stock. */
function split({ article, pctQty }: CartLine) {
  if (article.categoryCode === 'A03') return [pctQty, 0, 0]
  const stock = stockOfModel(article.model!).find(({ partCode }) => partCode === article.code)
  // Each step takes what the one before left over, so the three parts add up to the quantity. With
  // 37 in stock and 60 planned, 100 becomes 37, 60 and 3. A variant without a stock record falls
  // entirely into the third part.
  const there = Math.min(pctQty, stock?.handInventory ?? 0)
  const planned = Math.min(pctQty - there, stock?.planningScheduling ?? 0)
  return [there, planned, pctQty - there - planned]
}

/** Splits an entry by delivery period. Bundles are delivered with the first vehicles. */
function portionsOf(entry: Entry): Portion[] {
  // The lines are copied with the quantity for the period but keep their id, so one cart line can
  // turn up in up to three portions. Lines with nothing in a period are left out.
  const windows = [0, 1, 2].map(i =>
    entry.products.map(line => ({ ...line, pctQty: split(line)[i]! })).filter(({ pctQty }) => pctQty),
  )
  // findIndex gives -1 for an entry that has only bundles. Raising that to 0 puts them in the
  // first period; otherwise no period would match and they would be lost.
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

/**
 * Describes one portion for the settlement page. Fees are computed from the portion's quantities,
 * not from those of the whole cart line, so a model that is split over periods shows a separate
 * amount in each.
 */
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
      // Matching by bundle keeps an article apart when two bundles contain it. A bundle without
      // lines in this portion yields an empty list, which flatMap drops.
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

/**
 * The position in the list gives the flag: 3 days for '1', 7 days for '2' and no date for '3'.
 * Periods without goods are skipped, so a reply can hold '1' and '3' alone.
 */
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
    // A missing account stays undefined in the reply instead of showing a balance of 0.
    const account = vehicleAccountOf(header, saleCompany, type)
    return account && { accountCode: account.accountCode, accountBalance: account.accountBalance }
  })
  return { saleCompany, goodsAccount, rebateAccount: rebateAccount && { ...rebateAccount, useAmount: 0 } }
}

type SentModel = SettleParams['baseDtoList'][0]['dateRangeDtoList'][0]['itemModelDtoList'][0]

/** Whether the portion has the model and the quantities that were sent. */
function isSame(portion: Portion, { pctModelColorDtoList, pctModelPackageList, ...model }: SentModel) {
  const bundled = pctModelPackageList.flatMap(bundle => bundle.modelQueryPackageDetailDtoList)
  // Each line becomes its code and quantity, and both lists are sorted before they are compared.
  // The client may send lines in another order, but a changed quantity or a missing line makes the
  // portion differ.
  const sent = [...pctModelColorDtoList, ...bundled].map(({ pctCode, pctNum }) => `${pctCode} ${pctNum}`)
  const settled = linesIn([portion]).map(({ article, pctQty }) => `${article.code} ${pctQty}`)
  return (
    portion.modelCode === model.pctModelCode &&
    portion.globalCarStatus === model.globalCarStatus &&
    settled.sort().join() === sent.sort().join()
  )
}

/** The portions that were sent. Empty if they were not settled like that. */
function sentOf(portions: Portion[], { baseDtoList }: SettleParams) {
  const found = baseDtoList.flatMap(({ pctBaseCode, dateRangeDtoList }) =>
    dateRangeDtoList.flatMap(({ dateFlag, itemModelDtoList }) =>
      itemModelDtoList.map(model =>
        portions.find(one => one.base === pctBaseCode && one.dateFlag === dateFlag && isSame(one, model)),
      ),
    ),
  )
  // One model without a match discards the whole result, so part of a settlement is never ordered
  // by accident. Selecting fewer portions than were settled is fine, as long as each one sent is
  // found.
  return found.every(one => !!one) ? found : []
}

/**
 * Checks the rebate used per sales company and returns the amounts by company code. Only goods in
 * stock count towards the limit, since the order for later goods takes no rebates.
 */
function rebatesIn({ modelAccountSumDtoList }: SettleParams, header: Header, near: Portion[]) {
  const rebates = modelAccountSumDtoList.map(({ saleCompanyCode, accountDtoList }) => {
    const used = accountDtoList.find(({ accountType }) => accountType === '30')?.useAmount ?? 0
    const balance = vehicleAccountOf(header, saleCompanyCode, '30')?.accountBalance ?? 0
    // The rate is a percentage: at a rate of 20, goods for 1000 would allow 200, or less if the
    // balance is lower. The margin of 0.001 below absorbs floating point error without letting a
    // whole cent through.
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
    // The requested quantity replaces the one in the cart, so part of a line can be settled. Lines
    // with quantity 0 are dropped.
    const lines = body.settleDetailDtoList
      .map(({ cartId, pctQty }) => ({ ...cartOf(header).get(cartId), pctQty: quantity(pctQty) }))
      .filter(({ pctQty }) => pctQty)
    const portions = entriesOf(lines).flatMap(portionsOf)
    if (!portions.length) fail(500, '请选择要结算的商品')
    settlements.push({ header, portions, until: Date.now() + expireSeconds * 1000 })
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
    if (!body.baseDtoList.some(base => base.dateRangeDtoList.length)) fail(500, '尚未选中产品')
    // Takes the first settlement of this header that is still valid and contains everything sent.
    // Several can be open for one cart, and the quantities tell them apart.
    const sent =
      settlements
        .filter(one => one.header === header && one.until >= Date.now())
        .map(({ portions }) => sentOf(portions, body))
        .find(portions => portions.length) ??
      fail(500, '结算已失效：已超时，或商品已下单。请返回购物车重新下单')
    if (!body.warehouseCode) fail(500, '请选择收货地址')
    const near = sent.filter(({ dateFlag }) => dateFlag === '1')
    const later = sent.filter(portion => !near.includes(portion))
    // This is the last check that can refuse the rebates. It runs before settlements, orders or
    // cart change, so the user can correct the amount and submit the same settlement again.
    const rebates = rebatesIn(body, header, near)

    // also ends what colleagues have settled of these goods
    const ids = linesIn(sent).map(({ id }) => id)
    settlements = settlements.filter(({ portions }) => !linesIn(portions).some(({ id }) => ids.includes(id)))
    const order = { agent: user.department, header, orderStatus: '12', submitTime: now() }
    // Planned goods and those that are neither planned nor in stock share one M002 order without
    // rebates. Goods in stock get their own M003 order.
    if (later.length)
      placeOrder({ ...order, orderType: 'M002', lines: later.flatMap(orderLines), rebates: {} })
    if (near.length) placeOrder({ ...order, orderType: 'M003', lines: near.flatMap(orderLines), rebates })
    const cart = cartOf(header)
    // A line split over periods is visited once per portion. With 100 in the cart and portions of
    // 37, 60 and 3, it goes to 63, then 3, then 0, and is removed. If more was added since
    // settling, the rest stays. A line that is no longer in the cart is skipped.
    for (const { id, pctQty } of linesIn(sent)) {
      const line = cart.rows.find(one => one.id === id)
      if (line && (line.pctQty -= pctQty) <= 0) cart.remove([id])
    }
  }),
]
