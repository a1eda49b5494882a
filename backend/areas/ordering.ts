/*
 * Holds the sample data for ordering and answers the calls for headers, addresses, orders,
 * tracking and carts. Departments are split into merchants and their stores, and from these the
 * collections are filled when the module loads, in an order that matters: orders copy an address
 * and point to a header, so both have to exist first. Most calls start from a helper that narrows
 * a collection to the user's merchant, store or department, and then page, search or change what
 * is left.
 */
import type { LogisticsTrack, ProductLine, SnInfo } from '@/api/aftersale'
import type { OrderRecord, ShippedLine } from '@/api/aftersaleOrder'
import type { BillingHeader, DeliveryAddress } from '@/api/beforesale'
import { fail, get, post } from '../calls'
import { Collection } from '../collection'
import { derivatives, lineOf, spareParts } from '../goods'
import { departments, type Department, type User } from '../people'
import { place } from '../places'
import type { PageQuery } from '../query'
import { hoursAgo, rows } from '../sample'

/**
 * The two lists feed the headers, addresses, orders and carts below. A store is a department that
 * has a merchant above it.
 */
const merchants = departments.filter(({ kind }) => kind === 'provider' || kind === 'agent')
const stores = departments.filter(({ merchant }) => merchant)

// ---- whom the maker invoices

const branches = [
  '总部',
  '宁波',
  '温州',
  '嘉兴',
  '湖州',
  '绍兴',
  '金华',
  '衢州',
  '舟山',
  '台州',
  '丽水',
  '义乌',
]

/**
 * The first merchant gets 12 headers, the others 2. The first of each bears the merchant's own
 * name and is the default, so each merchant starts with exactly one default.
 */
const headers = new Collection<BillingHeader & { merchantCode: string }>(
  merchants.flatMap((merchant, m) =>
    // one has more than a page of them
    rows(m ? 2 : branches.length, i => ({
      merchantCode: merchant.code,
      sapCustomerCode: `10${merchant.id}${String(i + 1).padStart(2, '0')}`,
      customerCode: merchant.code,
      customerName: i ? `${merchant.name}${branches[i]}分公司` : merchant.name,
      registeredAddress: `${i ? branches[i] : ''}人民路${18 + i * 7}号创业大厦${3 + i}层`,
      accountDtoList: [
        { accountType: '40', accountBalance: 86520.5 - i * 5210.75 },
        { accountType: '60', accountBalance: 3200 - i * 150 },
      ],
      isDefaultHeader: i ? 0 : 1,
    })),
  ),
)
/**
 * A user without a merchant gets an empty collection, since every header has a merchant code.
 */
const headersOf = (user: User) => headers.where(header => header.merchantCode === user.merchant?.code)

// ---- where goods go

interface Address extends DeliveryAddress {
  id: string
  /** The merchant or store that it belongs to. */
  owner: string
  /**
   * This and the label are set for merchants' addresses. Those of stores have a service range
   * instead, and other names for the contact and the default mark.
   */
  addressType?: string
  addressLabel?: string
}

const counties = [
  '330106',
  '330108',
  '330110',
  '330203',
  '330302',
  '320104',
  '320508',
  '320506',
  '310115',
  '510104',
]
const people = ['陈志强', '何春梅', '吴建国', '徐晓燕', '方文斌']

/**
 * A store's place comes from its code without the first two characters, so the rest has to be a
 * county code. Merchants go through the list of counties, starting again after the tenth. The
 * phone ends in four digits made from both numbers: owner 12 with i = 2 gives 1000 + 74 + 12 =
 * 1086.
 */
const address = (owner: Department, i: number): Omit<Address, 'id'> => ({
  owner: owner.code,
  warehouseCode: `W${owner.id}${String(i + 1).padStart(2, '0')}`,
  ...place(owner.merchant ? owner.code.slice(2) : counties[i % counties.length]!),
  detailedAddress: `文三路${12 + i * 16}号${i + 1}幢仓库`,
  contactPhone: `1370000${String(1000 + i * 37 + Number(owner.id)).slice(-4)}`,
})

/**
 * Merchants need at least four addresses, so that each label has a default: i = 1 for label "2"
 * and i = 3 for label "1". Stores get exactly three, one for each service range, with the second
 * as default. The second address is thus a default for both, and orders use it.
 */
const addresses = new Collection<Address>(
  [
    ...merchants.flatMap((merchant, m) =>
      rows(m ? 4 : 15, i => ({
        ...address(merchant, i),
        contactPerson: people[i % people.length],
        addressType: '1',
        // some take vehicles, the others parts
        addressLabel: i % 4 === 3 ? '1' : '2',
        isDefaultDeliveryAddress: i === 1 || i === 3 ? 1 : 0,
      })),
    ),
    ...stores.flatMap(store =>
      rows(3, i => ({
        ...address(store, i),
        contactName: people[i % people.length],
        addrServiceRange: ['1', '1,2', '2'][i],
        defaultAddress: i === 1 ? 1 : 0,
      })),
    ),
  ],
  { merchantCode: one => one.owner },
)
const addressesOf = (owner?: Department) => addresses.where(one => one.owner === owner?.code)

