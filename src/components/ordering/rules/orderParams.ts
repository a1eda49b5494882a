import { accountOf } from './billing'
import { orderKind } from './orderCodes'
import { batteryChoice, contentOf, lineAmount, lineQty, orderTotal, storedDiscounts } from './ordering'
import { ofUnits, unitFields } from './unitMaterial'
import type { ProductLine } from '@/api/aftersaleLine'
import type { Discount, OrderParams, OrderRecord, Side } from '@/api/aftersaleOrder'
import type { DeliveryAddress } from '@/api/beforesaleAddress'
import type { BillingHeader } from '@/api/beforesaleHeader'

type Header = Partial<BillingHeader> & { saleName?: string }

/** The data that a cart, or an earlier order, passes to the checkout. */
export interface CheckoutOrderData {
  accessoryType: number | string
  orderType: string
  detailList: ProductLine[]
  header?: Header | null
}

/** The order of a checkout page. */
export interface CheckoutOrder extends CheckoutOrderData {
  /** Empty until the order has been saved. */
  orderNo: string
  orderMemo: string
  createTime?: string
  submitTime?: string
  deliveryInfo: DeliveryAddress
  activityInfo: Discount[]
  rebateInfo?: Discount[]
  rebateAmount?: number | string
}

const addressOf = (delivery: DeliveryAddress, linkMan?: string) => ({
  linkMan,
  linkPhone: delivery.contactPhone,
  district: delivery.county,
  districtName: delivery.countyName,
  detailAddr: delivery.detailedAddress,
})

const asMerchant = ({ contactPerson, contactName }: DeliveryAddress) => contactPerson || contactName
const asStore = ({ contactName }: DeliveryAddress) => contactName

const all = ({ deliveryInfo: _address, detailList: _lines, ...order }: CheckoutOrder) => order

/** What a draft sends while it has no address. */
const noAddress = {
  provinceName: '',
  cityName: '',
  countyName: '',
  detailedAddress: '',
  contactName: '',
  contactPhone: '',
  deliveryTime: '',
  deliveryType: '1',
}

interface Rules {
  /** The fields to send besides lines, address and total. */
  fields: (
    order: CheckoutOrder,
  ) => Partial<CheckoutOrder> & Pick<CheckoutOrder, 'accessoryType' | 'orderType'>
  /** The consignee. */
  linkMan: (delivery: DeliveryAddress) => string | undefined
  noAddress?: DeliveryAddress
}

const checkouts = {
  providerParts: {
    fields: order => ({ ...all(order), rebateAmount: undefined }),
    linkMan: asMerchant,
    noAddress,
  },
  storeParts: {
    fields: order => ({ ...all(order), rebateInfo: undefined, rebateAmount: undefined }),
    linkMan: asStore,
  },
  providerDerivatives: {
    fields: order => ({ ...all(order), header: withRebateAccount(order.header) }),
    linkMan: asMerchant,
  },
  storeDerivatives: {
    fields: ({ orderNo, accessoryType, orderType, orderMemo }) => ({
      orderNo,
      accessoryType,
      orderType,
      orderMemo,
    }),
    linkMan: asStore,
  },
} satisfies Record<string, Rules>

export type Checkout = keyof typeof checkouts

const withRebateAccount = (header?: Header | null) => ({ ...header, accountDto: accountOf(header, '60') })

export function buildOrderParams(checkout: Checkout, order: CheckoutOrder): OrderParams {
  const { fields, linkMan, noAddress }: Rules = checkouts[checkout]
  const { id, ...given } = order.deliveryInfo
  const delivery = id ? given : { ...noAddress, ...given }
  const { detailList, activityInfo, rebateInfo } = order
  return {
    ...fields(order),
    ...delivery,
    ...addressOf(delivery, linkMan(delivery)),
    orderAmount: orderTotal(detailList, activityInfo, rebateInfo).toFixed(2),
    orderItemSubmitDtoList: detailList.map(line => ({
      ...line,
      cartId: line.id,
      orderQty: lineQty(line),
      pctFee: lineAmount(line),
      vehicleInfoList: ofUnits(line, line.snInfoList),
    })),
  }
}