// ---- orders of all kinds

type Order = Omit<OrderRecord, 'dispatch' | 'headerDto'> & { id: string; headerId?: string }

const statuses = ['04', '02', '06', '01', '03', '05', '12', '16', '99']

/**
 * Everything follows from the buyer and i, so the samples differ from one another but keep their
 * content, apart from the times. Every third order is for derivatives.
 */
function order(buyer: Department, i: number): Omit<Order, 'id'> {
  const accessoryType = i % 3 === 2 ? 2 : 1
  const catalogue = accessoryType === 2 ? derivatives : spareParts
  // only derivatives are paid one by one
  const orderStatus = accessoryType === 1 && i % 9 > 5 ? '06' : statuses[i % 9]!
  const orderNo = `SO${buyer.id}${String(20600 + i)}`
  const isShipped = ['03', '04', '05', '06'].includes(orderStatus)
  const lines = rows(1 + (i % 4), (n): ProductLine => {
    const product = catalogue[(i * 5 + n) % catalogue.length]!
    const orderQty = product.least * (1 + (n % 2))
    // A "03" order has just its first line shipped. Order 13 is one: it has two lines, the first
    // sent in full, the second with nothing sent and twice the least quantity pending.
    const shipQty = !isShipped || (orderStatus === '03' && n) ? 0 : orderQty
    return {
      ...lineOf(product),
      id: `${orderNo}${n}`,
      orderQty,
      shipQty,
      pendShipQty: orderQty - shipQty,
      pctFee: product.price * orderQty,
    }
  })
  // Lines with nothing shipped drop out, and the ordered quantity becomes the shipped one. All
  // lines of an order share one delivery and one tracking number.
  const sent = lines
    .filter(line => line.shipQty)
    .map((line): ShippedLine => ({
      ...line,
      shipItemId: line.id!,
      itemId: line.id!,
      orderQty: line.shipQty,
      deliveryNo: `DN${buyer.id}${8000 + i}`,
      logisticsNo: `SF14${buyer.id}${70100 + i}`,
      logisticsCompany: '顺丰速运',
    }))
  // Splits the shipped lines into signed and pending, without overlap. Order 14 has status "05"
  // and three lines, so one is signed and two are pending. With "06" all are signed, with other
  // statuses none.
  const signed = orderStatus === '06' ? sent.length : orderStatus === '05' ? 1 : 0
  // The address's own id and owner are left out, since the rest is spread into the order. Every
  // buyer needs a second address for this.
  const { id: _id, owner: _owner, ...target } = addressesOf(buyer).rows[1]!
  // A store orders under its merchant, and a merchant under itself. A merchant's own orders have
  // no store code, by which they are told apart later.
  const merchant = buyer.merchant ?? buyer
  return {
    orderNo,
    orderType: buyer.merchant && buyer.kind !== 'directStore' ? 'Z001' : 'Z003',
    accessoryType,
    orderStatus,
    createTime: hoursAgo(3 + i * 21),
    submitTime: orderStatus === '01' ? undefined : hoursAgo(2 + i * 21),
    orderAmount: lines.reduce((sum, line) => sum + Number(line.pctFee) * 1000, 0) / 1000,
    headerId: headers.rows.find(({ merchantCode }) => merchantCode === merchant.code)?.id,
    merchantCode: merchant.code,
    merchantName: merchant.name,
    storeCode: buyer.merchant && buyer.code,
    storeName: buyer.merchant && buyer.name,
    ...target,
    district: target.county,
    districtName: target.countyName,
    detailAddr: target.detailedAddress,
    linkMan: target.contactPerson ?? target.contactName,
    linkPhone: target.contactPhone,
    orderItemList: lines,
    pendSignItemList: sent.slice(signed),
    signedItemList: sent.slice(0, signed).map(line => ({ ...line, signDate: hoursAgo(1 + i * 20) })),
  }
}

/**
 * Gives each merchant and store 24 orders. The headers and addresses have to be declared above, as
 * they are read while this runs.
 */
const orders = new Collection<Order>(
  [...merchants, ...stores].flatMap(buyer => rows(24, i => order(buyer, i))),
)

/** Merchants also see what their stores order. */
const ordersOf = ({ kind, store, merchant }: User) =>
  orders.where(
    one => kind === 'maker' || (store ? one.storeCode === store.code : one.merchantCode === merchant?.code),
  )

/** What the one who ordered may do next. */
const actions: Record<string, string[]> = {
  '01': ['draft', 'delete', 'submit'],
  '03': ['sign'],
  '04': ['sign'],
  '05': ['sign'],
  '12': ['pay', 'delete'],
  '16': ['refund'],
}

function detailOf(order: Order, user: User): OrderRecord {
  // Both codes have to agree. On a merchant's own order both store codes are undefined and match,
  // but on an order of one of its stores they differ, so the merchant can read it without being
  // offered any action.
  const isOwn = order.storeCode === user.store?.code && order.merchantCode === user.merchant?.code
  return {
    ...order,
    headerDto: headers.rows.find(({ id }) => id === order.headerId),
    dispatch: (isOwn && actions[order.orderStatus]) || [],
  }
}

// ---- carts

interface CartLine extends ProductLine {
  id: string
  /** The merchant or store whose cart it is, for this kind of goods. */
  owner: string
  /**
   * "01" for spare parts, "02" for derivatives.
   */
  cartType: '01' | '02'
}

/**
 * Each cart starts with the first four products of both catalogues, in the least quantity that can
 * be ordered. The position of the catalogue in the pair gives the type, so their order matters.
 */
const cartLines = new Collection<CartLine>(
  [...merchants, ...stores].flatMap(({ code }) =>
    [spareParts, derivatives].flatMap((catalogue, type) =>
      catalogue.slice(0, 4).map(product => ({
        ...lineOf(product),
        owner: code,
        cartType: type ? ('02' as const) : ('01' as const),
        pctQty: product.least,
        pctAmount: product.price * product.least,
      })),
    ),
  ),
)
/**
 * Goes by the department itself, so unlike with orders, a merchant does not see the carts of its
 * stores.
 */
const cartOf = ({ department }: User) => cartLines.where(line => line.owner === department.code)

// ---- shipments

const stops = [
  { trackingTypeSc: 10, province: '浙江省', city: '金华市', address: '岚拓华东备件中心', remark: '已揽收' },
  { trackingTypeSc: 20, province: '浙江省', city: '杭州市', address: '萧山转运中心', remark: '' },
  {
    trackingTypeSc: 30,
    province: '浙江省',
    city: '杭州市',
    address: '西湖营业点',
    remark: '派送中，请保持电话畅通',
  },
  {
    trackingTypeSc: 40,
    province: '浙江省',
    city: '杭州市',
    address: '文三路仓库',
    remark: '已签收，签收人：前台',
  },
]

/**
 * Finds the order by a line with this number, signed or not. The last stop is added once no line
 * with the number is pending, so a partly signed order still shows three stops. They lie 14 hours
 * apart: 60, 46, 32 and 18 hours ago.
 */
function tracksOf(logisticsNo: string): LogisticsTrack[] {
  const holds = (lines: ProductLine[]) => lines.some(line => line.logisticsNo === logisticsNo)
  const order = orders.rows.find(one => holds([...one.pendSignItemList, ...one.signedItemList]))
  if (!order) fail(500, '未查询到该物流单号')
  const isSigned = !holds(order.pendSignItemList)
  return stops.slice(0, isSigned ? 4 : 3).map((stop, i) => ({
    ...stop,
    trackingDate: hoursAgo(60 - i * 14),
    actualArriveDate: hoursAgo(60 - i * 14),
    expectDepartDate: i === 2 ? hoursAgo(30) : undefined,
  }))
}

export const ordering = [
  get('/zentrik-aftersale/order/headerList', ({ user }) => headersOf(user).rows),
  post('/zentrik-beforesale/headerinfo/page', ({ user, body }) => headersOf(user).page(body)),
  post('/zentrik-aftersale/order/defaultHeaderSet', ({ user, query }) => {
    // The header is looked up among the user's own before the loop, so a lookup that fails leaves
    // the present default alone. The loop then clears all the others, which keeps the default
    // unique.
    const chosen = headersOf(user).get(query.headerId)
    for (const header of headersOf(user).rows) header.isDefaultHeader = header === chosen ? 1 : 0
  }),

  post('/zentrik-beforesale/customerdeliveryaddress/page', ({ user, body }) =>
    addressesOf(user.merchant).page(body),
  ),
  post<PageQuery>('/zentrik-beforesale/client/store/warehouse/address/info/list', ({ user, body }) =>
    addressesOf(user.store).page(body),
  ),

  get('/zentrik-aftersale/order/detail', ({ user, query }) => {
    // Searches just the orders that the user may see, so one of another merchant gives the same
    // message as one that does not exist.
    const order = ordersOf(user).rows.find(({ orderNo }) => orderNo === query.orderNo)
    return order ? detailOf(order, user) : fail(500, '订单不存在或已删除')
  }),
  get('/zentrik-aftersale/order/logisticsQuery', ({ query }) => tracksOf(query.logisticsNo ?? '')),
  get('/zentrik-aftersale/order/vehicleInfoByVin', ({ query }) =>
    // only whole frame numbers are known
    query.vin?.length === 17 ? { motorCode: `ZTM1200${query.vin.slice(-6)}` } : null,
  ),

  post<{ id: string; snInfoList: SnInfo[] }>('/zentrik-aftersale/cart/updateItemSnInfo', ({ user, body }) => {
    // Going through the user's cart keeps lines of other departments out of reach.
    cartOf(user).update(body.id, { snInfoList: body.snInfoList })
  }),
]