/** The user's changes to a saved order, apart from its lines. */
interface Changes {
  /** If undefined, the order keeps its address. */
  address?: DeliveryAddress
  rebateInfo?: Discount[]
}

/** The address of a saved order, in the format of address cards. */
export const storedDelivery = (order: OrderRecord): DeliveryAddress & { sapCustomerCode?: string } => ({
  warehouseCode: order.warehouseCode,
  sapCustomerCode: order.customerCode,
  provinceName: order.provinceName,
  cityName: order.cityName,
  countyName: order.districtName,
  detailedAddress: order.detailAddr,
  contactPerson: order.linkMan,
  contactPhone: order.linkPhone,
})

/** The total of a saved order, with its current discounts or new ones. */
export const storedTotal = (
  lines: readonly ProductLine[],
  rebateInfo = storedDiscounts(lines, 'rebateDiscountFee'),
) => orderTotal(lines, storedDiscounts(lines, 'activityDiscountFee'), rebateInfo)

/** The body to save or submit an existing order again. */
export function storedOrderParams(
  side: Side,
  order: OrderRecord,
  { address, rebateInfo }: Changes = {},
): OrderParams {
  const lines = order.orderItemList
  return {
    ...order,
    ...(address ? movedTo(address, side) : side === 'provider' && storedDelivery(order)),
    rebateInfo: rebateInfo ?? storedDiscounts(lines, 'rebateDiscountFee'),
    activityInfo: storedDiscounts(lines, 'activityDiscountFee'),
    header: order.headerDto,
    orderAmount: storedTotal(lines, rebateInfo),
    orderItemSubmitDtoList: lines.map(line => ({
      ...line,
      vehicleInfoList: ofUnits(line, line.snInfoList ?? line.vehicleInfoList),
    })),
  }
}

function movedTo({ id: _id, ...address }: DeliveryAddress, side: Side) {
  const { warehouseCode, warehouseName, province, provinceName, city, cityName } = address
  const place = { warehouseCode, warehouseName, province, provinceName, city, cityName }
  return { ...(side === 'provider' && address), ...place, ...addressOf(address, asMerchant(address)) }
}

/** What the user sees of an order before they submit it. A colleague may have changed it meanwhile. */
export const seenIn = ({ orderItemSubmitDtoList: lines, ...order }: OrderParams) => [
  contentOf(order, lines),
  [order.warehouseCode, order.header?.sapCustomerCode, Number(order.orderAmount)],
  lines.map(line => [
    line.itemMemo,
    batteryChoice(line),
    line.vehicleInfoList?.map(unit => unitFields.map(field => unit[field])),
  ]),
]

// ---- new orders from an earlier one

/**
 * Orders the same goods again. The new order is independent, so the lines lose their ids, and traced parts are for other
 * vehicles.
 */
export function orderedAgain(order: OrderRecord): CheckoutOrderData {
  const { accessoryType, orderType, orderItemList, headerDto } = order
  const { accountDto, accountDtoList } = headerDto ?? {}
  return {
    accessoryType,
    orderType,
    detailList: orderItemList.map(
      ({ id: _id, snInfoList: _units, vehicleInfoList: _stored, ...line }) => line,
    ),
    header: headerDto && { ...headerDto, accountDtoList: accountDtoList ?? (accountDto && [accountDto]) },
  }
}

const refundTypes: Record<string, string | undefined> = {
  [orderKind.merchantOrder]: orderKind.merchantRefund,
  [orderKind.storeOrder]: orderKind.storeRefund,
}

/** The body of a refund: the quantities come from the lines, the amount from the backend. */
export function refundParams({ orderNo, headerDto, ...order }: OrderRecord, amount: number) {
  return {
    ...order,
    srcOrderNo: orderNo,
    header: headerDto,
    orderType: refundTypes[order.orderType],
    orderAmount: amount,
    // on the refund page, `pctQty` is what was bought
    orderItemSubmitDtoList: order.orderItemList.map(line => ({ ...line, pctQty: line.orderQty })),
  }
}
